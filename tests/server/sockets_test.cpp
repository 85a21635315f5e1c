/*
 * Talks to a real listener over loopback TCP with HTTP requests written out by hand. A test first
 * calls Listen() for a free port, then Exchange() or Send(), each of which opens a new connection,
 * sends one request and reads one reply. The mail tests turn this round: TakeMail() plays the mail
 * host on a second thread while the server under test connects to it. The last test needs no
 * sockets and kills a child process to see what is left on disk.
 */
#include <arpa/inet.h>
#include <csignal>
#include <future>
#include <unistd.h>

#include "server/listener.h"
#include "tests/server/server_fixture.h"

namespace server {
namespace {

// A connection on this machine that gives up after some seconds.
class Socket {
 public:
  // Without an argument this opens a new TCP socket, while Accept() hands in a handle that is
  // already open. Both time limits matter: a peer that stays silent ends the call after 20 seconds
  // instead of hanging the whole run.
  explicit Socket(int handle = socket(AF_INET, SOCK_STREAM, 0)) : handle_(handle) {
    const timeval patience{.tv_sec = 20};
    for (const int option : {SO_RCVTIMEO, SO_SNDTIMEO}) {
      setsockopt(handle_, SOL_SOCKET, option, &patience, sizeof patience);
    }
  }
  // A copy would close the same handle twice. Accept() can still return a Socket by value, since
  // the object is built in place at the caller.
  Socket(const Socket&) = delete;
  ~Socket() { close(handle_); }

  void Connect(int port) {
    address_.sin_port = htons(port);
    EXPECT_EQ(connect(handle_, Address(), size_), 0);
  }
  // The port in address_ is still zero here, so bind() lets the system pick a free one.
  // getsockname() writes the choice back into address_, from where it is returned in host byte
  // order.
  int Listen() {
    EXPECT_EQ(bind(handle_, Address(), size_), 0);
    listen(handle_, 1);
    getsockname(handle_, Address(), &size_);
    return ntohs(address_.sin_port);
  }
  Socket Accept() const { return Socket(accept(handle_, nullptr, nullptr)); }
  void Send(const std::string& bytes) const {
    // With MSG_NOSIGNAL a peer that has closed gives an error rather than SIGPIPE, which would end
    // the test process.
    send(handle_, bytes.data(), bytes.size(), MSG_NOSIGNAL);
  }
  // Without an end, until the other side closes.
  std::string Read(const std::string& end = "") const {
    std::string bytes;
    // One byte at a time, so that nothing after the end mark is taken from the socket: Exchange()
    // reads the head first and the body with a second call. A close, an error or the time limit
    // ends the loop too, with what has come so far.
    for (char c; (end.empty() || !bytes.ends_with(end)) && recv(handle_, &c, 1, 0) == 1;)
      bytes += c;
    return bytes;
  }

 private:
  sockaddr* Address() { return reinterpret_cast<sockaddr*>(&address_); }

