#pragma once
#include "kit/command_manager.h"
#include "kit/event_kit.h"
#include "kit/tweenable.h"

// Components that do one thing, on their event or when somebody sets them.

class HardSetToTweenInState : public SetterListener {
 public:
  FIELDS(SetterListener, tweenable)
  Ref<TweenableBase> tweenable;
  void Set() override {
    if (tweenable) tweenable->HardSetTweenIn();
  }
};
