/*
 * Collects points, a title and a description into a new group, and lets the user create, edit or
 * delete groups through it. The button cloud holds the chosen names while the form is open; the
 * picker adds to them, and validation sees the record built from them. CreateSelectionGroup and
 * GroupActions set the form up, then open it with a callback that passes the finished record to
 * the SelectionObjectGroupManager. Success is announced once the manager reports that the change
 * is stored.
 */
#include "collections/groups/group_form.h"

#include <algorithm>

#include "body/selection/selection_manager.h"
#include "collections/groups/point_picker.h"
#include "collections/groups/selection_groups.h"
#include "localization/localizeable_keys.h"
#include "utilities/text/text.h"

using GroupForm = CreateSelectionObjectGroupPopup;

void GroupForm::OnCreate() {
  EditCreatePopup::OnCreate();
  if (addPointEvent) ListenForLife<&GroupForm::AddPoint>(addPointEvent->Notify());
  // A tag that is deleted in the cloud doesn't pass through ShowPoints, so the hints for an empty
  // form are brought up to date here.
  ListenForLife<&GroupForm::ShowWhetherEmpty>(buttonCloudSelectionNames->OnTagDeleted);
}

void GroupForm::AddPoint() {
  // With the default of 12, a form with 12 points still opens the picker, and one with 13 shows
  // the message.
  if (std::ssize(buttonCloudSelectionNames->GetAllData()) > maxNrOfSelectionsAllowed) {
    return Tell(maxNumberReachedPopupMssg.Value());
  }
  // The form may be gone by the time a point is chosen, so the callback holds a Ref and tests it.
  AddSelectionObjectPopup::Instance()->Open([form = Ref(this)](const auto& point) {
    if (form) form->OnPointChosen(*point);
  });
}

void GroupForm::OnPointChosen(const SelectionObjectReference& point) {
  auto names = buttonCloudSelectionNames->GetAllData();
  if (std::ranges::count(names, point.completeCleanName)) {
    return Remark(selectionAlreadyAddedMssg.Value());
  }
  // The cloud is generated from the whole list of names, so the new one is added to a copy of the
  // present names.
  names.push_back(point.completeCleanName);
  ShowPoints(names);
}

void GroupForm::ShowPoints(const SelectionGroupData::Names& names) {
  buttonCloudSelectionNames->GenerateButtonCloud(names);
  ShowWhetherEmpty();
}

void GroupForm::ShowWhetherEmpty() {
  const bool isEmpty = buttonCloudSelectionNames->items.empty();
  if (showIfNoSelectionAdded) showIfNoSelectionAdded->SetActive(isEmpty);
  if (showIfSelectionsAdded) showIfSelectionsAdded->SetActive(!isEmpty);
}

void GroupForm::PopulateFields(const SelectionGroup& group) {
  // ResetFields calls this method again with an empty record, not with null, so the detour ends
  // after one round.
  if (!group) return ResetFields();
  ShowPoints(group->selection);
  if (title) title->SetText(group->title);
  if (description) description->SetText(group->description);
}

std::string GroupForm::ValidateDataBeforeReturn(const SelectionGroup& group) {
  // One point is refused with the same message as none. The title is checked only if the form has
  // a field for it, and blanks alone don't count as a title. The further check runs last, on a
  // group that has passed the others.
  if (group->selection.size() < 2) return NoPointsAddedCannotCreateGroupMssg.Value();
  if (title && Trim(group->title).empty()) return noTitleAddedCannotCreateMssg.Value();
  return furtherCheck ? furtherCheck(group) : "";
}

void GroupForm::Close() {
  EditCreatePopup::Close();
  // Dropped here so that the check of one opening doesn't judge the groups of the next.
  furtherCheck = nullptr;
}

SelectionGroup GroupForm::CreateDataFromInput() {
  return std::make_shared<SelectionGroupData>(title ? title->Text() : "",
                                              description ? description->Text() : "",
                                              buttonCloudSelectionNames->GetAllData(), "");
}

void CreateSelectionGroup::OnCreate() {
  if (createGroup) ListenForLife<&CreateSelectionGroup::CreateGroup>(createGroup->Notify());
}

void CreateSelectionGroup::CreateGroup() {
  const auto form = GroupForm::Instance();
  form->Setup(LocalizeableKeys::buttons::addButton(), toptitlePopupText.Value(),
              topIconPopup.Get());
  // Category and message are captured as copies, so the callback doesn't need this component when
  // the user is done.
  const auto store = [name = category,
                      added = quickNotificationSuccesfullAdd](const SelectionGroup& group) {
    if (SelectionObjectGroupManager::Get().AddSelectionGroup(group, name)) Announce(added.Value());
  };
  const auto& selection = SelectionManager::Get();
  // Without a selection to start from, the form opens with the callback alone. Otherwise it gets a
  // group that has the selected points but no title yet.
  if (!openWithCurrentSelection || !selection.GotSelection()) return form->Open(store);
  SelectionGroupData::Names names;
  for (const auto& part : selection.GetSelection()) names.push_back(part->completeCleanName);
  form->Open(std::make_shared<SelectionGroupData>(std::move(names)), store);
}

void GroupActions::Edit(const SelectionGroup& group, const std::string& formTitle,
                        Sprite* icon) const {
  const auto form = GroupForm::Instance();
  form->Setup(LocalizeableKeys::buttons::editButton(), formTitle, icon);
  form->Open(group, [words = *this, id = group->id](const SelectionGroup& edited) {
    auto& groups = SelectionObjectGroupManager::Get();
    // The group may have been deleted while the form was open. It is looked up by id, since the
    // edited record is another object with another id.
    if (!groups.GetCategorizedSelectionGroupData()->GetItemWithID(id)) {
      return Tell(words.FailedToEditQuickNotification.Value());
    }
    if (groups.EditSelectionGroup(id, edited, "uncategorized")) {
      Announce(words.SuccesfullEditQuickNotification.Value());
    }
  });
}

namespace {

// The parameters are taken by value because the coroutine goes on after the question, when the row
// or table that asked may be gone. The shared group also keeps its title for the message after it
// has left the list.
Task<> AskAndDelete(GroupActions words, SelectionGroup group) {
  if (!co_await AskToDelete(words.sureWantToRemoveMssg.Value())) co_return;
  if (!SelectionObjectGroupManager::Get().RemoveSelectionGroup(group)) co_return;
  Announce(words.quickRemovedNotificationMssg.Value() + ": " + AsTyped(group->title));
}

}  // namespace

void GroupActions::Delete(const SelectionGroup& group) const {
  AskAndDelete(*this, group).Forget();
}
