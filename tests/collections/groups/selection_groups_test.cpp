/*
 * Checks that groups of points are stored, edited, found and displayed. The fixture runs the group
 * manager in a scratch folder, and the storage tests change groups through it and then load them
 * anew, so that a list which matches proves what was stored and not only what was in memory. Two
 * other tests work on a single record without the manager: its table of links, its JSON, its
 * copies and its search marks. The last one blocks the folder and expects a notice.
 */
#include "collections/groups/selection_groups.h"

#include <gmock/gmock.h>

#include "engine/system/application.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "interface/popups/notifications.h"
#include "interface/screen/color_themes.h"
#include "localization/localization_manager.h"
#include "tests/support/frames.h"
#include "tests/support/kit_test.h"
#include "tests/support/scratch_folder.h"

using testing::ElementsAre;

namespace {

struct SelectionGroupsTest : KitTest {
  void SetUp() override {
    // The folders must point into the scratch folder before the manager is initialized and loads
    // or writes anything.
    folders = Folders::Below(scratch.path);
    AddManager<PathManager>();
    AddManager<LocalizationManager>();
    manager = &AddManager<SelectionObjectGroupManager>();
    manager->Initialize().Forget();
  }
  static SelectionGroup Group(const std::string& title) {
    return std::make_shared<SelectionGroupData>(title, SelectionGroupData::Names{"ST_36"}, "");
  }
  // Loads the groups again before listing them, and keeps the order of the list, so callers check
  // sorting as well as storage.
  std::vector<std::string> Stored() {
    manager->LoadSelectionGroups();
    std::vector<std::string> lines;
    for (const auto& category : manager->GetCategorizedSelectionGroupData()->items) {
      for (const auto& group : category.item)
        lines.push_back(category.category + "/" + group->title);
    }
    return lines;
  }
  ScratchFolder scratch;
  SelectionObjectGroupManager* manager = nullptr;
};

}  // namespace

TEST_F(SelectionGroupsTest, AreStoredWithEachChange) {
  Counter changes(manager->OnChanges);
  const auto first = Group("Zest"), second = Group("Air");
  manager->AddSelectionGroup(first, "b");
  manager->AddSelectionGroup(second, "b");
  manager->AddSelectionGroup(Group("Loose"), "");
  manager->AddSelectionGroup(Group("Other"), "a");
  EXPECT_EQ(changes.count, 4);
  // Zest was added before Air, yet Air comes first: the list is sorted by category and title. An
  // empty category is listed as "uncategorized".
  EXPECT_THAT(Stored(), ElementsAre("a/Other", "b/Air", "b/Zest", "uncategorized/Loose"));

  EXPECT_TRUE(manager->EditSelectionGroup(first->id, Group("Zeal"), ""));
  // The same edit works only once; a repeat with the first id returns false.
  EXPECT_FALSE(manager->EditSelectionGroup(first->id, Group("Zeal"), ""));
  manager->RemoveSelectionGroup(second);
  EXPECT_THAT(Stored(), ElementsAre("a/Other", "uncategorized/Loose", "uncategorized/Zeal"));
  EXPECT_EQ(manager->GetSelectionGroups("ST_36").size(), 3u);
  // Ids are compared as a whole: ST_3 is the beginning of ST_36 and must still find nothing.
  EXPECT_TRUE(manager->GetSelectionGroups("ST_3").empty());
  manager->DeleteAllSelectionGroupData();
  EXPECT_TRUE(Stored().empty());
}

TEST_F(SelectionGroupsTest, ADamagedFileIsKept) {
  const std::string path = manager->GetSelectionGroupsFilePath(PathLocation::Local);
  // This is valid JSON, but an array is not a list of groups, so it counts as damaged.
  Files::Write(path, "[]");
  EXPECT_TRUE(Stored().empty());
  manager->AddSelectionGroup(Group("New"), "");
  // Two files mean that the damaged one was set aside and the new list written next to it, not
  // over it.
  EXPECT_EQ(Files::ListFiles(scratch / "persistent/data/selectiongroups/v1").size(), 2u);
}

