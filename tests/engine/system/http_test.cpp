/*
 * Sends requests to a small server on this machine and checks bodies, headers, progress, time
 * limits and outcomes; one test puts answerHttp in the network's place. After Send, a test lets
 * frames pass until the task is done, which Finish does for the simple cases. SlowLine is a server
 * of bare sockets that reads an upload at a set speed and can stop halfway. A second TestServer,
 * made with a certificate, answers the enciphered requests.
 */
#include "engine/system/http.h"

#include <arpa/inet.h>
#include <chrono>
#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <thread>
#include <unistd.h>

#include "engine/core/clock.h"
#include "engine/system/application.h"
#include "engine/system/files.h"
#include "tests/support/frames.h"
#include "tests/support/scratch_folder.h"
#include "tests/support/test_server.h"

namespace {

class HttpTest : public testing::Test {
 protected:
  void TearDown() override {
    frames.Clear();
    ResetSystem();
  }

  static void Frame() {
    // The sockets need real time and the tasks need frame time, so both move on by 2 ms.
    std::this_thread::sleep_for(std::chrono::milliseconds(2));
    StepFrames(1, 0.002);
  }
  static void Finish(HttpRequest& request) {
    const auto sent = request.Send();
    while (!sent.IsDone()) Frame();
    EXPECT_TRUE(request.IsDone());
  }

  TestServer server;
};

// Takes one upload over a line of 200 kB a second, which ends after so many bytes. Its name has two
// addresses, of which the first refuses.
class SlowLine {
 public:
  SlowLine(size_t size, size_t end) {
    constexpr int shortBuffer = 4096;
    // Set before listen, so that the accepted line inherits it: with a small buffer the system
    // can't take much of the upload in before the thread reads it.
    setsockopt(listener_, SOL_SOCKET, SO_RCVBUF, &shortBuffer, sizeof shortBuffer);
    sockaddr_in6 place{};
    place.sin6_family = AF_INET6;
    place.sin6_addr = in6addr_loopback;
    socklen_t length = sizeof place;
    if (bind(listener_, reinterpret_cast<sockaddr*>(&place), length) != 0) {
      inet_pton(AF_INET6, "::ffff:127.0.0.1", &place.sin6_addr);  // where there is no IPv6
      bind(listener_, reinterpret_cast<sockaddr*>(&place), length);
    }
    listen(listener_, 1);
    // The port was left at 0, so the system chose one, which is read back here for the address.
    getsockname(listener_, reinterpret_cast<sockaddr*>(&place), &length);
    address = "http://localhost:" + std::to_string(ntohs(place.sin6_port)) + "/";
    thread_ = std::jthread([=, this](const std::stop_token& stop) {
      const int line = accept(listener_, nullptr, nullptr);
      char bytes[4000];
      for (size_t got = 0; got < size && !stop.stop_requested();) {
        // 4000 bytes every 20 ms are 200 kB a second. Once end is reached nothing more is read; if
        // end is below size, the loop goes on, and the line stays open and silent until a stop is
        // requested.
        if (got < end) got += static_cast<size_t>(recv(line, bytes, sizeof bytes, MSG_WAITALL));
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
      }
      const std::string reply = "HTTP/1.1 200 OK\r\nContent-Length: 0\r\n\r\n";
      // The client may have hung up by now; without MSG_NOSIGNAL the send could then end the whole
      // test run with SIGPIPE.
      send(line, reply.data(), reply.size(), MSG_NOSIGNAL);
      close(line);
    });
  }
  ~SlowLine() {
    // Asks the thread to stop and joins it before the socket that it uses is closed.
    thread_ = {};
    close(listener_);
  }

  std::string address;

 private:
  const int listener_ = socket(AF_INET6, SOCK_STREAM, 0);
  std::jthread thread_;
};

}  // namespace

