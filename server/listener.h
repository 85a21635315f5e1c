#pragma once
#include <memory>
#include <string>
#include <thread>

#include "server/server.h"

namespace httplib {
class Server;
}

namespace server {

// A server on a port. It answers on threads of its own for as long as it exists.
class Listener {
 public:
  // Port 0 takes any free one. The options' address becomes that of the port. Throws if it is
  // taken.
  Listener(const std::string& host, int port, Options options);
  ~Listener();

  const std::string& Address() const { return address_; }  // http://127.0.0.1:8470
  Server& GetServer() { return *server_; }

 private:
  std::string address_;
  std::unique_ptr<Server> server_;
  std::unique_ptr<httplib::Server> http_;
  std::thread thread_;
};

}  // namespace server
