#pragma once
#include <vector>

#include "kit/tweens/tweenable.h"

// Several tweenables as one. It has arrived when all of them have, at once if none of them moves.
class TweenTweenableList : public TweenableBase {
 public:
  static constexpr int order = TweenableBase::order + 1;  // it may snap its items when created

  FIELDS(TweenableBase, overrideSpeed, overrideCurve, tweenList, oneAfterAnother)
  bool overrideSpeed = false;  // the items take its speed
  bool overrideCurve = false;
  std::vector<Ref<TweenableBase>> tweenList;
  bool oneAfterAnother = false;  // only when it is awaited; out goes backwards

  void TweenVoid(bool in) override;
  Task<> TweenAsync(bool in, CancellationToken token) override;
  void HardSetTween(bool in) override;
  void HardSet() override;
  void HardReset() override;
  void SetNormalizedTweenValue(float value) override;
  void OverrideSpeed(const FloatValue& newSpeed) override;
  void OverrideSpeed(float newSpeed) override;
  void OverrideCurve(const AnimationCurveValue& newCurve) override;

  void OnCreate() override;
  void OnDisable() override {}  // the items go on, and the list with them

 private:
  Task<> Run(bool in, bool isAwaited, CancellationToken token);
  void ForEach(const std::function<void(TweenableBase&)>& call) const;
};

// Another tweenable the other way round.
class ReverseTweenable : public TweenableBase {
 public:
  FIELDS(TweenableBase, tweenableToReverse)
  Ref<TweenableBase> tweenableToReverse;

  void TweenVoid(bool in) override { tweenableToReverse->TweenVoid(!in); }
  Task<> TweenAsync(bool in, CancellationToken token) override {
    return tweenableToReverse->TweenAsync(!in, std::move(token));
  }
  void HardSet() override { tweenableToReverse->HardReset(); }
  void HardReset() override { tweenableToReverse->HardSet(); }
};
