/*
 * Conducts a quiz as a chain of coroutines that share one Run. RunQuiz starts Conduct, which leads
 * the run through Start, AskAll, ShowResult and PutAway, each wrapped in Survive so that a failed
 * step doesn't keep the scene from being given back. AskAll gets an outcome for each question from
 * Ask, which takes it from the answer or, after a failure, from the user's choice.
 * CancelCurrentRun only signals the run's source and lets the chain wind down, while Abandon
 * clears the manager's state at once and marks the run, so that Conduct begins no further step.
 */
#include "quiz/run/quiz_run.h"

#include "body/selection/selection_commands.h"
#include "engine/render/camera.h"
#include "interface/popups/loading_screens.h"
#include "interface/popups/notifications.h"
#include "interface/popups/questions.h"
#include "localization/localizeable_keys.h"
#include "quiz/run/question_runner.h"
#include "quiz/run/quiz_manager.h"
#include "settings/tag_settings.h"

namespace {

QuizResultdataManager& Results() { return *QuizManager::Get().resultdataManager; }
QuizStorageManager& Storage() { return *QuizManager::Get().storageManager; }

// Tells whether a step went well. The run goes on in any case.
Task<bool> Survive(Task<> step) {
  try {
    co_await step;
    co_return true;
  } catch (const OperationCancelled&) {
    Log::Info("question display was cancelled, exit quiz");
  } catch (const std::exception& failure) {
    Log::Error(std::string("a step of the quiz failed: ") + failure.what());
  }
  co_return false;
}

}  // namespace

void QuizRuningManager::RunQuiz(QuizSetup quizSetupData, Camera* screenshotCam,
                                bool saveResultData) {
  if (IsRunning) return Log::Warning("a quiz is running already");
  // Set before the first step, so a second call is turned away even while the menu is still
  // closing.
  IsRunning = true;
  QuizChoice::ofRunningQuiz = currentQuizSetupData = quizSetupData;
  run_ = std::make_shared<Run>(Run{quizSetupData, screenshotCam, saveResultData});
  // The coroutine holds its own share of the run, which stays valid after Abandon has emptied
  // run_.
  Conduct(run_).Forget();
}

void QuizRuningManager::CancelCurrentRun() {
  if (!run_) return;
  Log::Debug("cancel quiz");
  // This only raises the signal. AskAll throws at its next check, isComplete stays false,
  // ShowResult skips the score and PutAway restores the scene. Once the last question is passed,
  // cancelling no longer makes the run incomplete.
  run_->source.Cancel();
}

void QuizRuningManager::Abandon() {
  if (run_) {
    run_->source.Cancel();
    run_->isAbandoned = true;
    Survive(KeepOrDiscard(run_)).Forget();
    Results().ClearCurrentRecording();
  }
  // The lock and the undo pause end here without loading the earlier state, unlike in PutAway,
  // since the scene itself goes away.
  taken_.reset();
  run_ = nullptr;
  currentQuizSetupData = nullptr;
  currentQuizableQuestion = nullptr;
  IsRunning = false;
}

Task<> QuizRuningManager::Conduct(SharedRun run) {
  // The questions are asked only if Start reached its end, and the run is complete only if AskAll
  // did too. Otherwise the steps below just clean up.
  if (co_await Survive(Start(run))) run->isComplete = co_await Survive(AskAll(run));
  // The mark is read anew before each step, because Abandon may have come while the last one was
  // waiting.
  if (!run->isAbandoned) co_await Survive(ShowResult(run));
  if (!run->isAbandoned) co_await Survive(PutAway(run));
  // After Abandon another quiz may have started already, so run_ and IsRunning may belong to that
  // one and must be left alone.
  if (run->isAbandoned) co_return;
  run_ = nullptr;
  Log::Debug("stopped running");
  // Cleared before the event, so a listener that starts the next quiz isn't refused.
  IsRunning = false;
  OnQuizEnd();
}

Task<> QuizRuningManager::Start(SharedRun run) {
  OnQuizStart();
  Deselect();  // at once: in a quiz a selected point is one that is asked for
  // A cancel during this wait throws before anything is recorded or taken, and ResetToPreQuizState
  // then finds nothing to restore.
  co_await Milliseconds(300, run->source.GetToken());  // the menu closes
  Results().StartQuizResultsRecording(run->setup->quizResultData);
  TakeScene();

  const Ref<QuizDisplayer> displayer = run->setup->quizDisplayer;
  displayer->SetupProgressBarUI(std::ssize(run->setup->quizableQuestionsForCurrentQuiz));
  co_await displayer->ResetQuizUI();
  co_await displayer->ShowQuizUI({});
  co_await displayer->ShowQuestionLoadingScreen({});
  ResetSelectionObjectStates();
  co_await NextFrame{};
}

