/*
 * Holds titled entries with their points in two sets: predefined ones from a table, and the user's
 * own ones from a local file. Load fills both and has the own set read again whenever data is
 * restored from the cloud. AddCustom, EditCustom and RemoveCustom all pass through ChangeCustom,
 * which applies the change in memory, writes the whole set and then gives notice. Titles are
 * matched without regard to case, point names exactly. Functions and indications share this code
 * and hand in their own words, field names and paths.
 */
#include "points/point_table.h"

#include <algorithm>
#include <map>

#include "kit/core/app_state.h"
#include "points/shipped_tables.h"
#include "utilities/text/text.h"

namespace {

const PointTableWords functionWords = {"function",
                                       "functions",
                                       "yourFunctions",
                                       "myPointFunctionsCategoryText",
                                       "predifinedFunctionsFile",
                                       "rawFunctionData",
                                       "convertedFunctionsDataFilePath",
                                       "Assets/_Data/_Acupuncture/_functions/functions_output.csv",
                                       &PathManager::userCustomPointFunctions_relative,
                                       &PathManager::customPointFunctions_filename};
const PointTableWords indicationWords = {
    "indication",
    "indications",
    "yourIndications",
    "myPointIndicationsCategoryText",
    "predifinedIndicationsFile",
    "rawIndicationData",
    "convertedIndicationDataFilePath",
    "Assets/_Data/_Acupuncture/_indications/indications_output.csv",
    &PathManager::userCustomPointIndications_relative,
    &PathManager::customPointIndications_filename};

bool IsSameTitle(const std::string& a, const std::string& b) { return ToUpper(a) == ToUpper(b); }

// The result shares its entries with the given list, so changing one changes the table's own
// entry.
PointTable::Groups GroupsWith(const PointTable::Groups& all, const std::string& pointName) {
  PointTable::Groups found;
  std::ranges::copy_if(all, std::back_inserter(found), [&](const SelectionGroup& group) {
    return std::ranges::count(group->selection, pointName) > 0;
  });
  return found;
}
// The first match in list order wins, and null means that no entry has the title.
SelectionGroup GroupTitled(const PointTable::Groups& all, const std::string& title) {
  const auto found = std::ranges::find_if(
      all, [&](const SelectionGroup& group) { return IsSameTitle(group->title, title); });
  return found == all.end() ? nullptr : *found;
}

SelectionGroup Entry(const std::string& category, const std::string& title,
                     PointTable::Names points) {
  auto entry = std::make_shared<SelectionGroupData>(category, "", title, "", std::move(points), "");
  entry->isCombination = false;
  return entry;
}

}  // namespace

PointFunctionsManager::PointFunctionsManager() : PointTableManager(functionWords) {}
PointIndicationsManager::PointIndicationsManager() : PointTableManager(indicationWords) {}

void PointTable::VisitTableFields(FieldVisitor& visit) {
  visit(words_.ownCategoryField, myCategoryText);
  visit(words_.fileField, predifinedFile);
  visit(words_.rawField, rawData);
  visit(words_.convertedField, convertedDataFilePath);
}

void PointTable::Load(const Object& manager) {
  LoadPredefined();
  LoadCustom();
  // Drops the connection of an earlier Load, so that loading twice doesn't leave two listeners.
  if (restored_) restored_();
  restored_ = appEvents.onRestoredDataFromCloud.Connect(&manager, [this] { LoadCustom(); });
}

void PointTable::LoadPredefined(const std::string& csvPath) {
  predefined = std::make_shared<SelectionGroups>();
  allPredifined.clear();
  // A file at csvPath takes precedence over the assigned asset. With neither, both predefined
  // containers are left empty.
  if (!Files::Exists(csvPath) && !predifinedFile) {
    return Log::Error(std::string("there is no table of ") + words_.entries);
  }
  const auto lines =
      Split(Files::Exists(csvPath) ? Files::ReadText(csvPath) : predifinedFile->text, {"\n"});
  for (size_t line = 1; line < lines.size(); ++line) AddRow(line, lines[line]);
  allPredifined = predefined->GetAllItems();
  Log::Debug("✓ Loaded " + std::to_string(allPredifined.size()) + " " + words_.entry +
             " entries from " + csvPath);
}

