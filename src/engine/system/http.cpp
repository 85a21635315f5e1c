/*
 * Runs web requests through libcurl's multi interface without blocking on the network. Send starts
 * an Exchange and lists it in running unless it is already done; PollHttp then moves all transfers
 * on, and Finish sets the outcome and frees the handle. The task from Send looks at each frame
 * whether the outcome is set. Request, list and task share the Exchange, so it lives as long as
 * one of them needs it. Other functions check and escape addresses, or judge from the network
 * interfaces what connection there is.
 */
#include "engine/system/http.h"

#include <algorithm>
#include <cctype>
#include <chrono>
#include <cstdlib>
#include <curl/curl.h>
#include <fmt/format.h>
#include <ifaddrs.h>
#include <linux/sockios.h>
#include <net/if.h>
#include <netinet/in.h>
#include <set>
#include <sys/ioctl.h>

#include "engine/core/clock.h"
#include "engine/core/errors.h"
#include "engine/system/application.h"
#include "engine/system/files.h"

// One request and what has come back so far.
struct HttpRequest::Exchange {
  HttpCall call;
  int timeout = 0;         // in all
  double idleTimeout = 0;  // in which nothing moves
  // It counts what has been unpacked: a few kilobytes on the wire can be gigabytes.
  size_t largestReply = 64 << 20;

  HttpOutcome outcome = HttpOutcome::Unfinished;
  int status = 0;
  std::string error;
  std::string body;
  float download = 0, upload = 0;

  // Set from Start to Release; stays null when a file or a test's reply gives the answer.
  CURL* transfer = nullptr;
  // libcurl keeps a pointer to this list and copies nothing, so it has to live as long as the
  // transfer.
  curl_slist* headers = nullptr;
  curl_mime* mime = nullptr;
  std::set<curl_socket_t> sockets;  // of each address that was tried; the next may reuse a number
  // libcurl writes its error text here during the transfer. While it is empty, FinishTransfer
  // takes the general text for the code.
  char details[CURL_ERROR_SIZE] = "";

  std::optional<HttpReply> reply;  // of a test
  double startTime = 0;
  double moved = 0, lastMove = 0;  // how far it has come, and since when

  Exchange() = default;
  Exchange(const Exchange&) = delete;
  ~Exchange() { Release(); }

  bool IsDone() const { return outcome != HttpOutcome::Unfinished; }
  void Start();
  void Release();
  void Finish(HttpOutcome how, const std::string& text);
  void FinishWithStatus();
  void FinishTransfer(CURLcode result);
  void StepReply();
  void ReadProgress();
  int BytesUnderway() const;
  void EndIfIdle();
};

