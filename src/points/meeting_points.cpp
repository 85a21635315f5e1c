/*
 * Reads two CSV files, one with a meeting text for each point and one with a table of crossings,
 * and answers questions about a point from them. Initialize runs LoadData, which clears everything
 * first and then groups the table rows by the part of the name before the underscore. The lookups
 * trim the name they get, and the table lookups return marked copies, or null when nothing fits.
 */
#include "points/meeting_points.h"

#include <algorithm>

#include "utilities/text/text.h"

Task<> MeetingPointManager::Initialize() {
  LoadData();
  // Has to follow LoadData, which sets the flag to false through DeInitialize. It is set even if a
  // file was missing.
  IsInitialized() = true;
  co_return;
}

void MeetingPointManager::DeInitialize() {
  pointToMeetingMap.clear();
  allMeetingPoints.clear();
  meridianTableDataMap.clear();
  tableHeaders.clear();
  IsInitialized() = false;
}

void MeetingPointManager::LoadData() {
  DeInitialize();
  if (!meetingPointsCsvFile) return Log::Error("Meeting Points CSV file is not assigned!");
  LoadMeetingPointsFromCsv(meetingPointsCsvFile.Value().Get());
  Log::Debug("Loaded " + std::to_string(pointToMeetingMap.size()) + " meeting points");
  if (!meetingPointsTableCsvFile) {
    return Log::Warning("Meeting Points Table CSV file is not assigned!");
  }
  LoadTableDataFromCsv(meetingPointsTableCsvFile.Value().Get());
  Log::Debug("Loaded table data for " + std::to_string(meridianTableDataMap.size()) + " meridians");
}

void MeetingPointManager::LoadMeetingPointsFromCsv(const TextAsset* file) {
  if (!file) return Log::Error("CSV file is null.");
  const auto rows = ReadTable(file->text);
  if (rows.size() < 2) {
    return Log::Warning("CSV file has insufficient data (need at least header + 1 row).");
  }
  for (size_t i = 1; i < rows.size(); ++i) {
    const auto& cells = rows[i];
    if (cells.size() < 2) {
      Log::Debug("Line " + std::to_string(i) + " doesn't have enough columns: " + cells[0]);
    } else if (cells[0].empty()) {
      continue;
    } else if (pointToMeetingMap.emplace(cells[0], cells[1]).second) {
      // emplace keeps the first of two equal names, so the list gets each name once, in file
      // order. With "LU_1,a" and then "LU_1,b" the text stays "a".
      allMeetingPoints.push_back({cells[0], cells[1]});
    } else {
      Log::Warning("Duplicate point name found: " + cells[0]);
    }
  }
}

void MeetingPointManager::LoadTableDataFromCsv(const TextAsset* file) {
  if (!file) return Log::Error("Table CSV file is null.");
  const auto rows = ReadTable(file->text);
  if (rows.size() < 2) return Log::Warning("Table CSV file has insufficient data.");
  // The first header stands over the point names; it is left out here and put back as "Point" in
  // each table.
  tableHeaders = HeadersIn({rows[0].begin() + 1, rows[0].end()});
  for (size_t i = 1; i < rows.size(); ++i) {
    const std::string prefix = ExtractMeridianPrefix(rows[i][0]);
    // A row whose first cell has no underscore gives an empty prefix and is skipped.
    if (rows[i].size() < 2 || prefix.empty()) continue;
    auto found =
        std::ranges::find(meridianTableDataMap, prefix, &std::pair<std::string, Table>::first);
    if (found == meridianTableDataMap.end()) {
      const auto table = std::make_shared<MeetingPointTableData>();
      table->title = prefix + " Meeting Points";
      table->headers = tableHeaders;
      table->headers.insert(table->headers.begin(), "Point");
      // Here found is the end, so meridians keep the order in which the file first names them.
      found = meridianTableDataMap.insert(found, {prefix, table});
    }
    found->second->rows.push_back(rows[i]);
  }
  for (const auto& [prefix, table] : meridianTableDataMap) {
    table->MakeColumns(table->headers.size());
  }
}

