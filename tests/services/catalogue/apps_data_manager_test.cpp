/*
 * Follows the app catalogue from a test server into the manager, the addresses in paths and the
 * cache file. ConnectServer() answers with whatever payload holds at that moment and notes the
 * fields and the number of requests; Start() then initializes the manager and runs some frames.
 * DeInitialize() followed by Initialize() plays a new start of the app within one test. The tests
 * at the end need no server and read single entries from JSON.
 */
#include "services/catalogue/apps_data_manager.h"

#include "engine/core/json_text.h"
#include "kit/core/app_state.h"
#include "tests/content/content_test.h"
#include "utilities/data/cryptography.h"
#include "utilities/data/json.h"
#include "utilities/system/platform.h"

namespace {

struct AppCatalogue : ContentTest {
  void SetUp() override {
    ContentTest::SetUp();
    folders.installed = scratch / "installed";
    // Written before the manager is made. The secret in it is the one that the expected hash of a
    // request is computed with.
    Files::Write(folders.installed + "/deployment.json",
                 R"({"testHost": "127.0.0.1", "appsApiSecret": "secret"})");
    appState.languageISO = "de";
    manager = &AddManager<AppsDataManager>();
    manager->currentAppID = "own";
    manager->currentAppData.appData.appID = "own";
    manager->currentAppData.appData.appName = "Built in";
  }
  void TearDown() override {
    manager->DeInitialize();
    ContentTest::TearDown();
  }
  void ConnectServer() {
    paths->appsApi_full = server.Address("/apps");
    // The handler reads payload anew for each request, so a test can change the answer between two
    // calls. An empty payload is sent as a failure, not as an empty catalogue.
    server.Answer("/apps", [this](const TestServer::Request& request) {
      ++requests["apps"];
      fields = request.fields;
      PHPReply reply{!payload.empty(), payload};
      return TestServer::Reply{.body = WriteJson(reply)};
    });
  }
  struct PHPReply {
    bool succes;
    std::string payload;
    RECORD(PHPReply, succes, payload)
  };
  // The frames after the awaited call give work that is still under way time to finish.
  void Start() const {
    Await(manager->Initialize());
    for (int i = 0; i < 50; ++i) Frame();
  }
  std::string Name() const { return manager->GetCurrentAppData().appData.appName; }

  AppsDataManager* manager = nullptr;
  std::string payload;
  std::map<std::string, std::string> fields;
};

}  // namespace

TEST_F(AppCatalogue, WithoutAServerTheAppItselfIsAllThereIs) {
  LogRecorder log;
  Start();
  EXPECT_TRUE(manager->IsInitialized());
  // The one entry is the built-in one that SetUp() has put there.
  EXPECT_EQ(manager->GetAllAppData().size(), 1u);
  EXPECT_TRUE(Await(manager->PrepareLanguage("de"))) << "a language needs no catalogue";
  EXPECT_EQ(log.Count(LogLevel::Error), 0);
}

TEST_F(AppCatalogue, TheServersAnswerMovesAddressesAndIsThereAtTheNextStart) {
  ConnectServer();
  const auto builtIn = paths->cloudApi_full = "https://old/cloud";
  payload = R"([{"appData": {"appID": "other"}}, {"appID": "own", "appData": {"appID": "own",
    "appName": "Ours", "apiUser": "https://new/user", "apiCloud": "http://127.0.0.1:x@evil/",
    "apiLogging": "http://127.0.0.1:1/log", "apiAnalytics": "http://127.0.0.1.evil/",
    "content": {"website": "https://new"}}}])";
  Start();
  EXPECT_EQ(Name(), "Ours");
  EXPECT_EQ(fields["languageISO"], "de");
  // The request is signed with an HMAC over its language.
  EXPECT_EQ(fields["hash"], CryptographyUtilities::ComputeHmacSha256Hash("secret", {"de"}));
  EXPECT_EQ(paths->userApi_full, "https://new/user");
  EXPECT_EQ(paths->website_full, "https://new");
  EXPECT_EQ(paths->loggingApi_full, "http://127.0.0.1:1/log");
  EXPECT_EQ(paths->cloudApi_full, builtIn) << "only safe addresses count";
  EXPECT_EQ(paths->analyticsApi_full, "");

  // DeInitialize() brings back the built-in entry, and the empty payload makes the server fail.
  // The name "Ours" can then come only from the cache file.
  manager->DeInitialize();
  EXPECT_EQ(Name(), "Built in");
  payload = "";
  Await(manager->Initialize());
  EXPECT_TRUE(manager->IsInitialized());
  EXPECT_EQ(Name(), "Ours");
  const auto cache = Files::ReadBytes(manager->GetCachedFilePath());
  EXPECT_EQ(cache.find("appName"), std::string::npos) << "it is enciphered";

  manager->DeInitialize();
  paths->appsApi_full = "";
  Await(manager->Initialize());
  EXPECT_EQ(Name(), "Built in") << "without a server the cache doesn't count";
}

