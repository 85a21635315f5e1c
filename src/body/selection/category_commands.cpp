/*
 * Carries out and takes back the changes to a category that take more than one call to it. The
 * reset command works on copies of the category's two lists, taken when it is made, and notes what
 * a Do has touched, from which Undo puts things back. The commands for a searched part choose in
 * their constructors which parts to hold back; the shared Do and Undo then mark these and call
 * Switch, where tag and layer differ. Flags and lists are set before the category hears of the
 * change through its OnBecame calls.
 */
#include "body/selection/category_commands.h"

#include <algorithm>

#include "body/selection/selection_commands.h"
#include "engine/scene/scene_object.h"

void SetSelectionCategoryColorizationCommand::Set(bool state) const {
  SelectionManager::Get().SetColorizationState(*selectionCategory_, state);
}

void AddSelectionObjectToSelectionCategoriesResetableListCommand::Do() {
  for (const auto& category : selectionCategories_) {
    if (category) category->AddSelectionObjectToResetableList(selectionObject_.Get());
  }
}
void AddSelectionObjectToSelectionCategoriesResetableListCommand::Undo() {
  for (const auto& category : selectionCategories_) {
    if (category) category->RemoveSelectionObjectFromResetableList(selectionObject_.Get());
  }
}
std::shared_ptr<State> AddSelectionObjectToSelectionCategoriesResetableListCommand::GetState() {
  auto state = std::make_shared<AddSelectionObjectToSelectionCategoriesResetableListCommandState>();
  state->selectionCategoryIdentifiers =
      SelectionCategoryManager::GetIdentifiers(selectionCategories_);
  if (selectionObject_) state->selectionObjectIdentifier = selectionObject_->uniqueID;
  return state;
}
void AddSelectionObjectToSelectionCategoriesResetableListCommand::SetState(const State* state) {
  const auto* record =
      dynamic_cast<const AddSelectionObjectToSelectionCategoriesResetableListCommandState*>(state);
  // The cast gives null for a null state as well as for one of another kind; both are logged and
  // leave the command as it was.
  if (!record) return Log::Error("trying to set null states");
  selectionObject_ =
      SelectionManager::Get().GetSelectionObjectFromIdentifier(record->selectionObjectIdentifier);
  if (const auto* manager = SelectionCategoryManager::Instance()) {
    selectionCategories_ = manager->GetFromIdentifiers(record->selectionCategoryIdentifiers);
  }
}

ResetSelectionObjectStatesCommand::ResetSelectionObjectStatesCommand(
    SelectionCategory* selectionCategory, int onlyForVisibilityLevel)
    : selectionCategory_(selectionCategory),
      onlyForVisibilityLevel_(onlyForVisibilityLevel),
      originalresetableState_(selectionCategory->IsResetable()),
      resetableList_(selectionCategory->resetableSelectionObjects),
      searchHiddenList_(selectionCategory->searchManuallyHiddenSelectionObjects) {}

void ResetSelectionObjectStatesCommand::Do() {
  SelectionCategory& category = *selectionCategory_;
  Log::Debug("reset: " + category.category +
             " | to layer: " + std::to_string(onlyForVisibilityLevel_));
  // A Do after an Undo has to start from empty records, or the next Undo would put parts back
  // twice.
  commandList_.GetCommands().clear();
  removeOnlyList_.clear();
  searchHiddenListUsed_.clear();
  activatedList_.clear();
  // Goes through the copy, because ResetSearchHidden erases from the category's own list and would
  // upset a loop over it. The same holds for resetableList_ below.
  for (const auto& part : searchHiddenList_) {
    if (part) ResetSearchHidden(*part);
  }
  Commands alreadyReversed;
  for (const auto& part : resetableList_) {
    const bool all = onlyForVisibilityLevel_ < 0;
    // A negative level takes all parts; level 2 passes over parts of layers 1 and 3 and leaves
    // them in the category's list.
    if (!part || (!all && part->visibilityLevel != onlyForVisibilityLevel_)) continue;
    std::erase(category.resetableSelectionObjects, part);
    // For one layer, a part that another category still holds loses just its entry here and keeps
    // its option. A reset of all layers doesn't ask and goes on to ResetOption.
    if (!all && IsResetableElsewhere(*part)) {
      removeOnlyList_.push_back(part);
    } else {
      ResetOption(*part, alreadyReversed);
    }
  }
  // Runs after the loop, so that the options and commands of all listed parts are read before the
  // gathered commands change them.
  commandList_.Do();
  // Told just on the change from resetable to not: after a reset of one layer, entries of other
  // layers may keep the category resetable.
  if (originalresetableState_ && !category.IsResetable()) category.OnBecameUnResetable();
}

