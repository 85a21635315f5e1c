/*
 * Keeps mail in a folder as numbered text files, and passes single mails to an SMTP host through
 * libcurl. What Outbox::Add writes, Outbox::Read parses again, so the layout of headers, empty
 * line and body must change in both at once. SendBySmtp leaves the folder alone and builds its
 * message from the mail and the settings, though it shares the helpers for headers and content
 * type with Add. The kind of exception it throws tells how far it got with the host.
 */
#include "server/mail.h"

#include <algorithm>
#include <ctime>
#include <curl/curl.h>
#include <set>
#include <sstream>

#include "server/secrets.h"
#include "server/text.h"

namespace server {
namespace {

std::vector<std::string> HeadersOf(const Mail& mail) {
  std::vector<std::string> headers = {"To: " + mail.to, "Subject: " + mail.subject};
  if (!mail.replyTo.empty()) headers.push_back("Reply-To: " + mail.replyTo);
  return headers;
}

std::string TypeOf(const Mail& mail) {
  return mail.isHtml ? "text/html; charset=utf-8" : "text/plain; charset=utf-8";
}

// The first empty line ends the headers, and all after it is the body, with its line breaks. A
// header that is absent reads as empty text; of two with the same name, the later wins.
Mail ReadMail(const std::string& text) {
  std::istringstream lines(text);
  Texts headers;
  for (std::string line; std::getline(lines, line) && !line.empty();) {
    const size_t colon = line.find(':');
    headers[line.substr(0, colon)] = WithoutBlanks(line.substr(colon + 1));
  }
  return {.to = headers["To"],
          .replyTo = headers["Reply-To"],
          .subject = headers["Subject"],
          .body = {std::istreambuf_iterator<char>(lines), {}},
          .isHtml = headers["Content-Type"].starts_with("text/html")};
}

// A directory is listed in no certain order. The set sorts by name, and as Add pads numbers with
// zeros, 00000009.eml comes before 00000010.eml.
std::set<Path> MailsIn(const Path& folder) {
  std::set<Path> files;
  for (const Path& file : std::filesystem::directory_iterator(folder)) {
    if (file.extension() == ".eml") files.insert(file);
  }
  return files;
}

std::string DateHeader(std::time_t time) {
  std::tm parts{};
  gmtime_r(&time, &parts);
  char text[64];
  return {text, std::strftime(text, sizeof text, "Date: %a, %d %b %Y %H:%M:%S +0000", &parts)};
}

// Drops each carriage return and sets a new one before each line feed, so "a\nb" and "a\r\nb" both
// become "a\r\nb".
std::string WithMailLineEnds(const std::string& text) {
  std::string result;
  for (const char c : text) {
    if (c == '\n') result += '\r';
    if (c != '\r') result += c;
  }
  return result;
}

template <class T>
auto Owned(T* pointer, void (*release)(T*)) {
  if (!pointer) throw std::bad_alloc();
  return std::unique_ptr<T, void (*)(T*)>(pointer, release);
}

// Each text is copied into the list, so the vector may go afterwards. An empty vector would leave
// the list null and make Owned throw.
auto ListOf(const std::vector<std::string>& texts) {
  curl_slist* list = nullptr;
  for (const auto& text : texts) list = curl_slist_append(list, text.c_str());
  return Owned(list, curl_slist_free_all);
}

void SetHost(CURL* curl, const Settings& settings) {
  const bool hasScheme = settings.smtpHost.find("://") != std::string::npos;
  curl_easy_setopt(curl, CURLOPT_URL, ((hasScheme ? "" : "smtp://") + settings.smtpHost).c_str());
  // Without this, a scheme in the host setting could lead curl to another protocol.
  curl_easy_setopt(curl, CURLOPT_PROTOCOLS_STR, "smtp,smtps");
  // Keeps curl from using signals for its timeouts, which is unfit for a process with several
  // threads.
  curl_easy_setopt(curl, CURLOPT_NOSIGNAL, 1L);
  curl_easy_setopt(curl, CURLOPT_TIMEOUT, 8L);  // the app waits for ten seconds
  if (settings.smtpUser.empty()) {
    // A relay on this machine tends to offer a certificate that nobody has signed.
    const auto host = settings.smtpHost.substr(0, settings.smtpHost.find(':'));
    const bool isHere = host == "localhost" || host == "127.0.0.1";
    if (!isHere) curl_easy_setopt(curl, CURLOPT_USE_SSL, static_cast<long>(CURLUSESSL_TRY));
    return;
  }
  // With a login, a host that offers no encryption fails here before the password is sent, whereas
  // CURLUSESSL_TRY above would go on in plain text.
  curl_easy_setopt(curl, CURLOPT_USE_SSL, static_cast<long>(CURLUSESSL_ALL));
  curl_easy_setopt(curl, CURLOPT_USERNAME, settings.smtpUser.c_str());
  curl_easy_setopt(curl, CURLOPT_PASSWORD, settings.smtpPassword.c_str());
}

// Whether a host has answered at all, and taken login and encryption.
bool HasLetIn(CURL* curl, CURLcode result) {
  // Stays 0 if no host ever replied. A recipient refused with 550 counts as let in, a wrong
  // password doesn't.
  long answer = 0;
  curl_easy_getinfo(curl, CURLINFO_RESPONSE_CODE, &answer);
  return answer != 0 && result != CURLE_LOGIN_DENIED && result != CURLE_USE_SSL_FAILED &&
         result != CURLE_SSL_CONNECT_ERROR && result != CURLE_PEER_FAILED_VERIFICATION;
}

}  // namespace

std::string Mail::Link() const {
  std::istringstream lines(body);
  for (std::string line; std::getline(lines, line);) {
    if (line.starts_with("http://") || line.starts_with("https://")) return line;
  }
  return "";
}

// Goes on from the highest number found, so a restart overwrites no mail: after 00000007.eml comes
// 00000008.eml. Names without a number count as 0.
Outbox::Outbox(Path folder) : folder_(std::move(folder)) {
  for (const Path& file : MailsIn(folder_)) {
    lastNumber_ = std::max(lastNumber_, ReadNumber(file.stem().string()).value_or(0));
  }
}

// Nothing here locks the counter, so two threads must not call this at once.
Path Outbox::Add(const Mail& mail) {
  std::string text;
  for (const auto& header : HeadersOf(mail)) text += header + "\n";
  text += "Content-Type: " + TypeOf(mail) + "\n\n" + mail.body;
  char name[32];
  std::snprintf(name, sizeof name, "%08lld.eml", static_cast<long long>(++lastNumber_));
  Path file = folder_ / name;
  WriteFile(file, text);
  return file;
}

std::vector<Mail> Outbox::Read() const {
  std::vector<Mail> mails;
  for (const Path& file : MailsIn(folder_)) mails.push_back(ReadMail(ReadFile(file)));
  return mails;
}

void SendBySmtp(const Mail& mail, const Settings& settings, Time now) {
  const auto& sender = settings.senderAddress;
  auto lines = HeadersOf(mail);
  lines.push_back("From: " + sender);
  lines.push_back(DateHeader(now));
  // The sender's address brings the @ that such an ID needs.
  lines.push_back("Message-ID: <" + RandomText(24) + "." + sender + ">");
  // Curl keeps only pointers to these lists, so they must live until the transfer is over.
  const auto headers = ListOf(lines), recipients = ListOf({"<" + mail.to + ">"});

  const auto curl = Owned(curl_easy_init(), curl_easy_cleanup);
  const auto content = Owned(curl_mime_init(curl.get()), curl_mime_free);
  curl_mimepart* part = curl_mime_addpart(content.get());
  curl_mime_data(part, WithMailLineEnds(mail.body).c_str(), CURL_ZERO_TERMINATED);
  curl_mime_type(part, TypeOf(mail).c_str());
  curl_mime_encoder(part, "quoted-printable");

  SetHost(curl.get(), settings);
  curl_easy_setopt(curl.get(), CURLOPT_MAIL_FROM, ("<" + sender + ">").c_str());
  curl_easy_setopt(curl.get(), CURLOPT_MAIL_RCPT, recipients.get());
  curl_easy_setopt(curl.get(), CURLOPT_HTTPHEADER, headers.get());
  curl_easy_setopt(curl.get(), CURLOPT_MIMEPOST, content.get());
  char details[CURL_ERROR_SIZE] = "";
  curl_easy_setopt(curl.get(), CURLOPT_ERRORBUFFER, details);
  const CURLcode result = curl_easy_perform(curl.get());
  if (result == CURLE_OK) return;
  const std::string reason = *details ? details : curl_easy_strerror(result);
  if (HasLetIn(curl.get(), result)) throw FailedAtHost(reason);
  throw std::runtime_error(reason);
}

}  // namespace server
