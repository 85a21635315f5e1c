#pragma once
#include "quiz/run/quiz_displayer.h"

// Plays one question once: prepares the scene, loads and shows the content, waits for the answer
// and marks it.
class SingleQuizableQuestionRunner : public Object {
 public:
  SingleQuizableQuestionRunner(Ref<QuizDisplayer> displayer, SharedQuestion question)
      : quizDisplayer_(std::move(displayer)), quizableQuestion_(std::move(question)) {}

  Event<> OnQuizVisibilitySetupStart, OnQuizVisibilitySetupEnd;

  Task<QuizAnswer> ShowQuestion(CancellationToken token);
  Task<> HideQuestion(CancellationToken token);

 private:
  Task<> Prepare(CancellationToken token);

  Ref<QuizDisplayer> quizDisplayer_;
  SharedQuestion quizableQuestion_;
};
