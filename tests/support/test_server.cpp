/*
 * Runs a web server on the loopback address, with TLS if it is given a file for the certificate.
 * The constructor binds a free port, starts the listening thread and waits until the server runs,
 * so Address can be used at once. A request is copied into a plain Request, the test's function
 * makes a Reply of it, and Send passes that on, whole or in slow pieces. The destructor breaks off
 * slow replies before it stops the server and joins the thread.
 */
#include "tests/support/test_server.h"

#include <algorithm>
#include <atomic>
#include <httplib.h>
#include <openssl/pem.h>
#include <thread>

struct TestServer::Parts {
  std::unique_ptr<httplib::Server> server;
  std::string scheme;
  std::thread thread;
  std::atomic<bool> isEnding = false;
  int port = 0;

  void Send(const Reply& reply, httplib::Response& response) {
    response.status = reply.status;
    if (!reply.location.empty()) response.set_header("Location", reply.location);
    if (reply.seconds <= 0) return response.set_content(reply.body, "application/octet-stream");
    constexpr size_t pieces = 20;
    // A reply over 2 seconds pauses for 0.1 before each piece.
    const auto pause = std::chrono::duration<double>(reply.seconds / pieces);
    // The pieces are sent after Send has returned, so the lambda keeps its own copy of the body.
    response.set_content_provider(
        reply.body.size(), "application/octet-stream",
        [this, body = reply.body, pause](size_t start, size_t length, httplib::DataSink& sink) {
          std::this_thread::sleep_for(pause);
          // Returning false breaks off the transfer, so the end of a test waits for about one
          // pause, not for the whole body.
          if (isEnding) return false;
          // The extra byte keeps pieces from being empty when the body has fewer than 20. A body
          // of 100 bytes goes in pieces of 6, thus 17 of them.
          return sink.write(body.data() + start, std::min(length, body.size() / pieces + 1));
        });
  }
};

namespace {

TestServer::Request Read(const httplib::Request& request) {
  TestServer::Request read{request.method, request.body, {}, {}, {}};
  for (const auto& [name, value] : request.headers) {
    auto lower = name;
    std::ranges::transform(lower, lower.begin(), [](unsigned char c) { return std::tolower(c); });
    // Of headers with the same name the last one stays.
    read.headers[lower] = value;
  }
  for (const auto& [name, value] : request.params) read.fields[name] = value;
  // Files come after the parameters and replace a field of the same name.
  for (const auto& [name, file] : request.files) {
    read.fields[name] = file.content;
    read.fileNames[name] = file.filename;
  }
  return read;
}

std::unique_ptr<httplib::Server> SecureServer(const std::string& certificateFile) {
  EVP_PKEY* key = EVP_EC_gen("P-256");
  X509* certificate = X509_new();
  X509_NAME* name = X509_get_subject_name(certificate);
  X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC,
                             reinterpret_cast<const unsigned char*>("127.0.0.1"), -1, -1, 0);
  // Issuer and subject are the same, as the certificate is signed with its own key.
  X509_set_issuer_name(certificate, name);
  X509_gmtime_adj(X509_getm_notBefore(certificate), -60);
  X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
  X509_set_pubkey(certificate, key);
  // The signature covers the fields above, so they have to be set before it.
  X509_sign(certificate, key, EVP_sha256());

  BIO* file = BIO_new_file(certificateFile.c_str(), "w");
  PEM_write_bio_X509(file, certificate);
  BIO_free(file);
  auto server = std::make_unique<httplib::SSLServer>(certificate, key);
  // The server's TLS context holds references of its own, so these can go.
  X509_free(certificate);
  EVP_PKEY_free(key);
  return server;
}

}  // namespace

TestServer::TestServer(const std::string& certificateFile) : parts_(std::make_unique<Parts>()) {
  const bool isClear = certificateFile.empty();
  parts_->server = isClear ? std::make_unique<httplib::Server>() : SecureServer(certificateFile);
  parts_->scheme = isClear ? "http" : "https";
  parts_->server->set_keep_alive_max_count(1);  // else stopping waits for idle connections
  // Binding before the thread starts makes the port known here.
  parts_->port = parts_->server->bind_to_any_port("127.0.0.1");
  parts_->thread = std::thread([this] { parts_->server->listen_after_bind(); });
  while (!parts_->server->is_running()) std::this_thread::yield();
}

TestServer::~TestServer() {
  // Set before stopping, so that replies under way see it after their pause.
  parts_->isEnding = true;
  parts_->server->stop();
  parts_->thread.join();
}

// The function runs on a thread of the server: what it shares with the test needs a lock or an
// atomic.
void TestServer::Answer(const std::string& path, std::function<Reply(const Request&)> reply) {
  const auto handler = [this, reply = std::move(reply)](const httplib::Request& request,
                                                        httplib::Response& response) {
    parts_->Send(reply(Read(request)), response);
  };
  parts_->server->Get(path, handler);
  parts_->server->Post(path, handler);
}

std::string TestServer::Address(const std::string& path) const {
  return parts_->scheme + "://127.0.0.1:" + std::to_string(parts_->port) + path;
}
