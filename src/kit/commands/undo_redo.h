#pragma once
#include <optional>
#include <string>

#include "engine/scene/scene_object.h"
#include "kit/commands/command_manager.h"
#include "kit/core/event_kit.h"
#include "kit/tweens/tweenable.h"

// Through these a scene undoes, redoes, and shows how much there is to undo and redo. Each names
// the context of its commands; without a name it is the global one.

enum class CommandHistory { Undo, Redo };
std::optional<int> GetNrOfCommands(CommandHistory history,
                                   const std::string& context);  // by the manager

template <bool enabled>
class SwitchAddingCommands : public MonoEventListener {
 public:
  void OnEventTriggered() override {
    if (auto* manager = CommandManager::Instance()) manager->addingCommandsEnabled = enabled;
  }
};
using DisableAddingCommands = SwitchAddingCommands<false>;
using EnableAddingCommands = SwitchAddingCommands<true>;

// It must name its context, even the global one.
class ClearCommands : public SetterListener {
 public:
  FIELDS(SetterListener, context, clearSilently)
  std::string context;
  bool clearSilently = false;
  void Set() override {
    if (auto* manager = CommandManager::Instance()) manager->ClearContext(context, clearSilently);
  }
};
class SetUndoLastCommand : public SetterListener {
 public:
  FIELDS(SetterListener, context)
  std::string context;
  void Set() override {
    if (auto* manager = CommandManager::Instance()) manager->UndoLastCommand(context);
  }
};
class RedoLastCommand : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, context)
  std::string context;
  void OnEventTriggered() override {
    if (auto* manager = CommandManager::Instance()) manager->RedoLastUndoCommand(context);
  }
};

// Does the command that another component delivers.
class SetCommandReference : public MonoEventListenerSet {
 public:
  FIELDS(MonoEventListenerSet, context, commandReference)
  std::string context;
  IGetableValueContainer<Command> commandReference;
  void Set() override;
};

template <CommandHistory history>
class GotCommandsConditional : public MonoConditional {
 public:
  FIELDS(MonoConditional, context)
  std::string context;
  bool GetConditionalState() override { return GetNrOfCommands(history, context) > 0; }
};
using Conditional_GotUndoCommands = GotCommandsConditional<CommandHistory::Undo>;
using Conditional_GotRedoCommands = GotCommandsConditional<CommandHistory::Redo>;

template <CommandHistory history>
class GotNrOfCommandsConditional : public MonoConditional {
 public:
  FIELDS(MonoConditional, context, nr)
  std::string context;
  int nr = 1;
  bool GetConditionalState() override { return GetNrOfCommands(history, context) == nr; }
};
using Conditional_GotNrOfUndoCommands = GotNrOfCommandsConditional<CommandHistory::Undo>;
using Conditional_GotNrOfRedoCommands = GotNrOfCommandsConditional<CommandHistory::Redo>;

template <CommandHistory history>
class NrOfCommandsText : public Component, public virtual IGetableValue<std::string> {
 public:
  FIELDS(Component, context, startAtZero)
  std::string context;
  bool startAtZero = false;  // else one command counts as 2, and none still as 0
  std::string GetValue() override {
    const auto count = GetNrOfCommands(history, context);
    if (!count) return "";
    return std::to_string(*count == 0 || startAtZero ? *count : *count + 1);
  }
};
using GetableStringValue_NrUndoCommands = NrOfCommandsText<CommandHistory::Undo>;
using GetableStringValue_NrRedoCommands = NrOfCommandsText<CommandHistory::Redo>;

// Shows a panel while there is something to undo, or to redo.
class CommandTweenableManager : public Component {
 public:
  FIELDS(Component, context, nrTweener, nrLabel, activeTweener)
  std::string context;
  Ref<TweenableBase> nrTweener;
  Ref<SceneObject> nrLabel;
  Ref<TweenableBase> activeTweener;
  void OnEnable() override;

 protected:
  explicit CommandTweenableManager(CommandHistory history) : history_(history) {}

 private:
  void Refresh();
  void ShowCount();
  CommandHistory history_;
};
class UndoCommandTweenableManager : public CommandTweenableManager {
 public:
  UndoCommandTweenableManager() : CommandTweenableManager(CommandHistory::Undo) {}
};
class RedoCommandTweenableManager : public CommandTweenableManager {
 public:
  RedoCommandTweenableManager() : CommandTweenableManager(CommandHistory::Redo) {}
};

// The undo and the redo button of one context. A button's panel is shown while the button has
// something to do.
class UndoRedoManager : public Component {
 public:
  FIELDS(Component, commandContext, redoEvent, redoNrLabel, redoNrTweener, redoStateTweener,
         undoEvent, undoNrLabel, undoNrTweener, undoStateTweener)
  OPERATIONS(Component, ClearAllCommands)
  std::string commandContext = "drawing";
  Ref<MonoEvent> redoEvent;
  Ref<SceneObject> redoNrLabel;
  Ref<TweenableBase> redoNrTweener, redoStateTweener;
  Ref<MonoEvent> undoEvent;
  Ref<SceneObject> undoNrLabel;
  Ref<TweenableBase> undoNrTweener, undoStateTweener;

  Event<> OnUndo, OnRedo;

  void AddCommand(const Command& command);  // that has been done already
  void ClearAllCommands(bool silent);

  void OnCreate() override;
  void OnEnable() override { ShowPanels(false); }

 private:
  void Undo();
  void Redo();
  void ShowCount(CommandHistory history, SceneObject* label, TweenableBase& tweener);
  void ShowPanels(bool isMoved);
  int Count(CommandHistory history) const;
};
