/*
 * Runs the components of the feed of other apps, the tutorials, the mail forms and some small
 * helpers inside one scene made for these tests. The fixture starts the app with that scene, waits
 * until it is ready, and finds components by their path below "Interface". Server answers are
 * canned before a request starts or handed straight to a result handler, and the tests then look
 * at rows, popups, form fields and opened links.
 */
#include <filesystem>
#include <gmock/gmock.h>

#include "account/pages/support_page.h"
#include "app/start.h"
#include "engine/system/application.h"
#include "engine/system/folders.h"
#include "services/logs/log_viewer.h"
#include "services/review/app_review_manager.h"
#include "services/review/review_components.h"
#include "services/support/tutorials.h"
#include "tests/support/places.h"
#include "tests/support/running_app_with_server.h"
#include "tests/support/sample_catalogue.h"
#include "utilities/data/cryptography.h"
#include "utilities/text/translation.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct OlderServices : RunningAppWithServer {
  void SetUp() override {
    // The scene lies with the test data, so its path is expressed relative to the folder of the
    // app's own scenes.
    const auto scene = std::filesystem::relative(TestDataFolder() + "/scenes/OlderServices",
                                                 DataFolder() + "/assets/scenes");
    StartApp({.dataFolder = DataFolder(), .scene = scene});
    StepUntil(IsAppReady);
    Settle();
    application.open = [this](const std::string& link) { return opened = link, Ready(true); };
  }
  template <class T>
  static T& At(const std::string& path) {
    return *Ref(Find("Interface/" + path).Get<T>());
  }
  void FetchFeed(const std::string& answer) {
    // The answer has to be in place before the request starts. A second call replaces the first
    // answer, so one test can feed several.
    server.canned[""] = {.body = answer};
    Await(At<IDataRequest>("Feed").StartRequest());
  }
  static std::string IdAt(const std::string& row) {
    return At<OtherAppsInstantiatableElement>("Feed/" + row).GetValue().id;
  }
  static std::vector<std::string> Names(const HttpForm& form) {
    std::vector<std::string> names;
    for (const auto& part : form.parts) names.push_back(part.name);
    return names;
  }
  // Signs the values at the given places in the given order. The order is part of the result: {2,
  // 5} and {5, 2} give different hashes.
  static std::string HashOf(const HttpForm& form, const std::vector<int>& places) {
    std::vector<std::string> values;
    for (const int place : places) values.push_back(form.parts.at(place).value);
    return CryptographyUtilities::ComputeHmacSha256Hash("", values);
  }

  std::string opened;
};

// The order values are text, so "10" sorts before "2": a (1), b (10), c (2), d (3). The null entry
// is skipped. The entry "own" would come first with "0", but its title marks it as this app,
// whatever the capitals, and it is left out.
constexpr const char* feed = R"({"appItems": [
  {"id": "c", "order": "2"}, null, {"id": "d", "order": "3"},
  {"id": "own", "order": "0", "appInformation": {"title": "The ACUPUNCTURE viewer"}},
  {"id": "b", "order": "10"},
  {"id": "a", "order": "1", "links": {"ios": "store:a", "macWeblink": "https://mac.test/a"}}]})";

TEST_F(OlderServices, TheFeedFillsItsRowsInTextOrderWithoutThisApp) {
  FetchFeed(feed);
  EXPECT_EQ(LocalServer::FieldOf(server.calls.back(), "languageISO"), "en");
  EXPECT_EQ(IdAt("List/First") + IdAt("List/Second") + IdAt("List/Third"), "abc");
  EXPECT_EQ(IdAt("Copy"), "a");
  // Invoking it again moves the copy on to the next item, from a to b.
  At<InvokeSetupable_AppItem>("Feed/Copy").InvokeNow();
  EXPECT_EQ(IdAt("Copy"), "b");
  // Created rows are named by their index, which is how the next line finds the first one.
  At<OtherAppsInstantiator>("Feed/Copies").CreateInstances({AppItem{.id = "x"}});
  EXPECT_EQ(IdAt("Copies/index_0"), "x");

  Surroundings::SetPlatform("IPhonePlayer");
  // Of the feed's items just "a" has an iOS link, so with the filter one row stays and the second
  // is switched off. The feed has to be fetched again for the filter to take effect.
  At<OtherAppsResultHandler>("Feed").filterOnlyWithAppstoreLinkOnCurrentPlatform = true;
  FetchFeed(feed);
  EXPECT_TRUE(Find("Interface/Feed/List/First").IsActive());
  EXPECT_FALSE(Find("Interface/Feed/List/Second").IsActive());

  mayLogErrors = true;
  // An answer that is not JSON shows the empty state in place of the list, although earlier
  // fetches had filled it.
  FetchFeed("<html>");
  EXPECT_TRUE(Find("Interface/Feed/Empty").IsActive());
  EXPECT_FALSE(Find("Interface/Feed/List").IsActive());
}

TEST_F(OlderServices, AnItemOpensInTheStoreOrOffersItsWebPages) {
  FetchFeed(feed);
  auto& link = At<OpenAppStoreLink>("Feed/List/First");
  link.OnEventTriggered();
  // On the test's initial platform the user chooses among the web pages. The button is looked up
  // by its translated label, so the test does not depend on its wording. On the iPhone below, the
  // store link opens without a question.
  Answer(Translate("macOsAppStore"));
  EXPECT_EQ(opened, "https://mac.test/a");
  Surroundings::SetPlatform("IPhonePlayer");
  link.OnEventTriggered();
  EXPECT_EQ(opened, "store:a");
}

