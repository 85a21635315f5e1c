#pragma once
#include <vector>

#include "kit/core/event_kit.h"
#include "kit/tweens/tweeners.h"
#include "kit/values/value_assets.h"

enum class TweenType { none, tweenIn, tweenOut, hardTweenIn, hardTweenOut };
ENUMERATORS(TweenType, "none", "tweenIn", "tweenOut", "hardTweenIn", "hardTweenOut");
enum class TweenableEventType { StartTweenIn, StartTweenOut, EndedTweenIn, EndedTweenOut };
ENUMERATORS(TweenableEventType, "StartTweenIn", "StartTweenOut", "EndedTweenIn", "EndedTweenOut");

// Moves something between a shown state (in, position 1) and a hidden one (out, position 0). Only
// one move runs at a time: a new one or a snap takes its place.
class TweenableBase : public Component {
 public:
  static constexpr int order = -100;  // created before those who snap them at their own creation

  FIELDS(Component, startTweenState, hardSetStartState, skipIfAlreadyTweening,
         showOnTweenInHideOnTweenedOut, hideOnTweenInShowOnTweenedOut, showDuringTweenIn,
         showDuringTweenOut, showOnTweenInEndHideOnTweenOutEnd, hideOnTweenInEndShowOnTweenOutEnd,
         hideOnTweenInEndShowOnTweenOutStart, tweenInEvent, tweenOutEvent, onlyRunIf,
         alwayTweenFromCurrentValue, speed, curve)
  OPERATIONS(Component, TweenInVoid, TweenOutVoid, HardSetTweenIn, HardSetTweenOut, HardSet,
             HardReset)

  bool startTweenState = false;  // it begins in (true) or out
  bool hardSetStartState = false;
  bool skipIfAlreadyTweening = false;
  Ref<SceneObject> showOnTweenInHideOnTweenedOut, hideOnTweenInShowOnTweenedOut;
  Ref<SceneObject> showDuringTweenIn, showDuringTweenOut;
  Ref<SceneObject> showOnTweenInEndHideOnTweenOutEnd, hideOnTweenInEndShowOnTweenOutEnd;
  Ref<SceneObject> hideOnTweenInEndShowOnTweenOutStart;
  Ref<MonoEvent> tweenInEvent, tweenOutEvent;
  Ref<MonoConditional> onlyRunIf;
  bool alwayTweenFromCurrentValue = false;
  FloatValue speed{1};  // moves per second
  AnimationCurveValue curve;

  Event<> OnTweenInStart, OnTweenInEnd, OnTweenOutStart, OnTweenOutEnd;

  bool IsCurrentlyTweeningIn() const { return state_ == State::TweeningIn; }
  bool IsTweenedIn() const { return state_ == State::In; }
  bool IsCurrentlyTweeningOut() const { return state_ == State::TweeningOut; }
  bool IsTweenedOut() const { return state_ == State::Out; }
  bool AllowedToTween() const { return !onlyRunIf || onlyRunIf->GetConditionalState(); }
  bool CanTweenIn() const { return CanTween(true); }
  bool CanTweenOut() const { return CanTween(false); }

  void TweenInVoid() { TweenVoid(true); }
  void TweenOutVoid() { TweenVoid(false); }
  // End with the move, also when it is cancelled or refused.
  Task<> TweenInAsync(CancellationToken token = {}) { return TweenAsync(true, std::move(token)); }
  Task<> TweenOutAsync(CancellationToken token = {}) { return TweenAsync(false, std::move(token)); }
  void HardSetTweenIn() { HardSetTween(true); }
  void HardSetTweenOut() { HardSetTween(false); }

  // The same, in (true) or out.
  virtual void TweenVoid(bool in);
  virtual Task<> TweenAsync(bool in, CancellationToken token);
  virtual void HardSetTween(bool in);

