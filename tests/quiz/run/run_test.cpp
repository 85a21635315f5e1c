/*
 * Runs quizzes in the whole app, from Play over answers, popups and the result window back to the
 * scene, and checks that the scene, the selection, undo and the user's settings come back however
 * the quiz ends. Questions are made to fail by leaving out their content or by swapping one of
 * their tasks. A quiz goes on across frames, so a test has to await the question, popup or end
 * before it looks at the state. Restart covers what must survive closing the app.
 */
#include "body/wiring/isolation_mode.h"
#include "drawing/draw_tweening_manager.h"
#include "engine/core/redraw.h"
#include "engine/system/application.h"
#include "engine/ui/toggle.h"
#include "settings/tag_settings.h"
#include "tests/quiz/quiz_test.h"

using testing::HasSubstr;

namespace {

// The co_return is never reached, but it makes this a coroutine, so that the error arises within
// the task as it would in a real one.
Task<> Fail() {
  throw Error("it broke");
  co_return;
}

struct QuizRun : QuizTest {
  // The whole state as one text, so that two moments can be compared without listing what belongs
  // to a scene.
  static std::string SceneState() {
    GameStateData state;
    state.GetGamestateForCurrentScene();
    return state.ToJson();
  }
  static SharedQuestion Broken() { return std::make_shared<QuizableQuestion>("without content"); }
  // Gives the name of the first active mark on the bar's piece for a question, counted from 1, or
  // an empty text if none is active.
  static std::string MarkOf(int question) {
    for (const auto& look :
         Find("Interface/Quiz/Screen/Bar/Pieces/" + std::to_string(question)).Children()) {
      if (look->IsActiveSelf()) return look->name;
    }
    return "";
  }
  static int Count(const std::function<bool(const SelectionObject&)>& counts) {
    return std::ranges::count_if(SelectionManager::Get().allSelectionObjects,
                                 [&](const auto& part) { return counts(*part); });
  }
  static int Shown() {
    return Count([](const auto& part) { return part.object->IsActiveSelf(); });
  }
};

// However a quiz ends.
enum class Ending { Done, Left, Stopped, FailingStart, FailingEnd };
struct SceneAfterQuiz : QuizRun, testing::WithParamInterface<Ending> {
  void End() {
    switch (GetParam()) {
      // The second question is broken, so its popup comes after the answer; skipping it still
      // leads to a result.
      case Ending::Done:
        Answer(true);
        AwaitPopup();
        TapText("Skip");
        return CloseResult();
      case Ending::Left:
        Press(Key::Escape);
        return TapText("Yes");
      case Ending::Stopped:
        Answer(false);
        AwaitPopup();
        return TapText("Stop");
      default:
        // Both failing endings take the displayer away from the running quiz. They differ in when:
        // before the first question, or after the run was cancelled, so that the clean-up has to
        // do without it.
        return Find("Interface/Quiz").Remove(Find<QuizDisplayer>());
    }
  }
};

TEST_P(SceneAfterQuiz, IsAsBeforeWithoutItsSelection) {
  // Leaving happens at the first question, before the broken one is reached, so this ending alone
  // must log no error.
  mayLogErrors = GetParam() != Ending::Left;
  Tap("Interface/VisibilityBar/Names");
  Tap("Interface/VisibilityBar/Meridians");
  Select("LI_4");
  Tap("Interface/SelectionOptions/Options/Hide");
  // Selected and closed once before the snapshot, so that whatever this leaves in the scene is
  // part of it and the second selection below makes no difference of its own.
  Select("ST_36");
  StepFor(2);
  Tap("Interface/SelectionBar/Title/Close");
  const std::string before = SceneState();
  Select("ST_36");
  // Selection and isolation come after the snapshot: the quiz has to end them, and they must not
  // return with the rest.
  Tap("Interface/SelectionOptions/Options/Isolate");
  const int steps = CommandManager::Get().GetNrOfCommands("global");

  Play({Question("name_LU_9"), Broken()});
  EXPECT_FALSE(SelectionManager::Get().GotSelection());  // or it would bear the question mark
  Play({Question("name_LU_1")});                         // is ignored
  // With a failing start no question will appear, so waiting for one would be in vain.
  if (GetParam() != Ending::FailingStart) {
    AwaitQuestion();
    EXPECT_EQ(SelectionManager::Get().GetSingleSelection()->completeCleanName, "LU_9");
    // The quiz turns the names off, as they would give the answer away; they were turned on above
    // and must be on again at the end.
    EXPECT_FALSE(TagSettingManager::Get().GetTagState("names"));
    // Left on until the end, so each ending has to undo the quiz's own view options too.
    Tap("Interface/Quiz/Screen/Options/Xray");
  }
  if (GetParam() == Ending::FailingEnd) Quiz().runingManager->CancelCurrentRun();
  End();
  AwaitEnd();

  // Compared outside the macro, so that a failure doesn't print two whole scenes.
  EXPECT_TRUE(SceneState() == before);
  EXPECT_TRUE(TagSettingManager::Get().GetTagState("names"));
  EXPECT_FALSE(SelectionManager::Get().disableSelectionChanges);
  EXPECT_TRUE(CommandManager::Get().addingCommandsEnabled);
  EXPECT_EQ(CommandManager::Get().GetNrOfCommands("global"), steps + 1);  // the selection ended
  EXPECT_TRUE(IsVisible("Interface/SideMenu/Pages/Quiz"));
  // Only a quiz that reached its result leaves a folder; the answers of a stopped one are gone.
  EXPECT_EQ(Files::ListFolders(QuizFolder()).size(), GetParam() == Ending::Done ? 1u : 0u);
}
INSTANTIATE_TEST_SUITE_P(Endings, SceneAfterQuiz,
                         testing::Values(Ending::Done, Ending::Left, Ending::Stopped,
                                         Ending::FailingStart, Ending::FailingEnd));

// Each of these holds selection or undo, too, and ends before the quiz or with it.
TEST_F(QuizRun, GivesSelectionAndUndoBackAfterWhatItBeganIn) {
  Select("ST_36");
  Find<EnterExitIsolationMode>().EnterIsolationMode();
  DrawTweeningManager::Instance->EnterDrawMode();
  Settle();
  Play({Question("name_LU_9")});
  AwaitQuestion();
  // Draw mode began before the quiz and ends during it. Its release must not lift the lock that
  // the quiz still holds.
  DrawTweeningManager::Instance->ExitDrawMode();
  Settle();
  EXPECT_TRUE(SelectionManager::Get().disableSelectionChanges);
  Quiz().runingManager->CancelCurrentRun();
  AwaitEnd();
  EXPECT_FALSE(SelectionManager::Get().disableSelectionChanges);
  EXPECT_TRUE(CommandManager::Get().addingCommandsEnabled);
}

TEST_F(QuizRun, EachQuestionCountsOnceWhateverFails) {
  mayLogErrors = true;
  const SharedQuestion failsOnce = Question("name_LU_2"), failsAfterAnswer = Question("name_LU_3");
  // Puts in a failing task and keeps the real one, which is given back before the last try.
  const auto flight = std::exchange(failsOnce->postSetupTask, Fail);
  int cleanups = 0;
  failsOnce->cleanupTask = [&] {
    ++cleanups;
    return WhenAll({});
  };
  // Fails only once the answer is given, so the answer still counts and question 4 is marked as
  // right.
  failsAfterAnswer->cleanupTask = Fail;
  const QuizSetup setup =
      Play({Question("name_LU_1"), Broken(), failsOnce, failsAfterAnswer, Broken()});

  Answer(true);
  AwaitPopup();
  EXPECT_THAT(Text("Interface/Popups"), HasSubstr("incomplete"));
  // Escape on the popup skips the broken question, as its mark "Skipped" shows below.
  Press(Key::Escape);
  AwaitPopup();
  // A setup that failed is cleaned up before the popup asks what to do, so the next try starts
  // afresh.
  EXPECT_EQ(cleanups, 1);
  TapText("Try again");
  AwaitPopup();
  failsOnce->postSetupTask = flight;
  TapText("Try again");
  Answer(false);
  Answer(true);
  // This popup belongs to the broken question 5; the failed cleanup of question 4 needs no tap.
  AwaitPopup();
  TapText("Skip");
  CloseResult();

  EXPECT_THAT((std::vector{MarkOf(1), MarkOf(2), MarkOf(3), MarkOf(4), MarkOf(5)}),
              testing::ElementsAre("Right", "Skipped", "Wrong", "Right", "Skipped"));
  EXPECT_EQ(setup->quizResultData->nrCorrectlyAnswered, 2);
  // Skipped questions don't count: of five, three were answered, two of them rightly, and three
  // are stored.
  EXPECT_EQ(setup->quizResultData->totalNrQuestions, 3);
  EXPECT_EQ(Await(Storage().LoadQuestionResultDataList(setup->quizResultData->quizQuestionsFolder))
                .size(),
            3u);
}

TEST_F(QuizRun, WithoutSavingTheScoreIsShownAndNothingIsStored) {
  Play({Question("name_LU_1"), Question("kind_LU_5")}, false);
  Answer(true);
  Answer(false);
  // One right answer of two is just half, and that doesn't pass.
  StepUntil([] { return IsVisible("Interface/Quiz/Result/Window/Card/Head/Verdict/Failed"); });
  EXPECT_THAT(Text("Interface/Quiz/Result"), HasSubstr("Right: 1\nWrong: 1"));
  CloseResult();
  EXPECT_FALSE(Files::FolderExists(QuizFolder()));
}

TEST_F(QuizRun, ClosingTheAppKeepsAFinishedQuizAndNothingOfAnother) {
  Tap("Interface/VisibilityBar/Names");
  Play({Question("name_LU_1"), Question("name_LU_2")});
  Answer(true);
  AwaitQuestion();
  // Closed in the middle of the second question: the first answer is thrown away, and the names
  // that the quiz had hidden are on again.
  Restart();
  EXPECT_TRUE(Files::ListFolders(QuizFolder()).empty());
  EXPECT_TRUE(TagSettingManager::Get().GetTagState("names"));

  Play({Question("name_LU_1")});
  Answer(true);
  StepUntil([] { return IsVisible("Interface/Quiz/Result/Window"); });
  EXPECT_EQ(Await(Storage().LoadQuizResultDataList()).size(), 1u);  // a kill now would lose nothing
  Restart();
  ASSERT_EQ(Results().allQuizResultData.size(), 1u);
  EXPECT_EQ(Results().allQuizResultData[0]->nrCorrectlyAnswered, 1);
}

TEST_F(QuizRun, NamesStayAsTheUserHasSetThemSinceTheLastQuiz) {
  const std::string names = "Interface/VisibilityBar/Names";
  Tap(names);
  Play({Question("name_LU_1")}, false);
  Answer(true);
  CloseResult();
  EXPECT_TRUE(TagSettingManager::Get().GetTagState("names"));
  Tap("Interface/SideMenu/Exit");
  // The user turns the names off after the quiz. A restart must not bring back the state that the
  // quiz had remembered.
  Tap(names);
  Restart();
  EXPECT_FALSE(TagSettingManager::Get().GetTagState("names"));
}

TEST_F(QuizRun, AnExplanationStaysLongEnoughAndNotIntoTheNextQuiz) {
  const std::string explanation = "Interface/Quiz/Screen/Sheet/Explanation";
  Play({Question("source_LI_4"), Question("name_LU_1")}, false);
  Answer(true);
  StepFor(4);
  // The spaces inside the name are non-breaking ones. The escape takes exactly four digits, so the
  // 4 after the second one is a character of its own.
  EXPECT_THAT(Text(explanation), HasSubstr("source\u00A0LI\u00A04"));
  // Cancelled while the explanation is still on the screen, which is when it could slip into the
  // next quiz.
  Quiz().runingManager->CancelCurrentRun();
  AwaitEnd();
  Play({Question("name_LU_1")}, false);
  AwaitQuestion();
  EXPECT_FALSE(IsVisible(explanation));
}

TEST_F(QuizRun, WithoutExplanationsQuestionAndAnswersLeaveOneAfterAnother) {
  QuizDisplayer& displayer = Find<QuizDisplayer>();
  displayer.descriptionDisplayer = nullptr;
  const auto setup = Play({Question("name_LU_9"), Question("name_LU_1")}, false);
  Answer(true);
  // The first button has gone while the last is still there, so they leave in turn; the question's
  // text follows after them.
  StepUntil([&] { return !displayer.buttons.front()->object->IsActiveSelf(); });
  EXPECT_TRUE(displayer.buttons.back()->object->IsActiveSelf());
  StepUntil([&] { return displayer.questionDisplayer->questionLabel->Text().empty(); });
  Answer(true);
  CloseResult();
  EXPECT_EQ(setup->quizResultData->nrCorrectlyAnswered, 2);
}

TEST_F(QuizRun, NothingIsDrawnWhileTheUserThinks) {
  Play({Question("kind_LU_5")}, false);
  AwaitQuestion();
  // Lets the movements at the start of the question run out first; after that the count must stand
  // still.
  StepFor(2);
  const auto changes = pictureChanges;
  StepFor(1);
  EXPECT_EQ(pictureChanges, changes);
}

TEST_F(QuizRun, TheOptionsHoldFromQuestionToQuestion) {
  Play({Question("name_LU_1"), Question("name_HT_3"), Question("name_DU_20")}, false);
  AwaitQuestion();
  EXPECT_EQ(Shown(), 22);
  // Isolation holds for the next question, where again two parts are shown.
  Tap("Interface/Quiz/Screen/Options/Isolate");
  EXPECT_EQ(Shown(), 2);
  Answer(true);
  AwaitQuestion();
  EXPECT_EQ(Shown(), 2);
  Tap("Interface/Quiz/Screen/Options/Xray");
  EXPECT_EQ(Shown(), 18);  // none of the former question comes back
  Answer(true);
  AwaitQuestion();
  const auto isClear = [](const SelectionObject& part) { return !part.isFaded; };
  // X-ray fades the other parts instead of hiding them, so the part that is asked for is the only
  // clear one.
  EXPECT_EQ(Count(isClear), 1);
  EXPECT_TRUE(isClear(Part("DU_20")));
}

TEST_F(QuizRun, SoundsAndVibrationFollowTheirSwitches) {
  int vibrations = 0;
  application.vibrate = [&] { ++vibrations; };
  QuizEffectsManager& effects = *Quiz().effectsManager;
  Play({Question("name_LU_1")}, false);
  Answer(false);
  CloseResult();
  EXPECT_TRUE(effects.createdAudiosources.empty());
  EXPECT_EQ(vibrations, 0);

  for (const char* row : {"Sound", "Vibration"}) {
    Find(std::string("Interface/SideMenu/Pages/Quiz/Setup/Choice/Content/") + row + "/Switch")
        .Get<Toggle>()
        ->SetOn(true);
  }
  // The switches must outlast the restart. The effects manager is fetched anew afterwards instead
  // of through the reference from before.
  Restart();
  Play({Question("name_LU_1")}, false);
  Answer(false);
  EXPECT_FLOAT_EQ(Quiz().effectsManager->backgroundMusicAudioSource->volume, 0.33f);
  EXPECT_EQ(vibrations, 1);
  // Walks through all values up to FailedQuiz, so a new effect has to be placed before that one to
  // be covered.
  for (int type = 0; type <= static_cast<int>(QuizEffectsTypes::FailedQuiz); ++type) {
    PlayQuizEffect(static_cast<QuizEffectsTypes>(type));  // a missing clip is an error
  }
  CloseResult();
  StepFor(4);
  // The list may keep its entries, but none may still point to a living object once the sounds
  // have ended.
  EXPECT_TRUE(std::ranges::none_of(Quiz().effectsManager->createdAudiosources,
                                   &Ref<SceneObject>::operator bool));
}

TEST_F(QuizRun, TheMusicHasNoSeam) {
  const std::vector<float>& music =
      Assets::Find<SoundClip>(Quiz().effectsManager->backgroundMusic)->Samples();
  // The jump from the last sample back to the first may be little larger than the steps within the
  // opening samples. The check against 0 tells a silent opening from a real seam.
  float largestStep = 0;
  for (size_t i = 1; i < 200; ++i)
    largestStep = std::max(largestStep, std::abs(music[i] - music[i - 1]));
  EXPECT_GT(largestStep, 0);
  EXPECT_LT(std::abs(music.front() - music.back()), 1.2f * largestStep);
}

}  // namespace
