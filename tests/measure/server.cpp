// What a long list costs the server, and how a class fares that opens such lists together.
#include "server/server.h"

#include <algorithm>
#include <csignal>
#include <curl/curl.h>
#include <filesystem>
#include <future>
#include <list>
#include <nlohmann/json.hpp>
#include <sys/prctl.h>
#include <sys/wait.h>
#include <unistd.h>

#include "server/database.h"
#include "tests/measure/measuring.h"

namespace measuring {
namespace {

// The fill script repeats 361 as a number of its own, and a reported figure names the 30 students
// in its text, so a change here has to be made there too.
constexpr int points = 361, classSize = 30, pagesOfEach = 3;
constexpr const char* api = "/apps/php/users/v2/contributionsAPI.php";

// All of one type and language, which makes the longest lists: 277 for each point.
constexpr const char* fill = R"(
BEGIN;
CREATE TEMP TABLE numbers AS
  WITH RECURSIVE up(n) AS (SELECT 0 UNION ALL SELECT n + 1 FROM up WHERE n < 99999) SELECT n FROM up;
INSERT INTO users (email, name, password, thumbnail)
  SELECT n || '@example.org', 'user ' || n, '', n || '.jpg' FROM numbers WHERE n < 1000;
INSERT INTO pictures SELECT thumbnail, id, randomblob(4000) FROM users;
INSERT INTO contributions (user, app, language, type, points, title, content, created, updated)
  SELECT 2 + n % 1000, 'app', 'en', 'general', json_array('P' || (n % 361)), '',
         json_object('content', printf('%.200c', 'x')), n, n FROM numbers;
INSERT INTO listings SELECT app, points ->> 0, type, language, id FROM contributions;
INSERT INTO votes SELECT id, 2 + (id + n) % 1000, 1 FROM contributions,
  (SELECT 0 AS n UNION SELECT 1 UNION SELECT 2);
INSERT INTO comments (contribution, user, text, created)
  SELECT id, user, 'A comment.', created FROM contributions;
COMMIT;
)";

// The remainder keeps any point that is not negative within P0 to P360, the names that the fill
// script gives. User 2 is the first author there, as authors are counted from 2.
server::Texts ListFields(int point) {
  return {{"action", "getSelelectionContributions"},
          {"appID", "app"},
          {"languageISO", "en"},
          {"type", "general"},
          {"userID", "2"},
          {"selectionID", "P" + std::to_string(point % points)}};
}

// Times the server's handling alone, by calling it in this process without a network. The server
// has to be made before the fill, which inserts into tables that it does not create itself.
void MeasureList(const std::string& folder) {
  server::Server server({.folder = folder});
  server::Database(folder + "/database.sqlite").Execute(fill);
  auto request = server::Request::To("POST", api);
  server::Reply reply;
  int point = 0;
  const double time = MedianOf(100, [&] {
    // 37 has no factor in common with 361, so the hundred requests ask for a hundred different
    // points: P37, P74 and so on to P333, then 370 wraps to P9. No list is asked for twice.
    request.fields = ListFields(point += 37);
    reply = server.Handle(request);
  });
  // The payload is a string that holds JSON itself, hence the second parse below.
  const std::string payload = nlohmann::json::parse(reply.body)["payload"];
  // The whole-number division gives 277, which each point has at least; the three left over go to
  // P0, P1 and P2. A shorter list would make the time meaningless.
  if (nlohmann::json::parse(payload).size() < 100'000 / points) {
    throw std::runtime_error("the server's list is too short");
  }
  Report("one point's list among 100,000 contributions, ms", time);
}

// The server's own program, on a free port.
class Program {
 public:
  // Starts the server as a child whose standard output goes into a pipe, and returns once its
  // first line has told the address. From then on the server can be asked.
  explicit Program(const std::string& folder) {
    int ends[2];
    if (pipe(ends) != 0) throw std::runtime_error("there is no pipe");
    process_ = fork();
    if (process_ == 0) {
      // The destructor does not run if the measurement is killed, so the kernel ends the server
      // then.
      prctl(PR_SET_PDEATHSIG, SIGKILL);
      dup2(ends[1], STDOUT_FILENO);
      execl(SERVER, SERVER, "--data", folder.c_str(), "--port", "0", nullptr);
      // Reached only if the program could not be started. The pipe then closes without a line, and
      // the parent throws because the address is empty.
      _exit(1);
    }
    // As long as the parent held this end open, a server that died early would never bring the
    // read below to an end.
    close(ends[1]);
    for (char c; read(ends[0], &c, 1) == 1 && c != '\n';) address += c;
    close(ends[0]);
    if (address.empty()) throw std::runtime_error("the server did not start");
    address.erase(0, address.find("http"));  // "Listening on http://..."
  }
  // Waiting for the exit matters as much as the signal: the folder with the database is deleted
  // soon after.
  ~Program() {
    kill(process_, SIGTERM);
    waitpid(process_, nullptr, 0);
  }
  std::string address;

