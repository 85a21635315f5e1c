/*
 * Keeps the user's groups by category in memory and in a file, and shows a group in headers and
 * list rows. Additions, edits and removals go through Change, which first brings in groups that
 * still wait to be read, then applies the change, sorts, writes the file and raises OnChanges.
 * Deleting everything takes its own way past that. The list pointer is replaced on loading and
 * clearing, so code here reads it from the member each time.
 */
#include "collections/groups/selection_groups.h"

#include <algorithm>

#include "engine/core/errors.h"
#include "kit/core/app_state.h"

UserFile SelectionObjectGroupManager::StoredGroups() {
  // The callback is a change that does nothing by itself, but still merges a waiting file, writes
  // the list and raises OnChanges.
  return {GetSelectionGroupsFilePath(PathLocation::Local), "yourGroups", [this] { Change([] {}); }};
}

Task<> SelectionObjectGroupManager::Initialize() {
  Log::Debug("Initializing SelectionObjectGroupManager");
  LoadSelectionGroups();
  auto& restored = appEvents.onRestoredDataFromCloud;
  // DeInitialize leaves this handler connected, so it is removed before it is added. Otherwise a
  // second Initialize would make one restore call it twice.
  restored.Remove<&SelectionObjectGroupManager::OnLoadedFromCloud>(this);
  restored.Add<&SelectionObjectGroupManager::OnLoadedFromCloud>(this);
  IsInitialized() = true;
  co_return;
}

void SelectionObjectGroupManager::DeInitialize() {
  categorizedSelectionGroupData = std::make_shared<SelectionGroups>();
  IsInitialized() = false;
}

// The result tells whether the list was stored. If it wasn't, the change still stands in memory,
// and listeners hear of it either way.
bool SelectionObjectGroupManager::Change(const std::function<void()>& change) {
  if (WaitsToBeRead(StoredGroups().path)) {
    // Loading replaces the list, so the present one is held and its groups are added to what was
    // read. This has to come before the change: a group removed earlier could come back with the
    // file.
    const auto former = categorizedSelectionGroupData;
    LoadSelectionGroups();
    categorizedSelectionGroupData->AddMissing(*former);
  }
  change();
  const bool isStored = SaveSelectionGroups();
  OnChanges();
  return isStored;
}

void SelectionObjectGroupManager::File(const SelectionGroup& group, const std::string& category) {
  categorizedSelectionGroupData->AddItemToCategory(category.empty() ? "uncategorized" : category,
                                                   group, true);
}

bool SelectionObjectGroupManager::AddSelectionGroup(const SelectionGroup& group,
                                                    const std::string& category) {
  if (!group) {
    Log::Error("trying to add null selection group");
    return false;
  }
  Log::Debug("add selection group: " + group->title + " to category: " + category);
  // The group is filed inside the change, not before it, so that it goes into the list as it is
  // after a possible merge.
  return Change([&] { File(group, category); });
}

bool SelectionObjectGroupManager::EditSelectionGroup(const std::string& groupID,
                                                     const SelectionGroup& group,
                                                     const std::string& category) {
  const auto former = categorizedSelectionGroupData->GetItemWithID(groupID);
  if (!former || !group) {
    Log::Error("failed to find group with ID to edit: " + groupID);
    return false;
  }
  Log::Debug("edit selection group with ID: " + groupID + " | current title: " + former->title +
             " | new title: " + group->title);
  return Change([&] {
    // The old group goes first. If the edited one has the same id, as a clone does, removing by id
    // afterwards would take out the new one.
    categorizedSelectionGroupData->RemoveItemWithID(groupID, true);
    File(group, category);
  });
}

bool SelectionObjectGroupManager::RemoveSelectionGroup(const SelectionGroup& group) {
  if (!group) return false;
  Log::Debug("remove selection group: " + group->title);
  // Removal goes by id, so a clone of the stored group serves as well as the group itself.
  return Change([&] { categorizedSelectionGroupData->RemoveItemWithID(group->id, true); });
}

bool SelectionObjectGroupManager::DeleteAllSelectionGroupData() {
  // This doesn't use Change, which could read the stored groups back in and would write a list
  // instead of deleting the records.
  categorizedSelectionGroupData = std::make_shared<SelectionGroups>();
  const bool isStored = DeleteStoredRecords(StoredGroups());
  Log::Debug("deleted all selection group data!");
  OnChanges();
  return isStored;
}

std::vector<SelectionGroup> SelectionObjectGroupManager::GetSelectionGroups(
    const std::string& pointName) const {
  auto groups = GetAllSelectionGroups();
  // Works on a vector of its own, so the stored list keeps its groups. The name has to be equal to
  // one in the selection; a part of it isn't enough.
  std::erase_if(
      groups, [&](const auto& group) { return !std::ranges::count(group->selection, pointName); });
  return groups;
}

std::vector<SelectionGroup> SelectionObjectGroupManager::GetAllSelectionGroups() const {
  return categorizedSelectionGroupData->GetAllItems();
}

std::string SelectionObjectGroupManager::GetSelectionGroupsFilePath(PathLocation location) {
  const PathManager& paths = PathManager::Get();
  return paths.GetFullPath(&paths.userSelectionGroupsFolder_relative, location,
                           paths.selectionGroupList_filename);
}

bool SelectionObjectGroupManager::SaveSelectionGroups() {
  // Sorting happens in the list itself, before it is written, so the file and the list in memory
  // have the same order.
  categorizedSelectionGroupData->SortCategories();
  categorizedSelectionGroupData->SortItems();
  return WriteStoredRecords(StoredGroups(), WriteJson(*categorizedSelectionGroupData));
}

void SelectionObjectGroupManager::LoadSelectionGroups() {
  try {
    categorizedSelectionGroupData = ReadStoredRecords<SelectionGroups>(StoredGroups());
    Log::Debug("Loaded selection groups categories from file: " +
               std::to_string(categorizedSelectionGroupData->GetCategoryCount()));
  } catch (const Error& error) {
    // Other methods use the list without a null test, so a failed read leaves an empty one.
    categorizedSelectionGroupData = std::make_shared<SelectionGroups>();
    Log::Error(std::string("could not read the selection groups: ") + error.what());
  }
}

void ShowAsHeader(const SelectionGroupData& group, const Ref<Label>& title,
                  const Ref<Label>& cautions) {
  // The title goes in without its cautions, as these have a label of their own here.
  if (title) title->SetText(AsTyped(group.title));
  if (!cautions) return;
  cautions->SetText(group.GetCautions());
  // The label's object is switched off when there are no cautions, and on again when the next
  // group has some.
  cautions->object->SetActive(!cautions->Text().empty());
}

void DisplaySearchableSelectionGroupElement::SetItemData(const SelectionGroup& group) {
  DisplayListElement::SetItemData(group);
  if (!group) return Log::Error("item data is null");
  // One kind of row serves both headings and groups: the flag decides which objects are visible,
  // which label is filled and which text it gets. Both objects are set each time, so a row that
  // showed a heading can show a group next.
  const bool isHeading = group->isSubCategoryItem();
  if (showIfSubcategory) showIfSubcategory->SetActive(isHeading);
  if (showIfDefault) showIfDefault->SetActive(!isHeading);
  const auto& label = isHeading ? categoryLabel : titleLabel;
  ShowText(label, isHeading ? group->GetDisplaySubcategory() : group->GetDisplayTitle());
  FitTo(label);
}
