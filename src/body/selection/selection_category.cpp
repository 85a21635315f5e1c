/*
 * Shows and hides the parts of a category by level or by tag, and builds the lists and commands
 * that depend on it. The manager's Setup empties the categories, enters the parts known to the
 * selection manager and then finalizes each category, in that order. From there the two
 * SetActiveState methods change the parts, record the new layer or tags and raise the events.
 * GetState and SetState carry the same values to and from saved records, without changing what the
 * parts show.
 */
#include "body/selection/selection_category.h"

#include <algorithm>
#include <set>

#include "body/selection/category_commands.h"
#include "body/selection/selection_commands.h"
#include "engine/scene/scene_object.h"
#include "kit/commands/commands.h"

namespace {

bool Has(const std::vector<std::string>& tags, const std::string& tag) {
  return std::ranges::count(tags, tag) > 0;
}

// Adds commands for the other categories whose id has the same beginning up to the first
// underscore: "ST_a" and "ST_b" both count as "ST". An id without an underscore is compared as a
// whole. Nothing is shown yet; the tags are judged as they stand while the list is built.
void ShowRestOfMeridian(const SelectionCategory& shown, CommandList& list) {
  const SelectionCategories& all = SelectionCategoryManager::Get().selectionCategories;
  for (const auto& category : all) {
    if (!category || category.Get() == &shown || category->GetMeridian() != shown.GetMeridian())
      continue;
    for (const std::string& tag : category->startWithTagsActive) {
      const auto shows = [&](const auto& other) {
        return other && Has(other->currentTagsActive, tag);
      };
      // A start tag is added only if this category doesn't show it but some other category does.
      // With "x" active in a category of another meridian, "x" is switched on here too; with "x"
      // active nowhere, it stays off.
      if (Has(category->currentTagsActive, tag) || std::ranges::none_of(all, shows)) continue;
      list.AddCommand(std::make_shared<SetVisibilityTagCommand>(category.Get(), tag));
    }
  }
}

// Deselects a part that none of its categories shows any more.
void DeselectUnlessShown(SelectionObject& part, const auto& isShownBy) {
  const auto shows = [&](const auto& category) { return category && isShownBy(*category); };
  // One category that passes the test is enough to keep the part selected. Null entries don't
  // count.
  if (!part.isSelected || std::ranges::any_of(part.selectionCategories, shows)) return;
  RunCommand(std::make_shared<SelectDeselectSelectionCommand>(SelectionObjects{&part}), true);
}

}  // namespace

void SelectionCategory::Setup(SelectionObject* selectionObject) {
  if (!selectionObject) return;
  SelectionObject& part = *selectionObject;
  // There is no check for duplicates here, so the lists must have been emptied by ResetCache
  // before the parts are entered anew.
  associatedSelectionObjects.emplace_back(&part);
  associatedSelectionObjectsCleanName[part.completeCleanName].emplace_back(&part);
  const int start = startWithVisibilityLevelActive;
  // If there are start tags, they alone decide and levels are ignored. Otherwise a start level of
  // 0 activates nothing, and a start level of 2 activates parts of level 2 and above.
  part.Activate(startWithTagsActive.empty() ? start >= 1 && part.visibilityLevel >= start
                                            : Has(startWithTagsActive, part.visibilityTag));
  // Grows from the 1 that ResetCache sets: parts of levels 1, 3 and 2 leave it at 3.
  nrOfVisibilityLevels = std::max(nrOfVisibilityLevels, part.visibilityLevel);
}

void SelectionCategory::FinalizeSetup() {
  // ResetCache leaves the active tags alone, so this assignment is what replaces those of an
  // earlier run.
  currentTagsActive = startWithTagsActive;
  currentVisibilityLayerActive = startWithVisibilityLevelActive;
  // Raised once per category when all parts are entered, so listeners never see a half-filled list
  // from Setup.
  OnVisibilityChanges();
}

