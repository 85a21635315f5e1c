/*
 * Builds the commands behind the options for showing a part, without running them. Options of the
 * part itself act on its shared group and also register one part in its categories' lists. Options
 * of the surroundings split the candidates into the part's own group and the others, then pair a
 * command on the others with a reversed one that brings back the own parts. The remaining two wrap
 * scene objects. GetValue reads the flags when it is called, so a command fits the state of that
 * moment.
 */
#include "body/selection/selection_option.h"

#include <algorithm>

#include "body/selection/category_commands.h"
#include "body/selection/option_commands.h"
#include "kit/commands/show_hide.h"
#include "utilities/text/formats.h"

namespace {

// Takes the flag as a pointer to member, so one filter serves all of them. Empty references are
// dropped, which lets callers use the result without a check.
SelectionObjects Only(const SelectionObjects& parts, bool SelectionObject::* flag) {
  SelectionObjects found;
  std::ranges::copy_if(parts, std::back_inserter(found),
                       [&](const auto& part) { return part && (*part).*flag; });
  return found;
}

bool Has(const SelectionObjects& parts, const Ref<SelectionObject>& part) {
  return std::ranges::count(parts, part) > 0;
}

}  // namespace

Command SelfOption::GetValue() {
  if (!selectionObject) {
    Log::Error(Complaint());
    return nullptr;
  }
  const SelectionObjects group = selectionObject->GetSharedAndThisSelectionOptionStateList();
  // The highest of those that are shown stands for all of them in the lists of its categories.
  const SelectionObjects shown = Only(group, &SelectionObject::isActivated);
  // With levels 1, 3 and 3 this is the first of the two with 3. If no part of the group is
  // activated, the option's own part is registered instead.
  const auto highest = std::ranges::max_element(
      shown, std::less(), [](const auto& part) { return part->visibilityLevel; });
  SelectionObject* const registered =
      highest == shown.end() ? selectionObject.Get() : highest->Get();
  // Both commands stand in one list, so the change of look and the entry in the categories are
  // done and undone together.
  return std::make_shared<CommandList>(
      Commands{CommandFor(group),
               std::make_shared<AddSelectionObjectToSelectionCategoriesResetableListCommand>(
                   registered->selectionCategories, registered)});
}
Command FadeSelectionObjectsCommandReference::CommandFor(const SelectionObjects& parts) {
  return std::make_shared<FadeSelectionObjectsCommand>(parts, keepSelectable);
}
Command HideSelectionObjectCommandReference::CommandFor(const SelectionObjects& parts) {
  return std::make_shared<HideSelectionObjectsCommand>(parts);
}

SelectionObjects SurroundingsOption::OwnGroup() const {
  return includeShared_selectionObject ? selectionObject->GetSharedAndThisSelectionOptionStateList()
                                       : SelectionObjects{selectionObject};
}
// Parts that can't be seen are left out, so the command doesn't take over those hidden for another
// reason. Without a source of candidates the result is empty, not an error.
SelectionObjects SurroundingsOption::Others(const SelectionObjects& exceptions) const {
  SelectionObjects others;
  if (!getableSelectionListTopParent) return others;
  std::ranges::copy_if(
      getableSelectionListTopParent->GetValue(), std::back_inserter(others), [&](const auto& part) {
        return part && part->IsVisible() && !Has(exceptions, part) && !Has(spared, part);
      });
  return others;
}

// Say A is the own part and faded, B is clear and C already faded: B gets faded and A is cleared.
// C is in neither command, so undoing them leaves it faded.
Command FadeOtherSelectionObjectsCommandReference::GetValue() {
  if (!selectionObject) {
    Log::Error("assing a selection object to use the fade others command on");
    return nullptr;
  }
  const SelectionObjects own = OwnGroup();
  SelectionObjects others = Others(own);
  std::erase_if(others, [](const auto& part) { return part->isFaded; });
  const bool keep = keepFadedSelectionObjectsSelectable;
  return std::make_shared<CommandList>(
      Commands{std::make_shared<FadeSelectionObjectsCommand>(others, keep),
               std::make_shared<CommandReversed>(std::make_shared<FadeSelectionObjectsCommand>(
                   Only(own, &SelectionObject::isFaded), keep))});
}

