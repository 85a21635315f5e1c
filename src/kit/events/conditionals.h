/*
 * Small components that answer yes or no through GetConditionalState, so that events can be gated
 * by scene data. Some combine other conditionals, some keep a state of their own, and the rest
 * look at a device, step, tween, toggle, dropdown or object at the moment they are asked. Most
 * only read, but the two that are true just once change by being asked, so they should be asked
 * only when the answer will be used.
 */
#pragma once
#include <string>
#include <vector>

#include "engine/scene/scene_object.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/toggle.h"
#include "kit/core/event_kit.h"
#include "kit/tweens/tweenable.h"
#include "utilities/system/device_facts.h"
#include "utilities/system/platform.h"

// Answers to general questions. A missing reference has an answer, too.

enum class ConditionalListCondition { AllTrue, AllFalse, AnyTrue, AnyFalse };
// A new kind of check needs its name here and a case in ConditionalList::GetConditionalState,
// which throws for a value it has no case for.
ENUMERATORS(ConditionalListCondition, "AllTrue", "AllFalse", "AnyTrue", "AnyFalse");

// Asks all of them every time, since an answer may change what they say next.
class ConditionalList : public MonoConditional {
 public:
  FIELDS(MonoConditional, conditionalCheckType, conditionals, getFromDirectChildren)
  ConditionalListCondition conditionalCheckType = ConditionalListCondition::AllTrue;
  std::vector<IConditionalContainer> conditionals;
  // When set, the direct children are asked in place of the conditionals above, even if these are
  // filled in.
  bool getFromDirectChildren = false;
  bool GetConditionalState() override;

 private:
  std::vector<IConditionalContainer> conditionalResults_;  // kept once there is any
};

// A missing conditional counts as false and so gives true.
class ReverseConditional : public MonoConditional {
 public:
  FIELDS(MonoConditional, conditional)
  Ref<MonoConditional> conditional;
  bool GetConditionalState() override {
    return !conditional || !conditional->GetConditionalState();
  }
};

// The second one is asked only if the first is true.
class MustBeTrueConditional : public MonoConditional {
 public:
  FIELDS(MonoConditional, mustBeTrueConditional, conditional)
  IConditionalContainer mustBeTrueConditional, conditional;
  bool GetConditionalState() override {
    return mustBeTrueConditional->GetConditionalState() && conditional->GetConditionalState();
  }
};

// True for the first one that asks with this key, ever or in each version of the app.
class ConditionalOnlyRunOnceEachVersion : public MonoConditional {
 public:
  // Conditionals with the same key share one mark: the first to ask uses it up for the others.
  // Each independent use needs its own key instead of the default.
  FIELDS(MonoConditional, key, rerunOnNextVersion)
  std::string key = "unique_key";
  // Appends the app's version to the key: "intro" in version 1.2 is stored as "intro1.2", so the
  // next version finds no mark.
  bool rerunOnNextVersion = false;
  bool GetConditionalState() override;
};

class OnlyOnceEachRunConditional : public MonoConditional {
 public:
  // The exchange returns the old flag, so the first question gets true and later ones false. The
  // flag lives in this object alone and isn't stored, so a new object starts afresh.
  bool GetConditionalState() override { return !std::exchange(gottenOnce_, true); }

 private:
  bool gottenOnce_ = false;
};

// A switch that others turn through Set and ResetNow; the value of condition in the scene data is
// where it starts.
class ConditionalBoolean : public MonoConditional, public virtual IUISetterResetter {
 public:
  FIELDS(MonoConditional, condition)
  OPERATIONS(MonoConditional, Set, ResetNow)
  bool condition = false;
  bool GetConditionalState() override { return condition; }
  void Set() override { condition = true; }
  void ResetNow() override { condition = false; }
};

class IfDeviceType : public MonoConditional {
 public:
  FIELDS(MonoConditional, deviceTypeToCheck)
  DeviceTypeExtended deviceTypeToCheck = DeviceTypeExtended::Unknown;
  bool GetConditionalState() override {
    return deviceTypeToCheck == DeviceUtilities::GetDeviceType();
  }
};
class IfPlatform : public MonoConditional {
 public:
  FIELDS(MonoConditional, platformToCheckFor)
  Platform platformToCheckFor = Platform::unknown;
  // Compares with a single platform. For several, put one of these for each into a ConditionalList
  // that checks for AnyTrue.
  bool GetConditionalState() override {
    return platformToCheckFor == PlatformUtilities::GetCurrentPlatform();
  }
};