void SelectionCategory::ResetCache() {
  // Both flags are dropped without raising their events.
  showingCategoryOptions = colorized = false;
  currentVisibilityLayerActive = 0;
  nrOfVisibilityLevels = 1;
  resetableSelectionObjects.clear();
  searchManuallyHiddenSelectionObjects.clear();
  associatedSelectionObjects.clear();
  associatedSelectionObjectsCleanName.clear();
  // GetSelectionObjectReferences reuses this list while it isn't empty, so without the clearing it
  // would go on offering the names of former parts.
  selectionObjectReferences_.clear();
}

void SelectionCategory::SetActiveStateLevelBased(int level) {
  // Goes over a copy, because deselecting runs a command whose effects could reach the category's
  // list and invalidate the loop.
  for (const auto& part : SelectionObjects(associatedSelectionObjects)) {
    if (!part) continue;
    part->SetLevel(level);
    DeselectUnlessShown(*part, [&](const SelectionCategory& category) {
      return part->visibilityLevel >= category.currentVisibilityLayerActive;
    });
  }
  // The direction is taken from the old layer, so this has to come before the assignment: from 1
  // to 3 counts as up. Setting the same level again raises neither of these two, though the events
  // below still follow.
  if (currentVisibilityLayerActive != level) {
    (currentVisibilityLayerActive < level ? OnAnyVisibilityLevelUp : OnAnyVisibilityLevelDown)();
  }
  currentVisibilityLayerActive = level;
  OnVisivilityLevelChanged(level);
  OnVisibilityChanges();
}

void SelectionCategory::SetActiveStateTagBased(const std::string& tag, bool state) {
  if (tag.empty()) return;
  // A copy for the same reason as in SetActiveStateLevelBased.
  for (const auto& part : SelectionObjects(associatedSelectionObjects)) {
    if (!part) continue;
    part->SetTag(tag, state);
    DeselectUnlessShown(*part, [&](const SelectionCategory& category) {
      return Has(category.currentTagsActive, part->visibilityTag);
    });
  }
  (state ? OnTagActivated : OnTagDeActivated)(tag);
  // The tag event has already been raised, so its listeners still find the old list, while those
  // of OnVisibilityChanges find the new one. A tag that is already active is not added twice.
  if (!state) {
    std::erase(currentTagsActive, tag);
  } else if (!Has(currentTagsActive, tag)) {
    currentTagsActive.push_back(tag);
  }
  OnVisibilityChanges();
}

bool SelectionCategory::IsResetable() const {
  return !resetableSelectionObjects.empty() || !searchManuallyHiddenSelectionObjects.empty();
}
void SelectionCategory::AddSelectionObjectToResetableList(SelectionObject* selectionObject) {
  if (!selectionObject || std::ranges::count(resetableSelectionObjects, Ref(selectionObject))) {
    return;
  }
  resetableSelectionObjects.emplace_back(selectionObject);
  // Only the step from none to one is reported; a duplicate has returned above and can't raise
  // this again.
  if (resetableSelectionObjects.size() == 1) OnBecameResetable();
}
void SelectionCategory::RemoveSelectionObjectFromResetableList(SelectionObject* selectionObject) {
  // std::erase returns how many entries it removed, so a part that wasn't listed ends here and
  // raises no event.
  if (!selectionObject || !std::erase(resetableSelectionObjects, Ref(selectionObject))) return;
  if (resetableSelectionObjects.empty()) OnBecameUnResetable();
}

void SelectionCategory::SetShowCategoryOptionsState(bool state) {
  // The exchange stores the new state and yields the old one, so the event is raised only on a
  // real change.
  if (std::exchange(showingCategoryOptions, state) != state) {
    OnShowCategoryOptionStateChange(state);
  }
}

bool SelectionCategory::IsAnyAssociatedSelObjActivated() const {
  return std::ranges::any_of(associatedSelectionObjects,
                             [](const auto& part) { return part && part->isActivated; });
}

