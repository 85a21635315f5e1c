#include "collections/groups/selection_groups.h"

#include <algorithm>

#include "engine/core/errors.h"
#include "kit/core/app_state.h"

Task<> SelectionObjectGroupManager::Initialize() {
  Log::Debug("Initializing SelectionObjectGroupManager");
  LoadSelectionGroups();
  auto& restored = appEvents.onRestoredDataFromCloud;
  restored.Remove<&SelectionObjectGroupManager::OnLoadedFromCloud>(this);
  restored.Add<&SelectionObjectGroupManager::OnLoadedFromCloud>(this);
  IsInitialized() = true;
  co_return;
}

void SelectionObjectGroupManager::DeInitialize() {
  categorizedSelectionGroupData = std::make_shared<SelectionGroups>();
  IsInitialized() = false;
}

bool SelectionObjectGroupManager::Changed(OnFailure onFailure) {
  const bool isStored = SaveSelectionGroups(onFailure);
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
  File(group, category);
  Log::Debug("Added selection group: " + group->title + " to category: " + category);
  return Changed();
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
  categorizedSelectionGroupData->RemoveItemWithID(groupID, true);
  File(group, category);
  return Changed(OnFailure::OnlyLog);
}

bool SelectionObjectGroupManager::RemoveSelectionGroup(const SelectionGroup& group) {
  if (!group) return false;
  categorizedSelectionGroupData->RemoveItemWithID(group->id, true);
  Log::Debug("Removed selection group: " + group->title);
  return Changed();
}

bool SelectionObjectGroupManager::DeleteAllSelectionGroupData() {
  if (!DeleteStoredRecords(GetSelectionGroupsFilePath(PathLocation::Local))) return false;
  categorizedSelectionGroupData = std::make_shared<SelectionGroups>();
  Log::Debug("deleted all selection group data!");
  OnChanges();
  return true;
}

std::vector<SelectionGroup> SelectionObjectGroupManager::GetSelectionGroups(
    const std::string& pointName) const {
  auto groups = GetAllSelectionGroups();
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

bool SelectionObjectGroupManager::SaveSelectionGroups(OnFailure onFailure) {
  categorizedSelectionGroupData->SortCategories();
  categorizedSelectionGroupData->SortItems();
  return WriteStoredRecords(GetSelectionGroupsFilePath(PathLocation::Local),
                            WriteJson(*categorizedSelectionGroupData), onFailure);
}

void SelectionObjectGroupManager::LoadSelectionGroups() {
  const std::string path = GetSelectionGroupsFilePath(PathLocation::Local);
  Log::Debug("Try to load selection groups from: " + path);
  try {
    categorizedSelectionGroupData = ReadStoredRecords<SelectionGroups>(path);
    Log::Debug("Loaded selection groups categories from file: " +
               std::to_string(categorizedSelectionGroupData->GetCategoryCount()));
  } catch (const Error& error) {
    categorizedSelectionGroupData = std::make_shared<SelectionGroups>();
    Log::Error(std::string("could not read the selection groups: ") + error.what());
  }
}

void ShowAsHeader(const SelectionGroupData& group, const Ref<Label>& title,
                  const Ref<Label>& cautions) {
  if (title) title->SetText(AsTyped(group.title));
  if (!cautions) return;
  cautions->SetText(group.GetCautions());
  cautions->object->SetActive(!cautions->Text().empty());
}

void DisplaySearchableSelectionGroupElement::SetItemData(const SelectionGroup& group) {
  DisplayListElement::SetItemData(group);
  if (!group) return Log::Error("item data is null");
  const bool isHeading = group->isSubCategoryItem();
  if (showIfSubcategory) showIfSubcategory->SetActive(isHeading);
  if (showIfDefault) showIfDefault->SetActive(!isHeading);
  const auto& label = isHeading ? categoryLabel : titleLabel;
  ShowText(label, isHeading ? group->GetDisplaySubcategory() : group->GetDisplayTitle());
  FitTo(label);
}