// The command also ends what X-ray or Isolate do to the surroundings. It is a step like any other,
// since those before it can only be undone with their point selected.
void QuizRuningManager::Deselect() {
  const SelectionManager& selection = SelectionManager::Get();
  if (selection.GotSelection()) {
    RunCommand(std::make_shared<SelectDeselectSelectionCommand>(selection.currentSelection), true);
  }
}

void QuizRuningManager::TakeScene() {
  // Done again because a point may have been selected while Start waited, and done before the lock
  // and the undo pause begin.
  Deselect();
  taken_.emplace();
  // Saved before all tags are switched off, or LoadTagSettings would later bring back the switched
  // off ones.
  TagSettingManager::Get().SaveTagSettings();
  TagSettingManager::Get().SetAllTags(false);
  taken_->preQuizGamestateData.emplace().GetGamestateForCurrentScene();
}

// Only an outcome counts, so a question that is asked again counts once.
Task<> QuizRuningManager::AskAll(SharedRun run) {
  QuizResultData& result = *run->setup->quizResultData;
  // The index moves on only with an outcome, so an empty one asks the same question again. If the
  // total starts at 10, two skipped and six correct answers leave 6 of 8.
  for (int index = 0; index < std::ssize(run->setup->quizableQuestionsForCurrentQuiz);) {
    const Outcome outcome = co_await Ask(run, index);
    // Must come before the counting: a user who chooses to stop comes back as skipped with the
    // source cancelled, and that mustn't change the result.
    run->source.GetToken().ThrowIfCancelled();
    if (!outcome) continue;
    if (outcome == QuizProgressBarState::correct) ++result.nrCorrectlyAnswered;
    if (outcome == QuizProgressBarState::skipped) --result.totalNrQuestions;
    run->setup->quizDisplayer->SetProgressUI(++index, *outcome);
  }
}

Task<QuizRuningManager::Outcome> QuizRuningManager::Ask(SharedRun run, int index) {
  using This = QuizRuningManager;
  const CancellationToken token = run->source.GetToken();
  token.ThrowIfCancelled();
  const SharedQuestion question = run->setup->quizableQuestionsForCurrentQuiz[index];
  currentQuizableQuestion = question;
  SingleQuizableQuestionRunner runner(run->setup->quizDisplayer, question);
  runner.OnQuizVisibilitySetupStart.Add<&This::QuestionRunner_OnQuizVisibilitySetupStart>(this);
  runner.OnQuizVisibilitySetupEnd.Add<&This::QuestionRunner_OnQuizVisibilitySetupEnd>(this);

  Outcome outcome;
  LocalizeableStringValue message = unknownErrorLoadingQuestionException;
  try {
    const QuizAnswer answer = co_await runner.ShowQuestion(token);
    if (run->saves) {
      co_await Results().AddNewQuestionResultDataForCurrentQuestion(run->screenshotCam, question,
                                                                    answer, index + 1);
    }
    // Set after the answer is recorded but before the question is hidden. If recording fails, the
    // user is asked what to do; if only hiding fails, the answer still counts.
    outcome = answer.isCorrect ? QuizProgressBarState::correct : QuizProgressBarState::incorrect;
    co_await runner.HideQuestion(token);
    co_return outcome;
  } catch (const OperationCancelled&) {
    // A cancel from inside the question ends the whole run too: the empty outcome goes back to
    // AskAll, which throws on the token.
    run->source.Cancel();
  } catch (const InvalidQuestionMetadataException&) {
    message = failedToLoadQuestionPopupException;
  } catch (const InternetQuestionMetadataException&) {
    message = failedToLoadQuestionInternetFailurePopupException;
  } catch (const std::exception& failure) {
    Log::Error(std::string("the question failed: ") + failure.what());
  }
  // Reached only after a failure, since success has returned above. It stands outside the handlers
  // because C++ allows no co_await within them.
  if (!run->isAbandoned) co_await Survive(question->CleanupQuestion({}));
  if (outcome || token.IsCancelled()) co_return outcome;  // an answer that was given stands
  co_return co_await AskWhatToDo(run, message.Value());
}

Task<QuizRuningManager::Outcome> QuizRuningManager::AskWhatToDo(SharedRun run,
                                                                std::string message) {
  using Buttons = LocalizeableKeys::buttons;
  const auto answer =
      co_await NotificationManager::Instance()->defaultStringNotification->OpenAsync(
          message, {Buttons::retry(), Buttons::skip(), Buttons::stop()});
  // Goes on to return skipped below, which AskAll drops because it checks the token first.
  if (answer.buttonPressed == Buttons::stop()) run->source.Cancel();
  if (answer.buttonPressed == Buttons::retry()) co_return std::nullopt;
  // Any other way of closing the popup counts as skipping.
  co_return QuizProgressBarState::skipped;
}

