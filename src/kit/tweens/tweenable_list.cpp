/*
 * Passes what is asked of the list on to its items, while the base class keeps the list's own
 * state, move number and events. Moves go through Run, which starts the items, waits for them and
 * then ends the list's move. Unset items are skipped throughout.
 */
#include "kit/tweens/tweenable_list.h"

#include <algorithm>

#include "engine/scene/scene_object.h"

void TweenTweenableList::ForEach(const std::function<void(TweenableBase&)>& call) const {
  for (const auto& item : tweenList) {
    if (item) call(*item);
  }
}

// Nobody waits for this one, so the items start together, even with oneAfterAnother.
void TweenTweenableList::TweenVoid(bool in) { Run(in, false, {}).Forget(); }

Task<> TweenTweenableList::TweenAsync(bool in, CancellationToken token) {
  return Run(in, true, std::move(token));
}

Task<> TweenTweenableList::Run(bool in, bool isAwaited, CancellationToken token) {
  if (!(in ? CanTweenIn() : CanTweenOut())) co_return;
  const int move = BeginMove(in);
  if (move != move_) co_return;
  // A copy, since the list can change during the waits, and turning it round for a move out must
  // not reorder the scene data.
  auto items = tweenList;
  if (isAwaited && oneAfterAnother) {
    if (!in) std::ranges::reverse(items);
    for (const auto& item : items) {
      if (item) co_await item->TweenAsync(in, token);
      if (move != move_) co_return;  // another move or a snap has the items now
    }
  } else {
    std::vector<Task<>> moves;
    for (const auto& item : items) {
      // An awaited move out leaves inactive items as they are. If that leaves none, the wait is
      // over at once and the list has arrived.
      const bool staysOut = isAwaited && !in && item && !item->object->IsActive();
      if (item && !staysOut) moves.push_back(item->TweenAsync(in, token));
    }
    co_await WhenAll(std::move(moves));
  }
  // The list may have been destroyed while it waited; EndMove itself drops a move that was
  // replaced.
  if (IsAlive()) EndMove(in, move);
}

void TweenTweenableList::HardSetTween(bool in) {
  if (!AllowedToTween()) return;
  ForEach([in](TweenableBase& item) { item.HardSetTween(in); });
  // Reaches the items once more through SetNormalizedTweenValue, but those that have just been
  // snapped see no change and raise no second event.
  TweenableBase::HardSetTween(in);
}
void TweenTweenableList::HardSet() {
  if (!AllowedToTween()) return;
  ForEach([](TweenableBase& item) { item.HardSet(); });
  // The items may now stand at different ends, so the list is at neither.
  state_ = State::None;
}
void TweenTweenableList::HardReset() {
  if (!AllowedToTween()) return;
  ForEach([](TweenableBase& item) { item.HardReset(); });
  state_ = State::Out;
}
void TweenTweenableList::SetNormalizedTweenValue(float value) {
  if (!AllowedToTween()) return;
  ForEach([value](TweenableBase& item) { item.SetNormalizedTweenValue(value); });
  TweenableBase::SetNormalizedTweenValue(value);
}

void TweenTweenableList::OverrideSpeed(const FloatValue& newSpeed) {
  TweenableBase::OverrideSpeed(newSpeed);
  ForEach([&](TweenableBase& item) { item.OverrideSpeed(newSpeed); });
}
void TweenTweenableList::OverrideSpeed(float newSpeed) {
  TweenableBase::OverrideSpeed(newSpeed);
  // A plain number goes to the items only with overrideSpeed, a FloatValue in any case.
  if (overrideSpeed) ForEach([&](TweenableBase& item) { item.OverrideSpeed(newSpeed); });
}
void TweenTweenableList::OverrideCurve(const AnimationCurveValue& newCurve) {
  TweenableBase::OverrideCurve(newCurve);
  ForEach([&](TweenableBase& item) { item.OverrideCurve(newCurve); });
}

void TweenTweenableList::OnCreate() {
  TweenableBase::OnCreate();
  // A copy is passed, as the call assigns to speed itself.
  if (overrideSpeed) OverrideSpeed(FloatValue(speed));
  if (overrideCurve) OverrideCurve(AnimationCurveValue(curve));
}
