/*
 * Offers the steps from which a quiz is put together on the screen. Steps that take time return a
 * task to be awaited before the next one, while those that settle at once are plain methods.
 * Showing and hiding share one private method with a direction, so both ways move first, then
 * check the token.
 */
#pragma once
#include "quiz/questions/quizable_question.h"
#include "quiz/run/answer_button.h"
#include "quiz/run/progress_bars.h"
#include "quiz/run/question_panels.h"
#include "quiz/run/quick_results.h"

// The interface of a running quiz, with one operation for each step that can be seen. It decides
// nothing, and any of its pieces may be missing. A cancelled token makes a step fail.
class QuizDisplayer : public Component {
 public:
  FIELDS(Component, quickResultsDisplayer, questionDisplayer, descriptionDisplayer, mediaDisplayer,
         progressBarManager, buttons, duringQuizTweenable, loadingQuestionTweenable)
  Ref<QuizQuickResultsDisplayer> quickResultsDisplayer;
  Ref<QuizQuestionDisplayer> questionDisplayer;
  Ref<QuizDescriptionDisplayer> descriptionDisplayer;
  Ref<QuizMediaDisplayer> mediaDisplayer;
  Ref<QuizProgressBarManager> progressBarManager;
  // The place in this list is the index of the answer shown, so an empty place must not be closed
  // up.
  std::vector<Ref<QuizAnswerButton>> buttons;
  Ref<TweenableBase> duringQuizTweenable, loadingQuestionTweenable;

  Ref<QuizAnswerButton> answerButtonClicked;  // for the present question

  Task<> ResetQuizUI();
  Task<> ShowQuizUI(CancellationToken token) { return MoveQuizUI(true, token); }
  Task<> HideQuizUI(CancellationToken token) { return MoveQuizUI(false, token); }
  void SetupProgressBarUI(int nrOfQuestions) const;
  void SetProgressUI(int questionNr, QuizProgressBarState stateOfFormer) const;
  Task<> ShowQuizQuickResultsPopup(QuizResult result);  // until the user closes it

  Task<> ShowQuestionLoadingScreen(CancellationToken token) { return MoveLoading(true, token); }
  Task<> HideQuestionLoadingScreen(CancellationToken token) { return MoveLoading(false, token); }
  Task<> SetQuestionUI(SharedQuestion question, CancellationToken token);
  Task<> CleanQuestionUI(CancellationToken token);

  // Has to finish before the wait starts, since it forgets the former click and unlocks the
  // buttons.
  Task<> SetButtonsUI(SharedQuestion question, CancellationToken token);
  Task<QuizAnswer> WaitAndHandleUserAnswer(CancellationToken token);
  // May only follow a wait that has returned an answer, because it marks the button that was
  // clicked then.
  Task<> SetButtonsResultUI(QuizAnswer clicked, CancellationToken token);
  // Returns quietly if the token is already cancelled on entry, and then leaves the buttons as
  // they are.
  Task<> CleanButtonsUI(CancellationToken token);
  void AnswerClicked(QuizAnswerButton* button);

  void SetMediaUI(const SharedQuizMetadata& metadata) const;
  void HideMedia() const;
  Task<> SetupMedia(SharedQuizMetadata metadata, CancellationToken token);
  Task<> CleanupMedia(CancellationToken token);

  Task<> SetDescriptionUI(SharedQuestion question, QuizAnswer given, CancellationToken token);
  Task<> CleanDescriptionUI(CancellationToken token);

  void OnEnable() override;

 private:
  Task<> MoveQuizUI(bool in, CancellationToken token);
  Task<> MoveLoading(bool in, CancellationToken token);
  // Indexes into the returned list need not match those of the answers.
  std::vector<Ref<QuizAnswerButton>> PresentButtons() const;
  void DeactivateButtons() const;
  void LockButtons(bool locked) const;
  void GiveRightAnswerAButton(QuizMetadata& metadata) const;
};
