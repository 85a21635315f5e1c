/*
 * Drives the groups that a user makes, through the form, the rows of the list and the tables. The
 * fixture's helpers put groups straight into the manager, open the list, and tap a button that is
 * expected to be refused. Several tests change the stored groups while a form or a question is
 * open, to see that the answer goes to the right one. The groups come back sorted by title, which
 * decides the row that FirstRow finds.
 */
#include <filesystem>
#include <gmock/gmock.h>

#include "body/selection/selection_manager.h"
#include "collections/groups/group_displayers.h"
#include "engine/system/files.h"
#include "engine/system/screen.h"
#include "tests/support/on_screen.h"
#include "tests/support/running_app.h"

using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct OwnGroups : RunningApp {
  static auto& Manager() { return SelectionObjectGroupManager::Get(); }
  static auto& Form() { return *CreateSelectionObjectGroupPopup::Instance(); }
  static SelectionGroup Store(const std::string& title) {
    // Two points are the fewest that the form accepts, so a stored group can be edited and saved
    // as it is.
    auto group =
        std::make_shared<SelectionGroupData>(title, SelectionGroupData::Names{"ST_36", "SP_6"}, "");
    Manager().AddSelectionGroup(group, "mine");
    return group;
  }
  static std::vector<std::string> Titles() {
    std::vector<std::string> titles;
    for (const auto& group : Manager().GetAllSelectionGroups()) titles.push_back(group->title);
    return titles;
  }
  static void OpenList() {
    Tap("Interface/TopBar/Search");
    TapText("My groups");
  }
  static SwipeableElement& FirstRow() {
    const auto& list = *Find("Interface/QuickSearch/Area/Card/List/Lists/Groups").Get<ListView>();
    return *list.ShownRow(0)->object->Get<SwipeableElement>();
  }
  static void Choose(const std::string& point) {
    Form().OnPointChosen(SelectionObjectReference(point));
  }
  // Closing the message with OK leaves the form open, so a test can correct the input and try
  // again.
  static void ExpectRefusal(const std::string& button, const std::string& message) {
    Settle();
    TapText(button);
    EXPECT_THAT(Text("Interface/Popups"), HasSubstr(message));
    TapText("OK");
  }
};

}  // namespace

TEST_F(OwnGroups, NeedTwoPointsAndATitleAndTakeThirteenAtMost) {
  OpenList();
  TapText("New group");
  Choose("ST_1");
  // The same point again does not count as a second one, so the form still refuses.
  Choose("ST_1");
  ExpectRefusal("Add", "two points");
  // Together with ST_1 these make twelve points, and LU 1 below is the thirteenth. The next
  // attempt to add one is then refused as full.
  for (int i = 2; i <= 12; ++i) Choose("ST_" + std::to_string(i));
  // A title of spaces counts as none.
  Form().title->SetText(" ");
  ExpectRefusal("Add", "a name");
  TapText("Add point");
  TapText("LU 1");
  ExpectRefusal("Add point", "full");

  // A tap on a point in the form asks first and then selects it in the body. The form must keep
  // its points meanwhile, as the 13 saved below show.
  TapText("ST 2");
  TapText("Yes");
  EXPECT_EQ(SelectionManager::Get().GetSingleSelection()->completeCleanName, "ST_2");
  Form().title->SetText("Many");
  TapText("Add");
  ASSERT_THAT(Titles(), ElementsAre("Many"));
  EXPECT_EQ(Manager().GetAllSelectionGroups()[0]->selection.size(), 13u);
}

TEST_F(OwnGroups, ARowActsOnTheGroupThatItShowedWhenItWasSwiped) {
  Store("B");
  OpenList();
  FirstRow().OnFullSwipeLeft();
  // A now comes first in the list while the form is open for B. Saving must rename B, although its
  // row has moved.
  Store("A");
  Settle();
  Type("2");
  TapText("Save");
  EXPECT_THAT(Titles(), ElementsAre("A", "B2"));
  FirstRow().OnFullSwipeRight();
  // The group "0" takes the first row in the same way, and the Yes must delete A.
  Store("0");
  Settle();
  TapText("Yes");
  EXPECT_THAT(Titles(), ElementsAre("0", "B2"));
}

