#pragma once
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "body/widgets/point_rows.h"
#include "collections/groups/selection_group.h"
#include "localization/media_localizers.h"
#include "points/shipped_tables.h"

// A shipped group of points that belong together, with what is said about each.
struct PointGroupData : RowTable {
  std::vector<std::string> selections;  // the points' complete clean names
};

class PointGroupManager : public SingletonAsset<PointGroupManager> {
 public:
  struct PointGroupRawData {
    Ref<TextAsset> pointGroupCsvFile, pointGroupDescription;
    RECORD_FIELDS(pointGroupCsvFile, pointGroupDescription)
  };
  using Groups = std::vector<std::shared_ptr<PointGroupData>>;

  FIELDS(SingletonAsset<>, pointGroupRawData, avoidedInPregnancy)
  std::vector<PointGroupRawData> pointGroupRawData;
  Ref<TextAsset> avoidedInPregnancy;  // one of these files

  Groups pointGroups;
  std::map<std::string, Groups> pointToGroupMap;

  Task<> Initialize() override;
  void DeInitialize() override { IsInitialized() = false; }
  void LoadData();

  Groups GetPointGroupsForPoint(const std::string& pointName) const;
  bool IsAvoidedInPregnancy(const std::string& pointName) const;
  const Groups& GetAllPointGroups() const { return pointGroups; }
  std::shared_ptr<SelectionObjectList> GetCategorizedListData() const;  // by the groups' titles

 private:
  std::shared_ptr<PointGroupData> LoadPointGroupDataFromTextAsset(const TextAsset* file);
};

// Points that are used together, by complaint.
class PointCombinationManager : public SingletonAsset<PointCombinationManager> {
 public:
  FIELDS(SingletonAsset<>, pointCombinationCSVFile, myPointCombinationsCategoryText)
  Ref<TextAsset> pointCombinationCSVFile;
  LocalizeableStringValue myPointCombinationsCategoryText;  // the heading of the user's own groups

  std::shared_ptr<SelectionGroups> categorizedSelectionGroupData =
      std::make_shared<SelectionGroups>();
  std::map<std::string, std::vector<SelectionGroup>> pointToCombinationMap;

  Task<> Initialize() override;
  void DeInitialize() override { IsInitialized() = false; }
  void LoadData();

  std::vector<SelectionGroup> GetPointCombinationsForPoint(const std::string& pointName) const;
  std::shared_ptr<SelectionGroups> GetPointCombitionsAndCustomPointCombinations() const;
  const std::shared_ptr<SelectionGroups>& GetCategorizedSelectionGroupData() const {
    return categorizedSelectionGroupData;
  }
  std::vector<SelectionGroup> GetAllPointCombinationData() const {
    return categorizedSelectionGroupData->GetAllItems();
  }
};

// The points of each meridian under the name that the language gives it.
class PointMeridianGroupManager : public SingletonAsset<PointMeridianGroupManager> {
 public:
  FIELDS(SingletonAsset<>, csvFile)
  LocalizeableTextAssetValue csvFile;

  std::vector<std::pair<std::string, std::vector<std::string>>> data;  // in the table's order

  using Entry = std::shared_ptr<SearchableSelectionObjectString>;
  Task<> Initialize() override;
  void DeInitialize() override;
  void LoadData();

  std::vector<Entry> GetCategorizedDataForList() const;
  std::shared_ptr<CategorizedList<Entry>> GetCategorizedDataForTreeview() const;
};
