/*
 * Switches whole regions of the body on and off by setting a flag on their parts and calling
 * ApplyVisibility on each. The manager's Setup walks the parts known to the selection manager and
 * enters each into the regions it names, so until then a region has nothing to switch.
 * DeInitialize empties the regions again.
 */
#include "body/selection/region.h"

#include <algorithm>

#include "body/selection/selection_commands.h"

void BodypartCategory::Setup(SelectionObject* selectionObject) {
  // Setup may run again without a ResetCache in between: a part that is already listed is not
  // entered twice.
  if (!selectionObject || std::ranges::count(associatedSelectionObjects, Ref(selectionObject))) {
    return;
  }
  associatedSelectionObjects.emplace_back(selectionObject);
}
void BodypartCategory::ResetCache() {
  associatedSelectionObjects.clear();
  activated = true;
}

void BodypartCategory::ActivateBodypart() { Switch(true); }
void BodypartCategory::DeactivateBodypart() { Switch(false); }
void BodypartCategory::Switch(bool state) {
  for (const auto& part : associatedSelectionObjects) {
    if (!part) continue;
    part->isBodypartVisible = state;
    part->ApplyVisibility();
  }
  // Set after the parts and before the events, so listeners find both in the new state. The events
  // are raised even if the region was in that state already.
  activated = state;
  (state ? OnBodypartActivated : OnBodypartDeactivated)();
  (state ? OnAnyBodypartActivated : OnAnyBodypartDeactivated)();
}

void BodypartCategory::SetState(const BodypartCategoryState* state) {
  if (!state) return Log::Error("try to set null state, on: " + name);
  // Restores the flag alone, without touching parts or raising events; the parts'
  // isBodypartVisible is kept in their own records.
  activated = state->activated;
}

Task<> BodypartCategoriesManager::Initialize() {
  IsInitialized() = true;
  co_return;
}
void BodypartCategoriesManager::DeInitialize() {
  for (const auto& region : bodypartCategories) {
    if (region) region->ResetCache();
  }
  IsInitialized() = false;
}
void BodypartCategoriesManager::Setup() {
  for (const auto& part : SelectionManager::Get().allSelectionObjects) {
    for (const auto& region : part->bodypartCategories) {
      if (region) region->Setup(part.Get());
    }
  }
}

BodypartCategory* BodypartCategoriesManager::GetFromIdentifier(const std::string& id) const {
  if (id.empty()) {
    Log::Error("trying to get empty bodypart category id");
    return nullptr;
  }
  const auto found = std::ranges::find_if(
      bodypartCategories, [&](const auto& region) { return region && region->uniqueID == id; });
  return found == bodypartCategories.end() ? nullptr : found->Get();
}

std::shared_ptr<CommandList> BodypartCategoriesManager::ActivateAllBodypartsCommand() const {
  const auto list = std::make_shared<CommandList>();
  const auto isOff = [](const auto& region) { return region && !region->activated; };
  // A single region that is off puts the whole list into the command, which notes at its creation
  // which regions were on.
  if (std::ranges::any_of(bodypartCategories, isOff)) {
    list->AddCommand(std::make_shared<SetBodypartVisibilityStateCommand>(bodypartCategories));
  }
  return list;
}
