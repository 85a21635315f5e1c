/*
 * Fills the pages about the selected point from sections, each a TableSection that joins bullet
 * points with tables. The functions page and the indications page share one load and differ in the
 * manager behind Table() and in their field names. DisplayPointGroupSelectionData has four
 * sections and remembers the point it was loaded for, so that it can tell whether its content
 * still holds. Both loads wait a frame between sections and end there if they were cancelled. When
 * the user's own entries change, the section for them is refilled at once, without a full load.
 */
#include "points/table_pages.h"

#include <algorithm>

#include "body/selection/selection_manager.h"
#include "collections/groups/selection_groups.h"
#include "kit/core/app_state.h"
#include "points/meeting_points.h"
#include "points/point_groups.h"
#include "utilities/text/text.h"

void TableSection::VisitFields(FieldVisitor& visit, const FieldNames& names) {
  visit(names.bulletPoints, bulletPoints_);
  visit(names.tables, tables_);
  visit(names.showIfGot, showIfGot_);
  visit(names.showIfGotNone, showIfGotNone_);
}

// Compares the titles in upper case but shows the first spelling: "Cough", "COUGH" and "Fever"
// give "Cough" and "Fever", in that order. The tables are not reduced with the titles, so there
// may be more of them.
void TableSection::Show(const Names& titles, TableDatas tables) const {
  Names shown, compared;
  for (const auto& title : titles) {
    std::string upper = ToUpper(title);
    if (std::ranges::count(compared, upper)) continue;
    compared.push_back(std::move(upper));
    shown.push_back(title);
  }
  bulletPoints_->object->SetActive(!shown.empty());
  bulletPoints_->Setup(std::move(shown));
  bulletPoints_->Display();
  // Both switches read tables before it is moved into Setup, and each of them is optional.
  if (showIfGot_) showIfGot_->SetActive(!tables.empty());
  if (showIfGotNone_) showIfGotNone_->SetActive(tables.empty());
  if (tables.empty()) return tables_->CleanUp();
  tables_->Setup(std::move(tables));
  tables_->Display();
}

// Each group serves twice, as a title through its bullet point text and as a table itself. Null
// groups are not allowed, since each one is dereferenced.
void TableSection::Show(const std::vector<SelectionGroup>& groups) const {
  Names titles;
  for (const auto& group : groups) titles.push_back(group->GetBulletPointString());
  Show(titles, {groups.begin(), groups.end()});
}

namespace {

// Empty, with an error, if nothing is selected.
std::string SelectedPoint() {
  const auto* part = SelectionManager::Get().GetSingleSelection();
  if (part) return part->completeCleanName;
  Log::Error("no selection gotten!");
  return "";
}

// A page that another load has taken over meanwhile is left alone.
Task<> TakeABreak(CancellationToken token) {
  // The check follows the wait because another load can only take over while this one is
  // suspended. The exception leaves the calling load too, so its later sections are not filled.
  co_await NextFrame{};
  token.ThrowIfCancelled();
}

}  // namespace

PointFunctionsPageDisplayer::PointFunctionsPageDisplayer()
    : PointTablePage({{"functionBulletPointDisplayer", "displayFunctionTables",
                       "showIfGotFunctions", "showIfGotNoFunctions"},
                      {"myFunctionBulletPointDisplayer", "displayCustomFunctionsTables",
                       "showIfGotCustomFunctions", "showIfGotNoCustomFunctions"}}) {}
// Only the names of the lists and tables differ from those of the functions page. The showIfGot
// names are the same in both, so they say "Functions" here too.
PointIndicationsPageDisplayer::PointIndicationsPageDisplayer()
    : PointTablePage({{"indicationBulletPointDisplayer", "displayIndicationsTables",
                       "showIfGotFunctions", "showIfGotNoFunctions"},
                      {"myIndicationBulletPointDisplayer", "displayCustomIndicationsTables",
                       "showIfGotCustomFunctions", "showIfGotNoCustomFunctions"}}) {}

void PointTablePage::VisitFields(FieldVisitor& visit) {
  PageDisplayer::VisitFields(visit);
  predefined_.VisitFields(visit, names_.predefined);
  custom_.VisitFields(visit, names_.custom);
}

void PointTablePage::OnEnable() {
  PageDisplayer::OnEnable();
  // Changes are not heard while the page is disabled. Nothing is lost by that, since this page
  // never reports itself as loaded and so reads the table again.
  ListenWhileEnabled<&PointTablePage::OnCustomChanges>(Table().OnCustomChanges);
}

void PointTablePage::OnCustomChanges() {
  const std::string point = SelectedPoint();
  if (point.empty()) return;
  custom_.Show(Table().GetCustomForPoint(point));
  if (setLayout) setLayout->Set();
}

Task<PageDataRequestStatus> PointTablePage::LoadAndDisplayPageData(CancellationToken localToken) {
  co_await TakeABreak(localToken);
  // Read once and used for both sections, so that they belong to the same point even if the
  // selection changes during the second break.
  const std::string point = SelectedPoint();
  if (point.empty()) co_return PageDataRequestStatus::Error;
  const auto entries = Table().GetPredifinedForPoint(point);
  // The entries appear in two forms: as one line for each category, and as one table for each
  // entry.
  predefined_.Show(PointTable::GetCategorizedBulletPoints(entries),
                   {entries.begin(), entries.end()});
  co_await TakeABreak(localToken);
  custom_.Show(Table().GetCustomForPoint(point));
  co_return PageDataRequestStatus::Success;
}

