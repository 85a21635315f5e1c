#pragma once
#include <memory>
#include <string>
#include <vector>

#include "collections/groups/selection_group.h"
#include "interface/lists/list_displayers.h"
#include "kit/values/path_manager.h"

// Keeps the groups of points that the user has made. Every change is written at once.
class SelectionObjectGroupManager : public SingletonAsset<SelectionObjectGroupManager> {
 public:
  std::shared_ptr<SelectionGroups> categorizedSelectionGroupData =
      std::make_shared<SelectionGroups>();
  Event<> OnChanges;

  Task<> Initialize() override;
  void DeInitialize() override;

  // Without a category it goes to "uncategorized".
  void AddSelectionGroup(const SelectionGroup& group, const std::string& category);
  // Replaces the one with this id. False if there is none.
  bool EditSelectionGroup(const std::string& groupID, const SelectionGroup& group,
                          const std::string& category);
  void RemoveSelectionGroup(const SelectionGroup& group);
  void DeleteAllSelectionGroupData();

  std::vector<SelectionGroup> GetSelectionGroups(const std::string& pointName) const;  // with it
  std::vector<SelectionGroup> GetAllSelectionGroups() const;
  const std::shared_ptr<SelectionGroups>& GetCategorizedSelectionGroupData() const {
    return categorizedSelectionGroupData;
  }

  void SaveSelectionGroups();
  void LoadSelectionGroups();
  static std::string GetSelectionGroupsFilePath(PathLocation location);

 private:
  void OnLoadedFromCloud() { LoadSelectionGroups(); }
  void File(const SelectionGroup& group, const std::string& category);
  void Changed();
};

// A group in a list, or the heading of a subcategory.
class DisplaySearchableSelectionGroupElement : public DisplayListElement<SelectionGroup> {
 public:
  FIELDS(DisplayListElement, categoryLabel, titleLabel, showIfSubcategory, showIfDefault)
  Ref<Label> categoryLabel, titleLabel;
  Ref<SceneObject> showIfSubcategory, showIfDefault;
  void SetItemData(const SelectionGroup& group) override;
};
