/*
 * Covers saved views from the form in which the user names them to their files and back into the
 * scene. A view has a folder of its own with data, metadata and pictures, and a shared list file
 * gives its category and place. Many tests damage, block or remove one of these and then restart,
 * to see what can be recovered from the others. The rest go through the page and the form, or
 * listen to the events that the manager raises on each change.
 */
#include <gmock/gmock.h>
#include <nlohmann/json.hpp>

#include "body/selection/selection_manager.h"
#include "collections/views/game_state_events.h"
#include "collections/views/game_states_page.h"
#include "engine/system/application.h"
#include "engine/system/folders.h"
#include "kit/core/app_state.h"
#include "tests/support/kit_test.h"
#include "tests/support/running_app.h"
#include "utilities/system/device_facts.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::MatchesRegex;
using testing::Not;

namespace {

const std::string page = "Interface/SideMenu/Pages/Views";

struct SavedViews : RunningApp {
  static GameStateManager& Manager() { return GameStateManager::Get(); }
  static std::string Path(const std::string& below = "categorized_gamestate_list.json") {
    return Manager().GetGamestateBaseFolder() + "/" + below;
  }
  // Loads the metadata first because the list itself holds no titles. Views whose metadata can't
  // be read are skipped, and null means that no title matched.
  static GameStatePointer Listed(const std::string& title) {
    for (const auto& view : Manager().categorizedGameStatePointers->GetAllItems()) {
      if (Await(view->LoadMetadata({})) && view->metadata->title == title) return view;
    }
    return nullptr;
  }
  // Returns the view by its title, so titles must differ within a test.
  static GameStatePointer Save(const std::string& title, const std::string& category = "Legs") {
    Manager().SaveCurrentGameState(title, "About " + title, category, Texture(1200, 600));
    return Listed(title);
  }
  // Needs readable metadata for each view in the list, since the result is used without a check.
  static std::vector<std::string> List() {
    std::vector<std::string> lines;
    for (const auto& category : Manager().categorizedGameStatePointers->items) {
      for (const auto& view : category.item) {
        lines.push_back(category.category + "/" + Await(view->LoadMetadata({}))->title);
      }
    }
    return lines;
  }
  static std::vector<std::string> KeysOf(const Json& object) {
    std::vector<std::string> keys;
    for (const auto& entry : object.items()) keys.push_back(entry.key());
    return keys;
  }
  static void OpenPage() {
    Tap("Interface/TopBar/Menu/Button");
    Tap("Interface/SideMenu/Tabs/Views");
  }
  static void Edit(const GameStatePointer& view) {
    Find<EditGameState>().EditGamestate(view);
    Settle();
  }
  static GameStatePopup& Form() { return *GameStatePopup::Instance(); }
  static void Confirm() { Tap("Interface/ViewForm/Area/Card/Buttons/Done"); }
  // Puts a folder where the list file belongs, so that the list can't be written while the folders
  // of the views still can.
  static void BlockList() {
    Files::Delete(Path());
    Files::CreateFolders(Path() + "/a folder where the file should be");
  }
};

}  // namespace

TEST_F(SavedViews, HaveAFolderEachAndAPlaceInTheList) {
  const auto first = Save("First", "alpha");
  const auto second = Save("Second", "Zeta");
  Save("Third", "alpha");
  EXPECT_THAT(first->filePath, MatchesRegex("..-..-...._..-..-../data.json"));
  EXPECT_TRUE(Path().ends_with("persistent/data/gamestates/v1/categorized_gamestate_list.json"));
  // The views are saved one right after the other, yet each has to get a folder of its own.
  EXPECT_EQ(Files::ListFolders(Path("")).size(), 3u);
  // The picture is 1200 wide and is stored smaller, at 256 on phones and 512 elsewhere.
  EXPECT_EQ(Texture2DUtilities::LoadTextureFromPath(Path(first->metadata->thumbnailPath))->Width(),
            DeviceUtilities::GetDeviceType() == DeviceTypeExtended::Phone ? 256 : 512);
  const Json entry = Json::parse(Files::ReadText(Path()))["items"][0]["item"][0];
  EXPECT_THAT(KeysOf(entry),
              ElementsAre("ID", "metadataFilePath", "filePath", "sortDate", "category"));
  // The group around the entry tells the category, so the entry itself leaves it empty.
  EXPECT_TRUE(entry["category"].is_null());
  // The metadata holds no category either. If the list is lost, the category is lost with it.
  EXPECT_THAT(KeysOf(Json::parse(Files::ReadText(Path(first->metadataFilePath)))),
              ElementsAre("created", "lastUpdated", "version", "fileDescriptionMetadata", "title",
                          "thumbnailPath", "imagePath"));
  EXPECT_THAT(KeysOf(Json::parse(Files::ReadText(Path(first->filePath)))),
              ElementsAre("$type", "version", "selectionObjectStates", "selectionCategoryStates",
                          "bodypartCategoryStates", "camNavigationData"));
  Restart();
  // Categories are sorted with capitals first, so Zeta comes before alpha. Within a category the
  // newest view is first.
  EXPECT_THAT(List(), ElementsAre("Zeta/Second", "alpha/Third", "alpha/First"));

  EXPECT_TRUE(Manager().EditGameState(second.get(), "alpha", &*second->metadata));
  EXPECT_TRUE(Manager().DeleteGameState(first.get()));
  EXPECT_FALSE(Files::FolderExists(Path(first->GetFolderName())));
  // Makes the manager read its list again, so the check below sees what the edit and the deletion
  // have stored.
  appEvents.onRestoredDataFromCloud();
  // The edited view has moved ahead of Third, which was saved after it.
  EXPECT_THAT(List(), ElementsAre("alpha/Second", "alpha/Third"));
}