namespace {

using Exchange = HttpRequest::Exchange;

// Holds what Send left unfinished. An aborted exchange stays listed until the next PollHttp, so
// being listed doesn't mean being underway.
std::vector<std::shared_ptr<Exchange>> running;

CURLM* Transfers() {
  // Made at the first use and kept to the end of the process; the global set-up has to come before
  // any handle.
  static CURLM* const transfers = [] {
    curl_global_init(CURL_GLOBAL_DEFAULT);
    return curl_multi_init();
  }();
  return transfers;
}

// Servers may send any words with a status, or none.
std::string TextOfStatus(int status) {
  switch (status) {
    case 400:
      return "400 Bad Request";
    case 401:
      return "401 Unauthorized";
    case 403:
      return "403 Forbidden";
    case 404:
      return "404 Not Found";
    case 408:
      return "408 Request Timeout";
    case 413:
      return "413 Payload Too Large";
    case 429:
      return "429 Too Many Requests";
    case 500:
      return "500 Internal Server Error";
    case 502:
      return "502 Bad Gateway";
    case 503:
      return "503 Service Unavailable";
    default:
      // So 418 gives "418 Request Refused" and 504 gives "504 Server Error".
      return fmt::format("{} {}", status, status < 500 ? "Request Refused" : "Server Error");
  }
}

std::string Encode(const HttpForm& form) {
  std::string text;
  for (const auto& part : form.parts) {
    if (!text.empty()) text += '&';
    text += EscapeForAddress(part.name) + '=' + EscapeForAddress(part.value);
  }
  return text;
}

curl_mime* ToMime(CURL* transfer, const HttpForm& form) {
  // The parts are copied with their sizes, so the bytes of a file may include zeros.
  curl_mime* mime = curl_mime_init(transfer);
  for (const auto& part : form.parts) {
    curl_mimepart* added = curl_mime_addpart(mime);
    curl_mime_name(added, part.name.c_str());
    curl_mime_data(added, part.value.data(), part.value.size());
    if (!part.fileName.empty()) curl_mime_filename(added, part.fileName.c_str());
    if (!part.contentType.empty()) curl_mime_type(added, part.contentType.c_str());
  }
  return mime;
}

// Returning fewer bytes than were offered makes libcurl end the transfer with CURLE_WRITE_ERROR,
// which FinishTransfer reports as a reply that is too large.
size_t Receive(char* bytes, size_t, size_t count, void* receiver) {
  auto& exchange = *static_cast<Exchange*>(receiver);
  if (exchange.body.size() + count > exchange.largestReply) return 0;
  if (exchange.body.empty()) {  // growing on the way would take twice the memory
    curl_off_t whole = 0;
    curl_easy_getinfo(exchange.transfer, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T, &whole);
    // An unknown length is -1 and reserves nothing. For a packed answer it is the packed size, so
    // the body may still have to grow.
    if (whole > 0) exchange.body.reserve(std::min<size_t>(whole, exchange.largestReply));
  }
  exchange.body.append(bytes, count);
  return count;
}

int KeepSocket(void* exchange, curl_socket_t socket, curlsocktype) {
  static_cast<Exchange*>(exchange)->sockets.insert(socket);
  return CURL_SOCKOPT_OK;
}

// With 600,000 of 1,000,000 bytes sent and 200,000 of them underway, the share is 0.4. The clamp
// is needed because the bytes underway include the request's headers and can exceed the part. An
// unknown length gives 0.
float Share(CURL* transfer, CURLINFO done, CURLINFO all, int underway = 0) {
  curl_off_t part = 0;
  curl_off_t whole = 0;
  curl_easy_getinfo(transfer, done, &part);
  curl_easy_getinfo(transfer, all, &whole);
  if (whole <= 0) return 0;
  return std::clamp(static_cast<float>(part - underway) / static_cast<float>(whole), 0.f, 1.f);
}

HttpCall Call(const std::string& method, const std::string& address) {
  HttpCall call;
  call.method = method;
  call.address = address;
  return call;
}

// Takes the pointer by value, so the exchange outlives its HttpRequest here. Destroying the
// request aborts it, which sets the outcome and lets this loop end.
Task<> WaitFor(std::shared_ptr<Exchange> exchange) {
  while (!exchange->IsDone()) co_await NextFrame{};
}

}  // namespace

