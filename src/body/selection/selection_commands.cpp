#include "body/selection/selection_commands.h"

#include <algorithm>

#include "body/selection/selection_option.h"

void SelectDeselectSelectionCommand::Exchange(const SelectionObjects& select,
                                              const SelectionObjects& deselect) {
  SelectionManager& manager = SelectionManager::Get();
  if (manager.disableSelectionChanges) return;
  const auto formerlyEnded = std::exchange(endedOptions_, {});
  for (const auto& part : deselect) {
    if (!part || !part->selectionOptions) continue;
    const std::string name = part->currentActiveSelectionOption;
    const auto option = part->selectionOptions->GetAssociatedCategoryItem(name);
    if (!dynamic_cast<SurroundingsOption*>(option.Get())) continue;
    endedOptions_.emplace_back(part, name);
    manager.SetSelectionOption(part.Get(), "");
  }
  manager.SelectDeselect(select, deselect);
  for (const auto& [part, name] : formerlyEnded) {
    if (part) manager.SetSelectionOption(part.Get(), name);
  }
}

SetBodypartVisibilityStateCommand::SetBodypartVisibilityStateCommand(BodypartCategories setActive)
    : setActiveList_(std::move(setActive)) {
  const auto* manager = BodypartCategoriesManager::Instance();
  if (!manager) return;
  std::ranges::copy_if(manager->bodypartCategories, std::back_inserter(wasActiveList_),
                       [](const auto& region) { return region && region->activated; });
}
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
  if (!previous.empty()) storedList_ = std::exchange(previous, {});
}
void ClearPreviousSelectionListCommand::Undo() {
  if (!storedList_.empty()) SelectionManager::Get().previousSelection = storedList_;
}
