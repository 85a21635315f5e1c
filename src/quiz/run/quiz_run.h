#pragma once
#include "body/selection/game_state_data.h"
#include "body/selection/selection_manager.h"
#include "kit/commands/command_manager.h"
#include "kit/core/app_state.h"
#include "quiz/run/progress_bars.h"
#include "quiz/run/quiz_setup.h"

class Camera;

// Runs a quiz: takes the scene from the user, asks the questions, shows and stores the result, and
// gives the scene back as it was, whatever fails on the way.
class QuizRuningManager : public Asset {
 public:
  FIELDS(Asset, unknownErrorLoadingQuestionException,
         failedToLoadQuestionInternetFailurePopupException, failedToLoadQuestionPopupException,
         endingQuizLoadingScreenTitle, quizEndedFailedToStoreResultData)
  LocalizeableStringValue unknownErrorLoadingQuestionException,
      failedToLoadQuestionInternetFailurePopupException, failedToLoadQuestionPopupException,
      endingQuizLoadingScreenTitle, quizEndedFailedToStoreResultData;

  inline static bool& IsRunning = appState.quizIsRunning;
  inline static Event<>&OnQuizStart = appEvents.onQuizStart, &OnQuizEnd = appEvents.onQuizEnd;
  // Before and after a question decides what is seen of the body.
  inline static Event<> OnQuestionVisibilitySetupStart, OnQuestionVisibilitySetupEnd;

  QuizSetup currentQuizSetupData;
  SharedQuestion currentQuizableQuestion;

  // Nothing while one runs.
  void RunQuiz(QuizSetup quizSetupData, Camera* screenshotCam, bool saveResultData);
  void CancelCurrentRun();  // nothing of it is kept
  void Abandon();           // its scene goes away; a finished one is kept
  QuizSetup GetCurrentQuizSetupData() const { return currentQuizSetupData; }
  SharedQuestion GetCurrentQuizableQuestion() const { return currentQuizableQuestion; }

  void ResetSelectionObjectStates() const;  // all are hidden until a question shows them
  Task<> ResetToPreQuizState();
  Task<bool> StoreResultData();  // never fails

 private:
  struct Run {
    QuizSetup setup;
    Ref<Camera> screenshotCam;
    bool saves;
    CancellationSource source;
    bool isComplete = false;       // it has passed its last question
    std::optional<bool> isStored;  // nothing: it hasn't been tried
    bool isAbandoned = false;
  };
  using SharedRun = std::shared_ptr<Run>;
  using Outcome = std::optional<QuizProgressBarState>;  // nothing: the question is asked again
  // The scene is the quiz's own while this lives.
  struct Taken {
    SelectionLock lock;
    UndoPause pause;
    std::optional<GameStateData> preQuizGamestateData;
  };

  Task<> Conduct(SharedRun run);
  Task<> Start(SharedRun run);
  static void Deselect();
  void TakeScene();
  Task<> AskAll(SharedRun run);
  Task<Outcome> Ask(SharedRun run, int index);
  Task<Outcome> AskWhatToDo(SharedRun run, std::string message);
  Task<> ShowResult(SharedRun run);
  Task<> PutAway(SharedRun run);
  Task<> KeepOrDiscard(SharedRun run);
  void QuestionRunner_OnQuizVisibilitySetupStart();
  void QuestionRunner_OnQuizVisibilitySetupEnd() { OnQuestionVisibilitySetupEnd(); }

  SharedRun run_;
  std::optional<Taken> taken_;
};