TEST_F(SavedViews, DeleteNothingButTheirOwnFolder) {
  mayLogErrors = true;
  const auto kept = Save("Kept");
  Files::Write(folders.persistent + "/data/precious.json", "{}");
  // None of these names a file in a folder directly below the base. Deleting "the folder of the
  // view" would hit the base itself or something outside: from gamestates/v1,
  // "../../precious.json" is the file written above.
  for (const char* path :
       {"", ".", "data.json", "./data.json", "/data.json", "../data.json", "../../precious.json",
        "a/../data.json", "categorized_gamestate_list.json"}) {
    const GameStateFilePointer bad("bad", path, path);
    Manager().DeleteGameState(&bad);
    EXPECT_TRUE(Files::Exists(Path(kept->filePath)) && Files::Exists(Path())) << path;
    EXPECT_TRUE(Files::Exists(folders.persistent + "/data/precious.json")) << path;
  }
}

TEST_F(SavedViews, ThatCannotBeWrittenChangeNothingAndKeepWhatWasTyped) {
  mayLogErrors = true;
  const auto view = Save("Old");
  BlockList();
  OpenPage();
  // The list can't be written, so the view has to stay, both in the list and on the disk.
  EXPECT_FALSE(Manager().DeleteGameState(view.get()));
  // Editing and saving anew take different ways through the form but have to fail alike.
  for (const bool edits : {true, false}) {
    edits ? Edit(view) : Tap(page + "/Save");
    Form().titleField->SetText("New");
    Form().descriptionField->SetText("Long words");
    Form().AddedCategory("Arms");
    Confirm();
    Settle();
    EXPECT_THAT(Text("Interface/Popups"), HasSubstr("not saved"));
    EXPECT_THAT(Text("Interface/Popups"), Not(HasSubstr("View saved")));
    TapText("OK");
    // The form stays open with the user's words and the new category, so nothing has to be typed
    // again.
    EXPECT_THAT(Text("Interface/ViewForm"), HasSubstr("Long words"));
    EXPECT_EQ(Form().categoryDropdown->SelectedText(), "Arms");
    TapText("Cancel");
  }
  EXPECT_THAT(List(), ElementsAre("Legs/Old"));
  // The edit may not leave the new title in the metadata when the list could not follow.
  EXPECT_THAT(Files::ReadText(Path(view->metadataFilePath)), HasSubstr("\"Old\""));
  EXPECT_EQ(Files::ListFolders(Path("")).size(), 2u);  // its own, and the one in the way
}

TEST_F(SavedViews, NeedATitleThatCanBeRead) {
  OpenPage();
  Tap(page + "/Save");
  // A title of spaces alone counts as empty.
  Form().titleField->SetText("  ");
  Form().descriptionField->SetText("Long words");
  Confirm();
  Settle();
  EXPECT_THAT(Text("Interface/Popups"), HasSubstr("title"));
  EXPECT_THAT(List(), ElementsAre());
}

TEST_F(SavedViews, OfNoCategoryFollowTheLanguage) {
  // "My views" is the name of the default category. A view saved under it is not bound to that
  // English text, while "Legs" is the user's own word and stays.
  Save("Knee", "My views");
  Save("Elbow");
  Await(LocalizationManager::Get().LoadLanguage("German(de)"));
  EXPECT_THAT(List(), testing::UnorderedElementsAre("Meine Ansichten/Knee", "Legs/Elbow"));
  // Sets the language for the next start, so the name has to follow there too and not just on a
  // change while running.
  LocalizationManager::Get().SetInitializationLanguage("Chinese Simplified(zh-CN)");
  Restart();
  EXPECT_THAT(List(), testing::UnorderedElementsAre("我的视图/Knee", "Legs/Elbow"));
}

