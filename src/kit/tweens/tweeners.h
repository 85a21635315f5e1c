#pragma once
#include <algorithm>
#include <functional>

#include "engine/core/clock.h"
#include "engine/core/curve.h"
#include "engine/core/routine.h"
#include "utilities/scene/transform_values.h"

// Moves a value from one end to the other while a component runs the routine. Speed is in full
// moves per second; a speed of 0 never ends. The first value comes when the routine is started.
template <class T>
struct Tweener {
  using Update = std::function<void(const T&)>;

  static Routine Tween(T from, T to, float speed, AnimationCurve curve, Update update) {
    float time = 0;
    do {
      time += now.gameDelta * speed;
      SetNormalizedValue(from, to, curve.Evaluate(time), update);
      co_await NextFrame{};
    } while (time < 1);
    if constexpr (std::is_same_v<T, RectTransformValue>) update(to);
  }
  static Routine Tween(T from, T to, float speed, Update update) {
    return Tween(from, to, speed, AnimationCurve{{{0, 0, 1, 1}, {1, 1, 1, 1}}}, std::move(update));
  }
  static void SetNormalizedValue(const T& from, const T& to, float value, const Update& update) {
    if (update) update(Interpolate(from, to, std::clamp(value, 0.f, 1.f)));
  }
};
using FloatTweener = Tweener<float>;
using ColorTweener = Tweener<Color>;
using Vector2Tweener = Tweener<Vec2>;
using Vector3Tweener = Tweener<Vec3>;
using RectTweener = Tweener<Rect>;
using RectTransformTweener = Tweener<RectTransformValue>;
using TransformTweener = Tweener<TransformValue>;
