/*
 * Checks when the app asks for a rating and where the answers lead. A test stores a state with a
 * chosen age and number of starts, initializes the manager, which counts one more start, and reads
 * the popup that appears after a while. Answers are then followed to the opened link, the messages
 * sent to the log and the state stored for next time.
 */
#include <gmock/gmock.h>

#include "engine/system/application.h"
#include "engine/system/files.h"
#include "interface/popups/questions.h"
#include "services/review/app_review_manager.h"
#include "tests/support/running_app_with_server.h"
#include "tests/support/sample_catalogue.h"
#include "utilities/data/date_time.h"

namespace {

using testing::ElementsAre;
using testing::HasSubstr;

struct Review : RunningAppWithServer {
  void SetUp() override {
    Surroundings::SetPlatform("IPhonePlayer");
    Start();
    Publish(server, SampleCatalogue());
    Restart();
    // Keeps the link instead of opening it; the comma expression then returns a finished success.
    application.open = [this](const std::string& link) { return opened = link, Ready(true); };
  }
  static RatingSequenceData Used(int days, int starts) {
    // A day has 86,400,000 ms. The LL suffix matters, because 30 days are 2,592,000,000 ms, more
    // than a 32-bit int can hold.
    const DateTime since{DateTime::Now().milliseconds - days * 86'400'000LL};
    return {application.version, std::to_string(ToBinary(since)), starts};
  }
  // What is asked a while after a start with this state.
  static std::string QuestionAfter(const RatingSequenceData& state) {
    // The state has to be saved before Initialize(), which reads it and adds this start.
    AppReviewManager::SaveData(state);
    Await(AppReviewManager::Get().Initialize());
    StepFor(3);
    return Text("Interface/Popups");
  }
  static RatingSequenceData Stored() { return AppReviewManager::LoadData().value(); }
  std::vector<std::string> Sent() const {
    std::vector<std::string> messages;
    for (const auto& call : server.CallsOf("addLog")) {
      messages.push_back(LocalServer::FieldOf(call, "message"));
    }
    return messages;
  }
  std::string opened;
};

TEST_F(Review, ComesInTheMainSceneAfterEnoughDaysAndStartsAndLeadsToTheStore) {
  EXPECT_EQ(Stored().timesOpened, 2);
  EXPECT_EQ(QuestionAfter(Used(30, 6)), "");
  EXPECT_EQ(QuestionAfter(Used(6, 30)), "");
  AppReviewManager::SaveData(Used(8, 7));
  Restart();
  EXPECT_THAT(Answer("I like it"), HasSubstr("Do you like this app?"));
  Answer("Write a review");
  EXPECT_THAT(opened, HasSubstr("acupuncture-viewer"));
  EXPECT_THAT(Sent(), ElementsAre("user was happy with app", "user opens appstore page"));
  EXPECT_EQ(QuestionAfter(Stored()), "");
}

TEST_F(Review, WaitsForOtherPopupsAndCanBePutOff) {
  // A popup that is already open keeps the question back until it is answered.
  Tell("Something else");
  EXPECT_EQ(QuestionAfter(Used(8, 7)), "Something else\nOK");
  Answer();
  Answer("Ask me later");
  // Putting it off begins the count and the period again; 0.01 days are about 14 minutes.
  EXPECT_EQ(Stored().timesOpened, 1);
  EXPECT_FALSE(Stored().isRated);
  EXPECT_LT(AppReviewManager::Get().DaysSinceStart(), 0.01);
}

TEST_F(Review, AnUnhappyUserWritesWhy) {
  QuestionAfter(Used(8, 7));
  Answer("Not really");
  // Sending an empty text adds no message and keeps the form open, so the same form can be filled
  // in next.
  TapText("Send");  // with nothing written
  Tap("Interface/Popups/feedback-form/Area/Card/Fields/Content/Other/Field");
  Type("No ears");
  TapText("Send");
  EXPECT_THAT(Sent(), ElementsAre("user was NOT happy with app", "No ears"));
  EXPECT_TRUE(Stored().isRated);
  EXPECT_EQ(Text("Interface/Popups"), "");
}

TEST_F(Review, ANewVersionOrADamagedStateStartsAnew) {
  // Another version clears isRated and brings the count from 40 to 1, but hasEverRated stays.
  EXPECT_EQ(QuestionAfter({"0.9", "0", 40, true, true}), "");
  EXPECT_TRUE(Stored().hasEverRated && !Stored().isRated && Stored().timesOpened == 1);
  EXPECT_EQ(QuestionAfter({application.version, "yesterday", 40}), "");
  EXPECT_EQ(Stored().timesOpened, 1);

  mayLogErrors = true;
  // A file that breaks off in its first tag counts as no state, and this start becomes the first.
  Files::Write(AppReviewManager::FilePath(), "<Rating");
  Await(AppReviewManager::Get().Initialize());
  EXPECT_EQ(Stored().timesOpened, 1);

  // Someone who has rated before gets a different wording once the conditions are met again.
  auto again = Used(8, 7);
  again.hasEverRated = true;
  EXPECT_THAT(QuestionAfter(again), HasSubstr("new version"));
}

TEST_F(Review, WithoutAStoreStartsAreOnlyCounted) {
  Surroundings::SetPlatform("LinuxPlayer");
  // Age and starts would be enough here, so the platform alone prevents the question.
  EXPECT_EQ(QuestionAfter(Used(8, 7)), "");
  EXPECT_EQ(Stored().timesOpened, 8);
}

}  // namespace
