#pragma once
#include <map>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "localization/media_localizers.h"
#include "points/shipped_tables.h"

// Where meridians meet: a text for each such point, and a grid of points and meridians.
class MeetingPointManager : public SingletonAsset<MeetingPointManager> {
 public:
  FIELDS(SingletonAsset<>, meetingPointsCsvFile, meetingPointsTableCsvFile,
         meetingPointsOverviewPointsTableTitle, meetingPointsOverviewMeridiansTableTitle)
  LocalizeableTextAssetValue meetingPointsCsvFile, meetingPointsTableCsvFile;
  LocalizeableStringValue meetingPointsOverviewPointsTableTitle;
  LocalizeableStringValue meetingPointsOverviewMeridiansTableTitle;

  struct MeetingPointData {
    std::string pointName, meetingText;
  };
  using MeetingPointTableData = RowTable;
  using Table = std::shared_ptr<MeetingPointTableData>;

  std::map<std::string, std::string> pointToMeetingMap;
  std::vector<MeetingPointData> allMeetingPoints;
  std::vector<std::pair<std::string, Table>> meridianTableDataMap;  // as the grid has them
  std::vector<std::string> tableHeaders;

  Task<> Initialize() override;
  void DeInitialize() override;
  void LoadData();

  // Blanks around a point's name don't count.
  bool HasMeetingInfo(const std::string& pointName) const;
  std::string GetMeetingTextForPoint(const std::string& pointName) const;
  // The meeting points of its own meridian, and those of others where its meridian comes by.
  Table GetTableDataForPoint(const std::string& pointName) const;
  Table GetTableDataForPointsMeetingWithMeridian(const std::string& pointName) const;

  static std::string ExtractMeridianPrefix(const std::string& pointName);  // "ST" of "ST_36"
  static int FindMeridianColumnIndex(const std::string& meridianPrefix);   // in the grid, or -1

 private:
  void LoadMeetingPointsFromCsv(const TextAsset* file);
  void LoadTableDataFromCsv(const TextAsset* file);
  static Table CreateTranslatedTableData(const std::string& title,
                                         const std::vector<std::string>& headers,
                                         std::vector<std::vector<std::string>> rows);
};