TEST_F(HttpTest, FormsTravelInOrderAndAsMultipartOnceTheyHaveAFile) {
  TestServer::Request got;
  server.Answer("/form", [&](const auto& request) {
    got = request;
    return TestServer::Reply{.body = "thanks"};
  });
  HttpForm form;
  form.AddField("text", "a&b=c d+é");
  form.AddField("empty", "");
  auto request = HttpRequest::Post(server.Address("/form"), form);
  // Line breaks are taken out of a header's value, so the text behind them can't become a header
  // of its own.
  request.SetHeader("Authorization", "Bearer secret\r\nX-Other: 1");
  Finish(request);
  EXPECT_EQ(request.Body(), "thanks");
  EXPECT_EQ(got.headers["content-type"], "application/x-www-form-urlencoded");
  EXPECT_EQ(got.fields["text"], "a&b=c d+é");
  EXPECT_EQ(got.headers["authorization"], "Bearer secretX-Other: 1");

  const std::string bytes("zip\0\r\n", 6);
  // The form keeps its earlier fields; the file alone changes how it is sent.
  form.AddFile("fileToUpload", bytes, "backup.zip", "application/zip");
  auto upload = HttpRequest::Post(server.Address("/form"), form);
  Finish(upload);
  EXPECT_TRUE(got.headers["content-type"].starts_with("multipart/form-data"));
  EXPECT_EQ(got.fields["text"], "a&b=c d+é");
  EXPECT_EQ(got.fields["fileToUpload"], bytes);
  EXPECT_EQ(got.fileNames["fileToUpload"], "backup.zip");
}

TEST_F(HttpTest, LargeUploadsTellTheirProgressAndTakeFewFrames) {
  server.Answer("/upload", [](const auto& request) {
    return TestServer::Reply{.body = std::to_string(request.body.size())};
  });
  std::string bytes;
  bytes.resize(50'000'000, 'x');
  auto request = HttpRequest::Post(server.Address("/upload"), bytes, "application/zip");
  const auto sent = request.Send();
  int risings = 0;
  for (float last = 0; !sent.IsDone(); last = request.UploadProgress()) {
    Frame();
    // Counts the frames in which progress grew. Fewer than 400 for 50 MB means more than 125 kB at
    // a time on average.
    risings += request.UploadProgress() > last;
  }
  EXPECT_EQ(request.Body(), "50000000");
  EXPECT_GT(risings, 1);
  EXPECT_LT(risings, 400);
}

TEST_F(HttpTest, RawBodiesKeepTheirBytesAndType) {
  TestServer::Request got;
  server.Answer("/raw", [&](const auto& request) {
    got = request;
    return TestServer::Reply{};
  });
  const std::string bytes("{\0}", 3);
  auto request = HttpRequest::Post(server.Address("/raw"), bytes, "application/json");
  Finish(request);
  EXPECT_EQ(request.Outcome(), HttpOutcome::Success);
  EXPECT_EQ(got.body, bytes);
  EXPECT_EQ(got.headers["content-type"], "application/json");
}

TEST_F(HttpTest, FailuresHaveStatusTextAndBody) {
  server.Answer("/gone", [](const auto&) { return TestServer::Reply{404, "<no page>"}; });
  server.Answer("/broken", [](const auto&) { return TestServer::Reply{500, "sorry"}; });

  auto missing = HttpRequest::Get(server.Address("/gone"));
  Finish(missing);
  EXPECT_EQ(missing.Outcome(), HttpOutcome::ProtocolError);
  EXPECT_EQ(missing.Status(), 404);
  EXPECT_EQ(missing.ErrorText(), "404 Not Found");
  EXPECT_EQ(missing.Body(), "<no page>");

  auto broken = HttpRequest::Head(server.Address("/broken"));
  Finish(broken);
  EXPECT_EQ(broken.Status(), 500);
  EXPECT_EQ(broken.Body(), "");

  // With nobody listening there, no reply comes that could have a status, so it stays 0.
  auto nobody = HttpRequest::Get("http://127.0.0.1:1/");
  Finish(nobody);
  EXPECT_EQ(nobody.Outcome(), HttpOutcome::ConnectionError);
  EXPECT_EQ(nobody.Status(), 0);
  EXPECT_NE(nobody.ErrorText(), "");
}