// Answers from a file at once, from answerHttp if that has a reply, or else sets up a transfer. A
// file that can't be read becomes a ConnectionError and doesn't throw.
void Exchange::Start() {
  constexpr std::string_view local = "file://";
  if (call.address.starts_with(local)) {
    try {
      body = Files::ReadBytes(call.address.substr(local.size()));
      Finish(HttpOutcome::Success, "");
    } catch (const Error& failure) {
      Finish(HttpOutcome::ConnectionError, failure.what());
    }
    return;
  }
  if (answerHttp) reply = answerHttp(call);
  startTime = lastMove = now.real;
  // A reply that takes 0 seconds is finished here already, so Send never lists it.
  if (reply) return StepReply();

  transfer = curl_easy_init();
  curl_easy_setopt(transfer, CURLOPT_URL, call.address.c_str());
  curl_easy_setopt(transfer, CURLOPT_PROTOCOLS_STR, "http,https");
  // What was meant to travel enciphered never goes on in the clear.
  const bool isClear = call.address.starts_with("http://");
  curl_easy_setopt(transfer, CURLOPT_REDIR_PROTOCOLS_STR, isClear ? "http,https" : "https");
  if (const char* trusted = std::getenv("SSL_CERT_FILE"); trusted && *trusted) {
    curl_easy_setopt(transfer, CURLOPT_CAINFO, trusted);  // as other programs on the machine do
  }
  curl_easy_setopt(transfer, CURLOPT_FOLLOWLOCATION, 1L);
  curl_easy_setopt(transfer, CURLOPT_MAXREDIRS, 20L);
  curl_easy_setopt(transfer, CURLOPT_NOSIGNAL, 1L);
  // Servers may pack a list by brotli for longer than it takes to send.
  curl_easy_setopt(transfer, CURLOPT_ACCEPT_ENCODING, "gzip");
  curl_easy_setopt(transfer, CURLOPT_BUFFERSIZE,
                   512L * 1024);  // most of a frame's arrivals at once
  curl_easy_setopt(transfer, CURLOPT_TIMEOUT, static_cast<long>(timeout));
  curl_easy_setopt(transfer, CURLOPT_ERRORBUFFER, details);
  curl_easy_setopt(transfer, CURLOPT_WRITEFUNCTION, Receive);
  curl_easy_setopt(transfer, CURLOPT_WRITEDATA, this);
  // Refuses by the length that the server declares, before the body arrives; Receive counts what
  // really comes, unpacked.
  curl_easy_setopt(transfer, CURLOPT_MAXFILESIZE_LARGE, static_cast<curl_off_t>(largestReply));
  // PollHttp gets the exchange back from the handle through this pointer.
  curl_easy_setopt(transfer, CURLOPT_PRIVATE, this);
  const auto agent = application.productName + "/" + application.version;
  curl_easy_setopt(transfer, CURLOPT_USERAGENT, agent.c_str());

  // Without this, libcurl would expect the body that the length in the headers announces.
  if (call.method == "HEAD") curl_easy_setopt(transfer, CURLOPT_NOBODY, 1L);
  if (call.form.HasFiles()) {
    mime = ToMime(transfer, call.form);
    curl_easy_setopt(transfer, CURLOPT_MIMEPOST, mime);
    // A new connection has a socket that we know, and no other request on it.
    curl_easy_setopt(transfer, CURLOPT_FRESH_CONNECT, 1L);
    curl_easy_setopt(transfer, CURLOPT_SOCKOPTFUNCTION, KeepSocket);
    curl_easy_setopt(transfer, CURLOPT_SOCKOPTDATA, this);
  } else if (call.method == "POST") {
    // Kept in the call and not in a local string, because libcurl reads POSTFIELDS from where it
    // lies until the transfer ends.
    if (!call.form.parts.empty()) call.body = Encode(call.form);
    curl_easy_setopt(transfer, CURLOPT_POSTFIELDSIZE_LARGE,
                     static_cast<curl_off_t>(call.body.size()));
    curl_easy_setopt(transfer, CURLOPT_POSTFIELDS, call.body.data());
  }
  headers = curl_slist_append(headers, "Expect:");  // else some servers let us wait for a second
  for (const auto& [name, value] : call.headers) {
    headers = curl_slist_append(headers, (name + ": " + value).c_str());
  }
  curl_easy_setopt(transfer, CURLOPT_HTTPHEADER, headers);
  // Only registers the transfer; its bytes move when PollHttp runs.
  curl_multi_add_handle(Transfers(), transfer);
}

// Runs from Finish and again from the destructor, where the null transfer makes it do nothing. The
// handle leaves the multi handle before its clean-up, and the headers and form that it points to
// are freed after it.
void Exchange::Release() {
  if (!transfer) return;
  curl_multi_remove_handle(Transfers(), transfer);
  curl_easy_cleanup(std::exchange(transfer, nullptr));
  curl_slist_free_all(std::exchange(headers, nullptr));
  curl_mime_free(std::exchange(mime, nullptr));
}

// Leaves the exchange in running, so it may be called while PollHttp walks through that list. The
// transfer is null afterwards: whatever is to be read from it must be read before.
void Exchange::Finish(HttpOutcome how, const std::string& text) {
  outcome = how;
  error = text;
  if (how == HttpOutcome::Success) download = upload = 1;
  Release();
}

