#include "body/selection/selection_manager.h"

#include <algorithm>

#include "body/camera/flight.h"
#include "body/camera/navigation.h"
#include "body/selection/region.h"
#include "body/selection/selection_category.h"
#include "body/selection/selection_commands.h"
#include "body/selection/selection_effects.h"
#include "body/selection/selection_option.h"
#include "engine/core/redraw.h"
#include "engine/scene/world.h"
#include "interface/popups/questions.h"
#include "localization/localization_manager.h"
#include "utilities/text/formats.h"

namespace {

// Runs an operation of the effects that a part has, in their order.
template <class Operation>
void RunEffects(const SelectionObject& part, Operation operation) {
  if (!part.selectionEffects) return;
  for (const auto& effect : part.selectionEffects->GetAllCategoryItems()) {
    if (effect) std::invoke(operation, *effect);
  }
}

template <class Map>
auto FindIn(const Map& map, const std::string& key) {
  const auto found = map.find(key);
  return found == map.end() ? typename Map::mapped_type{} : found->second;
}

}  // namespace

Task<> SelectionManager::Initialize() {
  Log::Debug("initialize selection manager");
  previousSelection.clear();
  currentSelection.clear();
  isolationModeActive = false;
  isolatedSelection = nullptr;
  currentActiveBodyPart = "all";
  persistantSelectionOption.clear();
  IndexParts();
  if (allSelectionObjects.empty()) co_return;
  if (auto* categories = SelectionCategoryManager::Instance()) categories->Setup();
  if (auto* regions = BodypartCategoriesManager::Instance()) regions->Setup();
  IsInitialized() = true;
}

void SelectionManager::IndexParts() {
  std::vector<SelectionObject*> parts = world.GetAll<SelectionObject>();
  std::ranges::stable_sort(parts, [](auto* a, auto* b) { return a->CompareTo(b) < 0; });
  allSelectionObjects.assign(parts.begin(), parts.end());
  allSelectionObjectsDictionaryUniqieID.clear();
  allSelectionObjectsDictionaryOriginalName.clear();
  allSelectionObjectsDictionaryCompleteCleanName.clear();
  for (SelectionObject* part : parts) {
    allSelectionObjectsDictionaryCompleteCleanName[part->completeCleanName].emplace_back(part);
    const std::string& name = part->object->name;
    if (!allSelectionObjectsDictionaryOriginalName.emplace(name, part).second) {
      Log::Warning("Duplicate sel obj name found: " + name);
    }
    if (part->uniqueID.empty()) continue;
    if (!allSelectionObjectsDictionaryUniqieID.emplace(part->uniqueID, part).second) {
      Log::Warning("Duplicate uniqueID found: " + part->uniqueID);
    }
  }
}

void SelectionManager::DeInitialize() {
  Log::Debug("de-initialize selection manager");
  isolatedSelection = nullptr;
  isolationModeActive = false;
  ResetNow();
  IsInitialized() = false;
  disableSelectionChanges = false;
}

void SelectionManager::ResetNow() {
  previousSelection.clear();
  currentSelection.clear();
}

void SelectionManager::Select(SelectionObject* selection) {
  if (!selection || disableSelectionChanges || selection->isSelected) return;
  Log::Debug("*select [selectionManager]: " + selection->object->name);
  previousSelection.clear();
  if (currentSelection.empty()) OnStartNewSelectionFromNoSelection();
  for (const auto& part : selection->GetSharedAndThisSelectionStateList()) {
    if (!part) continue;
    if (std::ranges::count(currentSelection, part)) return;
    currentSelection.push_back(part);
    part->isSelected = true;
    RunEffects(*part, &ISelectionEffect::OnSelection);
  }
  RequestDraw();
  OnEachSelection();
}

void SelectionManager::Deselect(SelectionObject* selection) {
  if (!selection || disableSelectionChanges || !selection->isSelected) return;
  previousSelection = currentSelection;
  Log::Debug("*deselect selection [selectionManager]: " + selection->object->name);
  for (const auto& part : selection->GetSharedAndThisSelectionStateList()) {
    if (!part) continue;
    std::erase(currentSelection, part);
    part->isSelected = false;
    RunEffects(*part, &IDeselectionEffect::OnDeselection);
  }
  RequestDraw();
  if (currentSelection.empty() && !selectDeselect) OnTotalDeselection();
  OnEachDeselection();
}

