/*
 * Drives the app through its interface and then reads the state behind it. Actions that ask the
 * user something return a task that stays open, so a test lets the popup settle, answers it and
 * only then looks at the outcome. A restart separates what is stored from what lives in memory.
 */
#include "tests/support/running_app.h"

#include <gmock/gmock.h>

#include "interface/popups/questions.h"
#include "interface/texts/point_links.h"
#include "kit/core/app_state.h"
#include "localization/localization_manager.h"

using testing::HasSubstr;

TEST_F(RunningApp, ALinkLeadsToItsPoint) {
  EXPECT_TRUE(pointAccess.isKnown("ST_36") && !pointAccess.isKnown("ST_99"));
  Select("LU_1");
  EXPECT_FALSE(pointAccess.isSelected("ST_36"));

  // Awaiting here would hold the test before it could tap Yes, so the task is let go.
  FollowPointLink("ST_36", "Go there?").Forget();
  Settle();
  TapText("Yes");
  EXPECT_TRUE(pointAccess.isSelected("ST_36"));
  EXPECT_THAT(Text("Interface"), HasSubstr("ST 36"));
  auto& language = LocalizationManager::Get();
  EXPECT_EQ(language.LocalizeCurrentSelectedSelectionObject(),
            language.LocalizeSelectionObject("ST_36"));
}

TEST_F(RunningApp, EscapeDeclinesAQuestion) {
  Resize(1180, 760);
  const auto answer = Ask("Really?");
  Settle();
  Press(Key::Escape);
  EXPECT_FALSE(Await(answer));
  EXPECT_THROW(FindText("Really?"), std::runtime_error);
}

TEST_F(RunningApp, ARestartKeepsOnlyWhatWasStored) {
  Select("ST_36");
  appState.quizIsRunning = true;
  LocalizationManager::Get().SetInitializationLanguage("German(de)");
  Restart();
  EXPECT_FALSE(pointAccess.isSelected("ST_36") || appState.quizIsRunning);
  EXPECT_EQ(appState.languageISO, "de");
}