void Exchange::FinishWithStatus() {
  // The body stays, so a caller can read what the server says along with a 404.
  if (status >= 400) return Finish(HttpOutcome::ProtocolError, TextOfStatus(status));
  Finish(HttpOutcome::Success, "");
}

void Exchange::FinishTransfer(CURLcode result) {
  long code = 0;
  curl_easy_getinfo(transfer, CURLINFO_RESPONSE_CODE, &code);
  status = static_cast<int>(code);
  if (result == CURLE_OK) return FinishWithStatus();
  // Swapping with an empty string gives the memory back; clear would keep up to the whole limit
  // allocated.
  if (result == CURLE_WRITE_ERROR || result == CURLE_FILESIZE_EXCEEDED) {
    std::string().swap(body);
    return Finish(HttpOutcome::DataProcessingError, "the reply is too large");
  }
  const bool isUnusable = result == CURLE_BAD_CONTENT_ENCODING;
  Finish(isUnusable ? HttpOutcome::DataProcessingError : HttpOutcome::ConnectionError,
         *details ? details : curl_easy_strerror(result));
}

void Exchange::StepReply() {
  const double passed = now.real - startTime;
  if (timeout > 0 && passed >= timeout && reply->seconds > timeout)
    return Finish(HttpOutcome::ConnectionError, "Timeout was reached");
  if (passed < reply->seconds) {
    download = static_cast<float>(passed / reply->seconds);
    return;
  }
  if (!reply->connectionError.empty())
    return Finish(HttpOutcome::ConnectionError, reply->connectionError);
  status = reply->status;
  body = reply->body;
  FinishWithStatus();
}

// What was sent and has not arrived. Before a slow line there can be megabytes of it.
int Exchange::BytesUnderway() const {
  int all = 0;
  for (const auto socket : sockets) {
    int bytes = 0;
    // A socket that has been closed meanwhile makes the call fail, and counts nothing.
    if (ioctl(socket, SIOCOUTQ, &bytes) == 0) all += bytes;
  }
  return all;
}

void Exchange::ReadProgress() {
  download = Share(transfer, CURLINFO_SIZE_DOWNLOAD_T, CURLINFO_CONTENT_LENGTH_DOWNLOAD_T);
  upload =
      Share(transfer, CURLINFO_SIZE_UPLOAD_T, CURLINFO_CONTENT_LENGTH_UPLOAD_T, BytesUnderway());
}

void Exchange::EndIfIdle() {
  // The size counts too, since an answer of unknown length has no share.
  const double movedNow = static_cast<double>(body.size()) + download + upload;
  // Any change counts as movement, also one downwards. With a limit of 30 and the last change at
  // 100, the request ends in the first frame at 130 or later.
  if (std::exchange(moved, movedNow) != movedNow) lastMove = now.real;
  if (idleTimeout > 0 && now.real - lastMove >= idleTimeout) {
    Finish(HttpOutcome::ConnectionError, "nothing moved any more");
  }
}

// Moves the transfers, then finishes those that libcurl reports as done, then updates progress and
// idle times, and clears the list last. Finished transfers must be handled before the idle check,
// or one that has just completed could be ended as idle.
void PollHttp() {
  if (running.empty()) return;
  // One call moves a small piece of each transfer, so a frame has room for many.
  constexpr auto budget = std::chrono::milliseconds(4);
  const auto end = std::chrono::steady_clock::now() + budget;
  int left = 0;
  int ready = 0;
  do {
    curl_multi_perform(Transfers(), &left);
    // A wait of 0 only asks whether a socket is ready. If none is, the loop ends before its budget
    // does.
    curl_multi_wait(Transfers(), nullptr, 0, 0, &ready);
  } while (left > 0 && ready > 0 && std::chrono::steady_clock::now() < end);
  while (const CURLMsg* message = curl_multi_info_read(Transfers(), &left)) {
    if (message->msg != CURLMSG_DONE) continue;
    Exchange* exchange = nullptr;
    curl_easy_getinfo(message->easy_handle, CURLINFO_PRIVATE, &exchange);
    // The message is no longer valid once its handle is removed, which this call does, so the
    // result is passed by value.
    exchange->FinishTransfer(message->data.result);
  }
  for (const auto& exchange : running) {
    // A reply has no transfer, and a transfer that was finished above has none any more, so each
    // step skips what doesn't concern it.
    if (exchange->reply && !exchange->IsDone()) exchange->StepReply();
    if (exchange->transfer) exchange->ReadProgress();
    if (!exchange->IsDone()) exchange->EndIfIdle();
  }
  std::erase_if(running, [](const auto& exchange) { return exchange->IsDone(); });
}

