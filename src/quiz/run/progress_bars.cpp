/*
 * Shows progress as a row of bars, one for each question, by switching on one of five objects in
 * each. SetupProgressBars has to run first, since it stores the number of questions by which
 * IncrementProgress recognizes the end.
 */
#include "quiz/run/progress_bars.h"

#include "engine/core/log.h"
#include "utilities/data/lists.h"
#include "utilities/scene/interface_elements.h"

void QuizProgressBar::SetupProgressBar(int questions) {
  nrOfQuestions = questions;
  SetProgressBar(QuizProgressBarState::inactive);
}

void QuizProgressBar::SetProgressBar(QuizProgressBarState state, int currentQuestionNumber) {
  int index = 0;
  // This order must match that of the enum, because the position is compared with the state's
  // value.
  for (const auto& look : {inactive, current, correct, incorrect, skipped}) {
    if (look) look->SetActive(index == static_cast<int>(state));
    ++index;
  }
  if (state != QuizProgressBarState::current) return;
  // Index 2 of 10 questions is shown as "3/10".
  UILabelUtilities::SetLabelText(currentQuestionNrLabel.Get(),
                                 Format("{0}/{1}", {currentQuestionNumber + 1, nrOfQuestions}));
}

void QuizProgressBarManager::SetupProgressBars(int questions) {
  nrOfQuestions = questions;
  int index = 0;
  for (const auto& bar : progressBars) {
    // With five bars and three questions the last two are hidden.
    bar->object->SetActive(index++ < questions);
    bar->SetupProgressBar(questions);
  }
  if (!progressBars.empty()) progressBars.front()->SetProgressBar(QuizProgressBarState::current);
}

void QuizProgressBarManager::IncrementProgress(int currentQuestionNr,
                                               QuizProgressBarState progressState) {
  if (ListExtensions::IsIndexWithinBounds(progressBars, currentQuestionNr - 1)) {
    progressBars[currentQuestionNr - 1]->SetProgressBar(progressState);
  }
  // Of five questions, number 2 marks bar 1 and makes bar 2 current, while number 5 marks bar 4
  // and stops here.
  if (currentQuestionNr == nrOfQuestions) return;
  if (!ListExtensions::IsIndexWithinBounds(progressBars, currentQuestionNr)) {
    return Log::Error("dont have ennough progress bars!");
  }
  progressBars[currentQuestionNr]->SetProgressBar(QuizProgressBarState::current, currentQuestionNr);
}
