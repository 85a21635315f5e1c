#pragma once
#include <vector>

#include "engine/scene/component.h"

// Base of the managers that move the main interface around.
class TweeningManager : public Component {
 public:
  // Those that don't replace the hook of their creation. Whoever is gone is passed over.
  inline static std::vector<Ref<TweeningManager>> tweenModeManagers;

  virtual void OverrideSpeed(float speed) = 0;  // of all that it moves
  static void OverrideSpeedForAll(float speed) {
    for (const auto& manager : tweenModeManagers) {
      if (manager) manager->OverrideSpeed(speed);
    }
  }
  void OnCreate() override { tweenModeManagers.emplace_back(this); }
};
