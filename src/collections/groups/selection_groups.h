#pragma once
#include <memory>
#include <string>
#include <vector>

#include "collections/groups/selection_group.h"
#include "collections/store/stored_records.h"
#include "interface/lists/list_displayers.h"
#include "kit/values/path_manager.h"

// Keeps the groups of points that the user has made. Every change is written at once, or as soon as
// it can be.
class SelectionObjectGroupManager : public SingletonAsset<SelectionObjectGroupManager> {
 public:
  std::shared_ptr<SelectionGroups> categorizedSelectionGroupData =
      std::make_shared<SelectionGroups>();
  Event<> OnChanges;

  Task<> Initialize() override;
  void DeInitialize() override;

  // Each is false if the change isn't stored yet, and the user has then heard of it. Without a
  // category a group goes to "uncategorized".
  bool AddSelectionGroup(const SelectionGroup& group, const std::string& category);
  bool RemoveSelectionGroup(const SelectionGroup& group);
  bool DeleteAllSelectionGroupData();
  // Replaces the one with this id; false, too, if there is none.
  bool EditSelectionGroup(const std::string& groupID, const SelectionGroup& group,
                          const std::string& category);

  std::vector<SelectionGroup> GetSelectionGroups(const std::string& pointName) const;  // with it
  std::vector<SelectionGroup> GetAllSelectionGroups() const;
  const std::shared_ptr<SelectionGroups>& GetCategorizedSelectionGroupData() const {
    return categorizedSelectionGroupData;
  }

  bool SaveSelectionGroups();
  void LoadSelectionGroups();
  static std::string GetSelectionGroupsFilePath(PathLocation location);

 private:
  void OnLoadedFromCloud() { LoadSelectionGroups(); }
  void File(const SelectionGroup& group, const std::string& category);
  bool Change(const std::function<void()>& change);
  UserFile StoredGroups();
};

// With the cautions in a line of their own, where a title may be cut.
void ShowAsHeader(const SelectionGroupData& group, const Ref<Label>& title,
                  const Ref<Label>& cautions);

// A group in a list, or the heading of a subcategory.
class DisplaySearchableSelectionGroupElement : public DisplayListElement<SelectionGroup> {
 public:
  FIELDS(DisplayListElement, categoryLabel, titleLabel, showIfSubcategory, showIfDefault)
  Ref<Label> categoryLabel, titleLabel;
  Ref<SceneObject> showIfSubcategory, showIfDefault;
  void SetItemData(const SelectionGroup& group) override;
};
