#pragma once
#include "kit/commands/command_manager.h"
#include "kit/core/event_kit.h"
#include "kit/displays/stepable.h"
#include "utilities/system/platform.h"

// Events that pass on what the app's own parts report.

class TweenEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, tweenable)
  OwnRef<TweenableBase> tweenable;
  TweenableBase* Source() const { return tweenable.Get(); }
};
using OnTweenInStartEvent = ForwardedEvent<TweenEvent, &TweenableBase::OnTweenInStart>;
using OnTweenInEndEvent = ForwardedEvent<TweenEvent, &TweenableBase::OnTweenInEnd>;
using OnTweenOutStartEvent = ForwardedEvent<TweenEvent, &TweenableBase::OnTweenOutStart>;
using OnTweenOutEndEvent = ForwardedEvent<TweenEvent, &TweenableBase::OnTweenOutEnd>;

class CommandEvent : public MonoEvent {
 public:
  CommandManager* Source() const { return CommandManager::Instance(); }
};
using OnCommandAddedEvent = ForwardedEvent<CommandEvent, &CommandManager::OnCommandAdded>;
using OnCommandRemovedEvent = ForwardedEvent<CommandEvent, &CommandManager::OnCommandRemoved>;
using OnCommandRedoEvent = ForwardedEvent<CommandEvent, &CommandManager::OnCommandRedo>;
using OnCommandUndoEvent = ForwardedEvent<CommandEvent, &CommandManager::OnCommandUndo>;

// The first command of the global context came, or its last one went.
class OnCommandGotUndosEvent : public CommandEvent {
 protected:
  void SubscribeToEvents() override {
    if (Source()) Hear<&OnCommandGotUndosEvent::Check>(Source()->OnCommandAdded);
  }

 private:
  void Check() {
    if (Source()->GetNrOfCommands("global") == 1) NotifyNow();
  }
};
class OnCommandGotNoMoreUndosLeftEvent : public CommandEvent {
 protected:
  void SubscribeToEvents() override {
    if (Source()) Hear<&OnCommandGotNoMoreUndosLeftEvent::Check>(Source()->OnCommandRemoved);
  }

 private:
  void Check() {
    if (Source() && Source()->GetNrOfCommands("global") == 0) NotifyNow();
  }
};

class StepEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, steppableContainer)
  Kept<ISteppableContainer> steppableContainer;
  ISteppable* Source() const { return steppableContainer.Get().Get(); }
};
using OnNextStepSteppableEvent = ForwardedEvent<StepEvent, &ISteppable::OnNextStep>;
using OnPreviousStepSteppableEvent = ForwardedEvent<StepEvent, &ISteppable::OnPreviousStep>;
using OnSteppableChangesEvent = ForwardedEvent<StepEvent, &ISteppable::OnSetToStepChanges>;

class SetupStepableEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, stepable)
  Ref<StepableBase<>> stepable;
  StepableBase<>* Source() const { return stepable.Get(); }
};
using OnSetupStepable = ForwardedEvent<SetupStepableEvent, &StepableBase<>::OnSetupStepable>;

class InitializeableEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, initializeable)
  IInitializeableContainer initializeable;
  IInitializeable* Source() const { return initializeable.Get(); }
};
using OnInitializedInitializable =
    ForwardedEvent<InitializeableEvent, &IInitializeable::OnInitialized>;

// Fires when it is enabled on its platform.
class OnPlatformEvent : public MonoEvent {
 public:
  static constexpr int order = afterListeners;
  FIELDS(MonoEvent, platform, runOnEnable)
  OPERATIONS(MonoEvent, Run)
  Platform platform = Platform::android;
  bool runOnEnable = false;  // nobody asks for it

  void Run() {
    if (PlatformUtilities::GetCurrentPlatform() == platform) NotifyNow();
  }
  void OnEnable() override { Run(); }
};

// Whoever plays an animation calls it.
class OnAnimationFinished : public MonoEvent {
 public:
  OPERATIONS(MonoEvent, AnimationFinished)
  void AnimationFinished() { NotifyNow(); }
};

class OnInvokedEvent : public Component, public virtual IEvent, public virtual IInvokeable {
 public:
  void InvokeNow() override { Notify()(); }
};
