#pragma once
#include "engine/scene/scene_object.h"
#include "kit/tweens/tweenable.h"

// Scene data may leave out any piece of the quiz's interface. These pass over one that is missing.
namespace optional_piece {

inline void Show(const Ref<SceneObject>& object, bool shown) {
  if (object) object->SetActive(shown);
}

inline void SnapOut(const Ref<TweenableBase>& tweenable) {
  if (tweenable) tweenable->HardSetTweenOut();
}

inline Task<> Move(Ref<TweenableBase> tweenable, bool in, CancellationToken token = {}) {
  if (tweenable) co_await tweenable->TweenAsync(in, token);
}

// Unless it is there already, or on its way.
inline Task<> Bring(Ref<TweenableBase> tweenable, bool in, CancellationToken token = {}) {
  if (tweenable && in != (tweenable->IsTweenedIn() || tweenable->IsCurrentlyTweeningIn())) {
    co_await tweenable->TweenAsync(in, token);
  }
}

}  // namespace optional_piece
