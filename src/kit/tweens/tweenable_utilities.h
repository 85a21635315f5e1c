/*
 * Turns a TweenType, such as one chosen in data, into the matching call on a tweenable; with no
 * tweenable, or with the type none, it does nothing.
 */
#pragma once
#include "kit/tweens/tweenable.h"

namespace TweenableUtilities {

inline void TweenTweenableWithTweenType(TweenableBase* tweenable, TweenType tweenType) {
  if (!tweenable) return;
  switch (tweenType) {
    case TweenType::none:
      break;
    case TweenType::tweenIn:
      return tweenable->TweenInVoid();
    case TweenType::tweenOut:
      return tweenable->TweenOutVoid();
    case TweenType::hardTweenIn:
      return tweenable->HardSetTweenIn();
    case TweenType::hardTweenOut:
      return tweenable->HardSetTweenOut();
  }
}

}  // namespace TweenableUtilities