// Asks for the outcome too, since aborted requests are still listed until the next PollHttp.
bool IsHttpBusy() {
  return std::ranges::any_of(running, [](const auto& exchange) { return !exchange->IsDone(); });
}

void HttpForm::AddField(const std::string& name, const std::string& value) {
  parts.push_back({name, value, "", ""});
}
void HttpForm::AddFile(const std::string& name, const std::string& bytes,
                       const std::string& fileName, const std::string& contentType) {
  parts.push_back({name, bytes, fileName, contentType});
}
bool HttpForm::HasFiles() const {
  // The file name alone marks a file: one added with an empty name travels as a field.
  return std::ranges::any_of(parts, [](const Part& part) { return !part.fileName.empty(); });
}

HttpRequest::HttpRequest(HttpCall call) : exchange_(std::make_shared<Exchange>()) {
  exchange_->call = std::move(call);
}
HttpRequest::HttpRequest(HttpRequest&&) noexcept = default;
// The former request goes to the other object and is aborted when that one is destroyed, not here.
HttpRequest& HttpRequest::operator=(HttpRequest&& other) noexcept {
  std::swap(exchange_, other.exchange_);
  return *this;
}
HttpRequest::~HttpRequest() {
  // Null after a move. The other methods don't check this, so a moved-from request may only be
  // destroyed or assigned to.
  if (exchange_) Abort();
}

HttpRequest HttpRequest::Get(const std::string& address) {
  return HttpRequest(Call("GET", address));
}
HttpRequest HttpRequest::GetLargeFile(const std::string& address) {
  auto request = Get(address);
  // 268,435,456 bytes. The idle limit, in seconds, ends a stalled download while a slow one goes
  // on.
  request.exchange_->largestReply = 256 << 20;
  request.exchange_->idleTimeout = 30;
  return request;
}
HttpRequest HttpRequest::Head(const std::string& address) {
  return HttpRequest(Call("HEAD", address));
}
HttpRequest HttpRequest::Post(const std::string& address, HttpForm form) {
  auto call = Call("POST", address);
  call.form = std::move(form);
  return HttpRequest(std::move(call));
}
HttpRequest HttpRequest::Post(const std::string& address, std::string body,
                              const std::string& contentType) {
  auto call = Call("POST", address);
  call.body = std::move(body);
  HttpRequest request(std::move(call));
  request.SetHeader("Content-Type", contentType);
  return request;
}

void HttpRequest::SetHeader(const std::string& name, const std::string& value) {
  auto line = value;
  // A line break would end the header and begin another: "a\r\nX: 1" is kept as "aX: 1".
  std::erase_if(line, [](unsigned char c) { return c == '\r' || c == '\n'; });
  exchange_->call.headers.emplace_back(name, line);
}
void HttpRequest::SetTimeout(int seconds) { exchange_->timeout = std::max(0, seconds); }
void HttpRequest::SetIdleTimeout(double seconds) { exchange_->idleTimeout = seconds; }

// Starts at the call, not when the task is awaited. Headers and the timeout have to be set before,
// as Start hands them to libcurl.
Task<> HttpRequest::Send() {
  exchange_->Start();
  if (!exchange_->IsDone()) running.push_back(exchange_);
  return WaitFor(exchange_);
}

void HttpRequest::Abort() {
  // A finished request keeps its outcome, its text and its body.
  if (!IsDone()) exchange_->Finish(HttpOutcome::ConnectionError, "the request was aborted");
}

