/*
 * Checks what holds for the server as a whole: signatures, tokens, damaged input, settings, served
 * files, the catalogue, logs and support mail. Several tests run through the table from Wires()
 * and so reach a new action as soon as it is entered there. Others restart the server on the same
 * folder, with new settings or the old ones. The log is often part of the result: it must stay
 * empty, or hold a single line for many equal faults.
 */
#include <set>

#include "server/database.h"
#include "tests/server/server_fixture.h"

namespace server {
namespace {

using Services = ServerTest;

TEST(Signatures, AreThoseOfTheStandard) {  // RFC 4231, case 2
  EXPECT_EQ(Sign("Jefe", "what do ya want for nothing?"),
            "5bdcc146bf60754e6a042426089575c75a003f089d2739839dec58b964ec3843");
}

TEST_F(Services, EverySignedFieldIsChecked) {
  const User ann = NewUser("ann@example.org");
  for (const auto& [action, wire] : Wires()) {
    Texts fields;
    for (const auto& name : wire.signedFields) fields[name] = name;
    // A request first passes with its true hash and then fails once one value has grown by "!".
    // Actions without signed fields, among them logout and deleteAccount, are not sent at all, so
    // ann stays logged in.
    for (const auto& name : wire.signedFields) {
      Request request = Form(action, fields, ann);
      EXPECT_NE(Result(server->Handle(request).body).key, "failedHash") << action;
      request.fields[name] += "!";
      EXPECT_EQ(Result(server->Handle(request).body).key, "failedHash") << action << " " << name;
    }
  }
  EXPECT_EQ(log, "an app is refused: it has another deployment.json than this server's\n");
}

TEST_F(Services, ASignatureGivesNoRight) {
  const std::set<std::string> open = {"login",
                                      "register",
                                      "refreshJWTToken",
                                      "initiatePasswordReset",
                                      "getContributionTypeCount",
                                      "getSelelectionContributions",
                                      "getComments",
                                      "getAllAppsContentData",
                                      "addLog",
                                      "trackAppEvent",
                                      "sendSupportEmail"};
  const User ann = NewUser("ann@example.org");
  for (const auto& [action, wire] : Wires()) {
    // Well signed and naming ann, but sent without her token.
    const auto key = Post(action, {{"userID", ann.id}, {"deviceID", "phone"}}).key;
    const char* refusal = wire.secret == "logsSecret" ? "notAllowed" : "invalidJWTToken";
    // Compared both ways: a closed action must refuse with just this key, and an open one must
    // not. An action that is new in Wires() therefore belongs in the set above if it needs no
    // login.
    EXPECT_EQ(key == refusal, !open.contains(action)) << action << ": " << key;
  }
}

TEST_F(Services, BadInputGetsAReplyRecordAndIsNoFailureOfTheServer) {
  // Otherwise the actions that read logs would stop at notAllowed and not look at the values.
  StartWith({{"allowLogReading", true}});
  const User ann = NewUser("ann@example.org");
  const std::string deep = std::string(15000, '[') + std::string(15000, ']');
  // Among them are the largest signed 64-bit number and one beyond it, bytes that are no UTF-8, a
  // zero byte inside the text, and JSON nested 15000 deep, which can exhaust the stack of a
  // recursive reader.
  const std::string values[] = {"",
                                "-1",
                                "9223372036854775807",
                                "99999999999999999999",
                                "\xFF\xC0",
                                std::string("a\0b", 3),
                                "'; DROP TABLE users; --",
                                "../../secrets",
                                std::string(100000, 'x'),
                                R"({"id":1e99,"selectionIDs":{},"username":[],"commentText":7})",
                                R"({"subscribedToNewsletter":)" + deep + "}",
                                R"({"selectionIDs":)" + deep + "}"};
  for (const auto& [action, wire] : Wires()) {
    // These two would end ann's session, and later actions would be refused before they read their
    // input.
    if (action == "logout" || action == "deleteAccount") continue;
    for (const auto& value : values) {
      Texts fields;
      for (const auto& name : wire.signedFields) fields[name] = value;
      // Covers fields that actions read although they are not signed.
      for (const char* name : {"contributionID", "commentID", "contributionDataJson", "type",
                               "commentDataJson", "selectionID", "userID", "message"}) {
        fields[name] = value;
      }
      EXPECT_THAT(Post(action, fields, ann).key, testing::AllOf(Not(""), Not("serverError")))
          << action << " " << value.substr(0, 40);
    }
  }
  EXPECT_EQ(Result(Get("/apps/php/users/v2/userAPI.php").body).key, "unknownAction");
  EXPECT_EQ(log, "");
}

TEST_F(Services, WhoeverOnlyReadsWaitsForNoWriter) {
  const User ann = NewUser("ann@example.org");
  const Json profile = Update(ann, Json::object(), true).Data();
  Database writer(folder / "database.sqlite");
  // Holds SQLite's write lock to the end of the test, so a reading action that also wrote
  // something could not finish. The update above has to come first for the same reason.
  writer.Execute("BEGIN IMMEDIATE");
  for (const auto& [action, wire] : Wires()) {
    if (!action.starts_with("get") && !action.starts_with("check")) continue;
    EXPECT_NE(Post(action, {{"contributionID", "1"}, {"appID", "app"}}, ann).key, "serverError")
        << action;
  }
  const std::string picture = profile["userData"]["avatarThumbnailImageUrl"];
  EXPECT_EQ(Get("/apps/data/users/v1/" + picture).status, 200);
}

TEST_F(Services, TheDeploymentFollowsTheSettingsAndKeepsItsSecrets) {
  EXPECT_EQ(deployment["maker"], "http://127.0.0.1:8470");
  EXPECT_EQ(deployment["testHost"], "127.0.0.1");
  Json expected = deployment;
  // The slash at the end is gone, and testHost is left out for a public address. As the whole is
  // compared, the secrets must be unchanged and the mail password must not appear.
  expected["maker"] = expected["app"] = "https://points.example.org";
  expected.erase("testHost");
  StartWith({{"publicAddress", "https://points.example.org/"}, {"smtpPassword", "the mail's"}});
  EXPECT_EQ(deployment, expected);
  EXPECT_EQ(std::filesystem::status(server->DeploymentFile()).permissions(),
            std::filesystem::perms(0644));  // whoever copies it for all keeps that

  Request request = Form("register", {{"email", "ann@example.org"}, {"password", password}});
  // Links in mails must follow publicAddress, whatever Host the request names.
  request.headers["Host"] = "thief.example.org";
  server->Handle(request);
  EXPECT_THAT(LastLink(), testing::StartsWith("https://points.example.org/account/"));

  const ScratchFolder other;
  EXPECT_NE(Json::parse(ReadFile(Server({.folder = other.path}).DeploymentFile()))["loginSecret"],
            deployment["loginSecret"]);
}

TEST_F(Services, AStartWritesOnlyWhatChangesForTheDiskMayBeFull) {
  const auto timesOfFiles = [&] {
    std::map<std::string, std::filesystem::file_time_type> times;
    for (const auto& file : std::filesystem::recursive_directory_iterator(folder.path)) {
      const std::string name = file.path().filename();
      // The -shm file is SQLite's shared memory, which merely opening the database may touch.
      if (file.is_regular_file() && !name.ends_with("-shm")) times[name] = file.last_write_time();
    }
    return times;
  };
  // Closing the database can still write, so the times are taken after the server has stopped.
  server.reset();
  const auto before = timesOfFiles();
  Start();
  EXPECT_EQ(timesOfFiles(), before);
}

TEST_F(Services, AddressesThatTheAppWouldShortenOrRefuseAreReported) {
  StartWith({{"publicAddress", "https://points.example.org"}});
  EXPECT_EQ(log, "");
  StartWith({{"publicAddress", "https://www.example.org"}});
  EXPECT_THAT(log, HasSubstr("www."));
  // Reported, yet still used.
  EXPECT_EQ(deployment["app"], "https://www.example.org");
  StartWith({{"publicAddress", "http://0.0.0.0:8470"}});
  EXPECT_THAT(log, HasSubstr("No app uses http://0.0.0.0:8470"));
}

TEST_F(Services, DamagedSettingsStopTheStartAndStayAsTheyAre) {
  // The first is broken JSON, the second sound JSON with text where a bool belongs.
  for (const char* text : {R"({"smtpPassword": "unfinished)", R"({"allowLogReading": "no"})"}) {
    WriteFile(folder / "settings.json", text);
    EXPECT_THROW(Start(), std::runtime_error);
    EXPECT_EQ(ReadFile(folder / "settings.json"), text);
  }
}

TEST_F(Services, ServesThePublicFolderAndNothingBesideIt) {
  for (const std::string page : {"termsofservice", "privacypolicy", "disclaimer", "newsletter"}) {
    EXPECT_THAT(Get("/apps/php/pages/policies/v1/" + page + ".php").type, HasSubstr("text/html"));
  }
  EXPECT_EQ(Get("http://127.0.0.1:8470").status, 200);
  const Reply date = Get("/app/data/changelog_lastupdated.txt");
  // The file is there from the start but empty. Once someone has filled it, a restart must leave
  // it as it is.
  EXPECT_EQ(date.status, 200);
  EXPECT_EQ(date.Content(), "");
  WriteFile(folder / "public/app/data/changelog_lastupdated.txt", "today");
  Start();
  EXPECT_EQ(Get("/app/data/changelog_lastupdated.txt").Content(), "today");

  // This path begins with the same letters as the public folder, so a comparison of the text alone
  // would let it through.
  WriteFile(folder / "public-not/file", "hidden");
  std::filesystem::create_symlink(folder / "secrets.json", folder / "public/link");
  for (const std::string& path : std::vector<std::string>{
           "/../secrets.json", "/app/%2e%2e/%2e%2e/secrets.json", "/../public-not/file", "/link",
           "/" + (folder / "secrets.json"), "/index.html%00.png", "/app", std::string(5000, 'x')}) {
    EXPECT_EQ(Get(path).status, 404) << path;
  }
}

TEST_F(Services, TheCatalogueAnswersForEveryLanguage) {
  const auto catalogue = [&](const char* language) {
    return Post("getAllAppsContentData", {{"languageISO", language}}).Data();
  };
  // The first three bytes are a byte order mark. It is taken off, and the rest arrives unchanged,
  // even the space after the colon.
  WriteFile(folder / "public/catalogue.de.json", "\xEF\xBB\xBF[{\"appID\": \"deutsch\"}]");
  EXPECT_EQ(Post("getAllAppsContentData", {{"languageISO", "de"}}).payload,
            R"([{"appID": "deutsch"}])");
  for (const char* language : {"en", "zh", ""}) {
    EXPECT_EQ(catalogue(language)[0]["appData"]["appID"], "acupuncture-viewer");
  }
  EXPECT_EQ(log, "");
}

TEST_F(Services, ADamagedCatalogueIsToldOnceAnHour) {
  WriteFile(folder / "public/catalogue.json", R"([{"appID": "app",}])");
  const auto ask = [&] { Post("getAllAppsContentData", {{"languageISO", "en"}}); };
  for (int i = 0; i < 3; ++i) ask();
  EXPECT_THAT(log, HasSubstr("public/catalogue.json"));
  // Three requests within the hour leave one line.
  EXPECT_EQ(std::ranges::count(log, '\n'), 1);
  now += hours;
  // Sound JSON this time, so the shape of the records is checked as well.
  WriteFile(folder / "public/catalogue.json",
            R"([{"appID": "app", "tutorials": {"title": "One"}}])");
  ask();
  EXPECT_EQ(std::ranges::count(log, '\n'), 2);
}

TEST_F(Services, LogsAreFilteredMarkedAndDeleted) {
  const auto add = [&](const char* app, const char* category, const char* title) {
    Post("addLog", {{"appID", app}, {"category", category}, {"title", title}, {"message", "text"}});
  };
  const auto list = [&](Texts fields) {
    // insert keeps what is already there, so a limit or offset given by the caller wins.
    fields.insert({{"limit", "50"}, {"offset", "0"}});
    return Post("getLogs", fields).Data();
  };
  const auto unread = [&] { return Post("getUnreadCount", {{"appID", "app"}}).Data()["count"]; };
  add("app", "user", "old");
  // One day more than the 90 that are kept below, so only the entry made before this is deleted.
  now += 91 * days;
  add("app", "error", "fault");
  add("other", "user", "foreign");
  StartWith({{"allowLogReading", true}});

  EXPECT_EQ(Each(list({{"category", "user"}})["logs"], "title"), R"(["foreign","old"])");
  // Newest first, the app has "fault" and "old", so offset 1 gives "old", while total counts both.
  EXPECT_EQ(list({{"appID", "app"}, {"limit", "1"}, {"offset", "1"}}), Json::parse(R"({
    "total": 2, "limit": 1, "offset": 1, "logs": [{"id": "1", "appID": "app", "category": "user",
      "details": "", "title": "old", "message": "text", "isRead": false,
      "createdAt": "2024-03-05 14:07:00", "notify": false}]})"));
  EXPECT_EQ(unread(), 2);
  Post("markAsRead", {{"logID", "2"}});
  EXPECT_EQ(unread(), 1);
  Post("markAllAsRead", {{"appID", "all"}});
  Post("deleteOldLogs", {{"daysToKeep", "90"}});
  // "old" is gone, and the entry of the other app is read too, so "all" reached every app.
  EXPECT_EQ(Each(list({})["logs"], "isRead"), "[true,true]");
  EXPECT_EQ(Post("trackAppEvent", {{"appID", "app"}, {"deviceID", "phone"}}).key, "ok");
}

TEST_F(Services, SupportMailGoesOnlyToTheAddressInTheSettings) {
  StartWith({{"supportAddress", "help@example.org"}});
  // Such lines stand before the user's own text. Alone they count as an empty message.
  const std::string lines = "<b>app: </b>Viewer <br><b>language: </b>English <br>";
  const auto send = [&](const std::string& replyTo, const std::string& message) {
    return Post("sendSupportEmail", {{"replyToEmail", replyTo},
                                     {"message", message},
                                     {"subject", "app\nBcc: victim@example.org"}})
        .key;
  };
  EXPECT_EQ(send("", lines + "<br>Hello"), "missingFields");
  EXPECT_EQ(send("ann@example.org", lines), "missingFields");
  EXPECT_EQ(send("ann@example.org\nBcc: victim@example.org", "Hello"), "invalidEmailAdres");
  // Five are sent and the sixth is refused, so the three refused above did not count.
  for (int i = 0; i < 5; ++i) EXPECT_EQ(send("ann@example.org", lines + "<br>Hello"), "ok");
  EXPECT_EQ(send("ann@example.org", "Hello"), "emailSendFailed");

  const Mail mail = server->Outbox().at(4);
  EXPECT_EQ(mail.to, "help@example.org");
  EXPECT_EQ(mail.replyTo, "ann@example.org");
  EXPECT_EQ(mail.body, lines + "<br>Hello");
  // The subject had a second line with a Bcc, which must not reach the mail.
  EXPECT_THAT(ReadFile(folder / "outbox/00000005.eml"), Not(HasSubstr("victim")));

  EXPECT_THAT(log, Not(HasSubstr("no supportAddress")));
  // The settings are replaced as a whole, so supportAddress is gone and the next message fails.
  // The five earlier mails are still in the outbox after the restart.
  StartWith({{"smtpHost", "localhost:1"}});
  EXPECT_THAT(log, HasSubstr("no supportAddress"));
  EXPECT_EQ(send("bob@example.org", "Hello"), "emailSendFailed");
  EXPECT_EQ(server->Outbox().size(), 5u);
}

}  // namespace
}  // namespace server
