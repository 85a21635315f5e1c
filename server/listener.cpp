#include "server/listener.h"

#include <httplib.h>

#include "server/call.h"
#include "server/text.h"

namespace server {
namespace {

constexpr size_t largestForm = megabyte / 2, largestUpload = 21 * megabyte, mostParts = 32;
// A sender hears a refusal only once it has sent all, so up to here the rest is read and dropped.
constexpr size_t mostBytesRead = 200 * megabyte;

Request HeadOf(const httplib::Request& sent) {
  Request request = Request::To(sent.method, sent.target);
  request.headers = {sent.headers.begin(), sent.headers.end()};
  return request;
}

// Returns the error key if the body can't be used. The library's own reading of forms ends at 8 KB.
const char* ReadBody(const httplib::Request& sent, const httplib::ContentReader& read,
                     Request& request) {
  const bool hasParts = sent.is_multipart_form_data();
  const size_t largest = hasParts ? largestUpload : largestForm;
  std::string form;
  std::string* target = &form;
  size_t size = 0, parts = 0;
  const auto beginPart = [&](const httplib::MultipartFormData& part) {
    target = &(part.filename.empty() ? request.fields : request.files)[part.name];
    target->clear();
    return ++parts <= mostParts;
  };
  const auto take = [&](const char* bytes, size_t count) {
    size += count;
    if (size <= largest) target->append(bytes, count);
    return size <= mostBytesRead;
  };
  const bool isRead = hasParts ? read(beginPart, take) : read(take);
  if (size > largest) return hasParts ? "FileTooLarge" : "fieldTooLong";
  if (!isRead) return "invalidRequest";
  if (!hasParts) request.fields = ReadForm(form);
  return nullptr;
}

void Write(Reply reply, const httplib::Request& sent, httplib::Response& response) {
  // Left open, the status becomes 206 where a video player asks for a range.
  if (reply.status != 200 || sent.ranges.empty()) response.status = reply.status;
  response.set_header("Content-Type", reply.type);
  response.body = std::move(reply.body);
}

// The library would hold these in memory, however large: their bodies, or a copy for each range.
auto RefuseWhatIsNotServed(const httplib::Request& sent, httplib::Response& response) {
  using Result = httplib::Server::HandlerResponse;
  const bool isKnown = sent.method == "GET" || sent.method == "HEAD" || sent.method == "POST";
  if (isKnown && sent.ranges.size() <= 1) return Result::Unhandled;
  response.status = isKnown ? 416 : 405;
  return Result::Handled;
}

void Route(httplib::Server& http, Server& server) {
  constexpr const char* anyPath = R"([\s\S]*)";
  http.set_pre_routing_handler(RefuseWhatIsNotServed);
  http.Get(anyPath, [&server](const httplib::Request& sent, httplib::Response& response) {
    Write(server.Handle(HeadOf(sent)), sent, response);
  });
  http.Post(anyPath, [&server](const httplib::Request& sent, httplib::Response& response,
                               const httplib::ContentReader& read) {
    Request request = HeadOf(sent);
    const char* refusal = ReadBody(sent, read, request);
    Write(refusal ? WriteRefusal(refusal) : server.Handle(request), sent, response);
  });
}

void Configure(httplib::Server& http) {
  http.new_task_queue = [] { return new httplib::ThreadPool(16); };
  http.set_keep_alive_max_count(1);  // an idle connection would hold a thread
  http.set_read_timeout(10).set_write_timeout(10).set_tcp_nodelay(true);
  http.set_default_headers(
      {{"X-Content-Type-Options", "nosniff"}, {"Referrer-Policy", "no-referrer"}});
  // The library's own options would let a second server share the port unnoticed.
  http.set_socket_options([](socket_t socket) {
    const int yes = 1;
    setsockopt(socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  });
}

int Bind(httplib::Server& http, const std::string& host, int port) {
  const int bound = port == 0                       ? http.bind_to_any_port(host)
                    : http.bind_to_port(host, port) ? port
                                                    : 0;
  if (bound > 0) return bound;
  throw std::runtime_error("could not listen on " + host + ", port " + std::to_string(port) +
                           ". Is a server running there already?");
}

}  // namespace

Listener::Listener(const std::string& host, int port, Options options)
    : http_(std::make_unique<httplib::Server>()) {
  Configure(*http_);
  const auto name = host.find(':') == host.npos ? host : "[" + host + "]";
  options.address = address_ = "http://" + name + ":" + std::to_string(Bind(*http_, host, port));
  server_ = std::make_unique<Server>(std::move(options));
  Route(*http_, *server_);
  thread_ = std::thread([this] { http_->listen_after_bind(); });
  while (!http_->is_running()) std::this_thread::yield();  // an earlier stop would be missed
}

Listener::~Listener() {
  http_->stop();
  thread_.join();
}

}  // namespace server
