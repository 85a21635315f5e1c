/*
 * Tests the entries that users add to points themselves, and their groups, in the running app.
 * Most tests put entries straight into the table, then act on the page through its events and
 * popups, and finally look at the table or the texts shown. The fixture selects ST 36 and opens
 * its details first, so that is the point an action concerns until a test selects another. Some
 * tests also change the saved file behind the table's back, to see how the two are brought
 * together.
 */
#include "points/own_entries.h"

#include <filesystem>
#include <gmock/gmock.h>

#include "collections/groups/selection_groups.h"
#include "engine/system/files.h"
#include "engine/ui/toggle.h"
#include "interface/lists/text_forms.h"
#include "localization/localization_manager.h"
#include "tests/support/running_app.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct OwnEntries : RunningApp {
  void SetUp() override {
    Start();
    Select("ST_36");
    Tap("Interface/SelectionBar/Title/Details");
  }
  static PointTable& Functions() { return PointFunctionsManager::Get(); }
  static SceneObject& Open(const std::string& page) {
    Find("Interface/Panel/PointTabs/Content/" + page).Get<Toggle>()->SetOn(true);
    Settle();
    return Find("Interface/Panel/PointPages/" + page + "/Page/Content");
  }
  static std::string AllOf(const SceneObject& object) {
    std::string text;
    for (const auto* label : object.GetAllBelow<Label>(false)) text += label->Text() + "\n";
    return text;
  }
  // The popup is one shared instance, so the frames have to settle first for the field to belong
  // to the action just begun. Return then confirms the title.
  static void Enter(const std::string& title) {
    Settle();
    StringInputWithPredefinedValuesPopup::Instance()->inputField->SetText(title);
    Press(Key::Return);
  }
};

}  // namespace

TEST_F(OwnEntries, APointHasATitleOnce) {
  Functions().AddCustom("ST_36", "Warms", "-");
  Functions().AddCustom("ST_36", "Calms", "-");
  Open("Functions");
  Find<AddPointFunction>().OpenPopup();
  // Titles are compared without regard to case, both for a new entry and for a renamed one, so
  // neither WARMS nor calms gets in.
  Enter("WARMS");
  EXPECT_THAT(Text("Interface/Popups"), HasSubstr("already"));
  TapText("OK");
  Find<OwnEntryTable>().editEvent->NotifyNow();
  Enter("calms");
  TapText("OK");
  EXPECT_THAT(Functions().GetAllCustom(), ElementsAre("Warms", "Calms"));
}

TEST_F(OwnEntries, AChangeConcernsThePointThatWasSelectedWhenItBegan) {
  for (const auto* point : {"ST_36", "SP_6", "LI_4"}) Functions().AddCustom(point, "Warms", "-");
  Open("Functions");
  // The change begins at ST 36 and is confirmed at SP 6, the deletion begins at SP 6 and is
  // confirmed at LU 1. So ST 36 moves to Cools, SP 6 leaves Warms, and only LI 4 remains there.
  Find<OwnEntryTable>().editEvent->NotifyNow();
  Select("SP_6");
  Enter("Cools");
  Find<OwnEntryTable>().deleteEvent->NotifyNow();
  Select("LU_1");
  TapText("Yes");
  EXPECT_THAT(Functions().GetCustom("Warms")->selection, ElementsAre("LI_4"));
  EXPECT_THAT(Functions().GetCustom("Cools")->selection, ElementsAre("ST_36"));
}

TEST_F(OwnEntries, KeepTheirPointsWhenSomebodyReplacesTheFile) {
  Functions().AddCustom("ST_36", "Warms", "-");
  const std::string former = Files::ReadText(Functions().CustomFilePath());
  Functions().AddCustom("SP_6", "Warms", "-");
  // The file now lacks SP 6. Saving the next entry must not take this for a deletion, so Warms has
  // to keep both points.
  Files::Write(Functions().CustomFilePath(), former);
  Functions().AddCustom("LI_4", "Cools", "-");
  EXPECT_THAT(Functions().GetCustom("Warms")->selection, ElementsAre("ST_36", "SP_6"));
}

// As on another device, or before its folder was there.
TEST_F(OwnEntries, JoinThoseOfTheSameTitleInAFileThatSomebodyPutThere) {
  Functions().AddCustom("ST_36", "Warms", "-");
  const std::string path = Functions().CustomFilePath(), id = Functions().GetCustom("Warms")->id;
  std::string others = Files::ReadText(path);
  // Same title, other id: the table has to see both as one entry. Otherwise ST 36 would survive
  // under the second id, or SP 6 would be listed twice.
  others.replace(others.find(id), id.size(), "of another device");
  Functions().AddCustom("SP_6", "Warms", "-");
  Files::Write(path, others);
  EXPECT_TRUE(Functions().RemoveCustom(id, "ST_36"));
  EXPECT_EQ(Functions().GetCustomForPoint("ST_36").size(), 0);
  EXPECT_EQ(Functions().GetCustomForPoint("SP_6").size(), 1);
}

TEST_F(OwnEntries, AFailedWriteIsToldOnceAndWhatWasTypedStays) {
  mayLogErrors = true;
  Functions().AddCustom("ST_36", "Warms", "-");
  const std::string folder = std::filesystem::path(Functions().CustomFilePath()).parent_path();
  Files::Delete(folder);
  // A file where the folder should be makes each later write fail.
  Files::Write(folder, "in the folder's place");
  Open("Functions");
  Find<OwnEntryTable>().editEvent->NotifyNow();
  Enter("Cools");
  TapText("OK");
  // One tap on OK has closed the message, so an empty text shows that no second one came.
  EXPECT_EQ(Text("Interface/Popups"), "");
  EXPECT_THAT(Functions().GetAllCustom(), ElementsAre("Cools"));
}

TEST_F(OwnEntries, TheGroupsPageHearsOfChangesWhileItIsHidden) {
  auto& groups = SelectionObjectGroupManager::Get();
  const auto group =
      std::make_shared<SelectionGroupData>("Tired legs", SelectionGroupData::Names{"ST_36"}, "");
  Open("Groups");
  Open("Overview");
  groups.AddSelectionGroup(group, "");
  EXPECT_THAT(AllOf(Open("Groups")), HasSubstr("Tired legs"));

  Open("Overview");
  Await(LocalizationManager::Get().LoadLanguage("German(de)"));
  EXPECT_THAT(AllOf(Open("Groups")), HasSubstr("Kreuzungspunkte dieses Meridians"));

  auto& tables = *Open("Groups").Child("Mine/Found/Tables").Get<DisplayTableDatas>();
  // Emptied tables must give back their height, which takes frames for the layout.
  tables.CleanUp();
  StepFrames(2);
  EXPECT_EQ(tables.GetSize().y, 0);
}
