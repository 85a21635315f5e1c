/*
 * Runs a whole server inside the test process on a scratch folder, with a clock and a log that the
 * test holds. Form signs the fields as the app would, and Post hands the request to the server and
 * unpacks the reply into a Result. NewUser goes from registration through the mailed link to a
 * login and returns the token for later posts. Start can be called again in the same test: the
 * files stay, so it shows what survives a restart.
 */
#pragma once
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include "server/database.h"
#include "server/folder.h"
#include "server/secrets.h"
#include "server/server.h"
#include "tests/support/scratch_folder.h"

namespace server {

using Json = nlohmann::json;
using testing::HasSubstr;
using testing::Not;

// In seconds, the unit of the server's clock.
constexpr Time minutes = 60, hours = 3600, days = 86400;
constexpr const char* password = "correct horse";

// As much of a JPEG as the server looks at: a frame, a scan of one colour, and the end.
inline std::string Jpeg(int width, int height, const std::string& scan = "pixels") {
  // High byte first: 320 becomes 1 and 64.
  const auto number = [](int value) {
    return std::string{static_cast<char>(value >> 8), static_cast<char>(value)};
  };
  using namespace std::string_literals;
  // The s after a literal keeps its zero bytes, where a C string would end early.
  return "\xFF\xD8\xFF\xC0\0\x0B\x08"s + number(height) + number(width) + "\1\1\x11\0"s +
         "\xFF\xDA\0\x08\1\1\0\0\x3F\0"s + scan + "\xFF\xD9";
}
inline const std::string jpeg = Jpeg(128, 80);

// What the app knows of each action, written down apart from the server's own tables.
struct Wire {
  std::string path;
  // In the order in which their values are joined for the signature. With none, no hash is sent.
  std::vector<std::string> signedFields;
  // If empty, the secret is named after the action: login uses "loginSecret".
  std::string secret;
};
inline const std::map<std::string, Wire>& Wires() {
  static const std::string user = "/apps/php/users/v2/userAPI.php",
                           cloud = "/apps/php/users/v2/cloudAPI.php",
                           shared = "/apps/php/users/v2/contributionsAPI.php",
                           logs = "/apps/php/apis/v1/loggingAPI.php";
  static const std::map<std::string, Wire> wires = {
      {"login", {user, {"emailOrUsername", "password", "deviceID", "appID", "metadata"}}},
      {"register", {user, {"email", "password"}}},
      {"refreshJWTToken", {user, {"refreshToken", "userID", "appID", "deviceID"}}},
      {"logout", {user}},
      {"checkSession", {user}},
      {"updateEmail", {user, {"pendingEmail"}}},
      {"update", {user, {"userDataJson"}}},
      {"deleteAccount", {user}},
      {"initiatePasswordReset", {user, {"email"}}},
      {"uploadFileToCloud", {cloud, {"title", "metadata"}}},
      {"editCloudFile", {cloud, {"id", "title"}}},
      {"deleteCloudFile", {cloud, {"id"}}},
      {"getCloudFileList", {cloud}},
      {"checkDownloadPermission", {cloud, {"userID", "appID"}}},
      {"uploadContribution", {shared, {"contributionDataJson"}}},
      {"editContribution", {shared}},
      {"deleteContribution", {shared}},
      {"reportContribution", {shared}},
      {"uploadFeedback", {shared}},
      {"uploadComment", {shared}},
      {"editComment", {shared}},
      {"deleteComment", {shared}},
      {"reportComment", {shared}},
      {"getContributionTypeCount", {shared}},
      {"getSelelectionContributions", {shared}},
      {"getComments", {shared}},
      {"getAllAppsContentData",
       {"/apps/php/apps/v1/appsAPI.php", {"languageISO"}, "appsApiSecret"}},
      {"addLog", {logs, {"category", "title", "appID"}, "logsSecret"}},
      {"getLogs", {logs, {"appID", "category", "severity", "limit", "offset"}, "logsSecret"}},
      {"markAsRead", {logs, {"logID"}, "logsSecret"}},
      {"markAllAsRead", {logs, {"appID"}, "logsSecret"}},
      {"getUnreadCount", {logs, {"appID"}, "logsSecret"}},
      {"deleteOldLogs", {logs, {"daysToKeep"}, "logsSecret"}},
      {"trackAppEvent", {"/apps/php/apis/v1/analyticsAPI.php", {"appID", "deviceID"}}},
      {"sendSupportEmail",
       {"/apps/php/apis/v1/notificationAPI.php", {"replyToEmail", "message", "appID"}}},
  };
  return wires;
}

// A reply record. Its key is the error's, or the kind of success.
struct Result {
  // Throws if the body is no reply record, so the test fails here and not later on a strange key.
  // The spelling "succes" is the one that is sent.
  explicit Result(const std::string& body) {
    const Json record = Json::parse(body);
    key = record.at(record.at("succes").get<bool>() ? "succesCode" : "errorCode");
    payload = record.at("payload");
  }
  // The payload is JSON within a string. An empty one becomes an empty list, so that Each and
  // size() still work.
  Json Data() const { return payload.empty() ? Json::array() : Json::parse(payload); }