void DisplayPointGroupSelectionData::VisitFields(FieldVisitor& visit) {
  PageDisplayer::VisitFields(visit);
  visit("layoutSetterQuick", layoutSetterQuick);
  meetingPoints_.VisitFields(visit, {"pointMeetingBulletPoints", "displayMeetingPointDatas",
                                     "showIfGotMeetingPointData", "showIfGotNoMeetingPointData"});
  pointGroups_.VisitFields(visit, {"pointGroupBulletPoints", "displayPointGroupDatas",
                                   "showIfGotPointGroupData", "showIfGotNoPointGroupData"});
  combinations_.VisitFields(visit,
                            {"pointCombinationsBulletPoints", "displayPointCombinationDatas",
                             "showIfGotPointCombinationData", "showIfGotNoPointCombinationData"});
  customGroups_.VisitFields(visit,
                            {"customGroupingsBulletPoints", "displayCustomGroupingsDatas",
                             "showIfGotCustomGroupingsData", "showIfGotNoCustomGroupingsData"});
}

// The page keeps what it has loaded, so it must hear of changes while it is hidden, too.
void DisplayPointGroupSelectionData::OnCreate() {
  using Page = DisplayPointGroupSelectionData;
  PageDisplayer::OnCreate();
  // Get() is used without a check, so the managers must exist before this page is created.
  ListenForLife<&Page::CustomGroupChanges>(SelectionObjectGroupManager::Get().OnChanges);
  ListenForLife<&Page::Forget>(LocalizationManager::Get().OnNewLanguageLoaded);
  ListenForLife<&Page::Forget>(appEvents.onRestoredDataFromCloud);
}

// The content holds only if nothing was marked as changed and the selected point is the one it was
// loaded for. Without a selection this is false, and the load then ends with Error.
bool DisplayPointGroupSelectionData::IsAlreadyGottenSuccesfully() {
  const auto* part = SelectionManager::Get().GetSingleSelection();
  return !customSelectionGroupChanges_ && part &&
         selectionObjectNameGottenFor_ == part->completeCleanName;
}

void DisplayPointGroupSelectionData::CustomGroupChanges() {
  // Comes before the early return, so that a hidden page is loaded again later. A visible page
  // refills its own groups now, but the mark stays, and its next load is still a full one.
  Forget();
  if (!pageActivated || !IsActiveAndEnabled() || selectionObjectNameGottenFor_.empty()) return;
  ShowCustomGroups();
  if (layoutSetterQuick) layoutSetterQuick->Set();
}

// Goes by the point that was loaded and not by the present selection, so that this section matches
// the other three.
void DisplayPointGroupSelectionData::ShowCustomGroups() const {
  const auto& groups = SelectionObjectGroupManager::Get();
  customGroups_.Show(groups.GetSelectionGroups(selectionObjectNameGottenFor_));
}

void DisplayPointGroupSelectionData::ShowMeetingPoints() const {
  const auto& manager = MeetingPointManager::Get();
  const std::string& point = selectionObjectNameGottenFor_;
  TableDatas tables;
  // Either call may give a null table, which is left out, so the section gets two tables at most.
  for (const auto& table : {manager.GetTableDataForPoint(point),
                            manager.GetTableDataForPointsMeetingWithMeridian(point)}) {
    if (table) tables.push_back(table);
  }
  TableSection::Names text;
  if (manager.HasMeetingInfo(point)) text = {manager.GetMeetingTextForPoint(point)};
  meetingPoints_.Show(text, std::move(tables));
}

Task<PageDataRequestStatus> DisplayPointGroupSelectionData::LoadAndDisplayPageData(
    CancellationToken localToken) {
  co_await TakeABreak(localToken);
  const std::string point = SelectedPoint();
  if (point.empty()) co_return PageDataRequestStatus::Error;
  // Set before the sections are filled, as two of them read the point from here. If a break throws
  // halfway, the mark below stays set and the partial content doesn't count as loaded.
  selectionObjectNameGottenFor_ = point;
  customSelectionGroupChanges_ = true;  // until all of it is there
  ShowMeetingPoints();
  co_await TakeABreak(localToken);

  const auto groups = PointGroupManager::Get().GetPointGroupsForPoint(point);
  TableSection::Names titles;
  // These use the plain title, unlike the sections that are filled from selection groups, whose
  // lines come from GetBulletPointString.
  for (const auto& group : groups) titles.push_back(group->title);
  pointGroups_.Show(titles, {groups.begin(), groups.end()});
  co_await TakeABreak(localToken);

  combinations_.Show(PointCombinationManager::Get().GetPointCombinationsForPoint(point));
  co_await TakeABreak(localToken);

  ShowCustomGroups();
  // There is no break between reading the own groups and this line, so a change of them can't slip
  // in unseen.
  customSelectionGroupChanges_ = false;
  co_return PageDataRequestStatus::Success;
}
