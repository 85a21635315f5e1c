#pragma once
#include "engine/scene/world.h"
#include "quiz/run/quiz_displayer.h"

// For whoever plays a quiz in place of the user.
namespace quiz_player {

// The button of the right answer or of a wrong one; nothing until all answers have come in.
inline QuizAnswerButton* ButtonToPress(bool right) {
  const QuizDisplayer& displayer = *Ref(world.GetFirst<QuizDisplayer>());
  if (displayer.answerButtonClicked) return nullptr;
  QuizAnswerButton* found = nullptr;
  for (const auto& button : displayer.buttons) {
    const auto& entrance = button->startAnswerTweener_2;
    if (!button->object->IsActive() || button->disableAnswerButton) return nullptr;
    if (entrance && !entrance->IsTweenedIn()) return nullptr;
    if (button->quizAnswer.isCorrect == right) found = button.Get();
  }
  return found;
}

}  // namespace quiz_player
