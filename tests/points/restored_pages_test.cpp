/*
 * Checks that three pages take over what a backup has put into their files. Each page is opened
 * first, so that it already shows its former state. Then its file is replaced while the side menu
 * is open, the app is told of the restored data, and the page's labels are read once the menu has
 * closed.
 */
#include <gmock/gmock.h>

#include "collections/groups/selection_groups.h"
#include "engine/system/files.h"
#include "engine/ui/label.h"
#include "engine/ui/toggle.h"
#include "kit/core/app_state.h"
#include "points/point_table.h"
#include "tests/support/running_app.h"

using testing::HasSubstr;

namespace {

struct RestoredPages : RunningApp {};

// The backup comes while the menu is open, and the page waits behind it or beside it.
TEST_F(RestoredPages, ShowWhatTheBackupBrought) {
  Resize(1180, 760);
  Select("ST_36");
  Tap("Interface/SelectionBar/Title/Details");
  const std::pair<std::string, std::string> pages[] = {
      {"Functions", PointFunctionsManager::Get().customPointFunctionsFilePath()},
      {"Indications", PointIndicationsManager::Get().customPointIndicationsFilePath()},
      {"Groups", SelectionObjectGroupManager::GetSelectionGroupsFilePath(PathLocation::Local)}};
  for (const auto& [page, path] : pages) {
    Find("Interface/Panel/PointTabs/Content/" + page).Get<Toggle>()->SetOn(true);
    Settle();
    Tap("Interface/TopBar/Menu/Button");
    // The same text suits all three files. ST_36 has to be among its points, because that point
    // stays selected.
    Files::Write(path, R"({"items": [{"category": "-", "item": [
      {"title": "From the backup", "selection": ["ST_36", "SP_6"], "id": "1"}]}]})");
    // The event comes after the write, as it makes the app read the files anew.
    appEvents.onRestoredDataFromCloud();
    Tap("Interface/SideMenu/Exit");
    std::string texts;  // also those that one has to scroll to
    for (const auto* label : Find("Interface/Panel/PointPages/" + page).GetAllBelow<Label>(false)) {
      texts += label->Text();
    }
    EXPECT_THAT(texts, HasSubstr("From the backup")) << page;
  }
}

}  // namespace
