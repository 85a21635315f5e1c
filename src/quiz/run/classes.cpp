/*
 * Lists the components of a running quiz for the engine through CLASS, one line for each type in
 * alphabetical order; a new component needs its line here and an included header that declares it.
 */
#include "engine/scene/classes.h"

#include "quiz/classes.h"
#include "quiz/run/quiz_controls.h"
#include "quiz/run/quiz_displayer.h"
#include "quiz/run/quiz_frame.h"
#include "quiz/run/quiz_manager.h"

void AddQuizRunClasses() {
  CLASS(ExitQuiz);
  CLASS(HideOthersQzuiableSelection);
  CLASS(IfQuizIsRunning);
  CLASS(OnNextQuestionEvent);
  CLASS(OnQuizEndEvent);
  CLASS(OnQuizStartEvent);
  CLASS(QuizAnswerButton);
  CLASS(QuizDescriptionDisplayer);
  CLASS(QuizDisplayer);
  CLASS(QuizEffectsManager);
  CLASS(QuizFrame);
  CLASS(QuizManager);
  CLASS(QuizMediaDisplayer);
  CLASS(QuizProgressBar);
  CLASS(QuizProgressBarManager);
  CLASS(QuizQuestionDisplayer);
  CLASS(QuizQuickResultsDisplayer);
  CLASS(QuizRuningManager);
  CLASS(QuizSetupManager);
  CLASS(XrayCurrentQuizableSelection);
}
