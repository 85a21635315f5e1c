#pragma once
#include "engine/ui/label.h"
#include "kit/core/event_kit.h"
#include "kit/tweens/tweenable.h"
#include "quiz/questions/quiz_metadata.h"

// One answer. Its event is the click; each of its moves is made of two tweenables in a row.
class QuizAnswerButton : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, label, startAnswerTweener_1, startAnswerTweener_2,
         wrongAnswerTweenable_1, wrongAnswerTweenable_2, correctAnswerTweenable_1,
         correctAnswerTweenable_2, shakeDuration, shakeAmount)
  Ref<Label> label;
  Ref<TweenableBase> startAnswerTweener_1, startAnswerTweener_2;
  Ref<TweenableBase> wrongAnswerTweenable_1, wrongAnswerTweenable_2;
  Ref<TweenableBase> correctAnswerTweenable_1, correctAnswerTweenable_2;
  float shakeDuration = 0.33f, shakeAmount = 4.4f;

  QuizAnswer quizAnswer;
  bool disableAnswerButton = false;
  Event<QuizAnswerButton*> OnAnswerButtonClicked;

  Task<> Setup(QuizAnswer answer, CancellationToken token);
  Task<> Cleanup(CancellationToken token);
  Task<> SetToCorrect(CancellationToken token);
  Task<> SetToWrong(CancellationToken token);
  Task<> SetToAnswerCorrectWrongState(CancellationToken token);
  void DisableAnswerButton(bool state) { disableAnswerButton = state; }
  void SetFaint(bool faint) const;  // beside the answers that are marked

  void OnEventTriggered() override;
  void OnDisable() override { EndShake(); }

 private:
  Routine Shake();
  void EndShake();

  std::optional<Vec2> originalPosition_;  // while it shakes
};
