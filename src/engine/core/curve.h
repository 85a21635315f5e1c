#pragma once
#include <vector>

#include "engine/core/fields.h"

// A smooth line through keys, for animations. Outside its keys it holds the first and the last
// value; without keys it is 0.
struct AnimationCurve {
  struct Key {
    float time = 0, value = 0;
    float slopeIn = 0, slopeOut = 0;  // rise per unit of time before and behind the key
    RECORD_FIELDS(time, value, slopeIn, slopeOut)
  };

  float Evaluate(float time) const;

  std::vector<Key> keys{{0, 0}, {1, 1}};  // eases in and out
  RECORD_FIELDS(keys)
};