Command HideOtherSelectionObjectsCommandReference::GetValue() {
  if (!selectionObject) {
    Log::Error("assing a selection object to use the hide others command on");
    return nullptr;
  }
  // Others needs no filter for hidden parts here, as IsVisible already rules them out.
  const SelectionObjects own = OwnGroup();
  return std::make_shared<CommandList>(Commands{
      std::make_shared<HideSelectionObjectsCommand>(Others(own)),
      std::make_shared<CommandReversed>(
          std::make_shared<HideSelectionObjectsCommand>(Only(own, &SelectionObject::isHidden)))});
}

// The list belongs to the option and lasts from one GetValue to the next, so without the check for
// duplicates it would grow on each call.
void RelevantIsolationSelectionObjectsCommandReference::AddToShow(
    const Ref<SelectionObject>& part) {
  if (part && !Has(selectionObjectsToShow, part)) selectionObjectsToShow.push_back(part);
}
void RelevantIsolationSelectionObjectsCommandReference::AddSharedToShow() {
  const auto group = selectionObject->GetSharedAndThisSelectionOptionStateList();
  // Walks over a copy, because AddToShow appends to the list itself and could invalidate the
  // loop's iterators. Parts added here aren't followed further in this pass.
  for (const auto& part : SelectionObjects(selectionObjectsToShow)) {
    if (!part) continue;
    for (const auto& shared : part->GetSharedAndThisSelectionOptionStateList()) {
      // Members of the own group are left to GetValue, which adds them only if they can't be seen.
      if (!Has(group, shared)) AddToShow(shared);
    }
  }
}

Command RelevantIsolationSelectionObjectsCommandReference::GetValue() {
  if (!getableSelectionListTopParent) {
    Log::Error("need top parent! not set!");
    return nullptr;
  }
  const SelectionObjects own = OwnGroup();
  SelectionObjects exceptions = own;
  // Parts that are to be shown must not be among the others, or the first command would hide them.
  exceptions.insert(exceptions.end(), selectionObjectsToShow.begin(), selectionObjectsToShow.end());
  const SelectionObjects others = Others(exceptions);
  if (includShared_selectionObjectToShow) AddSharedToShow();
  for (const auto& part : own) {
    // An own part that can be seen already needs no command: it is kept out of the others and just
    // logged with its flags.
    if (!part->IsVisible()) {
      AddToShow(part);
      continue;
    }
    Log::Info("skip: " + part->object->name);
    Log::Info("selectionObj.isHidden: " + TextOf(part->isHidden));
    Log::Info("selectionObj.isVisibilityLevelActive: " + TextOf(part->isActivated));
    Log::Info("selectionObj.isBodypartVisible: " + TextOf(part->isBodypartVisible));
    Log::Info("selectionObj.isSearchedHidden: " + TextOf(part->isSearchedHidden));
  }
  const auto reversed = [](Command command) {
    return std::make_shared<CommandReversed>(std::move(command));
  };
  // Hiding comes first and showing after it, so a part that is in both lists ends up shown.
  return std::make_shared<CommandList>(Commands{
      std::make_shared<HideSelectionObjectsCommand>(others),
      reversed(std::make_shared<HideSelectionObjectsCommand>(selectionObjectsToShow, true, false)),
      reversed(std::make_shared<FadeSelectionObjectsCommand>(
          Only(selectionObjectsToShow, &SelectionObject::isFaded), true))});
}

// Only the object is required; the parent is passed on even if it is null.
Command InstantiateSelectionOption::GetValue() {
  Log::Debug("instantiate select option");
  if (!ObjToInstantiate) {
    Log::Error("assing a ObjToInstantiate to use");
    return nullptr;
  }
  return std::make_shared<InstantiateDestroySceneObjectCommand>(
      std::make_shared<InstantiateDestroySceneObject>(ObjToInstantiate.Get(), parent.Get()));
}
// The command gets copies of both lists, so later changes to the option don't reach a command that
// was already given out. Empty lists still give a command.
Command ShowHideSelectionOption::GetValue() {
  return std::make_shared<ShowHideSceneObjectsCommand>(std::make_shared<ShowHideSceneObjects>(
      std::make_shared<std::vector<Ref<SceneObject>>>(show),
      std::make_shared<std::vector<Ref<SceneObject>>>(hide)));
}