void ResetSelectionObjectStatesCommand::ResetSearchHidden(SelectionObject& part) {
  const bool all = onlyForVisibilityLevel_ < 0;
  const auto isOn = [](const auto& region) { return region && region->activated; };
  const bool fits = part.visibilityLevel == onlyForVisibilityLevel_ &&
                    std::ranges::any_of(part.bodypartCategories, isOn);
  if (!all && !fits) return;
  part.isSearchedHidden = false;
  std::erase(selectionCategory_->searchManuallyHiddenSelectionObjects, Ref(&part));
  searchHiddenListUsed_.emplace_back(&part);
  if (!all) return;
  // Has to be noted before Activate, so that Undo switches off just the parts that were off. A
  // reset of one layer doesn't get here: it lifts the search mark but activates nothing.
  if (!part.isActivated) activatedList_.emplace_back(&part);
  part.Activate(true);
}

// Another of its categories still shows it and would reset it.
bool ResetSelectionObjectStatesCommand::IsResetableElsewhere(const SelectionObject& part) const {
  return std::ranges::any_of(part.selectionCategories, [&](const auto& other) {
    // For a part of layer 2, another category that lists it and is open to layer 3 counts; one
    // open to layer 1 doesn't.
    return other && other != selectionCategory_ &&
           other->currentVisibilityLayerActive >= part.visibilityLevel &&
           std::ranges::any_of(other->resetableSelectionObjects,
                               [&](const auto& listed) { return listed.Get() == &part; });
  });
}

void ResetSelectionObjectStatesCommand::ResetOption(SelectionObject& part,
                                                    Commands& alreadyReversed) {
  if (part.currentActiveSelectionOption.empty()) return;
  const SelectionObjects sharing = part.GetSharedAndThisSelectionOptionStateList();
  for (const auto& one : sharing) {
    commandList_.AddCommand(std::make_shared<SetActiveSelectionOptionCommand>(
        one.Get(), part.currentActiveSelectionOption, part.currentActiveSelectionOptionCommand, "",
        nullptr));
  }
  // One command may have acted on several parts, so it must be reversed just once. If parts A and
  // B share it and both are listed, A's turn adds it to alreadyReversed and B's turn skips it;
  // hence that list lives through the whole Do.
  for (const auto& one : sharing) {
    const Command command = one ? one->currentActiveSelectionOptionCommand : nullptr;
    if (!command || std::ranges::count(alreadyReversed, command)) continue;
    alreadyReversed.push_back(command);
    commandList_.AddCommand(std::make_shared<CommandReversed>(command));
  }
}

void ResetSelectionObjectStatesCommand::Undo() {
  SelectionCategory& category = *selectionCategory_;
  // These parts are also in searchHiddenListUsed_, so the next loop calls ApplyVisibility for them
  // once this flag is off.
  for (const auto& part : activatedList_) {
    if (part) part->isActivated = false;
  }
  for (const auto& part : searchHiddenListUsed_) {
    if (!part) continue;
    part->isSearchedHidden = true;
    part->ApplyVisibility();
    category.searchManuallyHiddenSelectionObjects.push_back(part);
  }
  for (const auto& part : removeOnlyList_) {
    if (part) category.resetableSelectionObjects.push_back(part);
  }
  commandList_.Undo();
  if (category.IsResetable()) category.OnBecameResetable();
}

SearchedPartCommand::SearchedPartCommand(SelectionCategory* selectionCategory,
                                         SelectionObject* searchedSelectionObject)
    : selectionCategory_(selectionCategory),
      searchedSelectionObject_(searchedSelectionObject),
      originalSearchHiddenSelectionObject_(selectionCategory->searchManuallyHiddenSelectionObjects),
      originalresetableState_(selectionCategory->IsResetable()) {}