 private:
  pid_t process_;
};

// Called by libcurl for each piece that arrives. The size of one element is always 1, so count is
// the number of bytes; returning any other number would abort the transfer.
size_t Receive(const char* bytes, size_t, size_t count, void* body) {
  static_cast<std::string*>(body)->append(bytes, count);
  return count;
}

struct Transfer {
  Transfer(const std::string& address, const server::Texts& fields) {
    for (const auto& [name, value] : fields) form += name + "=" + value + "&";
    curl_easy_setopt(handle, CURLOPT_URL, address.c_str());
    // Without fields the request stays a GET, as for the pictures. libcurl does not copy the form,
    // so the string has to live as long as the transfer.
    if (!form.empty()) curl_easy_setopt(handle, CURLOPT_POSTFIELDS, form.c_str());
    curl_easy_setopt(handle, CURLOPT_ACCEPT_ENCODING, "gzip");
    // libcurl may otherwise use signals for its timeouts, which does not go together with the many
    // threads here.
    curl_easy_setopt(handle, CURLOPT_NOSIGNAL, 1L);
    curl_easy_setopt(handle, CURLOPT_TIMEOUT, 10L);
    curl_easy_setopt(handle, CURLOPT_WRITEFUNCTION, Receive);
    curl_easy_setopt(handle, CURLOPT_WRITEDATA, &body);
  }
  // libcurl holds pointers to form and body, so a transfer must stay where it was made.
  Transfer(const Transfer&) = delete;
  ~Transfer() { curl_easy_cleanup(handle); }
  // A status of 200 is not enough, because the server can report a failure in the body, under a
  // key that is spelt with a single s at its end.
  bool HasFailed() const {
    long status = 0;
    curl_easy_getinfo(handle, CURLINFO_RESPONSE_CODE, &status);
    return result != CURLE_OK || status != 200 || body.empty() ||
           body.find(R"("succes":false)") != body.npos;
  }

  CURL* handle = curl_easy_init();
  // A transfer that never reports its end keeps this value and counts as failed.
  CURLcode result = CURLE_GOT_NOTHING;
  std::string form, body;
};

// As the app: one thread for all requests, however many run at once.
class Client {
 public:
  ~Client() { curl_multi_cleanup(transfers_); }
  int failures = 0;

  // Runs one request for each address at the same time and returns when the last has ended, so
  // successive calls follow one another.
  void Fetch(const std::vector<std::string>& addresses, const server::Texts& fields = {}) {
    // A list, since its elements keep their place while others are added.
    std::list<Transfer> all;
    for (const auto& address : addresses) {
      curl_multi_add_handle(transfers_, all.emplace_back(address, fields).handle);
    }
    for (int left = 1; left > 0;) {
      curl_multi_perform(transfers_, &left);
      // Sleeps until a connection has something to do, for a second at most, instead of spinning.
      if (left > 0) curl_multi_wait(transfers_, nullptr, 0, 1000, nullptr);
    }
    int left = 0;
    while (const CURLMsg* message = curl_multi_info_read(transfers_, &left)) {
      std::ranges::find(all, message->easy_handle, &Transfer::handle)->result =
          message->data.result;
    }
    for (const Transfer& transfer : all) {
      // A handle has to leave the multi handle before the transfer's destructor cleans it up,
      // which happens when the list goes at the end of this method.
      curl_multi_remove_handle(transfers_, transfer.handle);
      failures += transfer.HasFailed();
    }
  }

 private:
  CURLM* transfers_ = curl_multi_init();
};

struct Student {
  std::vector<double> times;
  int failures = 0;
};

// Opens the Community page of some points: the counts, the list, and the pictures in sight.
Student Study(const std::string& address, int seat) {
  Client client;
  std::vector<std::string> pictures;
  // Six pictures for each seat and none shared: seat 0 takes 0 to 5, seat 29 takes 174 to 179, all
  // among the 1000 that the fill made.
  for (int i = 0; i < 6; ++i) {
    pictures.push_back(address + "/apps/data/users/v1/" + std::to_string(seat * 6 + i) + ".jpg");
  }
  std::vector<double> times;
  // All students go through the same points, P0 to P2, in the same order, so their requests for a
  // list meet.
  for (int page = 0; page < pagesOfEach; ++page) {
    times.push_back(TimeOf([&] {
      auto fields = ListFields(page);
      fields["action"] = "getContributionTypeCount";
      client.Fetch({address + api}, fields);
      client.Fetch({address + api}, ListFields(page));
      client.Fetch(pictures);
    }));
  }
  return {times, client.failures};
}

// Needs the database that MeasureList has left in the folder, and a folder that no other server
// has open.
void MeasureClass(const std::string& folder) {
  curl_global_init(CURL_GLOBAL_DEFAULT);  // before there are threads
  const Program server(folder);
  std::vector<std::future<Student>> students;
  for (int seat = 0; seat < classSize; ++seat) {
    // Without the async policy the work might be put off until get() and the students would come
    // one after another.
    students.push_back(std::async(std::launch::async, Study, server.address, seat));
  }
  std::vector<double> times;
  int failures = 0;
  for (auto& each : students) {
    const Student student = each.get();
    times.insert(times.end(), student.times.begin(), student.times.end());
    failures += student.failures;
  }
  Report("30 students open a point's texts together, ms", Median(times));
  Report("  the slowest, ms", std::ranges::max(times));
  Report("  requests that failed", failures);
}

// The process number in the folder's name keeps the runs apart, as each has a process of its own.
void Measure() {
  const std::string folder = "/tmp/measure-server-" + std::to_string(getpid());
  MeasureList(folder);
  MeasureClass(folder);
  std::filesystem::remove_all(folder);
}

const Measurement measurement("server", Measure);

}  // namespace
}  // namespace measuring
