#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/component.h"
#include "kit/core/held_flag.h"
#include "kit/core/singleton_asset.h"

using Command = std::shared_ptr<ICommand>;
using Commands = std::vector<Command>;

// A component that is a command, as the lists want it: its memory lasts as long as they hold it.
template <class T>
Command AsCommand(T& component) {
  return {component.KeepMemory(), static_cast<ICommand*>(&component)};
}

// Keeps what the user changed, to undo and redo it. Each context ("global" if none is named) has
// lists of its own, without a limit.
class CommandManager : public SingletonAsset<CommandManager> {
 public:
  void VisitFields(FieldVisitor& visit) override {
    SingletonAsset<CommandManager>::VisitFields(visit);
    visit("addingCommandsEnabled", addingCommandsEnabled.value);
  }
  HeldFlag addingCommandsEnabled{true};  // otherwise commands are done and not recorded

  Event<> OnCommandAdded;
  Event<> OnCommandRemoved;  // from an undo list: undone, removed or cleared
  Event<> OnCommandRedo;
  Event<Command> OnCommandUndo;

  void AddAndInvokeCommand(Command command, const std::string& context);
  void AddCommand(Command command, const std::string& context);  // that has been done already
  void UndoLastCommand(const std::string& context);
  void RedoLastUndoCommand(const std::string& context);
  void UndoAllCommands(const std::string& context);  // for good: they can't be redone
  void UndoAndRemoveCommand(const Command& command, const std::string& context);
  void RemoveCommand(const Command& command, const std::string& context);

  // The live lists, oldest first. After ClearContext whoever holds one sees it empty.
  std::shared_ptr<Commands> GetCommands(const std::string& context) const;
  std::shared_ptr<Commands> GetRedoCommands(const std::string& context) const;
  int GetNrOfCommands(const std::string& context) const;
  int GetNrOfRedoCommands(const std::string& context) const;

  void ClearContext(bool clearSilently) { ClearContext("global", clearSilently); }
  void ClearContext(const std::string& context, bool clearSilently);  // nothing if none is named

  Task<> Initialize() override;
  void DeInitialize() override;

 private:
  struct History {
    std::shared_ptr<Commands> undo = std::make_shared<Commands>();
    std::shared_ptr<Commands> redo = std::make_shared<Commands>();
  };
  History Find(const std::string& context) const;  // empty lists if there is none
  void Run(ICommand& command, void (ICommand::*way)());
  void Record(Command command, const std::string& context);

  std::map<std::string, History> histories_;
  int running_ = 0;  // commands, one within the other
};

// While one lives, commands are done and not recorded.
struct UndoPause {
  HeldFlag::Hold hold = CommandManager::Get().addingCommandsEnabled.HoldAt(false);
};

// Does a command, and records it under "global" if it is asked to and there is a manager.
void RunCommand(const Command& command, bool addAsCommand);

// Several commands as one. Undo runs in the same order as Do.
class CommandList : public ICommand {
 public:
  CommandList() = default;
  explicit CommandList(Commands commands) : commands_(std::move(commands)) {}

  Commands& GetCommands() { return commands_; }
  void AddCommand(Command command);
  void RemoveCommand(const Command& command);
  void Do() override;
  void Undo() override;

 private:
  Commands commands_;
};

// The opposite of a command: a show recorded as a hide taken back.
class CommandReversed : public ICommand {
 public:
  explicit CommandReversed(Command command) : command_(std::move(command)) {}
  void Do() override { command_->Undo(); }
  void Undo() override { command_->Do(); }

 private:
  Command command_;
};

// Gathers the commands that other components deliver; nothing if there are none.
class CommandReferenceList : public Component, public virtual IGetableValue<Command> {
 public:
  FIELDS(Component, commandReferences)
  std::vector<IGetableValueContainer<Command>> commandReferences;

  Command GetValue() override;
};