void PointTable::AddRow(size_t line, const std::string& text) {
  const auto rows = ReadTable(text);
  if (rows.empty()) return;
  const Names& cells = rows.front();
  if (cells.size() < 3) {
    return Log::Warning("Line " + std::to_string(line) + " doesn't have 3 columns: " + Trim(text));
  }
  const Names points = ListIn(cells[2], ",");
  // A row without a title or points is dropped silently, unlike one with too few columns.
  if (cells[1].empty() || points.empty()) return;
  const auto entry = Entry(cells[0], cells[1], points);
  entry->TakeCautionFromTitle();
  if (cells.size() > 3) entry->otherTitles = ListIn(cells[3], ",");
  // Only the heading falls back to "-"; the entry itself was built with the empty category.
  predefined->AddItemToCategory(cells[0].empty() ? "-" : cells[0], entry, true);
}

PointTable::Groups PointTable::GetPredifinedForPoint(const std::string& pointName) const {
  return GroupsWith(allPredifined, pointName);
}

PointTable::Names PointTable::GetPointsForPredefined(const std::string& title) const {
  const auto group = GroupTitled(allPredifined, title);
  return group ? group->selection : Names();
}

// Gives one line per category, in the order in which categories first appear. Entries A/x, B/y and
// A/z with caution "c" give "x, z (c)" and "y". A category whose titles are all empty gives no
// line.
PointTable::Names PointTable::GetCategorizedBulletPoints(const Groups& entries) {
  std::vector<std::pair<std::string, Names>> categories;
  for (const auto& entry : entries) {
    if (!entry) continue;
    auto category =
        std::ranges::find(categories, entry->category, &std::pair<std::string, Names>::first);
    if (category == categories.end()) {
      // The insertion may move the vector's storage, so the iterator has to be taken from its
      // result.
      category = categories.insert(category, {entry->category, {}});
    }
    if (entry->title.empty()) continue;
    category->second.push_back(entry->title +
                               (entry->caution.empty() ? "" : " (" + entry->caution + ")"));
  }
  Names lines;
  for (const auto& [category, titles] : categories) {
    if (!titles.empty()) lines.push_back(Join(titles, ", "));
  }
  return lines;
}

std::shared_ptr<SelectionGroups> PointTable::GetCustomAndPredifined() const {
  auto all = std::make_shared<SelectionGroups>();
  all->AddCategory(myCategoryText.Value(), custom->GetAllItems(), true);
  for (const auto& category : predefined->items) {
    all->AddCategory(category.category, category.item, true);
  }
  return all;
}

SelectionGroup PointTable::GetCustom(const std::string& title) const {
  return GroupTitled(custom->GetAllItems(), title);
}

PointTable::Groups PointTable::GetCustomForPoint(const std::string& pointName) const {
  return GroupsWith(custom->GetAllItems(), pointName);
}

PointTable::Names PointTable::GetAllCustom() const {
  Names titles;
  for (const auto& group : custom->GetAllItems()) {
    // Compares exactly, so spellings that differ in case are both offered.
    if (!std::ranges::count(titles, group->title)) titles.push_back(group->title);
  }
  return titles;
}

bool PointTable::ChangeCustom(const std::function<void()>& change) {
  if (WaitsToBeRead(CustomFilePath())) {
    // Saving replaces the whole file, so a file not yet read must be loaded first or its entries
    // would be lost. What was in memory is then merged in: "Cough" with LU_7 joins a stored
    // "cough" with LU_9, giving "cough" with LU_9 and LU_7 under the id from memory. The change
    // that follows may look for that id too.
    const auto former = custom;
    LoadCustom();
    for (const auto& entry : former->GetAllItems()) {
      for (const auto& point : entry->selection) GivePoint(point, entry->title, entry->category);
      // Lists on the screen know it by its former id.
      if (const auto joined = GetCustom(entry->title)) joined->id = entry->id;
    }
  }
  change();
  // Notice is given even if the write fails, since the set in memory has changed anyway; the
  // result tells whether it was stored.
  const bool isStored = SaveCustom();
  OnCustomChanges();
  return isStored;
}

void PointTable::GivePoint(const std::string& pointName, const std::string& title,
                           const std::string& category) {
  // The category matters only for a new title. A known entry keeps its category and spelling and
  // gains the point.
  if (const auto known = GetCustom(title); !known) {
    custom->AddItemToCategory(category, Entry(category, title, {pointName}), true);
  } else if (!std::ranges::count(known->selection, pointName)) {
    known->selection.push_back(pointName);
    // The cached columns are built from the entry, so they are renewed after each change of its
    // points.
    known->CreateCachedColumnData();
  }
}

