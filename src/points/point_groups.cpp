/*
 * Reads shipped tables of point groups, combinations and meridian groups, and answers lookups from
 * memory. Each Initialize runs LoadData, which empties the manager's containers and fills them
 * again, and then sets the initialized flag. Groups and combinations are held both in table order
 * and in a map by point, and the two share the same objects, so a change made through one shows in
 * the other. Meridian groups are kept as plain names, from which list entries are built on each
 * request.
 */
#include "points/point_groups.h"

#include <algorithm>

#include "collections/groups/selection_groups.h"
#include "utilities/text/text.h"

namespace {

// Trims the name asked for, not the stored keys, so " ST_36 " finds "ST_36". An empty key can
// exist, from a lone star or an empty name in a combination, and is answered with nothing.
template <class Group>
std::vector<Group> Find(const std::map<std::string, std::vector<Group>>& groups,
                        const std::string& pointName) {
  const auto found = groups.find(Trim(pointName));
  return found == groups.end() || found->first.empty() ? std::vector<Group>() : found->second;
}

}  // namespace

Task<> PointGroupManager::Initialize() {
  LoadData();
  IsInitialized() = true;
  co_return;
}

void PointGroupManager::LoadData() {
  Log::Debug("load point group data");
  pointGroups.clear();
  pointToGroupMap.clear();
  for (const auto& raw : pointGroupRawData) {
    const auto group = LoadPointGroupDataFromTextAsset(raw.pointGroupCsvFile.Get());
    // Null comes back before any point is indexed, so a skipped file leaves no trace in
    // pointToGroupMap.
    if (!group) continue;
    if (raw.pointGroupDescription) group->description = raw.pointGroupDescription->text;
    pointGroups.push_back(group);
  }
}

std::shared_ptr<PointGroupData> PointGroupManager::LoadPointGroupDataFromTextAsset(
    const TextAsset* file) {
  if (!file) {
    Log::Error("CSV file is null.");
    return nullptr;
  }
  const auto group = std::make_shared<PointGroupData>();
  // IsAvoidedInPregnancy recognizes its group by this title, so it has to stay the asset's name.
  group->title = file->name;
  group->rows = ReadTable(file->text);
  auto& rows = group->rows;
  if (rows.empty()) {
    Log::Warning("CSV file is empty.");
    return nullptr;
  }
  const auto hasStar = [](const std::string& cell) { return cell.find('*') != std::string::npos; };
  // The first row counts as headers only if none of its cells has a star. A first row with
  // "*ST_36" in it is data and stays, and the group then has no headers.
  if (std::ranges::none_of(rows[0], hasStar)) {
    group->headers = HeadersIn(std::move(rows[0]));
    rows.erase(rows.begin());
  }
  size_t columns = group->headers.size();
  for (const auto& row : rows) {
    // Headers fix the number of columns; without them the widest row does, so rows of 2 and 4
    // cells give 4.
    if (group->headers.empty()) columns = std::max(columns, row.size());
    for (const auto& cell : row) {
      // A leading star marks a point: "*ST_36" is indexed as "ST_36", while the cell in rows keeps
      // its star. A star further inside the cell marks nothing here.
      if (!cell.starts_with('*')) continue;
      group->selections.push_back(cell.substr(1));
      pointToGroupMap[group->selections.back()].push_back(group);
    }
  }
  group->MakeColumns(columns);
  return group;
}

PointGroupManager::Groups PointGroupManager::GetPointGroupsForPoint(
    const std::string& pointName) const {
  Log::Debug("GetPointGroupsForPoint: " + pointName);
  return Find(pointToGroupMap, pointName);
}

bool PointGroupManager::IsAvoidedInPregnancy(const std::string& pointName) const {
  // Without an assigned file the answer is false for every point.
  return avoidedInPregnancy && std::ranges::count(Find(pointToGroupMap, pointName),
                                                  avoidedInPregnancy->name, &PointGroupData::title);
}

std::shared_ptr<SelectionObjectList> PointGroupManager::GetCategorizedListData() const {
  auto list = std::make_shared<SelectionObjectList>();
  for (const auto& group : pointGroups) {
    if (group->title.empty() || group->selections.empty()) continue;
    SelectionObjectReferences points;
    for (const auto& name : group->selections) {
      if (!name.empty()) points.push_back(std::make_shared<SelectionObjectReference>(name));
    }
    list->AddCategory(group->title, std::move(points), true);
  }
  return list;
}