TEST_F(HttpTest, SeveralRunAtOnceWithProgressAbortAndTimeOut) {
  const std::string body(2'000'000, 'x');
  server.Answer("/slow", [&](const auto&) { return TestServer::Reply{200, body, 0.4}; });
  server.Answer("/endless", [&](const auto&) { return TestServer::Reply{200, body, 8}; });
  auto download = HttpRequest::Get(server.Address("/slow"));
  auto aborted = HttpRequest::Get(server.Address("/endless"));
  auto late = HttpRequest::Get(server.Address("/endless"));
  late.SetTimeout(1);
  const auto all = WhenAll({download.Send(), aborted.Send(), late.Send()});

  float last = 0;
  int steps = 0;
  while (!all.IsDone()) {
    Frame();
    const float progress = download.DownloadProgress();
    EXPECT_GE(progress, last);
    if (progress > last && progress < 1) ++steps;
    last = progress;
    // Runs again in each later frame, so Abort has to bear being repeated on a request that has
    // already ended.
    if (progress > 0.3f) aborted.Abort();
  }
  EXPECT_GT(steps, 3);
  EXPECT_EQ(last, 1);
  EXPECT_EQ(download.Body(), body);
  EXPECT_EQ(aborted.Outcome(), HttpOutcome::ConnectionError);
  EXPECT_EQ(late.Outcome(), HttpOutcome::ConnectionError);
  EXPECT_FALSE(IsHttpBusy());
}

TEST_F(HttpTest, ARequestThatNobodyKeepsEndsQuietly) {
  server.Answer("/endless", [&](const auto&) { return TestServer::Reply{200, "text", 2}; });
  auto request = std::make_unique<HttpRequest>(HttpRequest::Get(server.Address("/endless")));
  const auto sent = request->Send();
  Frame();
  // Dropping the request before its reply is complete has to end its task too, or whoever awaits
  // it would wait on.
  request = nullptr;
  Frame();
  EXPECT_TRUE(sent.IsDone());
  EXPECT_FALSE(IsHttpBusy());
}

TEST_F(HttpTest, LocalFilesAreReadByTheirPathAsItIs) {
  ScratchFolder folder;
  // The %20 is part of the file's name and the space stands as it is; decoding the path would miss
  // the file.
  const auto path = folder / "a sound%20.mp3";
  Files::Write(path, "bytes");
  auto request = HttpRequest::Get("file://" + path);
  Finish(request);
  EXPECT_EQ(request.Body(), "bytes");
  auto missing = HttpRequest::Get("file://" + path + "x");
  Finish(missing);
  EXPECT_EQ(missing.Outcome(), HttpOutcome::ConnectionError);
}

TEST(HttpAddress, RefusesWhatWouldHaveToBeEscaped) {
  // Relative paths, other schemes and letters beyond ASCII pass. A blank, a line break, a %
  // without two hex digits, a missing host or a port that is no number doesn't.
  for (const char* good :
       {"https://host.org/a/b.png?x=1&y=%20#part", "images/p1.png", "/a/b", "http://127.0.0.1:8080",
        "store://details?id=app", "https://host/針.png"})
    EXPECT_TRUE(IsWellFormedAddress(good)) << good;
  for (const char* bad : {"", "https://host/a b", "a b", "https://host/%zz", "https://", "a\nb",
                          "https://host:port/"})
    EXPECT_FALSE(IsWellFormedAddress(bad)) << bad;
}

TEST_F(HttpTest, AReplyHasALargestSizeAndIsRefusedBeforeItArrives) {
  constexpr size_t size = 65 << 20;
  server.Answer("/large",
                [&](const auto&) { return TestServer::Reply{.body = std::string(size, 'x')}; });
  auto request = HttpRequest::Get(server.Address("/large"));
  request.Send().Forget();
  // Progress stays 0 because the request is refused before its body is taken in.
  for (; !request.IsDone(); Frame()) EXPECT_EQ(request.DownloadProgress(), 0);
  EXPECT_EQ(request.Outcome(), HttpOutcome::DataProcessingError);
  EXPECT_TRUE(request.Body().empty());
  auto video = HttpRequest::GetLargeFile(server.Address("/large"));
  Finish(video);
  EXPECT_EQ(video.Body().size(), size);
}

