/*
 * Lets scene components react to the moves of a tweenable and to changes of the command history.
 * Source() names the object to hear, and ForwardedEvent ties it to one of that object's events.
 * The last two classes subscribe by hand instead, since they pass a change on only when the number
 * of commands fits.
 */
#pragma once
#include "kit/command_manager.h"
#include "kit/event_kit.h"
#include "kit/tweenable.h"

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
    // Without a manager there is nothing to hear, and the event stays silent.
    if (Source()) Hear<&OnCommandGotUndosEvent::Check>(Source()->OnCommandAdded);
  }

 private:
  void Check() {
    // A count of 1 means that the command just added stands alone; at 2 or more nothing is told.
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
    // The manager is asked for anew, as it may be gone by the time a removal is told.
    if (Source() && Source()->GetNrOfCommands("global") == 0) NotifyNow();
  }
};