TEST_F(AppCatalogue, AWrongAddressOfItsServerLastsNoLongerThanTheCatalogueThatNamesIt) {
  ConnectServer();
  const std::string own = paths->appsApi_full;
  // This catalogue moves its own server to an address where nothing answers. "Mended" can come
  // only from the test server, so the manager must still ask there, and as the new catalogue names
  // no address the first one is back in force.
  payload = R"([{"appData": {"appID": "own", "apiApps": "https://127.0.0.1:1/gone"}}])";
  Start();
  EXPECT_EQ(paths->appsApi_full, "https://127.0.0.1:1/gone");
  payload = R"([{"appData": {"appID": "own", "appName": "Mended"}}])";
  EXPECT_TRUE(Await(manager->PrepareLanguage("en")));
  EXPECT_EQ(Name(), "Mended");
  EXPECT_EQ(paths->appsApi_full, own);
}

TEST_F(AppCatalogue, LinksThatLeadToNoWebsiteAreLeftOut) {
  ConnectServer();
  paths->website_full = "https://built-in";
  // A refused link leaves the built-in value as it was, so the website stays and the blog remains
  // empty. For links, unlike the service addresses above, plain http to another host is enough.
  payload = R"([{"appData": {"appID": "own", "content":
      {"website": "file:///etc/passwd", "blog": "javascript:alert"}}}, {"appData": {"appID": "other",
      "content": {"website": "/usr/bin/env", "youtube": "http://y"}}}])";
  Start();
  EXPECT_EQ(paths->website_full, "https://built-in");
  EXPECT_EQ(paths->blog_full, "");
  const auto other = manager->GetAppData("other").value().appData.content;
  EXPECT_EQ(other.website + other.youtube, "http://y");
}

TEST_F(AppCatalogue, ItIsAskedForUntilThereIsAnAnswer) {
  ConnectServer();
  // A cache that can't be read must neither stop the start nor change the built-in entry.
  Files::Write(manager->GetCachedFilePath(), "damaged");
  Start();
  EXPECT_TRUE(manager->IsInitialized());
  EXPECT_EQ(Name(), "Built in");
  EXPECT_EQ(requests["apps"], 1);
  payload = R"([{"appID": "own", "appData": {"appID": "own"}}])";
  // After the failed first request enough time passes for a second one, which gets a catalogue.
  // From then on more waiting must start no further request.
  Step(1, 61);
  for (int i = 0; i < 50; ++i) Frame();
  EXPECT_EQ(requests["apps"], 2);
  EXPECT_TRUE(manager->HasValidAppData());
  Step(3, 61);
  EXPECT_FALSE(IsHttpBusy());
  // An empty list is no catalogue: the call reports failure and the entry that was there stays.
  payload = "[]";
  EXPECT_FALSE(Await(manager->GetAllAppsDataDB("en")));
  EXPECT_EQ(manager->GetAllAppData().size(), 1u);
}

TEST(AppData, TextsHoldLists) {
  AppContent content;
  EXPECT_TRUE(content.GetFAQs().empty());
  EXPECT_FALSE(content.GetAboutUs());
  // These lists are JSON kept inside a text. Empty items are skipped, so three become two, and an
  // empty text is an empty list rather than an error.
  content.screenshots = R"(["a", "", "b"])";
  EXPECT_EQ(content.GetScreenshots(), (std::vector<std::string>{"a", "b"}));
  content.faqs = R"([{"question": "Why?"}])";
  EXPECT_EQ(content.GetFAQs().at(0).question, "Why?");
  AppData app;
  // An empty list of platforms means that there is no restriction, whereas a list without the
  // current platform shuts it out.
  app.supportedPlatforms = "[]";
  EXPECT_TRUE(app.IsPlatformSupported());
  app.supportedPlatforms = R"(["unknown"])";
  EXPECT_FALSE(app.IsPlatformSupported());
  EXPECT_EQ(app.GetLinkToAppStore(Platform::osx), "");
  app.androidAppID = "own";
  EXPECT_EQ(app.GetLinkToAppStore(Platform::android), "market://details?id=own");
}

TEST(AppData, AnEntryHoldsItsTeamAndItsTrailer) {
  // The value of aboutUs is JSON within a JSON string, so it is parsed a second time when
  // GetAboutUs() is called. The content is also written out and read back, which tests both
  // directions.
  const auto entry = AppData::FromJson(R"({"appID": "herbs", "new": 1, "appData": {"content":
      {"aboutUs": "{\"team\": [{\"name\": \"Mei\"}]}", "trailerYoutube": "x1"}}})");
  const auto content = AppContent::FromJson(entry.appData.content.ToJson());
  EXPECT_EQ(content.GetAboutUs().value().team.at(0).name, "Mei");
  EXPECT_TRUE(content.GetYoutubeUrl().ends_with("watch?v=x1"));
  // Without a trailer the address is empty, not an address that lacks its ID.
  EXPECT_EQ(AppContent().GetYoutubeEmbedUrl(), "");
}

TEST(AppData, SceneDataTakesAnEntryAsTheServerSendsIt) {
  const std::string json =
      R"({"appID": "herbs", "appData": {"apiUser": "https://u", "isVisible": true,
      "content": {"blog": "https://b"}}, "tutorials": [{"title": "First", "sortOrder": 2}]})";
  // The scene reader wants something to look up references with. This entry holds none, so finding
  // nothing is enough.
  struct : References {
    Object* Find(const std::string&, Fits) const override { return nullptr; }
  } const none;
  AppDataCollection entry;
  FieldOperations<AppDataCollection>::Read(entry, ParseJson(json), none);
  // Comparing both results as JSON shows any field that one reader takes and the other drops or
  // changes.
  EXPECT_EQ(WriteJson(entry), WriteJson(AppData::FromJson(json)));
}
