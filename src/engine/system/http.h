#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/core/task.h"

enum class HttpOutcome {
  Unfinished,
  Success,
  ConnectionError,      // no complete exchange: no host, a time-out, aborted
  ProtocolError,        // the server answered with a status of 400 or above
  DataProcessingError,  // the answer came but can't be used
};

// The fields of a form in their order. It travels URL-encoded, or as multipart once it has a file.
class HttpForm {
 public:
  struct Part {
    std::string name;
    std::string value;
    std::string fileName;     // of files only
    std::string contentType;  // of files only
  };
  void AddField(const std::string& name, const std::string& value);
  void AddFile(const std::string& name, const std::string& bytes, const std::string& fileName,
               const std::string& contentType);
  bool HasFiles() const;

  std::vector<Part> parts;
};

// What a request asks.
struct HttpCall {
  std::string method;
  std::string address;
  std::vector<std::pair<std::string, std::string>> headers;
  HttpForm form;
  std::string body;
};

// One request. Several may run at once; all of them go on in PollHttp, on the main thread. It is
// aborted when it is destroyed. Addresses may also be "file://" and the path as it is.
class HttpRequest {
 public:
  static HttpRequest Get(const std::string& address);
  // Up to 256 MB in place of 64, and it may take its time as long as more arrives.
  static HttpRequest GetLargeFile(const std::string& address);
  static HttpRequest Head(const std::string& address);
  static HttpRequest Post(const std::string& address, HttpForm form);
  static HttpRequest Post(const std::string& address, std::string body,
                          const std::string& contentType);
  HttpRequest(HttpRequest&&) noexcept;
  HttpRequest& operator=(HttpRequest&&) noexcept;
  ~HttpRequest();

  void SetHeader(const std::string& name, const std::string& value);
  void SetTimeout(int seconds);         // for the whole request; 0 means none
  void SetIdleTimeout(double seconds);  // in which nothing moves, neither way

  // Ends when the request is done, whatever its outcome.
  Task<> Send();
  void Abort();

  bool IsDone() const;
  float DownloadProgress() const;  // 0 to 1
  float UploadProgress() const;

  // After a failure, too, there may be a status and a body, and there is always an error text.
  HttpOutcome Outcome() const;
  int Status() const;  // 0 without an answer
  const std::string& ErrorText() const;
  const std::string& Body() const;
  std::string TakeBody();  // which may be a whole film, and is gone from here then

  struct Exchange;

 private:
  explicit HttpRequest(HttpCall call);
  std::shared_ptr<Exchange> exchange_;
};

// Goes on with all requests; the frame loop calls it once a frame.
void PollHttp();
bool IsHttpBusy();

// Accepts well-formed absolute and relative addresses, and refuses what would have to be escaped.
bool IsWellFormedAddress(const std::string& address);
bool IsWebAddress(const std::string& address);  // http or https: no file, and no other program's
std::string EscapeForAddress(std::string_view text);  // "a b" becomes "a%20b"

enum class Reachability { None, CarrierNetwork, LocalNetwork };
Reachability FindReachability();  // at once, without a request; loopback alone is none
inline std::function<Reachability()> reachability = FindReachability;  // tests replace it

// What a test answers in the place of a server.
struct HttpReply {
  int status = 200;
  std::string body;
  double seconds = 0;           // until it is complete, by the clock of the frames
  std::string connectionError;  // instead of an answer
};
// Without an answer the request goes out as usual.
inline std::function<std::optional<HttpReply>(const HttpCall&)> answerHttp;
