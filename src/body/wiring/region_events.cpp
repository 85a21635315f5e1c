#include "body/wiring/region_events.h"

#include <algorithm>

#include "body/camera/flight.h"
#include "body/selection/selection_commands.h"

void SetBodyPart::OnEnable() {
  if (isolateEvent) ListenWhileEnabled<&SetBodyPart::Isolate>(isolateEvent->Notify());
  if (locateEvent) ListenWhileEnabled<&SetBodyPart::Locate>(locateEvent->Notify());
}

void SetBodyPart::Isolate() {
  BodypartCategories regions;
  if (bodypartCategoryReference && bodypartCategoryReference->bodypartCategory) {
    regions = {bodypartCategoryReference->bodypartCategory};
    Log::Debug("set body part visibile: " + regions.front()->name);
  } else {
    if (const auto* manager = BodypartCategoriesManager::Instance()) {
      regions = manager->bodypartCategories;
    }
    Log::Debug("set body part visibile: all");
  }
  Go(std::make_shared<CommandList>(
      Commands{std::make_shared<SetBodypartVisibilityStateCommand>(regions)}));
}
void SetBodyPart::Locate() {
  Log::Debug("locate");
  Go(std::make_shared<CommandList>());
}

void SetBodyPart::Go(std::shared_ptr<CommandList> list) {
  const CamView view = getableCamNavData ? getableCamNavData->GetValue() : nullptr;
  if (view && AutoLocate_Manager::Instance()) {
    list->AddCommand(std::make_shared<SetToCamNavigationDataCommand>(
        AutoLocate_Manager::GetCamNavigationDataForCurrentState(), view, 0.7f, false));
  }
  const SelectionManager& manager = SelectionManager::Get();
  if (!manager.previousSelection.empty()) {
    list->AddCommand(std::make_shared<ClearPreviousSelectionListCommand>());
  }
  if (manager.GotSelection()) {
    list->AddCommand(std::make_shared<CommandReversed>(
        std::make_shared<SelectSelectionCommand>(manager.currentSelection)));
    list->AddCommand(std::make_shared<ClearPreviousSelectionListCommand>());
  }
  RunCommand(list, true);
}

bool IfAnyBodyPartCategoryDeactivated::GetConditionalState() {
  const auto* manager = BodypartCategoriesManager::Instance();
  return manager && std::ranges::any_of(manager->bodypartCategories, [](const auto& region) {
           return region && !region->activated;
         });
}
bool ifCurrentActiveBodyPartIs::GetConditionalState() {
  return SelectionManager::Get().currentActiveBodyPart == bodypart;
}
