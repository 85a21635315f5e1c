#pragma once
#include <cstdint>
#include <functional>
#include <iosfwd>
#include <map>
#include <memory>
#include <string>
#include <vector>

// The server of accounts, backups, contributions and app services, without its sockets: a request
// goes in, a reply comes out. `Listener` puts it on a port; tests call it directly.
namespace server {

using Texts = std::map<std::string, std::string>;
using Time = std::int64_t;  // seconds since 1970, UTC

struct Request {
  std::string method = "GET";
  std::string path;  // decoded, without the query
  Texts query;
  Texts headers;  // their names in any case
  Texts fields;   // of the form
  Texts files;    // the bytes, by the name of the form's part; a sender's file name is never used
  std::string sender;  // the address at the other end of the connection; a proxy's if there is one

  // Takes path and query from an address, with or without its host.
  static Request To(const std::string& method, const std::string& address);
};

struct Reply {
  int status = 200;
  std::string type, body;
  std::shared_ptr<std::istream> file;  // if set, the body is what it holds, for it may be long

  std::string Content() const;  // of either
};

struct Mail {
  std::string to, replyTo, subject, body;
  bool isHtml = false;

  std::string Link() const;  // the line of the body that is an address, if any
};

struct Options {
  std::string folder;  // holds all that the server keeps; made if it is missing
  std::string address = "http://127.0.0.1:8470";  // unless the settings name a public one
  std::function<Time()> clock;                    // unset: the machine's
  std::function<void(const std::string&)> log;    // failures; never anything that a request held
  std::function<void(const Mail&)> showMail;      // for mails that no SMTP host takes
  bool allowLogReading = false;                   // where the settings don't say yet
  bool cheapPasswordHashes = false;               // for tests only
};

struct State;

class Server {
 public:
  explicit Server(Options options);  // throws if the folder or its settings can't be used
  ~Server();

  Reply Handle(const Request& request);  // from any thread; bad input is answered, never thrown

  std::string DeploymentFile() const;  // the path of what the app needs to know of this server
  std::vector<Mail> Outbox() const;    // oldest first

 private:
  std::unique_ptr<State> state_;
};

}  // namespace server
