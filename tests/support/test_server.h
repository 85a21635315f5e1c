#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>

// A web server on this machine, for one test. Its answers are made on a thread of its own.
class TestServer {
 public:
  struct Request {
    std::string method;
    std::string body;
    std::map<std::string, std::string> headers;  // their names in lower case
    std::map<std::string, std::string> fields;   // of a form, files included
    std::map<std::string, std::string> fileNames;
  };
  struct Reply {
    int status = 200;
    std::string body;
    double seconds = 0;    // over which the body arrives
    std::string location;  // of a redirect
  };
  // With a path it speaks https, and writes there the certificate that it has made for itself.
  explicit TestServer(const std::string& certificateFile = "");
  ~TestServer();

  void Answer(const std::string& path, std::function<Reply(const Request&)> reply);
  std::string Address(const std::string& path) const;

 private:
  struct Parts;
  std::unique_ptr<Parts> parts_;
};
