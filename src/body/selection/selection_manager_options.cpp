// The options of parts, and the isolation mode.
#include "body/selection/selection_manager.h"
#include "body/selection/selection_option.h"

SelectionObject* SelectionManager::GetOptionTarget() const {
  return isolationModeActive && isolatedSelection ? isolatedSelection.Get() : GetSingleSelection();
}

// Replaces a part's option: the former command is undone before the new one is done, so the two
// never act together. An empty name only removes. The result is then written to the parts that
// share the option state.
void SelectionManager::SetSelectionOption(SelectionObject* part, const std::string& name) {
  if (!part) return Log::Error("cannot set selection option, no selection");
  Log::Debug("set selection option: " + name);
  if (const Command former = part->currentActiveSelectionOptionCommand) {
    former->Undo();
    // It may have been set through a part that this one doesn't share its options with.
    for (const auto& other : allSelectionObjects) {
      // The part itself is skipped because its old name is still needed for OnUnsetSelectionOption
      // below; the last loop overwrites it.
      if (!other || other.Get() == part) continue;
      if (other->currentActiveSelectionOptionCommand != former) continue;
      other->currentActiveSelectionOption.clear();
      other->currentActiveSelectionOptionCommand = nullptr;
    }
  }
  if (const std::string former = part->currentActiveSelectionOption; !former.empty()) {
    OnUnsetSelectionOption(former);
  }
  Command command;
  if (!name.empty()) {
    if (part->currentActiveSelectionOption == name) {
      Log::Warning("selection option already set: " + part->object->name);
    }
    if (!part->selectionOptions) {
      Log::Warning("no selection options reference gotten on: " + part->object->name);
    } else if (const auto option = part->selectionOptions->GetAssociatedCategoryItem(name)) {
      command = option->GetValue();
      // An option may have no command; the event is sent nevertheless.
      if (command) command->Do();
      OnSetSelectionOption(name);
    }
  }
  // The sharing parts get the same command pointer, which is how the loop above recognises them
  // when the option ends. With an empty name both values written are empty, and this clears the
  // option.
  for (const auto& sharing : part->GetSharedAndThisSelectionOptionStateList()) {
    if (!sharing) continue;
    sharing->currentActiveSelectionOption = name;
    sharing->currentActiveSelectionOptionCommand = command;
  }
}

void SelectionManager::SetPersistantSelectionOption(const std::string& name) {
  Log::Debug("set persistant selection option: " + name);
  persistantSelectionOption = name;
  (name.empty() ? OnPersistantSelectionOptionOff : OnPersistantSelectionOptionOn)();
  OnSetPersistantSelectionOption();
}

void SelectionManager::EnterIsolationMode(SelectionObject* part) {
  if (!part) return Log::Error("cannot enter isolation without anything selected");
  // Stored before the deselection below, so that GetOptionTarget still has a part to give once the
  // selection is empty.
  isolatedSelection = part;
  isolationModeActive = true;
  OnEnterIsolationMode();
  Log::Debug("enter isolation mode");
  Deselect(part);
  // Deselect has just filled this list; entering isolation shouldn't count as a deselection to go
  // back to.
  previousSelection.clear();
}

void SelectionManager::ExitsolationMode() {
  if (!isolationModeActive) return Log::Error("cannot exit isolation, not in active isolation");
  // Cleared before the event, so listeners already find the mode ended, while isolatedSelection
  // still names the part.
  isolationModeActive = false;
  OnExitIsolationMode();
  Log::Debug("exit isolation mode");
  // What was selected during isolation is exchanged for the isolated part, so no total deselection
  // is announced in between.
  selectDeselect = true;
  if (GotSelection()) DeselectCurrentSelection();
  if (isolatedSelection) {
    Log::Debug("------------exit isolation mode select: " + isolatedSelection->object->name);
  }
  // If the isolated part is gone this passes null, which Select ignores, and nothing is selected.
  Select(isolatedSelection.Get());
  selectDeselect = false;
  // Let go only now, since the selection above still needs it.
  isolatedSelection = nullptr;
}