Task<> QuizRuningManager::ShowResult(SharedRun run) {
  currentQuizableQuestion = nullptr;
  co_await run->setup->quizDisplayer->HideQuizUI({});
  if (!run->isComplete) co_return;
  Results().FinalizeQuizRecording();
  co_await KeepOrDiscard(run);  // the app may be ended while the score is shown
  co_await run->setup->quizDisplayer->ShowQuizQuickResultsPopup(run->setup->quizResultData);
}

Task<> QuizRuningManager::PutAway(SharedRun run) {
  Ref<LoadingScreen<std::string>> screen;
  if (const auto screens = LoadingScreenManager::Instance()) {
    screen = co_await screens->defaultStringLoadingScreen->ShowAsync(
        endingQuizLoadingScreenTitle.Value());
  }
  if (run->isAbandoned) co_return;
  // Each step is guarded on its own, so a failed restore neither prevents the storing nor leaves
  // the loading screen up.
  co_await Survive(ResetToPreQuizState());
  // Has nothing left to do if ShowResult already tried to store. It deletes the folder of a
  // cancelled run, and makes up for a ShowResult that failed before storing.
  co_await Survive(KeepOrDiscard(run));
  // The popup is not waited for: it stands behind the loading screen, where it can't be answered.
  if (run->isStored == false) Tell(quizEndedFailedToStoreResultData.Value());
  // Only now, since KeepOrDiscard does nothing without recorded data.
  Results().ClearCurrentRecording();
  currentQuizSetupData = nullptr;
  co_await NextFrame{};
  if (screen) co_await screen->HideAsync();
}

Task<> QuizRuningManager::KeepOrDiscard(SharedRun run) {
  // Asks whether isStored holds a value, not whether it is true. A failed attempt holds false and
  // so isn't repeated.
  if (run->isStored || !run->saves || !Results().GotRecordedData()) co_return;
  const std::string& folder = run->setup->quizResultData->quizQuestionsFolder;
  if (run->isComplete) {
    run->isStored = co_await StoreResultData();
  } else if (!Storage().DeleteQuizQuestionsFolder(folder)) {
    Log::Error("failed to delete question folder, might have lingering data: " + folder);
  }
}

void QuizRuningManager::ResetSelectionObjectStates() const {
  SelectionManager& selection = SelectionManager::Get();
  if (selection.GotSelection()) {
    // The permit lasts for this block only.
    const SelectionPermit permit;
    selection.DeselectCurrentSelection();
  }
  selection.ClearDeselectionList();
  selection.ClearSelectionList();
  for (const auto& part : selection.allSelectionObjects) {
    if (part) part->SetToDefaultState();
  }
}

void QuizRuningManager::QuestionRunner_OnQuizVisibilitySetupStart() {
  // Hides what the last question showed before the setup's own objects are applied, so each
  // question starts from the same scene. Those objects are optional.
  ResetSelectionObjectStates();
  if (const auto& objects = currentQuizSetupData->showHideSceneObjectsBeforeQuestion)
    objects->Set();
  OnQuestionVisibilitySetupStart();
}

Task<> QuizRuningManager::ResetToPreQuizState() {
  // Moves the lock and the pause into this coroutine. They last until the restore has ended, even
  // by an exception, and a second call finds nothing to restore.
  const auto taken = std::exchange(taken_, std::nullopt);
  if (!taken || !taken->preQuizGamestateData) co_return;
  Log::Debug("reset to pre quiz state");
  ResetSelectionObjectStates();
  if (const auto& objects = currentQuizSetupData->showHideSceneObjectsBeforeQuestion) {
    objects->SetOriginalState();
  }
  TagSettingManager::Get().LoadTagSettings();
  if (!co_await taken->preQuizGamestateData->LoadGamestate())
    Log::Error("failed to load gamestate completely");
}

Task<bool> QuizRuningManager::StoreResultData() {
  if (!Results().GotRecordedData()) {
    Log::Error(
        "chosen to save quiz dat but no recorded data found to store. start a recording before "
        "quiz starts");
    co_return false;
  }
  Log::Debug("try to save quiz result");
  const QuizResult result = Results().currentQuizResultData;
  QuizResults all = co_await Results().GetLatestQuizResultData();
  // The newest result stands first.
  all.insert(all.begin(), result);
  try {
    if (co_await Storage().SaveQuizRecordedData(result, Results().currentQuizQuestionResultDataList,
                                                all)) {
      Log::Debug("succesfully stored quiz data");
      // The list in memory changes only after the disk has taken it, so a failed save leaves it as
      // it was.
      Results().OverwriteCurrentQuizResultList(all);
      co_return true;
    }
    Log::Error("failed to store quiz recording on disk");
  } catch (const std::exception& failure) {
    Log::Error(std::string("exception while trying to save quiz result: ") + failure.what());
  }
  co_return false;
}