void SelectionManager::Select(const SelectionObjects& list) {
  Log::Debug("*select list [selectionManager]: " + std::to_string(list.size()));
  for (const auto& part : SelectionObjects(list)) Select(part.Get());
}
void SelectionManager::Deselect(SelectionObjects list) {
  Log::Debug("*deselect list [selectionManager]: " + std::to_string(list.size()));
  for (auto part = list.rbegin(); part != list.rend(); ++part) Deselect(part->Get());
}

void SelectionManager::SelectDeselect(const SelectionObjects& select,
                                      const SelectionObjects& deselect) {
  Log::Debug("*select/deselect list [selectionManager]: " + std::to_string(select.size()));
  if (!select.empty()) selectDeselect = true;
  if (!deselect.empty()) Deselect(deselect);
  if (!select.empty()) Select(select);
  selectDeselect = false;
}

void SelectionManager::Select(const SelectionObjects& list, bool deselectCurrent) {
  if (deselectCurrent && GotSelection()) Deselect(currentSelection);
  Select(list);
}
void SelectionManager::Select(SelectionObject* selection, bool deselectCurrent) {
  if (selection) {
    Log::Debug("*select & deselect current [selectionManager]: " + selection->object->name);
  }
  if (deselectCurrent && GotSelection()) Deselect(currentSelection);
  Select(selection);
}

void SelectionManager::DeselectCurrentSelection() {
  if (disableSelectionChanges) return;
  Log::Debug("*deselect current selection [selectionManager]");
  Deselect(currentSelection);
}

SelectionObject* SelectionManager::GetSingleSelection() const {
  return currentSelection.empty() ? nullptr : currentSelection.back().Get();
}

SelectionObject* SelectionManager::GetOptionTarget() const {
  return isolationModeActive && isolatedSelection ? isolatedSelection.Get() : GetSingleSelection();
}

SelectionObject* SelectionManager::GetSelectionObjectFromIdentifier(const std::string& id) const {
  return FindIn(allSelectionObjectsDictionaryUniqieID, id).Get();
}
SelectionObjects SelectionManager::GetSelectionObjectsFromIdentifiers(
    const std::vector<std::string>& ids) const {
  SelectionObjects parts;
  for (const std::string& id : ids) {
    if (auto* part = GetSelectionObjectFromIdentifier(id)) parts.emplace_back(part);
  }
  return parts;
}
std::vector<std::string> SelectionManager::GetSelectionObjectIdentifiers(
    const SelectionObjects& parts) {
  std::vector<std::string> ids;
  for (const auto& part : parts) {
    if (part) ids.push_back(part->uniqueID);
  }
  return ids;
}

SelectionObjects SelectionManager::GetSelectionObjectsFromCompleteCleanName(
    const std::string& cleanName) const {
  return FindIn(allSelectionObjectsDictionaryCompleteCleanName, cleanName);
}
SelectionObject* SelectionManager::GetSelectionObjectFromCompleteCleanName(
    const std::string& cleanName, bool prioritized) const {
  const SelectionObjects parts = GetSelectionObjectsFromCompleteCleanName(cleanName);
  if (parts.empty()) return nullptr;
  if (!prioritized) return parts.front().Get();
  const SelectionObject* selected = GetSingleSelection();
  const auto side = selected ? selected->side : SelectionObjectSide::right;
  const auto fitness = [&](const Ref<SelectionObject>& part) {
    return part ? 2 * part->isActivated + (part->side == side) : -1;
  };
  return std::ranges::max_element(parts, std::less(), fitness)->Get();
}
SelectionObjects SelectionManager::GetSelectionObjectsFromCompleteCleanName(
    const std::vector<std::string>& names, bool prioritized) const {
  SelectionObjects parts;
  for (const std::string& name : names) {
    if (auto* part = GetSelectionObjectFromCompleteCleanName(name, prioritized)) {
      parts.emplace_back(part);
    }
  }
  return parts;
}

void SelectionManager::SetSelectionOption(SelectionObject* part, const std::string& name) {
  if (!part) return Log::Error("cannot set selection option, no selection");
  Log::Debug("set selection option: " + name);
  if (const Command former = part->currentActiveSelectionOptionCommand) {
    former->Undo();
    // It may have been set through a part that this one doesn't share its options with.
    for (const auto& other : allSelectionObjects) {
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
      if (command) command->Do();
      OnSetSelectionOption(name);
    }
  }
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
  isolatedSelection = part;
  isolationModeActive = true;
  OnEnterIsolationMode();
  Log::Debug("enter isolation mode");
  Deselect(part);
  previousSelection.clear();
}

