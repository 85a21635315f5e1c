#pragma once
#include "kit/event_kit.h"
#include "kit/tweenable.h"

class ReverseConditional : public MonoConditional {
 public:
  FIELDS(MonoConditional, conditional)
  Ref<MonoConditional> conditional;
  bool GetConditionalState() override {
    return !conditional || !conditional->GetConditionalState();
  }
};

class ConditionalTweenerTweenedIn : public MonoConditional {
 public:
  FIELDS(MonoConditional, tweenable, currentlyTweeningIn, isTweenedIn)
  Ref<TweenableBase> tweenable;
  bool currentlyTweeningIn = true, isTweenedIn = true;
  bool GetConditionalState() override {
    return tweenable && ((currentlyTweeningIn && tweenable->IsCurrentlyTweeningIn()) ||
                         (isTweenedIn && tweenable->IsTweenedIn()));
  }
};