  virtual void HardSet();      // to the end that it stands at or moves to
  virtual void HardReset() {}  // the value alone, to where a move in starts
  virtual void SetNormalizedTweenValue(float value);
  virtual void OverrideSpeed(const FloatValue& newSpeed) { speed = newSpeed; }
  virtual void OverrideSpeed(float newSpeed) { speed = newSpeed; }
  virtual void OverrideCurve(const AnimationCurveValue& newCurve) { curve = newCurve; }
  virtual void Initialize() { initialized_ = true; }

  void OnCreate() override;
  void OnEnable() override;
  void OnStart() override;
  void OnDisable() override;

 protected:
  // What a move does to the value.
  virtual void TakeStartValue(bool /*in*/) {}
  virtual Routine MoveValue(bool in);
  virtual void SetEndValue(bool /*in*/) {}

  // Whoever moves something else than a value of its own calls these two. A move whose number is
  // not the present one any more has been replaced.
  int BeginMove(bool in);
  void EndMove(bool in, int move);

  enum class State { None, TweeningIn, In, TweeningOut, Out };
  State state_ = State::None;
  int move_ = 0;

 private:
  static State Tweening(bool in) { return in ? State::TweeningIn : State::TweeningOut; }
  static State Settled(bool in) { return in ? State::In : State::Out; }
  bool CanTween(bool in) const;
  void StopMove();
  void Raise(TweenableEventType type);
  Routine RunMove(bool in, int move);

  float currentNormalizedTweenValue_ = 0;  // of the last scrub or snap; moves don't change it
  bool initialized_ = false;
  bool isMoving_ = false;  // not while a move that has arrived tells so
};

// Moves a value of one type; the three ends are read anew at each use.
template <class T>
class Tweenable : public TweenableBase {
 public:
  void HardReset() override {
    if (AllowedToTween()) SetValue(GetInFrom());
  }
  void SetNormalizedTweenValue(float value) override {
    const T out = std::is_same_v<T, Vec3> ? GetInFrom() : GetOutTo();
    Tweener<T>::SetNormalizedValue(out, GetTarget(), value, Setter());
    TweenableBase::SetNormalizedTweenValue(value);
  }

 protected:
  virtual T GetInFrom() = 0;  // where a move in starts
  virtual T GetOutTo() = 0;   // where a move out ends
  virtual T GetTarget() = 0;  // the shown state
  virtual T GetCurrent() = 0;
  virtual void SetValue(const T& value) = 0;

  void TakeStartValue(bool in) override {
    const bool fromCurrent = alwayTweenFromCurrentValue && (in || !isFirstRun_);
    tweenFromValue_ = fromCurrent ? GetCurrent() : in ? GetInFrom() : GetTarget();
    isFirstRun_ = false;
  }
  Routine MoveValue(bool in) override {
    return Tweener<T>::Tween(tweenFromValue_, in ? GetTarget() : GetOutTo(), speed.Value(),
                             curve.Value(), Setter());
  }
  void SetEndValue(bool in) override { SetValue(in ? GetTarget() : GetOutTo()); }

 private:
  auto Setter() {
    return [this](const T& value) { SetValue(value); };
  }
  T tweenFromValue_{};
  bool isFirstRun_ = true;
};
using TweenableColor = Tweenable<Color>;
using TweenableFloat = Tweenable<float>;
using TweenableRect = Tweenable<Rect>;
using TweenableVector3 = Tweenable<Vec3>;

class TweenableRectTransform : public Tweenable<RectTransformValue> {
 public:
  FIELDS(TweenableBase, rectTransformToTween)
  OwnRef<RectTransform> rectTransformToTween;

 protected:
  RectTransformValue GetCurrent() override { return RectTransformValue(*rectTransformToTween); }
  void SetValue(const RectTransformValue& value) override { value.ApplyTo(*rectTransformToTween); }
};
class TweenableTransform : public Tweenable<TransformValue> {
 public:
  FIELDS(TweenableBase, transformToTween)
  OwnRef<Transform> transformToTween;
};
