/*
 * Drives the favourites of the running app through the star in the selection bar, the list in the
 * quick search and the picker. The tests change the list by taps or directly through the manager,
 * and read the outcome from the names, the stored file and the popups. After a swipe they let the
 * app settle, so that the question is there to be answered.
 */
#include <filesystem>
#include <gmock/gmock.h>

#include "collections/favourites/favorite_controls.h"
#include "engine/system/files.h"
#include "engine/ui/icon.h"
#include "kit/core/app_state.h"
#include "tests/support/running_app.h"

using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;
using testing::Not;

namespace {

const std::string star = "Interface/SelectionBar/Title/Favourite";
const std::string quickList = "Interface/QuickSearch/Area/Card/List";

struct Favourites : RunningApp {
  static auto& Manager() { return FavoriteSelectionObjectsManager::Get(); }
  static std::string Path() { return Manager().GetFavoritesFilePath(PathLocation::Local); }
  static auto Point(const std::string& name) {
    return std::make_shared<SelectionObjectReference>(name);
  }
  static std::vector<std::string> Names() {
    std::vector<std::string> names;
    for (const auto& point : Manager().GetFavorites()) names.push_back(point->completeCleanName);
    return names;
  }
  static void OpenList() {
    Tap("Interface/TopBar/Search");
    TapText("Favourites");
  }
};

}  // namespace

TEST_F(Favourites, TheStarFollowsTheListAndTheFileGoesWithTheLastOne) {
  Select("ST_36");
  // SP_6 is given twice but stored once, and the order of first mention is kept.
  Manager().AddAsFavorite({Point("SP_6"), Point("ST_36"), Point("SP_6")});
  EXPECT_TRUE(Path().ends_with("data/favorites/v1/favorites.json"));
  EXPECT_EQ(Files::ReadText(Path()), R"({"Items":[{"completeCleanName":"SP_6","id":""},)"
                                     R"({"completeCleanName":"ST_36","id":""}]})");
  EXPECT_TRUE(Find(star).Get<Toggle>()->IsOn());
  // This takes ST_36 off the list and leaves SP_6. The second tap below removes the last one, and
  // the file must go with it.
  Tap(star);
  Select("SP_6");
  EXPECT_THAT(Names(), ElementsAre("SP_6"));
  Tap(star);
  EXPECT_FALSE(Files::Exists(Path()));

  // An empty entry and one without an id must not spoil the rest. SP_6 is still selected, so the
  // star has to come on through the event alone, without a tap.
  Files::Write(Path(), R"({"Items":[null,{"completeCleanName":"SP_6"}]})");
  appEvents.onCloudItemRestored();
  EXPECT_TRUE(Find(star).Get<Toggle>()->IsOn());
}

TEST_F(Favourites, ADamagedFileIsKept) {
  mayLogErrors = true;
  const std::string folder = std::filesystem::path(Path()).parent_path();
  // The three texts are JSON that breaks off, a list in place of the object, and an object whose
  // key has the wrong case.
  for (const std::string text : {"{\"Items\": [", "[]", "{\"items\": []}"}) {
    Files::Delete(folder);
    Files::Write(Path(), text);
    Manager().LoadFavoritesList();
    Manager().AddAsFavorite(Point("LU_1"));
    Manager().RemoveAsFavorite(Point("LU_1"));
    // Adding and removing a point leaves an empty list, which would normally delete the file. Here
    // one file with the old text must remain, under whatever name.
    const auto files = Files::ListFiles(folder);
    ASSERT_EQ(files.size(), 1u) << text;
    EXPECT_EQ(Files::ReadText(files[0]), text);
  }
}

TEST_F(Favourites, AFailedWriteIsNoSuccess) {
  mayLogErrors = true;
  // A file now stands where the folder should be, so nothing can be written beneath it.
  Files::Write(std::filesystem::path(Path()).parent_path(), "in the folder's place");
  Select("ST_36");
  Tap(star);
  EXPECT_THAT(Text("Interface/Popups"), Not(HasSubstr("added")));
  TapText("OK");
}