bool HttpRequest::IsDone() const { return exchange_->IsDone(); }
float HttpRequest::DownloadProgress() const { return exchange_->download; }
float HttpRequest::UploadProgress() const { return exchange_->upload; }
HttpOutcome HttpRequest::Outcome() const { return exchange_->outcome; }
int HttpRequest::Status() const { return exchange_->status; }
const std::string& HttpRequest::ErrorText() const { return exchange_->error; }
const std::string& HttpRequest::Body() const { return exchange_->body; }
// Moves the text out without a copy and leaves an empty body.
std::string HttpRequest::TakeBody() { return std::exchange(exchange_->body, {}); }

bool IsWellFormedAddress(const std::string& address) {
  constexpr std::string_view escapedOnly = " \"<>\\^`{|}\x7F";
  if (address.empty()) return false;
  for (size_t i = 0; i < address.size(); ++i) {
    const auto c = static_cast<unsigned char>(address[i]);
    if (c < ' ' || escapedOnly.find(address[i]) != std::string_view::npos) return false;
    const auto isDigit = [&](size_t place) {
      return place < address.size() && std::isxdigit(static_cast<unsigned char>(address[place]));
    };
    // Both digits must lie within the address, so "a%2" is refused and "a%20" passes.
    if (c == '%' && !(isDigit(i + 1) && isDigit(i + 2))) return false;
  }
  const auto colon = address.find("://");
  if (colon == std::string::npos || address.find_first_of("/?#") < colon) return true;
  const std::unique_ptr<CURLU, decltype(&curl_url_cleanup)> parsed(curl_url(), curl_url_cleanup);
  // The flag lets through schemes that libcurl can't load itself, so this judges the form alone.
  return curl_url_set(parsed.get(), CURLUPART_URL, address.c_str(), CURLU_NON_SUPPORT_SCHEME) ==
         CURLUE_OK;
}

bool IsWebAddress(const std::string& address) {
  return address.starts_with("http://") || address.starts_with("https://");
}

// Works byte by byte, so a character beyond ASCII becomes several escapes: "é" in UTF-8 gives
// "%C3%A9".
std::string EscapeForAddress(std::string_view text) {
  std::string escaped;
  for (const char c : text) {
    const auto byte = static_cast<unsigned char>(c);
    const bool isPlain = byte < 0x80 && (std::isalnum(byte) || std::string_view("-_.~").find(c) !=
                                                                   std::string_view::npos);
    escaped += isPlain ? std::string(1, c) : fmt::format("%{:02X}", byte);
  }
  return escaped;
}

Reachability FindReachability() {
  ifaddrs* all = nullptr;
  if (getifaddrs(&all) != 0) return Reachability::LocalNetwork;  // the request itself will tell
  auto found = Reachability::None;
  for (const ifaddrs* one = all; one; one = one->ifa_next) {
    const bool isUp = (one->ifa_flags & IFF_UP) && (one->ifa_flags & IFF_RUNNING);
    // An interface may be listed without an address, so the pointer is checked before its family
    // is read.
    if (!isUp || (one->ifa_flags & IFF_LOOPBACK) || !one->ifa_addr) continue;
    const auto family = one->ifa_addr->sa_family;
    // An interface without a network still has such an address of its own.
    const bool isLinkLocal =
        family == AF_INET6 &&
        IN6_IS_ADDR_LINKLOCAL(&reinterpret_cast<const sockaddr_in6*>(one->ifa_addr)->sin6_addr);
    if ((family != AF_INET && family != AF_INET6) || isLinkLocal) continue;
    const std::string_view name = one->ifa_name;
    const bool isCarrier =
        name.starts_with("wwan") || name.starts_with("ppp") || name.starts_with("rmnet");
    // A local network wins in whatever order they are listed: wwan0 and eth0 together give
    // LocalNetwork.
    if (found != Reachability::LocalNetwork)
      found = isCarrier ? Reachability::CarrierNetwork : Reachability::LocalNetwork;
  }
  freeifaddrs(all);
  return found;
}