bool PointTable::AddCustom(const std::string& pointName, const std::string& title,
                           const std::string& category) {
  return ChangeCustom([&] { GivePoint(pointName, title, category); });
}

bool PointTable::EditCustom(const std::string& id, const std::string& pointName,
                            const std::string& title, const std::string& category) {
  // In one write: no moment may come at which the file has neither the old text nor the new one.
  return ChangeCustom([&] {
    const auto former = GetCustomByID(id);  // lives on: the texts may be its own
    // Takes the point from the old entry before giving it to the new title, so other points keep
    // theirs. Renaming "Cough" of LU_7 and LU_9 to "Dry cough" for LU_7 leaves "Cough" with LU_9
    // and creates "Dry cough" with LU_7. With an unknown id the title is simply added.
    if (former) TakePointFrom(*former, pointName);
    GivePoint(pointName, title, category);
  });
}

bool PointTable::RemoveCustom(const std::string& id, const std::string& pointName) {
  if (!GetCustomByID(id)) return false;
  // Looked up again inside, because ChangeCustom may have replaced the set by reading the file.
  return ChangeCustom([&] { TakePointFrom(*GetCustomByID(id), pointName); });
}

void PointTable::TakePointFrom(SelectionGroupData& group, const std::string& pointName) {
  Names& points = group.selection;
  if (const auto found = std::ranges::find(points, pointName); found != points.end()) {
    points.erase(found);
    group.CreateCachedColumnData();
  }
  // An entry lives only as long as it has points: taking LU_7 from one that has no other deletes
  // it.
  if (points.empty()) custom->RemoveItemWithID(group.id, true);
}

std::string PointTable::CustomFilePath() const {
  const PathManager& paths = PathManager::Get();
  // The words hold pointers to members of PathManager, so the folder and file name are read from
  // it at each call.
  return paths.GetFullPath(&(paths.*words_.folder), PathLocation::Local, paths.*words_.fileName);
}

void PointTable::LoadCustom() {
  try {
    custom = ReadStoredRecords<SelectionGroups>(CustomFile());
    // Set here whatever the file says, to match what Entry does for new ones.
    for (const auto& entry : custom->GetAllItems()) entry->isCombination = false;
  } catch (const std::exception& error) {
    // An empty set, not null, since the other methods use custom without checking it.
    custom = std::make_shared<SelectionGroups>();
    Log::Error(std::string("Error loading custom ") + words_.entries + ": " + error.what());
  }
}

bool PointTable::SaveCustom() {
  return WriteStoredRecords(CustomFile(), WriteJson(*custom, JsonStyle::Indented));
}

// Turns a table of points with their titles into one of titles with their points. Rows LU_7 with
// "Cough,Fever" and LU_9 with "cough" become cough with "LU_7, LU_9" and fever with "LU_7". The
// map sorts the output by title.
void PointTable::ConvertData() const {
  if (!rawData) return Log::Error("Raw " + std::string(words_.entry) + " data is not assigned!");
  if (convertedDataFilePath.empty()) return Log::Error("Output file path is not set!");
  std::map<std::string, Names> pointsOf;
  auto rows = ReadTable(rawData->text);
  for (size_t i = 1; i < rows.size(); ++i) {
    if (rows[i].size() < 2) continue;
    for (const auto& title : ListIn(ToLower(rows[i][1]), ","))
      pointsOf[title].push_back(rows[i][0]);
  }
  // Categories are taken over from the former output, so this has to happen before the file is
  // overwritten. Titles that the raw data no longer has disappear.
  std::map<std::string, std::string> categoryOf;
  if (Files::Exists(convertedDataFilePath)) {
    for (const auto& row : ReadTable(Files::ReadText(convertedDataFilePath))) {
      if (row.size() > 1) categoryOf[ToLower(row[1])] = row[0];
    }
  }
  std::string table = std::string("category;") + words_.entry + ";points\n";
  for (const auto& [title, points] : pointsOf) {
    // A title without a known category gets an empty cell, which AddRow later files under "-". The
    // column order is the one AddRow reads.
    table += categoryOf[title] + ";" + title + ";" + Join(points, ", ") + "\n";
  }
  Files::Write(convertedDataFilePath, table);
}
