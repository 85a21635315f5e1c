/*
 * Connects scene events, labels and panels to the command manager. CommandTweenableManager listens
 * to the manager's events and so follows every change it announces. UndoRedoManager listens only
 * to its two button events and updates its panels after its own calls. Both read the counts
 * through GetNrOfCommands and move panels through Show.
 */
#include "kit/commands/undo_redo.h"

#include "utilities/scene/interface_elements.h"

namespace {

// A panel that is in the wanted state, or on its way there, is left alone.
void Show(TweenableBase& panel, bool isShown, bool isMoved) {
  // A panel on its way out counts as out, so asking for it again turns it round.
  const bool differs = isShown ? panel.IsCurrentlyTweeningOut() || panel.IsTweenedOut()
                               : panel.IsCurrentlyTweeningIn() || panel.IsTweenedIn();
  if (!differs) return;
  isMoved ? panel.TweenVoid(isShown) : panel.HardSetTween(isShown);
}

}  // namespace

// Empty means that there is no manager. An empty optional is neither above 0 nor equal to a
// number, so the conditionals built on it are false then.
std::optional<int> GetNrOfCommands(CommandHistory history, const std::string& context) {
  const auto* manager = CommandManager::Instance();
  if (!manager) return {};
  return history == CommandHistory::Undo ? manager->GetNrOfCommands(context)
                                         : manager->GetNrOfRedoCommands(context);
}

void SetCommandReference::Set() {
  const Command command = commandReference ? commandReference->GetValue() : nullptr;
  if (!command) return;
  if (auto* manager = CommandManager::Instance()) {
    manager->AddAndInvokeCommand(command, context);
  } else {
    command->Do();
  }
}

void CommandTweenableManager::OnEnable() {
  auto* manager = CommandManager::Instance();
  if (!manager) return;
  using Self = CommandTweenableManager;
  ListenWhileEnabled<&Self::Refresh>(manager->OnCommandRemoved);
  ListenWhileEnabled<&Self::Refresh>(manager->OnCommandAdded);
  // Only a step in its own direction updates the number and plays its tween. ShowCount ends in
  // Refresh, so the panel follows all four events either way.
  if (history_ == CommandHistory::Undo) {
    ListenWhileEnabled<&Self::Refresh>(manager->OnCommandRedo);
    ListenWhileEnabled<&Self::ShowCount>(manager->OnCommandUndo);
  } else {
    ListenWhileEnabled<&Self::ShowCount>(manager->OnCommandRedo);
    ListenWhileEnabled<&Self::Refresh>(manager->OnCommandUndo);
  }
  // Catches up with what changed while this was disabled.
  Refresh();
}

void CommandTweenableManager::Refresh() {
  if (activeTweener) Show(*activeTweener, GetNrOfCommands(history_, context) > 0, true);
}

void CommandTweenableManager::ShowCount() {
  const int count = GetNrOfCommands(history_, context).value_or(0);
  UILabelUtilities::SetLabelText(nrLabel.Get(), std::to_string(count));
  if (nrTweener) nrTweener->TweenInVoid();
  Refresh();
}

// Both events must be assigned, as they are used unchecked.
void UndoRedoManager::OnCreate() {
  ListenForLife<&UndoRedoManager::Undo>(undoEvent->Notify());
  ListenForLife<&UndoRedoManager::Redo>(redoEvent->Notify());
}

int UndoRedoManager::Count(CommandHistory history) const {
  return GetNrOfCommands(history, commandContext).value_or(0);
}

// Both panels are updated together because one step changes both counts. After one of three
// commands is undone, two can be undone and one redone.
void UndoRedoManager::ShowPanels(bool isMoved) {
  Show(*redoStateTweener, Count(CommandHistory::Redo) > 0, isMoved);
  Show(*undoStateTweener, Count(CommandHistory::Undo) > 0, isMoved);
}

void UndoRedoManager::ClearAllCommands(bool silent) {
  if (auto* manager = CommandManager::Instance()) manager->ClearContext(commandContext, silent);
  // The panels jump to their state whether or not the clearing is silent, which concerns the
  // manager's event alone.
  ShowPanels(false);
}

// Commands given straight to the manager don't refresh these panels until the next call that does.
void UndoRedoManager::AddCommand(const Command& command) {
  auto* manager = CommandManager::Instance();
  if (!command || !manager) return;
  manager->AddCommand(command, commandContext);
  ShowPanels(true);
}

// With nothing to undo, the label still shows 0, its tween plays and OnUndo is raised.
void UndoRedoManager::Undo() {
  if (auto* manager = CommandManager::Instance()) manager->UndoLastCommand(commandContext);
  ShowCount(CommandHistory::Undo, undoNrLabel.Get(), *undoNrTweener);
  OnUndo();
}
void UndoRedoManager::Redo() {
  if (auto* manager = CommandManager::Instance()) manager->RedoLastUndoCommand(commandContext);
  ShowCount(CommandHistory::Redo, redoNrLabel.Get(), *redoNrTweener);
  OnRedo();
}
void UndoRedoManager::ShowCount(CommandHistory history, SceneObject* label,
                                TweenableBase& tweener) {
  UILabelUtilities::SetLabelText(label, std::to_string(Count(history)));
  tweener.TweenInVoid();
  ShowPanels(true);
}