TEST_F(SavedViews, AreEditedAsACopyAndWithoutTheMarksOfASearch) {
  Save("Knee");
  OpenPage();
  Tap(page + "/Search/Field");
  // The search puts color marks into the title that is displayed; the form must open with the
  // plain one.
  Type("kne");
  Edit(Listed("Knee"));
  EXPECT_EQ(Form().titleField->Text(), "Knee");
  Form().titleField->SetText("");
  Confirm();
  TapText("OK");
  // The refused edit has not touched the list, because the form works on a copy.
  EXPECT_THAT(List(), ElementsAre("Legs/Knee"));
  Form().titleField->SetText("Shin");
  Confirm();
  EXPECT_THAT(Text(page), HasSubstr("Shin"));

  StepFor(4);  // until the notice has gone
  Tap(page + "/Save");
  Form().titleField->SetText("Foot");
  Form().descriptionField->SetText("Sole");
  Confirm();
  Restart();
  EXPECT_THAT(List(), ElementsAre("Legs/Foot", "Legs/Shin"));
  // The second form was filled in after the first view had been edited. Its "Sole" must not reach
  // that view, which keeps its old description.
  EXPECT_EQ(Listed("Shin")->metadata->fileDescriptionMetadata.description_long, "About Knee");
}

TEST_F(SavedViews, WithDamagedFilesLoseNothing) {
  mayLogErrors = true;
  const auto damaged = Save("Damaged"), bare = Save("Bare");
  // One view loses its metadata and the other its thumbnail, so the page has to cope with both.
  Files::Write(Path(damaged->metadataFilePath), "{\"title\": \"Dam");
  Files::Delete(Path(bare->metadata->thumbnailPath));
  Restart();
  TapText("OK");
  EXPECT_EQ(Files::ReadText(Path(damaged->metadataFilePath + ".damaged")), "{\"title\": \"Dam");
  OpenPage();
  Tap(page + "/Search/Field");
  // Searching and clearing go through the whole list, including the view without metadata.
  Type("a");
  Tap(page + "/Search/Clear");
  // A view whose title can't be read is shown as a dash instead of being left out.
  EXPECT_THAT(Text(page), HasSubstr("\n-\n"));
  // Found by its id, since there is no title to look for.
  Edit(Manager().categorizedGameStatePointers->GetItemWithID(damaged->ID));
  Form().titleField->SetText("Mended");
  Form().descriptionField->SetText("Again");
  Confirm();
  // The old pointer still holds the metadata from before the damage. The mended view has to find
  // its existing thumbnail again.
  EXPECT_EQ(Listed("Mended")->metadata->thumbnailPath, damaged->metadata->thumbnailPath);
}

TEST_F(SavedViews, AreFoundInTheirFoldersWhenTheListIsLost) {
  mayLogErrors = true;
  Save("First");
  // Keeps the dates of the two views apart, so that newest first is a definite order.
  StepFor(2);
  Save("Second", "Arms");
  // A folder without the files of a view must not be listed as one.
  Files::CreateFolders(Path("no view"));
  for (const char* list : {"", "[1"}) {
    Files::Write(Path(), list);
    Restart();
    // The views are found again through their folders, but under the default category, as only the
    // list knew "Arms".
    EXPECT_THAT(List(), ElementsAre("My views/Second", "My views/First")) << list;
  }
  EXPECT_EQ(Files::ReadText(Path() + ".damaged"), "[1");
  Files::Delete(Path());
  Restart();
  EXPECT_TRUE(Files::Exists(Path())) << "a backup needs it";
  // The rebuilt list has to work like any other: a deletion is stored and lasts over the next
  // start.
  EXPECT_TRUE(Manager().DeleteGameState(Listed("First").get()));
  Restart();
  EXPECT_THAT(List(), ElementsAre("My views/Second"));
  Await(Manager().Load(Listed("Second")));
  Settle();
  EXPECT_EQ(Text("Interface/Popups"), "View loaded");
}

TEST_F(SavedViews, ThatAKillHasLeftAreListedIfTheyAreWhole) {
  Save("First");
  const std::string list = Files::ReadText(Path());
  Save("Second");
  // Puts back the list from before the second view, as if the app had ended after writing the
  // folder but before writing the list.
  Files::Write(Path(), list);
  // A folder with only a picture is not a whole view. It is removed at the start, like the
  // leftovers of the list and the backup below.
  Files::Write(Path("01-02-2026_03-04-05/images/thumbnail.jpg"), "half a view");
  Files::Write(Path() + ".12345.new", "half a list");
  Files::Write(folders.persistent + "/temp/archive.zip", "half a backup");
  Restart();
  EXPECT_THAT(List(), ElementsAre("Legs/First", "My views/Second"));
  EXPECT_EQ(Files::ListFolders(Path("")).size(), 2u);
  EXPECT_THAT(Files::ListFiles(Path("")), ElementsAre(Path()));
  EXPECT_FALSE(Files::FolderExists(folders.persistent + "/temp"));
}