TEST_F(SelectionGroupsTest, ARecordIsATableOfLinks) {
  SelectionGroupData group("Legs", {"ST_36", "SP_6"}, "");
  // Until a color manager exists, the links fall back to plain blue.
  EXPECT_THAT(group.GetColumns().at(0),
              ElementsAre("<link=ST_36><color=blue><u>ST_36 ST_36</u></color></link>",
                          "<link=SP_6><color=blue><u>SP_6 SP_6</u></color></link>"));
  AddManager<UIColorManager>();
  const auto color = std::make_shared<ColorAsset>();
  color->name = "text_hyperLink";
  UIColorTheme theme;
  theme.themeUIColors = {{"text", color.get()}};
  // Opaque red becomes FF0000FF in the link, with the alpha value as the last two digits.
  theme.themeUIColors[0].color = Color(1, 0, 0, 1);
  UIColorManager::Get().SetTheme(&theme);
  EXPECT_EQ(group.GetColumns().at(0).at(0),
            "<link=ST_36><color=#FF0000FF><u>ST_36 ST_36</u></color></link>");
  EXPECT_TRUE(SelectionGroupData().GetColumns().empty());
}

TEST_F(SelectionGroupsTest, ARecordIsCopiedStoredAndFound) {
  SelectionGroupData group("category", "heading", "Tired Legs", "", {"ST_36"}, "");
  group.id = "7";
  // A clone stands for the same record and keeps its id, while a copy by constructor is a new
  // record with another id.
  EXPECT_EQ(group.Clone()->id, "7");
  EXPECT_NE(SelectionGroupData(group).id, "7");
  EXPECT_EQ(group.ToJson(),
            R"({"category":"category","subcategory":"heading","title":"Tired Legs",)"
            R"("description":"","source":"","selection":["ST_36"],"id":"7"})");
  EXPECT_EQ(SelectionGroupData::FromJson(group.ToJson())->ToJson(), group.ToJson());
  LogRecorder log;
  // Text that can't be parsed gives null and a log entry, not an exception.
  EXPECT_EQ(SelectionGroupData::FromJson("{"), nullptr);
  EXPECT_TRUE(log.Has("Error deserializing SelectionGroupData: "));

  EXPECT_TRUE(group.IsMatch({"legs", ""}));
  group.HighlightMatches({"legs", ""});
  EXPECT_EQ(group.GetDisplayTitle(), "Tired <b><color=red>Legs</color></b>");
  group.ClearHighlight();
  EXPECT_EQ(group.GetDisplayTitle(), "Tired Legs");
  // As an item of a subcategory the record is searched by its heading, so "legs" from the title no
  // longer matches but "HEAD" does, whatever the case.
  group.isSubCategoryItem() = true;
  EXPECT_FALSE(group.IsMatch({"legs", ""}));
  EXPECT_TRUE(group.IsMatch({"HEAD", ""}));
}

TEST_F(SelectionGroupsTest, ThatCannotBeSavedTellTheUser) {
  auto& notifications = Add<NotificationManager>();
  notifications.defaultStringNotification =
      &SceneObject::CreateRect("Template").Add<StringNotificationPopup>();
  // A file where a folder is needed makes each attempt to write below it fail.
  Files::Write(scratch / "persistent", "a file where the folder should be");
  const LogRecorder log;
  manager->AddSelectionGroup(Group("Zest"), "");
  StepFrames(3);
  EXPECT_TRUE(log.Has("not saved"));
  EXPECT_EQ(notifications.object->Children().size(), 1u);
  // The group stays in memory although it could not be stored, so the user doesn't lose it at
  // once.
  EXPECT_EQ(manager->GetAllSelectionGroups().size(), 1u);
}