std::string MeetingPointManager::ExtractMeridianPrefix(const std::string& pointName) {
  const size_t end = pointName.find('_');
  // "KID_3" gives "KID".
  return end == std::string::npos ? "" : pointName.substr(0, end);
}

int MeetingPointManager::FindMeridianColumnIndex(const std::string& meridianPrefix) {
  static const std::vector<std::string> columns = {"LU",  "LI", "ST", "SP", "HT",  "SI",  "BL",
                                                   "KID", "P",  "SJ", "GB", "LIV", "REN", "DU"};
  const auto found = std::ranges::find(columns, meridianPrefix);
  // One is added because cell 0 holds the point's name: LU gives 1, KID gives 8. The list has to
  // match the file's column order, since the headers aren't consulted.
  if (found != columns.end()) return static_cast<int>(found - columns.begin()) + 1;
  Log::Debug("Unknown meridian prefix: " + meridianPrefix);
  return -1;
}

bool MeetingPointManager::HasMeetingInfo(const std::string& pointName) const {
  return pointToMeetingMap.contains(Trim(pointName));
}

std::string MeetingPointManager::GetMeetingTextForPoint(const std::string& pointName) const {
  const auto found = pointToMeetingMap.find(Trim(pointName));
  return found == pointToMeetingMap.end() ? "" : found->second;
}

// Their first cells become links.
MeetingPointManager::Table MeetingPointManager::CreateTranslatedTableData(
    const std::string& title, const std::vector<std::string>& headers,
    std::vector<std::vector<std::string>> rows) {
  const auto table = std::make_shared<MeetingPointTableData>();
  table->title = title;
  table->headers = headers;
  table->rows = std::move(rows);
  // The rows came by value, so the stars go on this copy; on the stored rows each call would add
  // another.
  for (auto& row : table->rows) row[0].insert(0, "*");
  table->MakeColumns(headers.size());
  return table;
}

MeetingPointManager::Table MeetingPointManager::GetTableDataForPoint(
    const std::string& pointName) const {
  const std::string prefix = ExtractMeridianPrefix(Trim(pointName));
  for (const auto& [meridian, table] : meridianTableDataMap) {
    if (meridian != prefix) continue;
    // The table holds all rows of the meridian, not only the point asked for.
    return CreateTranslatedTableData(meetingPointsOverviewPointsTableTitle.Value(), table->headers,
                                     table->rows);
  }
  Log::Debug("Table data not found for meridian: " + prefix);
  return nullptr;
}

MeetingPointManager::Table MeetingPointManager::GetTableDataForPointsMeetingWithMeridian(
    const std::string& pointName) const {
  const std::string prefix = ExtractMeridianPrefix(Trim(pointName));
  const int column = prefix.empty() ? -1 : FindMeridianColumnIndex(prefix);
  if (column < 0) return nullptr;
  std::vector<std::vector<std::string>> found;
  for (const auto& [meridian, table] : meridianTableDataMap) {
    if (meridian == prefix) continue;
    std::ranges::copy_if(table->rows, std::back_inserter(found), [&](const auto& row) {
      // For "LU_7" the column is 1, so a row of another meridian is kept if its cell 1 is "x" or
      // "X". A row too short for that cell counts as unmarked.
      return std::cmp_less(column, row.size()) && ToLower(row[static_cast<size_t>(column)]) == "x";
    });
  }
  if (found.empty()) {
    Log::Debug("No points found that meet with meridian: " + prefix);
    return nullptr;
  }
  // Something was found, so there is a first table; all tables got the same headers, so its
  // headers fit rows from any.
  return CreateTranslatedTableData(meetingPointsOverviewMeridiansTableTitle.Value(),
                                   meridianTableDataMap.front().second->headers, std::move(found));
}
