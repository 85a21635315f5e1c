#include "body/selection_commands.h"

#include <algorithm>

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