  int handle_;
  sockaddr_in address_{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
  socklen_t size_ = sizeof address_;
};

// Each field adds "&name=value" and the first "&" is cut off at the end, so "a" with "b c+" gives
// "a=b+c%2B". There has to be at least one field, as substr(1) throws on an empty string. The
// bytes are unsigned, which keeps those of UTF-8 letters in the range that isalnum() allows.
std::string Encoded(const Texts& fields) {
  std::string body;
  for (const auto& [name, value] : fields) {
    body += "&" + name + "=";
    for (const unsigned char c : value) {
      char code[4];
      std::snprintf(code, sizeof code, "%%%02X", c);
      body += c == ' ' ? "+" : std::isalnum(c) ? std::string(1, static_cast<char>(c)) : code;
    }
  }
  return body.substr(1);
}

// The boundary "cut" must be the one that Send() names in its Content-Type. Each part opens with
// "--cut", and "--cut--" closes the form.
std::string InParts(const Request& request) {
  std::string body;
  const auto add = [&](const Texts& parts, const std::string& fileName) {
    for (const auto& [name, value] : parts) {
      body += "--cut\r\nContent-Disposition: form-data; name=\"" + name + "\"" + fileName +
              "\r\n\r\n" + value + "\r\n";
    }
  };
  add(request.fields, "");
  // The file name points out of its folder, and an upload under it is still expected to work.
  add(request.files, "; filename=\"../clouddata.zip\"");
  return body + "--cut--\r\n";
}

class Sockets : public ServerTest {
 protected:
  void Listen() {
    // Port 0 asks for a free port, so the real one is read back from the digits after the last
    // colon of the address.
    listener.emplace("127.0.0.1", 0, TestOptions());
    port = std::stoi(listener->Address().substr(listener->Address().rfind(':') + 1));
  }
  // Each header line passed in must bring its own line end, because the blank line that closes the
  // head follows at once. In "HTTP/1.1 200 OK" the status starts at index 9 and stoi() stops at
  // the space. If no head came, substr() throws and the test fails.
  Reply Exchange(const std::string& start, const std::string& headers = "",
                 const std::string& body = "") const {
    Socket socket;
    socket.Connect(port);
    socket.Send(start + " HTTP/1.1\r\nContent-Length: " + std::to_string(body.size()) + "\r\n" +
                headers + "\r\n" + body);
    const auto head = socket.Read("\r\n\r\n");
    return {.status = std::stoi(head.substr(9)), .body = socket.Read()};
  }
  // A request with files goes out as multipart, one without as a plain form. Authorization must be
  // set, since at() throws without it.
  Reply Send(const Request& request) const {
    const bool hasFiles = !request.files.empty();
    const std::string type =
        hasFiles ? "multipart/form-data; boundary=cut" : "application/x-www-form-urlencoded";
    return Exchange("POST " + request.path,
                    "Content-Type: " + type +
                        "\r\nAuthorization: " + request.headers.at("Authorization") + "\r\n",
                    hasFiles ? InParts(request) : Encoded(request.fields));
  }