TEST_F(OwnGroups, ARowUnderTheMouseHasButtons) {
  Store("A");
  OpenList();
  const SceneObject& row = *FirstRow().object;
  EXPECT_FALSE(row.Child("Buttons").IsActive());
  input.hasMouse = true;
  // The buttons need a mouse as well as its place over the row, so both are set before the app
  // settles.
  input.mousePosition = OnScreen::PlaceOf(row);
  Settle();
  ASSERT_TRUE(row.Child("Buttons").IsActive());
  Tap(row.Child("Buttons/Edit"));
  EXPECT_EQ(Form().title->Text(), "A");
}

TEST_F(OwnGroups, AFailedWriteIsNoSuccess) {
  mayLogErrors = true;
  Store("A");
  const std::string folder =
      std::filesystem::path(Manager().GetSelectionGroupsFilePath(PathLocation::Local))
          .parent_path();
  // The folder gives way to a file of the same name, so every write into it fails.
  Files::Delete(folder);
  Files::Write(folder, "in the folder's place");
  OpenList();
  FirstRow().OnFullSwipeLeft();
  ExpectRefusal("Save", "not saved");
  EXPECT_EQ(Text("Interface/Popups"), "");
  FirstRow().OnFullSwipeRight();
  Settle();
  TapText("Yes");
  Settle();
  EXPECT_EQ(Text("Interface/Popups"), "");  // neither a success nor the same once more
  EXPECT_THAT(Titles(), testing::IsEmpty());
}

TEST_F(OwnGroups, ATableWithColumnsEditsItsGroupToo) {
  SceneObject& object = SceneObject::CreateRect("Table");
  // The object is inactive while its fields are filled, so whatever the table does on activation
  // finds its edit event set.
  object.SetActive(false);
  auto& table = object.Add<EditableSelectionGroupTableDisplayer>();
  table.editEvent = &object.Add<MonoEvent>();
  object.SetActive(true);
  table.Setup(Store("A"));
  table.editEvent->NotifyNow();
  EXPECT_EQ(Form().title->Text(), "A");
}

TEST_F(OwnGroups, TheFieldThatIsWrittenIntoStaysInSightWhenTheKeyboardComes) {
  Form().Open(nullptr);
  Settle();
  Tap(*Form().description->object);
  screen.keyboardIsVisible = true;
  // The keyboard covers the lowest 560 of the screen, so the field's place must end up higher than
  // that.
  screen.keyboardHeight = 560;
  Settle();
  EXPECT_GT(OnScreen::PlaceOf(*Form().description->object).y, 560);
}

TEST_F(OwnGroups, AreDeletedFromTheirTable) {
  const auto group = Store("Legs <b>");
  group->source = "A teacher";
  // The "<" of the title is written as <lt>, so that the text display shows it and does not take
  // it for markup.
  EXPECT_THAT(group->GetFullBulletPointString(),
              testing::MatchesRegex("Legs <lt>b>\n<color=caution>Not in pregnancy</color>\n"
                                    "<link=\"[^\"]+\">Zúsānlǐ ST 36</link>, <link.*SP "
                                    "6</link>\n<size=66%><i>A teacher</size></i>"));
  // SP_6 belongs to the stored group, so its details are a place where the group's table appears.
  Select("SP_6");
  Tap("Interface/SelectionBar/Title/Details");
  Find("Interface/Panel/PointTabs/Content/Groups").Get<Toggle>()->SetOn(true);
  Settle();
  // No comes first and must leave the group alone, since after a Yes there is nothing left to ask
  // about.
  for (const std::string answer : {"No", "Yes"}) {
    Find<EditableSelectionGroupSimpleTableDisplayer>().deleteEvent->NotifyNow();
    Settle();
    TapText(answer);
    EXPECT_EQ(Titles().empty(), answer == "Yes");
  }
}