TEST_F(OlderServices, AThumbnailOpensThePicturesAloneOrItsVideo) {
  Publish(server, SampleCatalogue());
  auto& thumbnail = At<SetupOtherAppsScreenshotThumbnail>("Thumbnail");
  const auto open = [&](int index) {
    // The second file is a video and the other two are pictures. The viewer leaves the video out,
    // so index 2 of three files becomes picture 2 of 2, while index 1 opens the video popup.
    thumbnail.Setup(PathManager::Get().appServerPath, folders.persistent + "/herbs", "",
                    {3, "near_thumbnail.jpg"}, {"near.jpg", "film.mp4", "wide.jpg"}, index);
    thumbnail.OpenMedia();
    Settle();
  };
  open(2);
  EXPECT_EQ(Text("Interface/Viewer"), "2/2");
  open(1);
  EXPECT_TRUE(IsVisible("Interface/VideoPopup/Window/Safe/Video/Player/Stopped"));
}

TEST_F(OlderServices, TutorialsHaveAFormElementsAndRowsWithAPlayer) {
  Publish(server, SampleCatalogue());
  EXPECT_THAT(Names(At<TutorialsForm>("Tutorials").GetForm()), ElementsAre("hash", "languageISO"));
  At<TutorialItemInstantiator>("Tutorials").CreateInstances({TutorialItem{.order = 4}});
  EXPECT_EQ(At<TutorialItemInstantiatableElement>("Tutorials/index_0").GetValue().order, 4);
  At<SetupTutorialItem>("Tutorials").Setup({.videoPath = "film.mp4", .previewImage = "wide.jpg"});
  Settle();
  EXPECT_TRUE(IsVisible("Interface/Tutorials/Video/Preview/Picture"));
}

TEST_F(OlderServices, MailFormsSignTheirFieldsInTheirOwnOrders) {
  const auto support = At<SupportEmailForm>("Mail").GetForm();
  EXPECT_THAT(Names(support), ElementsAre("hash", "action", "subject", "date", "urlUnderneath",
                                          "replyToEmail", "message"));
  // The places stand for subject, replyToEmail, message and date. This differs from the order in
  // which the fields are sent, and place 0 is the hash itself.
  EXPECT_EQ(support.parts[0].value, HashOf(support, {2, 5, 6, 3}));
  EXPECT_EQ(support.parts[5].value, "desk@example.org");

  server.SignIn("mei@example.org");
  const auto feedback = At<FeedbackEmailForm>("Mail").GetForm();
  EXPECT_THAT(Names(feedback), ElementsAre("hash", "date", "action", "replyToEmail", "subject",
                                           "urlUnderneath", "message"));
  // Here the signed order is subject, message, replyToEmail, date. The last two fields trade
  // places with the support form's order in part, so one list cannot serve both forms.
  EXPECT_EQ(feedback.parts[0].value, HashOf(feedback, {4, 6, 3, 1}));
  // The reply address is that of the account signed in above.
  EXPECT_EQ(feedback.parts[3].value, "mei@example.org");
}

TEST_F(OlderServices, OnlyARealSuccessCountsAsSent) {
  // Answers come as a bare word or as JSON, and both kinds must lead to the same text. An empty
  // answer and an unknown word count as failures; an invalid address gets its own hint in either
  // form.
  for (const auto& [answer, told] : std::vector<std::pair<std::string, std::string>>{
           {"succes", "was sent"},
           {R"({"succes": true})", "was sent"},
           {R"({"succes": false})", "not sent"},
           {"", "not sent"},
           {"failedSendingSupportEmail", "not sent"},
           {"invalidEmailAdres", "Check your e-mail address"},
           {R"({"succes": false, "errorCode": "invalidEmailAdres"})",
            "Check your e-mail address"}}) {
    // Names the answer in a failure message, since all cases share the same checks.
    SCOPED_TRACE(answer);
    Await(At<SupportEmailResultHandler>("Mail").HandleResult(answer, {}));
    EXPECT_THAT(Answer(), HasSubstr(told));

    // The popup's task is kept and not awaited yet: it finishes when the result arrives. The two
    // frames let the popup appear, so that its result handler can be found.
    const auto popup = At<SupportEmailCustomPopup>("Templates/MailPopup").OpenAsync();
    StepFrames(2);
    Await(Find<SupportEmailPopup_ResultHandler>().HandleResult(answer, {}));
    const auto outcome = Await(popup).payload;
    EXPECT_EQ(outcome.sendSuccesfully, told == "was sent");
    // An error text is present exactly when sending failed.
    EXPECT_EQ(outcome.localizedClientErrorText.empty(), outcome.sendSuccesfully);
    StepFrames(2);
  }
}

TEST_F(OlderServices, TheSwitchTheRowAndTheResetterWork) {
  EXPECT_TRUE(Find("Interface/Menu/List").IsActive());
  // The event of the mail entry switches the list off and the mail page on.
  At<MonoEvent>("Menu/Mail").NotifyNow();
  Settle();
  EXPECT_FALSE(Find("Interface/Menu/List").IsActive());
  EXPECT_TRUE(Find("Interface/Menu/Mail").IsActive());

  // A title that looks like markup has to appear as plain text.
  At<LogElementDisplayer>("LogRow").Setup({.title = "<b>"});
  EXPECT_EQ(Text("Interface/LogRow"), "<b>");

  // Confirms that a state is stored, since otherwise the check after the reset would prove
  // nothing.
  ASSERT_TRUE(AppReviewManager::LoadData());
  At<ResetAppStoreRatingSequencData>("LogRow").ResetNow();
  EXPECT_FALSE(AppReviewManager::LoadData());
}

}  // namespace
