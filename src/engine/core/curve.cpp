#include "engine/core/curve.h"

#include <algorithm>

float AnimationCurve::Evaluate(float time) const {
  if (keys.empty()) return 0;
  const auto next = std::ranges::upper_bound(keys, time, {}, &Key::time);
  if (next == keys.begin()) return keys.front().value;
  if (next == keys.end()) return keys.back().value;

  const Key& from = *std::prev(next);
  const Key& to = *next;
  const float length = to.time - from.time;
  const float t = (time - from.time) / length, t2 = t * t, t3 = t2 * t;
  return (2 * t3 - 3 * t2 + 1) * from.value + (t3 - 2 * t2 + t) * length * from.slopeOut +
         (3 * t2 - 2 * t3) * to.value + (t3 - t2) * length * to.slopeIn;
}
