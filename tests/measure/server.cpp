#include "server/server.h"

#include <filesystem>
#include <nlohmann/json.hpp>
#include <unistd.h>

#include "server/database.h"
#include "tests/measure/measuring.h"

namespace measuring {
namespace {

constexpr int points = 361;

// All of one type and language, which makes the longest lists: 277 for each point.
constexpr const char* fill = R"(
BEGIN;
CREATE TEMP TABLE numbers AS
  WITH RECURSIVE up(n) AS (SELECT 0 UNION ALL SELECT n + 1 FROM up WHERE n < 99999) SELECT n FROM up;
INSERT INTO users (email, name, password)
  SELECT n || '@example.org', 'user ' || n, '' FROM numbers WHERE n < 1000;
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

void Measure() {
  const std::string folder = "/tmp/measure-server-" + std::to_string(getpid());
  server::Server server({.folder = folder});
  server::Database(folder + "/database.sqlite").Execute(fill);

  auto request = server::Request::To("POST", "/apps/php/users/v2/contributionsAPI.php");
  request.fields = {{"action", "getSelelectionContributions"},
                    {"appID", "app"},
                    {"languageISO", "en"},
                    {"type", "general"},
                    {"userID", "2"}};
  server::Reply reply;
  int point = 0;
  const double time = MedianOf(100, [&] {
    request.fields["selectionID"] = "P" + std::to_string(point = (point + 37) % points);
    reply = server.Handle(request);
  });
  std::filesystem::remove_all(folder);

  const std::string payload = nlohmann::json::parse(reply.body)["payload"];
  if (nlohmann::json::parse(payload).size() < 100'000 / points) {
    throw std::runtime_error("the server's list is too short");
  }
  Report("one point's list among 100,000 contributions, ms", time);
}

const Measurement measurement("server", Measure);

}  // namespace
}  // namespace measuring