const SelectionObjectReferences& SelectionCategory::GetSelectionObjectReferences() {
  // The references are shared with earlier callers and may still carry the highlights of a
  // previous search, so they are cleared on every call.
  for (const auto& reference : selectionObjectReferences_) reference->ClearHighlight();
  if (!selectionObjectReferences_.empty()) return selectionObjectReferences_;
  std::set<std::string> known;
  for (const auto& part : associatedSelectionObjects) {
    // The insertion fails for a name that was seen before, so two parts with the same
    // completeCleanName give one reference.
    if (!part || !known.insert(part->completeCleanName).second) continue;
    selectionObjectReferences_.push_back(
        std::make_shared<SelectionObjectReference>(part->completeCleanName));
  }
  return selectionObjectReferences_;
}

SelectionCategoryState SelectionCategory::GetState() const {
  SelectionCategoryState state;
  state.id = uniqueID;
  state.currentVisibilityLayerActive = currentVisibilityLayerActive;
  state.currentTagsVisible = currentTagsActive;
  state.colorized = colorized;
  state.resetableSelectionObjectsIDs =
      SelectionManager::GetSelectionObjectIdentifiers(resetableSelectionObjects);
  state.searchManuallyHiddenSelectionObjectsIDs =
      SelectionManager::GetSelectionObjectIdentifiers(searchManuallyHiddenSelectionObjects);
  return state;
}
// Replaces the recorded values only: no part is shown or hidden and no event is raised. The ids
// can be resolved only when the selection manager already knows the parts.
void SelectionCategory::SetState(const SelectionCategoryState* state) {
  if (!state) return Log::Error("try to set null state, on: " + name);
  const SelectionManager& parts = SelectionManager::Get();
  resetableSelectionObjects =
      parts.GetSelectionObjectsFromIdentifiers(state->resetableSelectionObjectsIDs);
  searchManuallyHiddenSelectionObjects =
      parts.GetSelectionObjectsFromIdentifiers(state->searchManuallyHiddenSelectionObjectsIDs);
  currentVisibilityLayerActive = state->currentVisibilityLayerActive;
  currentTagsActive = state->currentTagsVisible;
  colorized = state->colorized;
}
void SelectionCategory::SetDefaultState() {
  resetableSelectionObjects.clear();
  searchManuallyHiddenSelectionObjects.clear();
  // Goes to the bottom layer and to no tags, not to the start values that FinalizeSetup uses.
  currentVisibilityLayerActive = 0;
  currentTagsActive.clear();
  colorized = false;
}

Task<> SelectionCategoryManager::Initialize() {
  IsInitialized() = true;
  co_return;
}
void SelectionCategoryManager::DeInitialize() {
  for (const auto& category : selectionCategories) {
    if (category) category->ResetCache();
  }
  IsInitialized() = false;
}
// All categories are emptied before the first part is entered, since a part can belong to several
// of them. Finalizing waits until the last part is in, because the highest level isn't known
// earlier.
void SelectionCategoryManager::Setup() {
  for (const auto& category : selectionCategories) {
    if (category) category->ResetCache();
  }
  for (const auto& part : SelectionManager::Get().allSelectionObjects) {
    for (const auto& category : part->selectionCategories) {
      if (category) category->Setup(part.Get());
    }
  }
  for (const auto& category : selectionCategories) {
    if (category) category->FinalizeSetup();
  }
}