TEST_F(Favourites, TheOneThatWasSwipedGoesWhateverHappensDuringTheQuestion) {
  Manager().AddAsFavorite({Point("LU_1"), Point("LU_2")});
  OpenList();
  const auto& list = *Find(quickList + "/Lists/Favourites").Get<ListView>();
  list.ShownRow(0)->object->Get<SwipeableElement>()->OnFullSwipeRight();
  Settle();
  // Escape dismisses the first question, and the row must be able to ask again.
  Press(Key::Escape);
  list.ShownRow(0)->object->Get<SwipeableElement>()->OnFullSwipeRight();
  // The list is loaded anew and grows while the question is open. The answer must still remove
  // LU_1, the one that was swiped.
  Manager().LoadFavoritesList();
  Manager().AddAsFavorite(Point("LU_3"));
  Settle();
  TapText("Yes");
  EXPECT_THAT(Names(), ElementsAre("LU_2", "LU_3"));
}

TEST_F(Favourites, ThePickerListsInOrderAndForgetsItsSearch) {
  OpenList();
  const auto& rows = *AddSelectionObjectPopup::Instance()->selectionObjectsListView->object;
  // The first pass adds BL_2, and the second picks it again and gets the other notice and icon.
  for (const auto& [notice, icon] :
       {std::pair{"added to favourites", "check_circle"}, {"a favourite already", "info"}}) {
    TapText("Add a favourite");
    // On the second pass the full count also shows that the search for "bl" was dropped when the
    // picker closed.
    EXPECT_EQ(rows.Get<ListView>()->Count(), 361);
    Type("bl");
    EXPECT_THAT(Text(*rows.Get<ListView>()->ShownRow(1)->object), testing::StartsWith("BL 2\n"));
    Tap(*rows.Get<ListView>()->ShownRow(1)->object);
    EXPECT_THAT(Text("Interface/Popups"), HasSubstr(notice));
    EXPECT_EQ(Find("Interface/Popups").Children().back()->GetBelow<Icon>()->name, icon);
  }
  EXPECT_THAT(Names(), ElementsAre("BL_2"));
  // The point was chosen from a search, but the stored favourite must not carry the search's
  // highlighting.
  EXPECT_EQ(Manager().GetFavorites()[0]->HighlightedKeyword(), "");
}

// No screen of the app has these two, so they take the place of the picker's own class.
TEST_F(Favourites, APageAddsOneAndAComponentOfItsRowRemovesIt) {
  const auto picker = AddSelectionObjectPopup::Instance();
  auto& page = picker->object->Add<AddFavoritePopupManager>();
  page.selectionObjectsListView = picker->selectionObjectsListView;
  page.selectionCategoriesToUse = picker->selectionCategoriesToUse;
  page.searchField = picker->searchInputfield;
  page.tweener = picker->tweeners[0];
  page.tweeners = {page.tweener};
  // The page borrows the picker's list, field and tweener, and all of them are set before this
  // call.
  page.OnCreate();
  page.TweenAndDisplay();
  Settle();
  Type("hegu");
  SceneObject& row = *page.selectionObjectsListView->ShownRow(0)->object;
  // The component joins the row before the tap, so the same row serves first to add the point and
  // then to remove it.
  row.Add<RemoveFavorite>();
  Tap(row);
  EXPECT_THAT(Names(), ElementsAre("LI_4"));
  EXPECT_EQ(page.searchField->Text(), "");

  // The event that a swipe to the right sends is passed in directly, and the removal still waits
  // for a Yes.
  row.Get<DisplaySelectionObjectReferenceElement>()->OnClickedElement(Point("LI_4"),
                                                                      "swipeableRight", &row);
  Settle();
  TapText("Yes");
  EXPECT_THAT(Names(), IsEmpty());
}