// In a StepableBase the steps count from 0, so a stepNr of 2 means the third step, which CountText
// writes as 3. Without a steppable the answer is false.
class ConditionalSeppableAtStepNr : public MonoConditional {
 public:
  FIELDS(MonoConditional, steppable, stepNr)
  Kept<ISteppableContainer> steppable;
  int stepNr = 0;
  bool GetConditionalState() override {
    return steppable && steppable->GetCurrentStepNr() == stepNr;
  }
};
class ConditionalStepableBelowStepNr : public MonoConditional {
 public:
  FIELDS(MonoConditional, steppable, belowStepNr)
  Kept<ISteppableContainer> steppable;
  // The limit itself is excluded: 1 is true at step 0 and no longer at step 1.
  int belowStepNr = 1;
  bool GetConditionalState() override {
    return steppable && steppable->GetCurrentStepNr() < belowStepNr;
  }
};
class conditionalStepableAboveStepNr : public MonoConditional {
 public:
  FIELDS(MonoConditional, steppable, aboveStepNr)
  Kept<ISteppableContainer> steppable;
  // Excluded as well: 0 is true from the second step on.
  int aboveStepNr = 0;
  bool GetConditionalState() override {
    return steppable && steppable->GetCurrentStepNr() > aboveStepNr;
  }
};

// The two flags choose which phases count, on the way in or fully in; with both off it is never
// true. A missing tweenable gives false.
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
class ConditionalTweenerTweenedOut : public MonoConditional {
 public:
  FIELDS(MonoConditional, tweenable, currentlyTweeningOut, isTweenedOut)
  Ref<TweenableBase> tweenable;
  bool currentlyTweeningOut = true, isTweenedOut = true;
  bool GetConditionalState() override {
    // A missing tweenable counts as out, the counterpart to the false of
    // ConditionalTweenerTweenedIn.
    return !tweenable || (currentlyTweeningOut && tweenable->IsCurrentlyTweeningOut()) ||
           (isTweenedOut && tweenable->IsTweenedOut());
  }
};

// Despite its name it is true while none is on.
class ConditionalIfAnyToggleOfGroupIsOn : public MonoConditional {
 public:
  FIELDS(MonoConditional, toggleGroup)
  Ref<ToggleGroup> toggleGroup;
  bool GetConditionalState() override { return !toggleGroup->IsAnyOn(); }
};
class ifAllTogglesInToggleGroupAreOFF : public MonoConditional {
 public:
  FIELDS(MonoConditional, toggleGroup)
  Ref<ToggleGroup> toggleGroup;
  // A missing group gives false here, not true.
  bool GetConditionalState() override { return toggleGroup && !toggleGroup->IsAnyOn(); }
};
// True while it is off.
class ToggleStateConditional : public MonoConditional {
 public:
  FIELDS(MonoConditional, toggle)
  OwnRef<Toggle> toggle;
  // A missing toggle counts as off.
  bool GetConditionalState() override { return !toggle || !toggle->IsOn(); }
};
class ToggleIsOnConditional : public MonoConditional {
 public:
  FIELDS(MonoConditional, toggle)
  OwnRef<Toggle> toggle;
  bool GetConditionalState() override { return toggle->IsOn(); }
};

class ifDropDownIsNrConditional : public MonoConditional {
 public:
  FIELDS(MonoConditional, dropDown, ifIsNr)
  Ref<Dropdown> dropDown;
  int ifIsNr = 0;
  // Without a dropdown it is false for every number.
  bool GetConditionalState() override { return dropDown && dropDown->Index() == ifIsNr; }
};

// Goes by the active state alone, not by whether the object can be seen on the screen.
class SceneObjectVisibileConditional : public MonoConditional {
 public:
  FIELDS(MonoConditional, go)
  Ref<SceneObject> go;
  bool GetConditionalState() override { return go->IsActive(); }
};
class SceneObjectInvisibleConditional : public MonoConditional {
 public:
  FIELDS(MonoConditional, go)
  Ref<SceneObject> go;
  bool GetConditionalState() override { return !go->IsActive(); }
};

class ifSetResetableIsSet : public MonoConditional {
 public:
  FIELDS(MonoConditional, setResetable)
  Kept<IUISetterResetterContainer> setResetable;
  bool GetConditionalState() override {
    // IsSet may come back without a value; that counts as not set, just like a missing reference.
    return setResetable && setResetable->IsSet().value_or(false);
  }
};