void SelectionManager::ExitsolationMode() {
  if (!isolationModeActive) return Log::Error("cannot exit isolation, not in active isolation");
  isolationModeActive = false;
  OnExitIsolationMode();
  Log::Debug("exit isolation mode");
  selectDeselect = true;
  if (GotSelection()) DeselectCurrentSelection();
  if (isolatedSelection) {
    Log::Debug("------------exit isolation mode select: " + isolatedSelection->object->name);
  }
  Select(isolatedSelection.Get());
  selectDeselect = false;
  isolatedSelection = nullptr;
}

void SelectionManager::SetColorizationState(SelectionCategory& category, bool state) {
  Log::Debug("set colorization: " + category.category + " state: " + TextOf(state));
  if (state == category.colorized) {
    return Log::Debug("already set to this colorization state, dont do again: " +
                      category.category);
  }
  const auto keepsColor = [&](const SelectionObject& part) {
    return !state && std::ranges::any_of(part.selectionCategories, [&](const auto& other) {
      return other && other.Get() != &category && other->colorized &&
             other->currentVisibilityLayerActive >= part.visibilityLevel;
    });
  };
  for (const auto& part : category.associatedSelectionObjects) {
    if (!part || keepsColor(*part)) continue;
    part->isColorized = state;
    if (!part->isFaded && part->objRenderer)
      part->objRenderer->SetMaterial(part->GetBaseMaterial());
  }
  category.colorized = state;
  (state ? category.OnColorizationActivated : category.OnColorizationDeactivated)();
}

void SelectionManager::SetVisibilityLayerQuiz(const SelectionCategory& category, int level) {
  Log::Debug("set visiblity layer for quiz: " + category.category +
             " | level: " + std::to_string(level));
  for (const auto& part : category.associatedSelectionObjects) {
    if (part) part->object->SetActive(part->visibilityLevel <= level);
  }
}
void SelectionManager::SetVisibilityTagQuiz(const SelectionCategory& category,
                                            const std::string& tag) {
  Log::Debug("set visiblity tag for quiz: " + category.category + " | tag: " + tag);
  for (const auto& part : category.associatedSelectionObjects) {
    if (part && part->visibilityTag == tag) part->object->SetActive(true);
  }
}

bool SelectionManager::SearchSelect(const std::string& completeCleanName,
                                    bool unhideEntireCategory) {
  if (completeCleanName.empty()) {
    Log::Error("failed to completeCleanName");
    return false;
  }
  SelectionObject* const part = GetSelectionObjectFromCompleteCleanName(completeCleanName, true);
  if (part) {
    SearchSelect(part, unhideEntireCategory);
  } else {
    Tell(CouldNotFindAssoiatedSelobj.Value());
    Log::Error("could not find: " + completeCleanName);
  }
  return part;
}

void SelectionManager::SearchSelect(SelectionObject* part, bool unhideEntireCategory) {
  if (disableSelectionChanges || !part || part->isSelected) return;
  const auto list = std::make_shared<CommandList>();
  const auto add = [&](const std::shared_ptr<CommandList>& commands) {
    if (!commands->GetCommands().empty()) list->AddCommand(commands);
  };
  if (const auto* regions = BodypartCategoriesManager::Instance()) {
    add(regions->ActivateAllBodypartsCommand());
  }
  add(SelectionCategoryManager::ActivateSelectionCategoryToShowSelectionObject(
      *part, unhideEntireCategory));
  const auto* camera = CamNavigation::Instance();
  if (!part->GotView() || !camera) {
  } else if (!camera->addChangesAsUndo) {
    FlyTo(part->camNavigationData, 1);
  } else if (const CamView now = AutoLocate_Manager::GetCamNavigationDataForCurrentState();
             now->IsDifferent(part->camNavigationData.get())) {
    list->AddCommand(
        std::make_shared<SetToCamNavigationDataCommand>(now, part->camNavigationData, 1, false));
  }
  if (const std::string& option = part->currentActiveSelectionOption; !option.empty()) {
    const Command command = part->currentActiveSelectionOptionCommand;
    list->AddCommand(
        std::make_shared<SetActiveSelectionOptionCommand>(part, option, command, "", nullptr));
    if (command) list->AddCommand(std::make_shared<CommandReversed>(command));
  }
  SelectionObject* const selected = GetSingleSelection();
  if (!selected || !std::ranges::count(selected->GetSharedAndThisSelectionStateList(), Ref(part))) {
    list->AddCommand(std::make_shared<SelectDeselectSelectionCommand>(part, currentSelection));
  }
  if (!persistantSelectionOption.empty()) {
    list->AddCommand(
        std::make_shared<SetPersistantSelectionOptionCommand>("", persistantSelectionOption));
  }
  if (!list->GetCommands().empty()) RunCommand(list, true);
}
