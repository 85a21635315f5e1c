#pragma once
#include <string>
#include <vector>

#include "engine/ui/toggle.h"
#include "kit/core/event_kit.h"
#include "kit/tweens/tweenable.h"

// Components that do one thing, on their event or when somebody sets them.

// The targets that a list has at its first action are those that it keeps.
class SetableList : public SetterListener {
 public:
  FIELDS(SetterListener, list)
  Kept<std::vector<IUISetterContainer>> list;
  void Set() override {
    for (const auto& target : list.Get()) {
      if (target) target->Set();
    }
  }
};
class ResetableList : public ResetterListener {
 public:
  FIELDS(ResetterListener, list)
  Kept<std::vector<IUIResetterContainer>> list;
  void ResetNow() override {
    for (const auto& target : list.Get()) {
      if (target) target->ResetNow();
    }
  }
};

// Tells again what the toggles of a group are, without changing them.
class SetTriggerToggleEvent_ToggleGroup : public SetterListener {
 public:
  FIELDS(SetterListener, toggleGroup, runOnStates, runOffStates)
  Ref<ToggleGroup> toggleGroup;
  bool runOnStates = true, runOffStates = false;
  void Set() override;
};

class SetDisplayableStringWithGetStringValueMono : public MonoEventListenerSet {
 public:
  FIELDS(MonoEventListenerSet, stringValue, stringValueDisplayer)
  Kept<IGetableValueContainer<std::string>> stringValue;
  Kept<IDisplayableContainer<std::string>> stringValueDisplayer;
  void Set() override {
    if (stringValue && stringValueDisplayer) stringValueDisplayer->Display(stringValue->GetValue());
  }
};

class SetInitializeable : public MonoEventListenerSet {
 public:
  FIELDS(MonoEventListenerSet, initializer, OnBeforeInitialization, OnAfterInitialization,
         invokeBeforeInitialization, invokeAfterInitialization)
  Kept<IInitializeableContainer> initializer;
  Ref<MonoEvent> OnBeforeInitialization, OnAfterInitialization;
  Kept<IInvokeableContainer> invokeBeforeInitialization, invokeAfterInitialization;
  void Set() override { Initialize().Forget(); }

 private:
  Task<> Initialize();
};
class SetDeinitializeable : public MonoEventListenerSet {
 public:
  FIELDS(MonoEventListenerSet, deinitializeable)
  Kept<IDeInitializeableContainer> deinitializeable;
  void Set() override {
    if (deinitializeable) deinitializeable->DeInitialize();
  }
};

enum class SleepTimeOut { never = 0, systemSetting = 1 };
ENUMERATORS(SleepTimeOut, "never", "systemSetting");
class SetSleepTimeOut : public MonoEventListenerSet {
 public:
  using TimeOut = SleepTimeOut;
  FIELDS(MonoEventListenerSet, timeOutToSet)
  TimeOut timeOutToSet = TimeOut::never;
  void Set() override;
};

// Move a sequence, as a command on request. Where it stands already they do nothing.
class StepSetter : public SetterListener {
 public:
  FIELDS(SetterListener, steppable, addAsCommand)
  Kept<ISteppableContainer> steppable;
  bool addAsCommand = false;

 protected:
  void GoTo(int step);
};
class SetToCurrentStep : public StepSetter {  // runs it again
 public:
  void Set() override;
};
class SetToFirstStep : public StepSetter {
 public:
  FIELDS(StepSetter, resetCommand)
  Kept<IUISetterResetterContainer>
      resetCommand;  // reset with it, if it is set and they are recorded
  void Set() override;
};
class SetToLastStep : public StepSetter {
 public:
  void Set() override;
};
class SetToNextStep : public StepSetter {
 public:
  void Set() override;
};
class SetToPreviousStep : public StepSetter {
 public:
  FIELDS(StepSetter, run)
  bool run = false;  // nobody asks for it
  void Set() override;
};

class TweenableSetter : public SetterListener {
 public:
  FIELDS(SetterListener, tweenable)
  Ref<TweenableBase> tweenable;
};
class HardSetToTweenInState : public TweenableSetter {
 public:
  void Set() override {
    if (tweenable) tweenable->HardSetTweenIn();
  }
};
class HardSetToTweenOutState : public TweenableSetter {
 public:
  void Set() override {
    if (tweenable) tweenable->HardSetTweenOut();
  }
};
class HardSetTweenable : public TweenableSetter {
 public:
  void Set() override {
    if (!tweenable) return;
    tweenable->Initialize();
    tweenable->HardSet();
  }
};
