/*
 * Takes one answer button through a question: Setup resets it and brings it in, the SetTo methods
 * mark it, and Cleanup takes it out in reverse order. Moves follow the caller's token, while the
 * shake is a routine of its own that runs beside them. originalPosition_ is both the place to
 * return to and the sign that a shake is running.
 */
#include "quiz/run/answer_button.h"

#include "engine/core/clock.h"
#include "engine/ui/control.h"
#include "quiz/run/optional_pieces.h"
#include "quiz/run/quiz_manager.h"
#include "utilities/data/random.h"

using namespace optional_piece;

namespace {

// The second starts a moment after the first.
Task<> MoveStaggered(Ref<TweenableBase> first, Ref<TweenableBase> second, bool in,
                     CancellationToken token) {
  if (first && !token.IsCancelled()) {
    // Not awaited, so both moves overlap after 100 ms and the task ends with the second. If the
    // first is missing, the pause is left out too.
    first->TweenVoid(in);
    co_await Milliseconds(100);
  }
  co_await Move(second, in, token);
}

}  // namespace

void QuizAnswerButton::OnEventTriggered() {
  // Only this flag blocks clicks here; SetFaint changes the control and leaves the flag alone.
  if (!disableAnswerButton) OnAnswerButtonClicked(this);
}

void QuizAnswerButton::SetFaint(bool faint) const {
  if (auto* control = object->Get<Control>()) control->SetInteractable(!faint);
}

Task<> QuizAnswerButton::Setup(QuizAnswer answer, CancellationToken token) {
  quizAnswer = answer;
  SetFaint(false);
  if (label) label->SetText(AsShown(answer.answer));
  // Clears the marks of an earlier question and puts the start tweenables out, so that they can
  // come in again.
  for (const auto& tweenable :
       {wrongAnswerTweenable_1, wrongAnswerTweenable_2, correctAnswerTweenable_1,
        correctAnswerTweenable_2, startAnswerTweener_1, startAnswerTweener_2}) {
    SnapOut(tweenable);
  }
  co_await MoveStaggered(startAnswerTweener_1, startAnswerTweener_2, true, token);
  if (!token.IsCancelled()) PlayQuizEffect(QuizEffectsTypes::answerShown);
}

Task<> QuizAnswerButton::Cleanup(CancellationToken token) {
  PlayQuizEffect(QuizEffectsTypes::answerHidden);
  return MoveStaggered(startAnswerTweener_2, startAnswerTweener_1, false, token);
}

Task<> QuizAnswerButton::SetToCorrect(CancellationToken token) {
  SetFaint(false);
  PlayQuizEffect(QuizEffectsTypes::correct);
  co_await Move(correctAnswerTweenable_1, true, token);
  co_await Move(correctAnswerTweenable_2, true, token);
}

Task<> QuizAnswerButton::SetToWrong(CancellationToken token) {
  // A second shake would take a displaced position for the resting place.
  if (!originalPosition_) StartRoutine(Shake());
  PlayQuizEffect(QuizEffectsTypes::incorrect);
  co_await Move(wrongAnswerTweenable_1, true, token);
  co_await Move(wrongAnswerTweenable_2, true, token);
}

Task<> QuizAnswerButton::SetToAnswerCorrectWrongState(CancellationToken token) {
  if (token.IsCancelled()) co_return;
  co_await (quizAnswer.isCorrect ? SetToCorrect(token) : SetToWrong(token));
}

Routine QuizAnswerButton::Shake() {
  const Vec2 place = originalPosition_.emplace(object->GetRect()->AnchoredPosition());
  const auto offset = [this] { return Random::Between(-shakeAmount, shakeAmount); };
  // Each offset is added to the resting place, so they don't add up. With 0.33 seconds and frames
  // of 0.1 there are four, at 0, 0.1, 0.2 and 0.3.
  for (float elapsed = 0; elapsed < shakeDuration; elapsed += now.gameDelta) {
    object->GetRect()->SetAnchoredPosition(place + Vec2{offset(), offset()});
    co_await NextFrame{};
  }
  EndShake();
}

// Also runs when the button is disabled in mid-shake. A further call finds no position and changes
// nothing.
void QuizAnswerButton::EndShake() {
  if (originalPosition_) object->GetRect()->SetAnchoredPosition(*originalPosition_);
  originalPosition_.reset();
}