TEST_F(HttpTest, ALargeFileMayTakeLongButNotStandStill) {
  for (const auto& [seconds, outcome] :
       {std::pair(600.0, HttpOutcome::Success),
        std::pair(std::numeric_limits<double>::infinity(), HttpOutcome::ConnectionError)}) {
    answerHttp = [&](const HttpCall&) { return HttpReply{.body = "frames", .seconds = seconds}; };
    auto request = HttpRequest::GetLargeFile("https://example.org/video.mp4");
    const auto sent = request.Send();
    // Each turn is a second of frame time that nobody waits for. A reply of 600 seconds still
    // succeeds, so the whole time has no such limit; one that never comes has to fail within these
    // 610 turns.
    for (int second = 0; second < 610 && !sent.IsDone(); ++second) {
      PollHttp();
      StepFrames(1, 1);
    }
    EXPECT_EQ(request.Outcome(), outcome);
  }
}

// The system takes all of it at once, and sends it for as long as the line needs.
TEST_F(HttpTest, AnUploadMovesAsLongAsItsBytesArrive) {
  constexpr size_t size = 400'000;
  const SlowLine slow(size, size), broken(size, size / 4);
  HttpForm form;
  form.AddFile("fileToUpload", std::string(size, 'x'), "backup.zip", "application/zip");
  auto upload = HttpRequest::Post(slow.address, form);
  auto stuck = HttpRequest::Post(broken.address, form);
  // The whole upload takes 400,000 / 200,000 = 2 seconds, more than the 0.8 allowed without
  // movement, so bytes that arrive have to start the wait anew. The broken line reads its 100,000
  // bytes in half a second and then stands still.
  upload.SetIdleTimeout(0.8);
  stuck.SetIdleTimeout(0.8);
  const auto both = WhenAll({upload.Send(), stuck.Send()});
  while (!both.IsDone()) Frame();
  EXPECT_EQ(upload.Status(), 200);
  EXPECT_EQ(stuck.ErrorText(), "nothing moved any more");
}

TEST_F(HttpTest, AnEncipheredRequestWantsAKnownCertificateAndNeverGoesOnInTheClear) {
  const ScratchFolder folder;
  TestServer secure(folder / "certificate.pem");
  int callsInTheClear = 0;
  server.Answer("/end", [&](const auto&) {
    ++callsInTheClear;
    return TestServer::Reply{};
  });
  secure.Answer("/end", [](const auto&) { return TestServer::Reply{}; });
  secure.Answer("/on", [](const TestServer::Request& request) {
    // The request's body names the next address, so followTo chooses where the redirect leads.
    return TestServer::Reply{.status = 307, .location = request.body};
  });
  const auto followTo = [&](const TestServer& next) {
    auto request = HttpRequest::Post(secure.Address("/on"), next.Address("/end"), "text/plain");
    Finish(request);
    return std::pair(request.Outcome(), request.Status());
  };
  // Has to come before the variable is set: the certificate is still unknown, so not even the
  // status of the redirect arrives.
  EXPECT_EQ(followTo(secure), std::pair(HttpOutcome::ConnectionError, 0));

  // OpenSSL reads the certificates it accepts from this file. The variable counts for the whole
  // process, so it is taken back at the end.
  setenv("SSL_CERT_FILE", (folder / "certificate.pem").c_str(), 1);
  EXPECT_EQ(followTo(secure), std::pair(HttpOutcome::Success, 200));
  // The step from https to http isn't taken: the status stays that of the redirect, and the plain
  // server gets no call.
  EXPECT_EQ(followTo(server), std::pair(HttpOutcome::ConnectionError, 307));
  EXPECT_EQ(callsInTheClear, 0);
  unsetenv("SSL_CERT_FILE");
}