SelectionCategory* SelectionCategoryManager::GetFromIdentifier(const std::string& id) const {
  if (id.empty()) {
    Log::Error("trying to get empty selection category id");
    return nullptr;
  }
  // If several categories have this id, the first in the manager's order is returned; an unknown
  // id gives null without a log entry.
  const auto found = GetFromIdentifiers({id});
  return found.empty() ? nullptr : found.front().Get();
}
SelectionCategories SelectionCategoryManager::GetFromIdentifiers(
    const std::vector<std::string>& ids) const {
  SelectionCategories found;
  for (const auto& category : selectionCategories) {
    if (!category || category->uniqueID.empty()) continue;
    // Inserts a category as often as its id is asked for: ids A, B, A with the manager's order B,
    // A give B, A, A. Unknown ids are left out silently, so the result can't be matched to the ids
    // by position.
    found.insert(found.end(), std::ranges::count(ids, category->uniqueID), category);
  }
  return found;
}
std::vector<std::string> SelectionCategoryManager::GetIdentifiers(
    const SelectionCategories& categories) {
  std::vector<std::string> ids;
  for (const auto& category : categories) {
    if (category) ids.push_back(category->uniqueID);
  }
  return ids;
}

std::shared_ptr<SelectionObjectList> SelectionCategoryManager::GetCategorizedSearchableSelections()
    const {
  auto list = std::make_shared<SelectionObjectList>();
  for (const auto& category : selectionCategories) {
    if (!category) continue;
    // This call also clears the highlights of the category's references, so a list handed out
    // earlier loses them as well.
    list->AddCategory(category->longName.Value(), category->GetSelectionObjectReferences(), true);
  }
  return list;
}

std::shared_ptr<CommandList>
SelectionCategoryManager::ActivateSelectionCategoryToShowSelectionObject(SelectionObject& selection,
                                                                         bool unhidecompletely) {
  const auto list = std::make_shared<CommandList>();
  if (selection.isActivated) return list;
  SelectionCategory* const category = selection.GetMainSelectionCategory();
  // Without a main category there is no tag or layer to set, so just the part's own scene object
  // is made visible, as it also is when the caller doesn't want the whole category.
  if (!unhidecompletely || !category) {
    list->AddCommand(
        std::make_shared<SetSceneObjectVisibilityStateCommand>(selection.object.Get(), true));
  } else if (selection.activateType == ActivateType::tagBased) {
    list->AddCommand(std::make_shared<SetVisibilityTagCommand>(category, selection.visibilityTag));
    ShowRestOfMeridian(*category, *list);
  } else {
    // The part's own level becomes the layer: for a part of level 2 the category shows level 2 and
    // everything above it.
    list->AddCommand(
        std::make_shared<SetVisibilityLayerCommand>(category, selection.visibilityLevel));
  }
  return list;
}

void SelectionCategoryReferenceList::OnCreate() {
  if (!GetFromChildren) return;
  for (const auto& child : object->Children()) {
    // Inactive children are passed over, and what is found is added to the references already set
    // in the field.
    auto* reference = child->IsActive() ? child->Get<SelectionCategoryReference>() : nullptr;
    if (reference) selectionCategoryReferences.emplace_back(reference);
  }
}
void SelectionCategoryReferenceList::OnEnable() {
  using Self = SelectionCategoryReferenceList;
  // Only references present at this moment are listened to; one added later is not heard until the
  // component is enabled again.
  for (const auto& reference : selectionCategoryReferences) {
    if (!reference || !reference->selectionCategory) continue;
    SelectionCategory& category = *reference->selectionCategory;
    ListenWhileEnabled<&Self::OnAnyLayerUpRun>(category.OnVisibilityLayerUp);
    ListenWhileEnabled<&Self::OnAnyLayerDownRun>(category.OnVisibilityLayerDown);
    ListenWhileEnabled<&Self::OnAnyTimesOptionOpensRun>(category.OnShowCategoryOptionStateChange);
    ListenWhileEnabled<&Self::OnColorizationActive>(category.OnColorizationActivated);
    ListenWhileEnabled<&Self::OnColorizationDeActived>(category.OnColorizationDeactivated);
  }
}
SelectionCategoryReference* SelectionCategoryReferenceList::GetCurrentActive() const {
  for (const auto& reference : selectionCategoryReferences) {
    const bool isOpen = reference && reference->selectionCategory &&
                        reference->selectionCategory->showingCategoryOptions;
    if (isOpen) return reference.Get();
  }
  return nullptr;
}