  // Empty until Listen(), so a test can make users or write files before anything is served.
  std::optional<Listener> listener;
  int port = 0;
};

TEST_F(Sockets, FormsAndFilesArriveAsTheyWereSent) {
  const User ann = NewUser("ann@example.org");
  Listen();
  // A leading space, UTF-8 and the signs "+", "=", "&" and "%" would each come out changed if
  // encoding and decoding didn't match.
  const std::string message = " 足三里 a+b=c&d 100% " + std::string(20000, 'x');
  const Texts mail = {{"replyToEmail", "a+b@example.org"}, {"message", message}};
  EXPECT_EQ(Result(Send(Form("sendSupportEmail", mail)).body).key, "ok");
  EXPECT_EQ(server->Outbox().back().body, message);

  const auto upload = [&](const std::string& archive) {
    return Result(Send(Form("uploadFileToCloud", {{"title", "Größe"}, {"metadata", ""}}, ann,
                            {{"fileToUpload", archive}}))
                      .body);
  };
  // The length of 10 is given because the zero byte would otherwise end the text. The bytes also
  // begin like the delimiter "\r\n--cut" but break off before the "t", so a parser must take them
  // as content.
  const std::string archive = std::string("PK\0\r\n--cu\xFF", 10) + std::string(50000, '\0');
  EXPECT_EQ(upload(archive).key, "ok");
  EXPECT_EQ(upload(std::string(22 << 20, 'x')).key, "FileTooLarge");
  Request download = Form("getCloudFileList", {}, ann);
  // The list's reply names the file's address, which becomes the only field of the download. The
  // right side is worked out first, so the list is still asked for with the old fields.
  download.fields = {{"fileUrl", Result(Send(download).body).Data().at(0)["fileUrl"]}};
  download.path = "/apps/php/users/v2/pages/downloadCloudFile.php";
  EXPECT_EQ(Send(download).body, archive);
}

TEST_F(Sockets, LinksAndRangesWorkAndWhatIsBrokenIsRefused) {
  WriteFile(folder / "public/app/a film.mp4", "0123456789");
  Listen();
  Send(Form("register", {{"email", "ann@example.org"}, {"password", password}}));
  ASSERT_THAT(LastLink(), testing::StartsWith(listener->Address()));
  const auto link = LastLink().substr(listener->Address().size());
  // Opening the link doesn't use it up, only the POST does, after which it counts as gone.
  EXPECT_EQ(Exchange("GET " + link).status, 200);
  EXPECT_EQ(Exchange("POST " + link).status, 200);
  EXPECT_EQ(Exchange("GET " + link).status, 410);

  // Both ends of a range are included, so 2-4 is three bytes. Of the ten bytes there are, 8-20 is
  // cut to the last two, while 20- starts behind the end and is refused.
  const Reply part = Exchange("GET /app/a%20film.mp4", "Range: bytes=2-4\r\n");
  EXPECT_EQ(part.status, 206);
  EXPECT_EQ(part.body, "234");
  EXPECT_EQ(Exchange("GET /app/a%20film.mp4", "Range: bytes=8-20\r\n").body, "89");
  EXPECT_EQ(Exchange("GET /app/a%20film.mp4", "Range: bytes=20-\r\n").status, 416);
  EXPECT_EQ(Exchange("GET /app/a%20film.mp4", "Range: bytes=0-,0-\r\n").status, 416);
  EXPECT_EQ(Exchange("GET /" + std::string(8000, 'x')).status, 404);
  EXPECT_EQ(Exchange("PUT /").status, 405);
  // The form ends within a part's header although Content-Length is right, so the form is at fault
  // and not the connection.
  const auto broken =
      Exchange("POST /apps/php/users/v2/cloudAPI.php",
               "Content-Type: multipart/form-data; boundary=cut\r\n", "--cut\r\nCon");
  EXPECT_EQ(Result(broken.body).key, "invalidRequest");
  EXPECT_THROW(Listener("127.0.0.1", port, TestOptions()), std::runtime_error);
}

TEST_F(Sockets, RepliesArePackedByGzipWhateverElseIsOffered) {
  Listen();
  const auto start = "POST " + Wires().at("getComments").path;
  // A gzip stream starts with these two bytes, while an unpacked reply starts with the brace of
  // its JSON.
  EXPECT_THAT(Exchange(start, "Accept-Encoding: gzip, deflate, br\r\n").body,
              testing::StartsWith("\x1F\x8B"));
  EXPECT_THAT(Exchange(start, "Accept-Encoding: br\r\n").body, testing::StartsWith("{"));
}

TEST_F(Sockets, SlowUploadsHoldUpNobodyElse) {
  Listen();
  std::vector<std::unique_ptr<Socket>> senders;
  // Each sender promises 1000 bytes, sends five and stays connected until the test ends. If
  // waiting for them held up the listener, the plain GET would miss its five seconds.
  for (int i = 0; i < 40; ++i) {
    senders.push_back(std::make_unique<Socket>());
    senders.back()->Connect(port);
    senders.back()->Send("POST " + Wires().at("uploadFileToCloud").path +
                         " HTTP/1.1\r\nContent-Length: 1000\r\n"
                         "Content-Type: multipart/form-data; boundary=cut\r\n\r\n--cut");
  }
  const auto begin = std::chrono::steady_clock::now();
  EXPECT_EQ(Exchange("GET /").status, 200);
  EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(5));
}

// One of them must not use up what all may sign up.
TEST_F(Sockets, SignUpsAreLimitedForEachSenderBehindTheProxy) {
  Listen();
  int number = 0;
  const auto signUp = [&](const std::string& sender) {
    // A new e-mail address each time, so that only the sender can be what is limited.
    Request request = Form(
        "register", {{"email", std::to_string(++number) + "@example.org"}, {"password", password}});
    // The value is written into the head as it is, so the line break in it starts a second header.
    if (!sender.empty()) request.headers["Authorization"] += "\r\nX-Real-IP: " + sender;
    return Result(Send(request).body).key;
  };
  for (int i = 0; i < 2; ++i) EXPECT_EQ(signUp("2001:db8::" + std::to_string(i)), "ok");
  MultiplyUses(250);  // a whole school
  // Written out this is 2001:db8:0:0:1:2:3:4, which shares its first four groups with the two
  // senders before and so counts with them. 2001:db8:0:1::1 differs in the fourth group and counts
  // alone, as does each IPv4 address.
  EXPECT_EQ(signUp("2001:db8::1:2:3:4"), "emailSendFailed");
  for (const char* other : {"2001:db8:0:1::1", "192.0.2.1", "192.0.2.2", ""}) {
    EXPECT_EQ(signUp(other), "ok") << other;
  }
}

// Plays a mail server for one mail, and returns all that it heard.
std::string TakeMail(const Socket& door, const std::string& answer = "250 ok") {
  const Socket socket = door.Accept();
  std::string heard;
  socket.Send("220 ready\r\n");
  // Runs until the client hangs up. Every command gets "250 ok" except DATA, after which the mail
  // is read in one go up to the line with a lone dot, so that its lines aren't answered as
  // commands.
  for (std::string line; !(line = socket.Read("\n")).empty();) {
    heard += line;
    if (line == "DATA\r\n") {
      socket.Send("354 go on\r\n");
      heard += socket.Read("\r\n.\r\n");
      socket.Send(answer + "\r\n");
      continue;
    }
    socket.Send("250 ok\r\n");
  }
  return heard;
}

TEST_F(Sockets, MailsGoToTheSmtpHostButItsPasswordNeverInTheClear) {
  Socket door;
  Json settings = {{"smtpHost", "127.0.0.1:" + std::to_string(door.Listen())},
                   {"senderAddress", "points@example.org"}};
  StartWith(settings);
  // The mail host must run on its own thread, as Register() waits for the outcome of the mail.
  // std::async needs the answer spelled out, because default arguments are lost through a function
  // pointer.
  auto heard = std::async(std::launch::async, TakeMail, std::cref(door), "250 ok");
  EXPECT_EQ(Register("ann@example.org"), "ok");
  const auto mail = heard.get();
  // The "=" after "token" arrives as "=3D", since the mail is encoded as quoted-printable.
  for (const char* part : {"MAIL FROM:<points@example.org>", "RCPT TO:<ann@example.org>",
                           "\r\nTo: ann@example.org\r\n", "/account/activate?token=3D"}) {
    EXPECT_THAT(mail, HasSubstr(part));
  }

  // The host's bare "250 ok" never offers encryption, so with a password set the server has to
  // give up before it logs in or names a sender.
  settings.update({{"smtpUser", "points"}, {"smtpPassword", "the mail's"}});
  StartWith(settings);
  heard = std::async(std::launch::async, TakeMail, std::cref(door), "");
  EXPECT_EQ(Register("bob@example.org"), "emailSendFailed");
  EXPECT_EQ(server->Outbox().size(), 1u);
  EXPECT_THAT(heard.get(), Not(testing::ContainsRegex("AUTH|MAIL FROM")));
  EXPECT_THAT(log, HasSubstr("a mail could not be sent"));
}

// Or strangers could have it asked for ever, with words that it takes for spam.
TEST_F(Sockets, AMailThatItsHostRefusesCountsAsSent) {
  Socket door;
  StartWith({{"smtpHost", "127.0.0.1:" + std::to_string(door.Listen())}});
  for (int i = 0; i < 5; ++i) {
    const auto heard = std::async(std::launch::async, TakeMail, std::cref(door), "554 spam");
    EXPECT_EQ(Register("ann@example.org"), "emailSendFailed");
  }
  StartWith(Json::object());
  // The sixth try fails although no mail host is set any more: the five refused mails have used up
  // what this address may ask for, and the restart doesn't forget them.
  EXPECT_EQ(Register("ann@example.org"), "emailSendFailed");
  EXPECT_EQ(server->Outbox().size(), 5u);
}

TEST_F(Sockets, WhatWasConfirmedSurvivesAKill) {
  const User ann = NewUser("ann@example.org");
  // The server is let go first, because the child process starts its own one on the same data.
  server.reset();
  const auto uploadAndDie = [&] {
    Start();
    if (Post("uploadFileToCloud", {{"title", "Kept"}}, ann, {{"fileToUpload", "PK"}}).key == "ok") {
      // SIGKILL runs no destructors and flushes nothing, so only what was stored before the "ok"
      // can be found. If the upload fails, the child isn't killed and EXPECT_EXIT reports it.
      raise(SIGKILL);
    }
  };
  EXPECT_EXIT(uploadAndDie(), testing::KilledBySignal(SIGKILL), "");
  Start();
  EXPECT_EQ(Each(Post("getCloudFileList", {}, ann).Data(), "title"), R"(["Kept"])");
}

}  // namespace
}  // namespace server