TEST_F(SavedViews, AreLoadedOnlyIfTheyCanBeReadAndTheUserAgrees) {
  mayLogErrors = true;
  const auto unreadable = Save("Unreadable");
  Files::Write(Path(unreadable->filePath), "{\"version\": ");
  // A view saved by another version is loaded only after a question, which the rest of the test
  // needs.
  application.version = "0.9";
  const auto old = Save("Old");
  application.version = "1.0";
  Select("LI_4");
  Counter loads(Manager().OnGameStateLoaded);

  Await(Manager().Load(unreadable));
  Settle();
  EXPECT_THAT(Text("Interface/Popups"), HasSubstr("did not load"));
  TapText("OK");
  // Not awaited, because the load waits for the user's answer and would never end here.
  Manager().Load(old).Forget();
  Settle();
  // Escape counts as no. Nothing has been loaded, and both the selection and the commands are
  // still there.
  Press(Key::Escape);
  EXPECT_EQ(loads.count, 0);
  EXPECT_TRUE(SelectionManager::Get().GotSelection());
  EXPECT_GT(CommandManager::Get().GetNrOfCommands("global"), 0);

  // Adds a part that doesn't exist to the data in memory, so that this load succeeds only in part.
  old->file->selectionObjectStates.push_back({.id = "gone"});
  Manager().Load(old).Forget();
  Settle();
  TapText("Yes");
  Settle();
  EXPECT_THAT(Text("Interface/Popups"), HasSubstr("loaded in part"));
  // A load in part is still a load: the event is raised, the selection ends and the commands are
  // dropped.
  EXPECT_EQ(loads.count, 1);
  EXPECT_FALSE(SelectionManager::Get().GotSelection());
  EXPECT_EQ(CommandManager::Get().GetNrOfCommands("global"), 0);
}

TEST_F(SavedViews, AQuestionMeansTheViewThatItWasAskedFor) {
  const auto first = Save("First"), second = Save("Second");
  OpenPage();
  auto& row = Find<TreeviewChildUIItem_GameStateFilePointer>();
  row.TryDeleteGamestate(first).Forget();
  Settle();
  // The row is reused for another view while the question is open, as happens when a list changes.
  // The answer must still delete the first view.
  row.SetItemData(second);
  TapText("Yes");
  Settle();
  EXPECT_THAT(List(), ElementsAre("Legs/Second"));
}

TEST_F(SavedViews, TellSceneDataOfThemselvesAndTheirCategories) {
  SceneObject& object = SceneObject::CreateRect("Listener", &Find("Interface"));
  auto& dropdown = object.Add<Dropdown>();
  auto& filler = object.Add<SetGameStateCategories_dropdown>();
  filler.dropdown = &object;
  filler.defaultCategoryIfNoneExist = Form().defaultCategoryIfNoneExist;
  // As long as no view is saved, the dropdown offers the default category alone.
  filler.OnEventTriggered();
  EXPECT_THAT(dropdown.Options(), ElementsAre("My views"));

  Counter saved(object.Add<views::OnGameStateSaved>().Notify());
  Counter edited(object.Add<views::OnGameStateEdited>().Notify());
  Counter loaded(object.Add<views::OnGameStateLoaded>().Notify());
  Counter deleted(object.Add<views::OnGameStateDeleted>().Notify());
  const auto view = Save("Knee");
  Save("Hand", "Arms");
  filler.OnEventTriggered();
  // Once views exist, only their categories are offered, in order and without the default.
  EXPECT_THAT(dropdown.Options(), ElementsAre("Arms", "Legs"));
  Manager().EditGameState(view.get(), "Legs", &*view->metadata);
  Await(Manager().Load(view));
  Manager().DeleteGameState(view.get());
  // Two views were saved; the edit, the load and the deletion happened once each.
  EXPECT_THAT((std::array{saved.count, edited.count, loaded.count, deleted.count}),
              ElementsAre(2, 1, 1, 1));

  auto& display = object.Add<DisplayGameStateCategory>();
  auto& label = object.Add<Label>();
  display.setCategoryOnLabel = {&object};
  display.Setup("Arms");
  EXPECT_EQ(label.Text(), "Arms");
}