  std::string key, payload;
};

struct User {
  std::string id, token, refreshToken, device;
};

class ServerTest : public testing::Test {
 protected:
  ServerTest() { Start(); }

  Options TestOptions() {
    // The lambdas hold this: a test that changes now moves the running server's time, and log
    // gathers the lines of all servers that the test starts.
    return {.folder = folder.path,
            .clock = [this] { return now; },
            .log = [this](const std::string& line) { log += line + "\n"; },
            .cheapPasswordHashes = true};
  }
  void Start() {
    // The old server lets go of the folder before the new one opens it. If the new one throws,
    // server stays empty. The deployment is read again because settings can change it.
    server.reset();
    server.emplace(TestOptions());
    deployment = Json::parse(ReadFile(server->DeploymentFile()));
  }
  void StartWith(const Json& settings) {
    WriteFile(folder / "settings.json", settings.dump());
    Start();
  }

  Request Form(const std::string& action, Texts fields = {}, const User& user = {},
               Texts files = {}) {
    const Wire& wire = Wires().at(action);
    std::string message;
    // A missing field is signed as empty text, and asking contains first keeps [] from adding it
    // to the request. Fields outside signedFields are sent but not signed.
    for (const auto& name : wire.signedFields) message += fields.contains(name) ? fields[name] : "";
    if (!wire.signedFields.empty()) {
      fields["hash"] =
          Sign(deployment.at(wire.secret.empty() ? action + "Secret" : wire.secret), message);
    }
    fields["action"] = action;
    return {"POST", wire.path, {}, {{"Authorization", "Bearer " + user.token}}, fields, files};
  }
  Result Post(const std::string& action, const Texts& fields = {}, const User& user = {},
              const Texts& files = {}) {
    return Result(server->Handle(Form(action, fields, user, files)).body);
  }
  Reply Get(const std::string& address) { return server->Handle(Request::To("GET", address)); }
  Reply Press(const std::string& link) { return server->Handle(Request::To("POST", link)); }
  // Needs a mail in the outbox, and the newest must be the one that is wanted.
  std::string LastLink() { return server->Outbox().back().Link(); }

  std::string Register(const std::string& email, const std::string& secret = password) {
    return Post("register", {{"email", email}, {"password", secret}, {"username", ""}}).key;
  }
  static Texts LoginFields(const std::string& who, const std::string& secret = password,
                           const std::string& device = "phone",
                           const std::string& choice = "unknown") {
    return {{"emailOrUsername", who}, {"password", secret}, {"deviceID", device},
            {"appID", "app"},         {"metadata", "{}"},   {"sessionChoice", choice}};
  }
  std::string TryLogin(const std::string& who, const std::string& secret = password,
                       const std::string& device = "phone") {
    return Post("login", LoginFields(who, secret, device)).key;
  }
  User LogIn(const std::string& who, const std::string& device = "phone") {
    // at() throws if the login was refused, as there is no userData then. The id is a number in
    // the reply and becomes text, as forms carry it.
    const Json data =
        Post("login", LoginFields(who, password, device, "overwrite")).Data().at("userData");
    return {data["id"].dump(), data["jwtToken"], data["refreshToken"], device};
  }
  User NewUser(const std::string& email) {
    Register(email);
    // Comes right after the registration, while its mail is the newest.
    Press(LastLink());
    return LogIn(email);
  }
  Result Update(const User& user, const Json& record, bool withPicture = false) {
    const Texts pictures = {{"avatar", Jpeg(512, 320)}, {"avatarThumbnail", jpeg}};
    return Post("update", {{"userDataJson", record.dump()}}, user,
                withPicture ? pictures : Texts());
  }

  // As if all that has counted against a limit so far had happened so many times.
  void MultiplyUses(int times) {
    // The numbers run from 2 to times, so every row gets times - 1 copies: with 3, four rows gain
    // eight and make twelve. times must be at least 1, as SQLite takes a negative LIMIT for no
    // limit.
    const auto numbers = "WITH RECURSIVE up(n) AS (SELECT 2 UNION ALL SELECT n + 1 FROM up LIMIT " +
                         std::to_string(times - 1) + ") ";
    Database(folder / "database.sqlite")
        .Execute((numbers + "INSERT INTO uses SELECT uses.* FROM uses, up").c_str());
  }

  // One member of each record of a list, as JSON.
  static std::string Each(const Json& list, const char* name) {
    Json values = Json::array();
    for (const Json& record : list) values.push_back(record.at(name));
    return values.dump();
  }

  // Like now and log, declared before server and so destroyed after it, since the server uses all
  // three while it runs.
  ScratchFolder folder;
  Time now = 1709647620;  // 2024-03-05 14:07:00
  std::string log;
  std::optional<Server> server;
  Json deployment;
};

}  // namespace server