Task<> PointCombinationManager::Initialize() {
  LoadData();
  IsInitialized() = true;
  co_return;
}

void PointCombinationManager::LoadData() {
  // A new object rather than a cleared one, so whoever still holds the former list keeps it
  // unchanged.
  categorizedSelectionGroupData = std::make_shared<SelectionGroups>();
  pointToCombinationMap.clear();
  if (!pointCombinationCSVFile) return Log::Error("there is no table of combinations");
  const auto rows = ReadTable(pointCombinationCSVFile->text);
  for (size_t i = 1; i < rows.size(); ++i) {
    const auto& cells = rows[i];
    // The first five columns are required and the sixth, with other titles, is optional. Shorter
    // rows are dropped without a message.
    if (cells.size() < 5) continue;
    const auto group = std::make_shared<SelectionGroupData>(
        cells[1], cells[2], "", ListIn(cells[3], "|", EmptyNames::Kept), cells[4]);
    group->TakeCautionFromTitle();
    if (cells.size() > 5) group->otherTitles = ListIn(cells[5], ",");
    categorizedSelectionGroupData->AddItemToCategory(cells[0], group, false);
    for (const auto& point : group->selection) pointToCombinationMap[point].push_back(group);
  }
  Log::Debug("Loaded " + std::to_string(GetAllPointCombinationData().size()) + " items across " +
             std::to_string(categorizedSelectionGroupData->GetCategoryCount()) +
             " categories from CSV.");
}

std::vector<SelectionGroup> PointCombinationManager::GetPointCombinationsForPoint(
    const std::string& pointName) const {
  return Find(pointToCombinationMap, pointName);
}

std::shared_ptr<SelectionGroups>
PointCombinationManager::GetPointCombitionsAndCustomPointCombinations() const {
  auto all = std::make_shared<SelectionGroups>();
  const auto* own = SelectionObjectGroupManager::Instance();
  all->AddCategory(myPointCombinationsCategoryText.Value(),
                   own ? own->GetAllSelectionGroups() : std::vector<SelectionGroup>(), true);
  for (const auto& category : categorizedSelectionGroupData->items) {
    all->AddCategory(category.category, category.item, true);
  }
  return all;
}

Task<> PointMeridianGroupManager::Initialize() {
  LoadData();
  IsInitialized() = true;
  co_return;
}

void PointMeridianGroupManager::DeInitialize() {
  data.clear();
  IsInitialized() = false;
  Log::Info("Deinitialized PointMeridianGroupManager.");
}

void PointMeridianGroupManager::LoadData() {
  // Cleared before the file is checked, so a failed load leaves no groups instead of the former
  // ones.
  data.clear();
  const auto file = csvFile ? csvFile.Value() : Ref<TextAsset>();
  if (!file || file->text.empty()) return Log::Error("CSV file is not assigned.");
  const auto rows = ReadTable(file->text);
  for (size_t i = 1; i < rows.size(); ++i) {
    const auto& cells = rows[i];
    const auto isNamed = [&](const auto& group) { return group.first == cells[0]; };
    // The size test has to come first, because isNamed reads cells[0]. If a name occurs twice, the
    // first row wins.
    if (cells.size() != 2 || std::ranges::any_of(data, isNamed)) continue;
    data.emplace_back(cells[0], ListIn(cells[1], "|"));
  }
  Log::Info("Loaded meridian groups: " + std::to_string(data.size()));
}

std::shared_ptr<CategorizedList<PointMeridianGroupManager::Entry>>
PointMeridianGroupManager::GetCategorizedDataForTreeview() const {
  auto groups = std::make_shared<CategorizedList<Entry>>();
  for (const auto& [name, points] : data) {
    // Such groups stay in data but are left out of the tree, and so also out of the flat list made
    // from it.
    if (name.empty() || points.empty()) continue;
    std::vector<Entry> entries;
    for (const auto& point : points) {
      entries.push_back(std::make_shared<SearchableSelectionObjectString>(point));
    }
    groups->AddCategory(name, std::move(entries), true);
  }
  return groups;
}

std::vector<PointMeridianGroupManager::Entry> PointMeridianGroupManager::GetCategorizedDataForList()
    const {
  return GetCategorizedDataForTreeview()->GetAllItems();
}
