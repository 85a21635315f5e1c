/*
 * Taps through the Apps and Help pages of a running app and compares the text on the screen.
 * SetUp() opens the menu, and Receive() publishes a catalogue on the test server, has the manager
 * fetch it and waits until the pages have settled. Links end up in opened instead of leaving the
 * app. The last two tests run without a server and look at what is requested and how a failed
 * start is tried again.
 */
#include "services/catalogue/other_apps.h"

#include <gmock/gmock.h>

#include "engine/system/application.h"
#include "services/catalogue/apps_data_manager.h"
#include "tests/support/on_screen.h"
#include "tests/support/running_app_with_server.h"
#include "tests/support/sample_catalogue.h"

namespace {

using testing::HasSubstr;
using testing::Not;

const std::string tabs = "Interface/SideMenu/Tabs/", pages = "Interface/SideMenu/Pages/";

struct AppsAndHelp : RunningAppWithServer {
  void SetUp() override {
    Surroundings::SetPlatform("IPhonePlayer");
    Start();
    // The comma stores the link and then gives back a finished success, so a test sees the last
    // link that was to be opened.
    application.open = [this](const std::string& link) { return opened = link, Ready(true); };
    Tap("Interface/TopBar/Menu/Button");
    Receive(SampleCatalogue());
  }
  void Receive(const std::vector<AppDataCollection>& catalogue) {
    Publish(server, catalogue);
    ASSERT_TRUE(Await(AppsDataManager::Get().GetAllAppsDataDB("en")));
    Settle();
  }
  std::string opened;
};

TEST_F(AppsAndHelp, TheTabComesAndGoesWithTheCatalogue) {
  // Seven tabs share a width of 400, which makes each about 57 wide.
  EXPECT_NEAR(OnScreen::ScreenRect(Find(tabs + "Apps")).width, 400.f / 7, 1);
  Tap(tabs + "Apps");
  // The "<b>" is part of the name and must be shown as text, not be taken for markup.
  EXPECT_EQ(Text(pages + "Apps"), "Other apps\nHerbs\niOS, Android\nPulse <b>\niOS, Android");
  // This entry alone gives the page nothing to list, so the tab goes, and the open page has to
  // give way to the search.
  Receive({SampleCatalogue()[1]});
  EXPECT_FALSE(IsVisible(tabs + "Apps"));
  EXPECT_TRUE(IsVisible(pages + "Search"));
}

TEST_F(AppsAndHelp, TheLastOfSevenTabsIsInReachOnAPhoneThatLiesFlat) {
  Resize(640, 360);
  Settle();
  Tap(tabs + "Help");
  EXPECT_GE(OnScreen::ScreenRect(Find(tabs + "Help")).y, 0);
  EXPECT_TRUE(IsVisible(pages + "Help"));
}

TEST_F(AppsAndHelp, DetailsShowWhatAnAppHasAndOutliveTheirCatalogue) {
  Tap(tabs + "Apps");
  int fills = 0;
  auto& details = *Find(pages + "Apps/Details").Get<SetupOtherAppsDetails>();
  auto& listener = SceneObject::Create("Listener");
  // Kept inactive until its field is set and the counter connected, so that it doesn't become
  // active half set up.
  listener.SetActive(false);
  auto& event = listener.Add<OnSetupOtherAppsDetailPage>();
  event.setupOtherAppsDetails = &details;
  event.Notify().Connect(&listener, [&] { ++fills; });
  listener.SetActive(true);
  TapText("Herbs");
  Press(Key::Escape);
  TapText("Herbs");
  // Going back and opening the same app again must not fill the page a second time.
  EXPECT_EQ(fills, 1);
  EXPECT_THAT(Text(pages + "Apps"), HasSubstr("English\nDeutsch\nGet the app\nWebsite\nPlay"));
  // A new catalogue arrives while the details are open. The buttons must still work, so the page
  // can't depend on entries of the old one.
  Receive(SampleCatalogue());
  TapText("Get the app");
  Answer("Yes");
  EXPECT_THAT(opened, testing::EndsWith("id1herbs"));
  TapText("Website");
  Answer("Yes");
  EXPECT_EQ(opened, "https://herbs.example.org");

  Press(Key::Escape);
  // Pulse is shown on the page that Herbs has filled, so whatever Pulse lacks must be cleared or
  // hidden.
  TapText("Pulse <b>");
  EXPECT_THAT(Text(pages + "Apps"), Not(testing::ContainsRegex("Website|trailer|herbs|English")));
  EXPECT_FALSE(IsVisible(pages + "Apps/Details/Page/Content/Screenshots"));
}

TEST_F(AppsAndHelp, HelpListsTutorialsAsTheyComeAndAsksBeforeALink) {
  Tap(tabs + "Help");
  TapText("Terms of use");
  // "No" must leave opened untouched. The link for rating further down opens without a question.
  Answer("No");
  EXPECT_EQ(opened, "");
  TapText("Terms of use");
  Answer("Yes");
  EXPECT_EQ(opened, PathManager::Get().termsofservice_full);
  TapText("Rate Acupuncture Viewer");
  EXPECT_THAT(opened, testing::EndsWith("id1acupuncture-viewer"));

  TapText("Tutorials");
  // Number 3 stands before number 1: the order is that of the catalogue, not of the numbers.
  EXPECT_THAT(Text(pages + "Help"), testing::ContainsRegex("3\nFinding a point\n.*\n1\nTaking"));
  Receive({SampleCatalogue()[0]});
  EXPECT_THAT(Text(pages + "Help"), HasSubstr("Your message"));
}

using WithoutServer = RunningApp;

TEST_F(WithoutServer, TheServicesAskNobody) {
  int requests = 0;
  answerHttp = [&](const HttpCall&) { return ++requests, HttpReply{}; };
  // The app is online here, so it is the lack of a server address and not of a connection that
  // keeps the count at zero.
  SetOnline(true);
  Restart();
  EXPECT_EQ(requests, 0);
}

TEST_F(WithoutServer, AMissingCatalogueIsAskedAboutUntilThereIsOne) {
  auto& manager = AppsDataManager::Get();
  manager.DeInitialize();
  // With its ID taken away the manager can't initialize, so the first "Try again" fails and the
  // question stays. Once the ID is back the same button succeeds, and the popup must be gone.
  const auto id = std::exchange(manager.currentAppData.appData.appID, "");
  auto& holder = SceneObject::Create("Holder");
  holder.SetActive(false);
  holder.Add<InitializeAppDataManager>().failedRetryMssg = TextOfKey("pageNotLoaded");
  holder.SetActive(true);
  Settle();
  TapText("Try again");
  StepFor(1);
  EXPECT_FALSE(manager.IsInitialized());
  manager.currentAppData.appData.appID = id;
  TapText("Try again");
  StepFor(1);
  EXPECT_TRUE(manager.IsInitialized());
  EXPECT_EQ(Text("Interface/Popups"), "");
}

}  // namespace
