/*
 * Turns an event or a direct InvokeNow into a call on whatever target a component refers to. Two
 * macros generate the plain cases, one for a single target and one for a vector of them. The
 * classes written out by hand add a log line, a choice between two targets, a nested list or a
 * value to pass along. An empty reference is skipped, and only the setup variant reports it as an
 * error.
 */
#pragma once
#include <vector>

#include "engine/core/log.h"
#include "engine/ui/toggle.h"
#include "kit/core/event_kit.h"
#include "kit/tweens/tweenable.h"

// Components that call one operation of one target, on their event or when they are invoked. What
// takes its time is started and not awaited.
#define INVOKER(Name, Holder, field, call) \
  class Name : public InvokeableListener { \
   public:                                 \
    FIELDS(InvokeableListener, field)      \
    Holder field;                          \
    void InvokeNow() override {            \
      if (field) field->call;              \
    }                                      \
  }

// The last argument is pasted behind the arrow, so it must be a whole call with its parentheses.
// The third becomes the name of the member and of its entry in FIELDS.
INVOKER(InvokeDisplayer, Kept<IDisplayerContainer>, displayer, Display());
INVOKER(InvokeInitializeable, Kept<IInitializeableContainer>, initializeable,
        Initialize().Forget());
INVOKER(InvokeDeInitializeable, Kept<IDeInitializeableContainer>, deInitializeable, DeInitialize());
INVOKER(InvokeLoadable, Kept<ILoadableContainer>, loadable, Load().Forget());
INVOKER(InvokeSaveable, Kept<ISaveableContainer>, saveable, Save());
INVOKER(InvokeSetable, Kept<IUISetterContainer>, setable, Set());
INVOKER(InvokeResetable, Kept<IUIResetterContainer>, resetable, ResetNow());
INVOKER(InvokeReversible, Kept<IReversableContainer>, reversable, Reverse());
INVOKER(InvokeTweenableIN, Ref<TweenableBase>, tweenable, TweenInVoid());
INVOKER(InvokeTweenableOUT, Ref<TweenableBase>, tweenable, TweenOutVoid());

// The same for several targets, which are looked up at each call, and without an event.
#define LIST_INVOKER(Name, Holder, field, call)               \
  class Name : public Component, public virtual IInvokeable { \
   public:                                                    \
    FIELDS(Component, field)                                  \
    OPERATIONS(Component, InvokeNow)                          \
    std::vector<Holder> field;                                \
    void InvokeNow() override {                               \
      for (const auto& target : field) {                      \
        if (target) target->call;                             \
      }                                                       \
    }                                                         \
  }

// The initialisations are started in the order of the list but may overlap, so none of them can
// rely on an earlier one being finished.
LIST_INVOKER(InvokeInitializeables, IInitializeableContainer, initializeables,
             Initialize().Forget());
LIST_INVOKER(InvokeDeInitializeables, IDeInitializeableContainer, Deinitializeables,
             DeInitialize());
// The targets are reset in the order of the list. An empty list does nothing.
LIST_INVOKER(InvokeResetables, IUIResetterContainer, resetables, ResetNow());

// Holds the command for the two classes below and leaves InvokeNow to them.
class CommandInvoker : public InvokeableListener {
 public:
  FIELDS(InvokeableListener, commandContainer)
  Kept<ICommandContainer> commandContainer;
};
class InvokeDoCommand : public CommandInvoker {
 public:
  void InvokeNow() override {
    // Logged before the test, so the line appears even when no command is assigned.
    Log::Info("invoke do command");
    // Called directly on the container: this class hands nothing to a CommandManager to be
    // recorded.
    if (commandContainer) commandContainer->Do();
  }
};
class InvokeUndoCommand : public CommandInvoker {
 public:
  void InvokeNow() override {
    Log::Info("invoke Undo command");
    if (commandContainer) commandContainer->Undo();
  }
};

class InvokeConditionally : public InvokeableListener {
 public:
  FIELDS(InvokeableListener, conditional, invokeOnTrue, invokeOnFalse)
  Kept<IConditionalContainer> conditional;
  // Either may stay empty; that outcome then does nothing.
  Kept<IInvokeableContainer> invokeOnTrue, invokeOnFalse;
  void InvokeNow() override {
    // A missing condition doesn't count as false: neither target is invoked.
    if (!conditional) return;
    // The condition is asked once per call, before a target runs. If that target changes the
    // condition, this shows only at the next call.
    const auto& invokeable = conditional->GetConditionalState() ? invokeOnTrue : invokeOnFalse;
    if (invokeable) invokeable->InvokeNow();
  }
};

class InvokeInvokeableList : public InvokeableListener {
 public:
  FIELDS(InvokeableListener, invokeables)
  Kept<std::vector<IInvokeableContainer>> invokeables;
  void InvokeNow() override {
    for (const auto& invokeable : invokeables.Get()) {
      // An entry that is itself a list runs to its end before the next entry starts.
      if (invokeable) invokeable->InvokeNow();
    }
  }
};

// Sets its target up with the value of the moment.
template <class T>
class InvokeSetupable : public InvokeableListener {
 public:
  FIELDS(InvokeableListener, setupable, value)
  Kept<ISetupableContainer<T>> setupable;
  Kept<IGetableValueContainer<T>> value;
  void InvokeNow() override {
    // Both are needed, since a target without a value has nothing to be set up with.
    if (setupable && value) {
      setupable->Setup(value->GetValue());
    } else {
      Log::Error("could not set setupable!");
    }
  }
};
using InvokeSetupableToggleList = InvokeSetupable<std::vector<Ref<Toggle>>>;

class InvokeSetableAtEndOfFrame : public Component {};
