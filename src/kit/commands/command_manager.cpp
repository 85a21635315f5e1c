/*
 * Keeps an undo and a redo list for each context and moves commands between them. New commands
 * pass through Record, which appends to the undo list and empties the redo list. Undoing and
 * redoing run the newest command first, then move it across, then raise events, so listeners see
 * the new counts. All runs go through Run, whose counter stops recording while a command is at
 * work.
 */
#include "kit/commands/command_manager.h"

#include <algorithm>

namespace {

std::string Normalized(const std::string& context) { return context.empty() ? "global" : context; }

// Equal means the same object, not equal contents. With A, B, A in the list, removing A leaves B,
// A.
void RemoveFirst(Commands& commands, const Command& command) {
  const auto found = std::ranges::find(commands, command);
  if (found != commands.end()) commands.erase(found);
}

// A command may change the lists while it runs, so the last one need not be the last any more.
void MoveLast(Commands& from, Commands& to, const Command& command) {
  to.push_back(command);
  const auto found = std::find(from.rbegin(), from.rend(), command);
  // The base of a reverse iterator lies one past its element, so it takes one more step to erase
  // the match itself.
  if (found != from.rend()) from.erase(std::next(found).base());
}

}  // namespace

// The copy shares ownership of both lists, so they outlive a context that a running command
// erases.
CommandManager::History CommandManager::Find(const std::string& context) const {
  const auto found = histories_.find(Normalized(context));
  return found == histories_.end() ? History() : found->second;
}

// What a command changes through other commands is its own affair: they are not recorded.
void CommandManager::Run(ICommand& command, void (ICommand::*way)()) {
  // The destructor lowers the count even when a command throws. A nested run goes 0, 1, 2, 1, 0,
  // and recording resumes only at 0. Work that a command finishes after its call returns is not
  // covered.
  struct Count {
    int& running;
    explicit Count(int& count) : running(count) { ++running; }
    ~Count() { --running; }
  } count(running_);
  (command.*way)();
}

void CommandManager::Record(Command command, const std::string& context) {
  // The lookup comes before the check, so a context exists from its first command on, even if that
  // one isn't recorded.
  const History& history = histories_[Normalized(context)];
  if (!addingCommandsEnabled || running_ > 0) return;
  history.undo->push_back(std::move(command));
  history.redo->clear();
  OnCommandAdded();
}

void CommandManager::AddAndInvokeCommand(Command command, const std::string& context) {
  Log::Debug("add command & invoke, context: " + context);
  if (!command) return;
  // Done first and recorded after, so a command that throws leaves no entry.
  Run(*command, &ICommand::Do);
  Record(std::move(command), context);
}

void CommandManager::AddCommand(Command command, const std::string& context) {
  Log::Debug("add command, context: " + context);
  if (command) Record(std::move(command), context);
}

void CommandManager::UndoLastCommand(const std::string& context) {
  Log::Debug("undo last xcommmands: " + context);
  const History history = Find(context);
  if (history.undo->empty()) return;
  // A copy, because the command may change the list while it runs and must stay alive until the
  // events are over.
  const Command command = history.undo->back();
  Run(*command, &ICommand::Undo);
  MoveLast(*history.undo, *history.redo, command);
  OnCommandUndo(command);
  OnCommandRemoved();
}

void CommandManager::RedoLastUndoCommand(const std::string& context) {
  Log::Debug("redo last xcommmands: " + context);
  const History history = Find(context);
  if (history.redo->empty()) return;
  const Command command = history.redo->back();
  Run(*command, &ICommand::Do);
  MoveLast(*history.redo, *history.undo, command);
  OnCommandRedo();
}

void CommandManager::UndoAllCommands(const std::string& context) {
  Log::Debug("undo all xcommmands: " + context);
  if (!histories_.contains(Normalized(context))) return;
  const History history = Find(context);
  // The loop walks a snapshot, newest first: A, B, C are undone as C, B, A. Listeners to
  // OnCommandUndo still find the full list, which is emptied only after the loop.
  const Commands commands = *history.undo;
  for (auto command = commands.rbegin(); command != commands.rend(); ++command) {
    Run(**command, &ICommand::Undo);
    OnCommandUndo(*command);
  }
  history.undo->clear();
  OnCommandRemoved();
}

// The command need not be the newest.
void CommandManager::UndoAndRemoveCommand(const Command& command, const std::string& context) {
  if (!command || !histories_.contains(Normalized(context))) return;
  const History history = Find(context);
  const Command kept = command;  // the caller's may stand in the list that changes
  Run(*kept, &ICommand::Undo);
  RemoveFirst(*history.undo, kept);
  history.redo->push_back(kept);
  OnCommandRemoved();
  OnCommandUndo(kept);
}

// The command is forgotten without being undone, and the redo list stays as it is.
void CommandManager::RemoveCommand(const Command& command, const std::string& context) {
  if (!command || !histories_.contains(Normalized(context))) return;
  RemoveFirst(*Find(context).undo, Command(command));
  OnCommandRemoved();
}

std::shared_ptr<Commands> CommandManager::GetCommands(const std::string& context) const {
  return Find(context).undo;
}
std::shared_ptr<Commands> CommandManager::GetRedoCommands(const std::string& context) const {
  return Find(context).redo;
}
int CommandManager::GetNrOfCommands(const std::string& context) const {
  return static_cast<int>(GetCommands(context)->size());
}
int CommandManager::GetNrOfRedoCommands(const std::string& context) const {
  return static_cast<int>(GetRedoCommands(context)->size());
}

void CommandManager::ClearContext(const std::string& context, bool clearSilently) {
  if (context.empty()) return;
  const History history = Find(context);
  // Emptied before the erase, since erasing alone would leave the old commands with whoever holds
  // the lists.
  history.undo->clear();
  history.redo->clear();
  histories_.erase(context);
  if (!clearSilently) OnCommandRemoved();
}

Task<> CommandManager::Initialize() {
  Log::Debug("initialize command manager");
  addingCommandsEnabled.Reset(true);
  histories_.clear();
  IsInitialized() = true;
  co_return;
}

void CommandManager::DeInitialize() {
  Log::Debug("de-initialize command manager");
  histories_.clear();
  IsInitialized() = false;
}

// The command must not be null when it isn't to be recorded or there is no manager, as Do is then
// called on it directly.
void RunCommand(const Command& command, bool addAsCommand) {
  CommandManager* manager = addAsCommand ? CommandManager::Instance() : nullptr;
  manager ? manager->AddAndInvokeCommand(command, "global") : command->Do();
}

// Null is kept out because Do and Undo call every entry unchecked.
void CommandList::AddCommand(Command command) {
  if (command) commands_.push_back(std::move(command));
}
void CommandList::RemoveCommand(const Command& command) {
  if (command) RemoveFirst(commands_, Command(command));
}
void CommandList::Do() {
  for (const auto& command : commands_) command->Do();
}
void CommandList::Undo() {
  for (const auto& command : commands_) command->Undo();
}

// Unset references and those that deliver null are skipped. Of three references with one unset and
// one delivering null, a list of one command remains.
Command CommandReferenceList::GetValue() {
  auto list = std::make_shared<CommandList>();
  for (const auto& reference : commandReferences) {
    if (reference) list->AddCommand(reference->GetValue());
  }
  return list->GetCommands().empty() ? nullptr : list;
}
