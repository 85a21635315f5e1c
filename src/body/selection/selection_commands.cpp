/*
 * Carries out selecting, deselecting and switching regions in a way that can be undone. Each
 * command notes what it needs for the way back, partly at its creation and partly while it runs,
 * so it should be created right before its use. CommandsToSelect gathers such commands for one
 * part: first those that make it visible, then the one that selects it.
 */
#include "body/selection/selection_commands.h"

#include <algorithm>

#include "body/selection/selection_category.h"
#include "body/selection/selection_option.h"

void SelectDeselectSelectionCommand::Exchange(const SelectionObjects& select,
                                              const SelectionObjects& deselect) {
  SelectionManager& manager = SelectionManager::Get();
  if (manager.disableSelectionChanges) return;
  // Takes the options ended by the previous run and leaves the member empty for those this run
  // ends, so going back and forth works repeatedly. It comes after the check above, so a blocked
  // call loses nothing.
  const auto formerlyEnded = std::exchange(endedOptions_, {});
  for (const auto& part : deselect) {
    if (!part || !part->selectionOptions) continue;
    const auto group = part->GetSharedAndThisSelectionOptionStateList();
    // If the isolated part belongs to this part's group, the option is left running.
    if (manager.isolatedSelection && std::ranges::count(group, manager.isolatedSelection)) continue;
    const std::string name = part->currentActiveSelectionOption;
    const auto option = part->selectionOptions->GetAssociatedCategoryItem(name);
    if (!dynamic_cast<SurroundingsOption*>(option.Get())) continue;
    // The name is stored before the option is cleared, as it would be gone afterwards.
    endedOptions_.emplace_back(part, name);
    manager.SetSelectionOption(part.Get(), "");
  }
  manager.SelectDeselect(select, deselect);
  // The options come back only after the selection has changed.
  for (const auto& [part, name] : formerlyEnded) {
    if (part) manager.SetSelectionOption(part.Get(), name);
  }
}

// The current selection and the part's present option are read here, not in Do. If the new and the
// present option are both empty, the option is left alone.
SelectWithOptionCommand::SelectWithOptionCommand(SelectionObject& part, std::string option)
    : select_(&part, SelectionManager::Get().currentSelection),
      setOption_(&part, option, part.currentActiveSelectionOption),
      changesOption_(!option.empty() || !part.currentActiveSelectionOption.empty()) {}
void SelectWithOptionCommand::Do() {
  select_.Do();
  if (changesOption_) setOption_.Do();
}
void SelectWithOptionCommand::Undo() {
  // Undone in the reverse order of Do: the option goes first, while the part is still selected.
  if (changesOption_) setOption_.Undo();
  select_.Undo();
}

void EndSelection() {
  const SelectionManager& manager = SelectionManager::Get();
  // Returning early avoids running a command that would have nothing to deselect or isn't allowed
  // to.
  if (!manager.GotSelection() || manager.disableSelectionChanges) return;
  RunCommand(std::make_shared<CommandReversed>(
                 std::make_shared<SelectSelectionCommand>(manager.currentSelection)),
             true);
}

// The list is only built here and the caller has to run it. It reflects the visibility and
// selection at the time of the call.
std::shared_ptr<CommandList> CommandsToSelect(SelectionObject& part) {
  const SelectionManager& manager = SelectionManager::Get();
  const auto list = std::make_shared<CommandList>();
  if (const auto* regions = BodypartCategoriesManager::Instance();
      regions && !part.isBodypartVisible) {
    list->AddCommand(regions->ActivateAllBodypartsCommand());
  }
  if (part.GetMainSelectionCategory()) {
    list->AddCommand(
        SelectionCategoryManager::ActivateSelectionCategoryToShowSelectionObject(part, true));
  }
  if (!manager.persistantSelectionOption.empty() && CommandManager::Instance()) {
    list->AddCommand(
        std::make_shared<SelectWithOptionCommand>(part, manager.persistantSelectionOption));
  } else {
    list->AddCommand(
        std::make_shared<SelectDeselectSelectionCommand>(&part, manager.currentSelection));
  }
  return list;
}

SetBodypartVisibilityStateCommand::SetBodypartVisibilityStateCommand(BodypartCategories setActive)
    : setActiveList_(std::move(setActive)) {
  const auto* manager = BodypartCategoriesManager::Instance();
  if (!manager) return;
  // Without a manager this list stays empty.
  std::ranges::copy_if(manager->bodypartCategories, std::back_inserter(wasActiveList_),
                       [](const auto& region) { return region && region->activated; });
}
// Switching off comes first, so a region in both lists ends up on: off A and B, then on B, leaves
// only A off. The same holds for a part that belongs to both regions.
void SetBodypartVisibilityStateCommand::Exchange(const BodypartCategories& off,
                                                 const BodypartCategories& on) {
  for (const auto& region : off) {
    if (region) region->DeactivateBodypart();
  }
  for (const auto& region : on) {
    if (region) region->ActivateBodypart();
  }
}

void ClearPreviousSelectionListCommand::Do() {
  SelectionObjects& previous = SelectionManager::Get().previousSelection;
  // An empty list is not taken over, so it can't replace one stored earlier.
  if (!previous.empty()) storedList_ = std::exchange(previous, {});
}
void ClearPreviousSelectionListCommand::Undo() {
  // Assigns a copy and keeps the stored list.
  if (!storedList_.empty()) SelectionManager::Get().previousSelection = storedList_;
}
