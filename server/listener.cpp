#include "server/listener.h"

#include <fstream>
#include <httplib.h>

#include "server/operations.h"
#include "server/text.h"

namespace server {
namespace {

constexpr size_t largestForm = megabyte / 2, largestUpload = 21 * megabyte, mostParts = 32;
// A sender hears a refusal only once it has sent all, so up to here the rest is read and dropped.
constexpr size_t mostBytesRead = 200 * megabyte;
// Each holds an archive in memory, on its way in or out.
constexpr int mostTransfers = 8;
// Whoever waits for a password's hash or a transfer holds a thread, and others need some too.
constexpr int threads = mostWaitingForWork + 56;

Request HeadOf(const httplib::Request& sent) {
  Request request = Request::To(sent.method, sent.target);
  request.headers = {sent.headers.begin(), sent.headers.end()};
  request.sender = sent.remote_addr;
  return request;
}

bool IsTransfer(const httplib::Request& sent, const Request& head) {
  return sent.is_multipart_form_data() || head.path == backupPage;
}

// Returns the error key if the body can't be used. The library's own reading of forms ends at 8 KB.
const char* ReadBody(const httplib::Request& sent, const httplib::ContentReader& read,
                     Request& request) {
  const bool hasParts = sent.is_multipart_form_data();
  const size_t largest = hasParts ? largestUpload : largestForm;
  std::string form;
  std::string* target = &form;
  const size_t announced = ReadNumber(sent.get_header_value("Content-Length")).value_or(0);
  size_t size = 0, parts = 0;
  const auto beginPart = [&](const httplib::MultipartFormData& part) {
    target = &(part.filename.empty() ? request.fields : request.files)[part.name];
    target->clear();
    // Or an archive would be copied again and again as it grows.
    if (!part.filename.empty()) target->reserve(std::min(announced, largest));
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

// The library's own, which isn't const: it reads from there how to send the reply.
httplib::Request& Own(const httplib::Request& sent) { return const_cast<httplib::Request&>(sent); }

// The library would choose brotli, and at a level that takes fifty times as long as gzip.
void CompressOnlyByGzip(const httplib::Request& sent) {
  const bool isKnown = sent.get_header_value("Accept-Encoding").find("gzip") != std::string::npos;
  Own(sent).headers.erase("Accept-Encoding");
  if (isKnown) Own(sent).set_header("Accept-Encoding", "gzip");
}

// The library takes a range as it was sent, also beyond the end. False if nothing of it is there.
bool FitRange(const httplib::Request& sent, std::streamoff size) {
  if (sent.ranges.empty()) return true;
  auto& [first, last] = Own(sent).ranges[0];  // -1 where a number is missing
  if (first < 0) {
    first = std::max<ssize_t>(0, size - last);
    last = size - 1;
  }
  if (last < 0 || last >= size) last = size - 1;
  return first <= last;
}

auto InPieces(std::shared_ptr<std::istream> file) {
  return [file = std::move(file)](size_t start, size_t length, httplib::DataSink& sink) {
    std::string piece(std::min<size_t>(length, 64 * 1024), '\0');
    file->seekg(static_cast<std::streamoff>(start));
    return file->read(piece.data(), std::ssize(piece)) && sink.write(piece.data(), piece.size());
  };
}

void Write(Reply reply, const httplib::Request& sent, httplib::Response& response) {
  std::streamoff size = std::ssize(reply.body);
  if (reply.file) size = reply.file->seekg(0, std::ios::end).tellg();
  if (reply.status != 200) Own(sent).ranges.clear();
  if (!FitRange(sent, size)) {
    response.status = 416;
    return;
  }
  // Left open, the status becomes 206 where a video player asks for a range.
  if (sent.ranges.empty()) response.status = reply.status;
  if (reply.file && size > 0) {
    return response.set_content_provider(size, reply.type, InPieces(std::move(reply.file)));
  }
  response.set_header("Content-Type", reply.type);
  response.body = std::move(reply.body);
}

// The library would hold these in memory, however large: their bodies, or a copy for each range.
auto RefuseWhatIsNotServed(const httplib::Request& sent, httplib::Response& response) {
  using Result = httplib::Server::HandlerResponse;
  const bool isKnown = sent.method == "GET" || sent.method == "HEAD" || sent.method == "POST";
  if (isKnown && sent.ranges.size() <= 1) {
    CompressOnlyByGzip(sent);
    return Result::Unhandled;
  }
  response.status = isKnown ? 416 : 405;
  return Result::Handled;
}

void Route(httplib::Server& http, Server& server) {
  const auto transfers = std::make_shared<Places>(mostTransfers);
  constexpr const char* anyPath = R"([\s\S]*)";
  http.set_pre_routing_handler(RefuseWhatIsNotServed);
  http.Get(anyPath, [&server](const httplib::Request& sent, httplib::Response& response) {
    Write(server.Handle(HeadOf(sent)), sent, response);
  });
  http.Post(anyPath, [&server, transfers](const httplib::Request& sent, httplib::Response& response,
                                          const httplib::ContentReader& read) {
    Request request = HeadOf(sent);
    if (IsTransfer(sent, request)) {
      // Held until the reply is sent.
      response.content_provider_resource_releaser_ = [place = transfers->Take()](bool) {};
    }
    const char* refusal = ReadBody(sent, read, request);
    Write(refusal ? WriteRefusal(refusal) : server.Handle(request), sent, response);
  });
}

void Configure(httplib::Server& http) {
  http.new_task_queue = [] { return new httplib::ThreadPool(threads); };
  http.set_keep_alive_max_count(1);  // an idle connection would hold a thread
  http.set_read_timeout(10).set_write_timeout(10).set_tcp_nodelay(true);
  http.set_default_headers(
      {{"X-Content-Type-Options", "nosniff"}, {"Referrer-Policy", "no-referrer"}});
}

int Bind(httplib::Server& http, const std::string& host, int port) {
  socket_t door = INVALID_SOCKET;
  // The library's own options would let a second server share the port unnoticed.
  http.set_socket_options([&door](socket_t socket) {
    const int yes = 1;
    setsockopt(door = socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  });
  const int bound = port == 0                       ? http.bind_to_any_port(host)
                    : http.bind_to_port(host, port) ? port
                                                    : 0;
  // The library lets five wait at the door. Whoever finds no room there tries again a second later.
  if (bound > 0 && listen(door, 1024) == 0) return bound;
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
