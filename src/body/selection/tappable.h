#pragma once
#include "kit/core/interfaces.h"

// What a component implements to hear of taps on its object.
struct ISingleTabable : virtual Interface {
  virtual void SingleTabbed() = 0;
};
struct IMultiTabable : virtual Interface {
  virtual void MultiTabbed(int amount) = 0;
};
struct ILongTabable : virtual Interface {
  virtual void LongTabbed(float time) = 0;  // seconds; told when the finger lifts
};
