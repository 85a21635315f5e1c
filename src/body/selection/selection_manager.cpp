// Selecting and deselecting. Options, search and colours stand in the files beside this one.
#include "body/selection/selection_manager.h"

#include <algorithm>

#include "body/selection/region.h"
#include "body/selection/selection_category.h"
#include "body/selection/selection_effects.h"
#include "engine/core/redraw.h"
#include "engine/scene/world.h"

namespace {

// Runs an operation of the effects that a part has, in their order.
template <class Operation>
void RunEffects(const SelectionObject& part, Operation operation) {
  if (!part.selectionEffects) return;
  for (const auto& effect : part.selectionEffects->GetAllCategoryItems()) {
    if (effect) std::invoke(operation, *effect);
  }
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
  // Without parts the setups are skipped and IsInitialized isn't set to true here.
  if (allSelectionObjects.empty()) co_return;
  if (auto* categories = SelectionCategoryManager::Instance()) categories->Setup();
  if (auto* regions = BodypartCategoriesManager::Instance()) regions->Setup();
  IsInitialized() = true;
}

// Rebuilds the ordered list and the three lookup tables from the loaded scene. Parts are sorted
// before they are entered, so wherever the tables hold several parts or must choose one, the sort
// order decides.
void SelectionManager::IndexParts() {
  std::vector<SelectionObject*> parts = world.GetAll<SelectionObject>();
  // Stable, so parts that compare as equal keep the order in which the world gave them.
  std::ranges::stable_sort(parts, [](auto* a, auto* b) { return a->CompareTo(b) < 0; });
  allSelectionObjects.assign(parts.begin(), parts.end());
  allSelectionObjectsDictionaryUniqieID.clear();
  allSelectionObjectsDictionaryOriginalName.clear();
  allSelectionObjectsDictionaryCompleteCleanName.clear();
  for (SelectionObject* part : parts) {
    // Several parts may share a clean name, so this table holds a list for each and gives no
    // warning.
    allSelectionObjectsDictionaryCompleteCleanName[part->completeCleanName].emplace_back(part);
    const std::string& name = part->object->name;
    // emplace doesn't overwrite: of two parts with the same name the first in order stays
    // findable, and the later one is only reported. The same goes for the unique IDs below.
    if (!allSelectionObjectsDictionaryOriginalName.emplace(name, part).second) {
      Log::Warning("Duplicate sel obj name found: " + name);
    }
    // Parts without an ID stay out of the table, so a search for an empty ID finds none.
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
  disableSelectionChanges.Reset(false);
}

// Empties the lists only; no deselection effects run and no events are sent.
void SelectionManager::ResetNow() {
  previousSelection.clear();
  currentSelection.clear();
}

// Selects a part together with those that share its selection state. It does nothing if the part
// is null or already selected, or while changes are disabled, so callers needn't check first.
void SelectionManager::Select(SelectionObject* selection) {
  if (!selection || disableSelectionChanges || selection->isSelected) return;
  Log::Debug("*select [selectionManager]: " + selection->object->name);
  previousSelection.clear();
  // Sent before the first part is added, so listeners still see an empty selection.
  if (currentSelection.empty()) OnStartNewSelectionFromNoSelection();
  for (const auto& part : selection->GetSharedAndThisSelectionStateList()) {
    if (!part) continue;
    if (std::ranges::count(currentSelection, part)) return;
    currentSelection.push_back(part);
    part->isSelected = true;
    // The flag and the list are up to date before the effects run, so an effect that asks for the
    // selection finds this part in it.
    RunEffects(*part, &ISelectionEffect::OnSelection);
  }
  RequestDraw();
  OnEachSelection();
}

void SelectionManager::Deselect(SelectionObject* selection) {
  if (!selection || disableSelectionChanges || !selection->isSelected) return;
  // Taken before each single deselection, not once for a list. If A and B, which share nothing,
  // are deselected as a list, B goes first and leaves A and B here; then A goes and leaves just A.
  previousSelection = currentSelection;
  Log::Debug("*deselect selection [selectionManager]: " + selection->object->name);
  for (const auto& part : selection->GetSharedAndThisSelectionStateList()) {
    if (!part) continue;
    std::erase(currentSelection, part);
    part->isSelected = false;
    RunEffects(*part, &IDeselectionEffect::OnDeselection);
  }
  RequestDraw();
  // During an exchange the selection is empty only for a moment, so the total deselection isn't
  // announced.
  if (currentSelection.empty() && !selectDeselect) OnTotalDeselection();
  OnEachDeselection();
}

void SelectionManager::Select(const SelectionObjects& list) {
  Log::Debug("*select list [selectionManager]: " + std::to_string(list.size()));
  // Walks a copy, because the list may be currentSelection itself, which grows with each part
  // selected.
  for (const auto& part : SelectionObjects(list)) Select(part.Get());
}
// The list is taken by value because callers pass currentSelection, from which each step erases; a
// reference would leave the iterators invalid.
void SelectionManager::Deselect(SelectionObjects list) {
  Log::Debug("*deselect list [selectionManager]: " + std::to_string(list.size()));
  for (auto part = list.rbegin(); part != list.rend(); ++part) Deselect(part->Get());
}

void SelectionManager::SelectDeselect(const SelectionObjects& select,
                                      const SelectionObjects& deselect) {
  Log::Debug("*select/deselect list [selectionManager]: " + std::to_string(select.size()));
  // Must be set before the deselection, which reads it. With nothing to select it stays false, so
  // a plain deselection still reports that the selection has become empty.
  if (!select.empty()) selectDeselect = true;
  if (!deselect.empty()) Deselect(deselect);
  if (!select.empty()) Select(select);
  selectDeselect = false;
}

void SelectionManager::Select(const SelectionObjects& list, bool deselectCurrent) {
  // Unlike SelectDeselect, this doesn't set selectDeselect, so OnTotalDeselection can be sent
  // between the two halves.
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
  // Each part is deselected singly, so OnEachDeselection is sent for each and not once for the
  // whole.
  Deselect(currentSelection);
}

SelectionObject* SelectionManager::GetSingleSelection() const {
  return currentSelection.empty() ? nullptr : currentSelection.back().Get();
}