void SearchedPartCommand::HideIf(
    const std::function<bool(const SelectionObject& part)>& comesWithIt) {
  // Picks parts that aren't hidden and whose own object is inactive; those already active stay as
  // they are. The choice is made once, in the constructor, so a repeated Do holds back the same
  // parts.
  for (const auto& part : selectionCategory_->associatedSelectionObjects) {
    if (!part || part->isHidden || part->object->IsActiveSelf()) continue;
    if (part != searchedSelectionObject_ && comesWithIt(*part)) {
      searchHiddenSelectionObject_.push_back(part);
    }
  }
}

void SearchedPartCommand::Do() {
  selectionCategory_->searchManuallyHiddenSelectionObjects = searchHiddenSelectionObject_;
  for (const auto& part : searchHiddenSelectionObject_) {
    if (part) part->isSearchedHidden = true;
  }
  searchedSelectionObject_->isSearchedHidden = false;
  searchedSelectionObject_->isActivated = true;
  Switch(true);
  if (!originalresetableState_ && !searchHiddenSelectionObject_.empty()) {
    selectionCategory_->OnBecameResetable();
  }
}
void SearchedPartCommand::Undo() {
  selectionCategory_->searchManuallyHiddenSelectionObjects = originalSearchHiddenSelectionObject_;
  for (const auto& part : searchHiddenSelectionObject_) {
    if (part) part->isSearchedHidden = false;
  }
  searchedSelectionObject_->isSearchedHidden = false;
  // Comes before Switch, which may set the flag again: the layer command does so from the level it
  // goes back to.
  searchedSelectionObject_->isActivated = false;
  Switch(false);
  if (!originalresetableState_ && !searchHiddenSelectionObject_.empty()) {
    selectionCategory_->OnBecameUnResetable();
  }
}

SetSearchedSelectionCategoryTagCommand::SetSearchedSelectionCategoryTagCommand(
    SelectionCategory* selectionCategory, std::string tagToSet,
    SelectionObject* searchedSelectionObject)
    : SearchedPartCommand(selectionCategory, searchedSelectionObject),
      tagToSet_(std::move(tagToSet)) {
  HideIf([&](const SelectionObject& part) {
    return part.object->tag == searchedSelectionObject->object->tag;
  });
}
void SetSearchedSelectionCategoryTagCommand::Switch(bool on) {
  auto& tags = selectionCategory_->currentTagsActive;
  if (on) {
    tags.push_back(tagToSet_);
  } else if (const auto tag = std::ranges::find(tags, tagToSet_); tag != tags.end()) {
    // Takes away one entry: if the tags are A, B, A and tagToSet_ is A, then B and A remain, so a
    // tag that was active before stays so.
    tags.erase(tag);
  }
  (on ? selectionCategory_->OnTagActivated : selectionCategory_->OnTagDeActivated)(tagToSet_);
}

SetSearchedSelectionCategoryVisibilityLevelCommand::
    SetSearchedSelectionCategoryVisibilityLevelCommand(SelectionCategory* selectionCategory,
                                                       int levelToSet,
                                                       SelectionObject* searchedSelectionObject)
    : SearchedPartCommand(selectionCategory, searchedSelectionObject),
      levelToSet_(levelToSet),
      levelToReset_(selectionCategory->currentVisibilityLayerActive) {
  HideIf([&](const SelectionObject& part) {
    return part.visibilityLevel <= searchedSelectionObject->visibilityLevel;
  });
}
void SetSearchedSelectionCategoryVisibilityLevelCommand::Switch(bool on) {
  const int level = on ? levelToSet_ : levelToReset_;
  for (const auto& part : searchHiddenSelectionObject_) {
    // Held-back parts count as activated if the level reaches them, though isSearchedHidden marks
    // them. Going from level 1 to 3, a part of layer 2 gets true on Do and false again on Undo.
    if (part) part->isActivated = level >= part->visibilityLevel;
  }
  if (!on)
    searchedSelectionObject_->isActivated = level >= searchedSelectionObject_->visibilityLevel;
  selectionCategory_->currentVisibilityLayerActive = level;
  (on ? selectionCategory_->OnVisibilityLayerUp : selectionCategory_->OnVisibilityLayerDown)();
}
