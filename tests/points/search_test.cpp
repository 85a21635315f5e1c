/*
 * Tests the three searches for points: the quick list in the top bar, the side menu's search and
 * the picker's popup. Keywords are mostly set in the field directly, and the result is read from
 * the list's rows, the shown text or the current selection. Rows are read only after a few frames,
 * since the lists need them to show a new result. Expected points are given by their codes, such
 * as ST_36.
 */
#include <gmock/gmock.h>

#include "body/selection/selection_manager.h"
#include "collections/favourites/favorites_manager.h"
#include "collections/groups/point_picker.h"
#include "collections/notes/note_manager.h"
#include "points/extended_search.h"
#include "points/quick_search.h"
#include "tests/support/running_app.h"

using testing::HasSubstr;
using testing::Not;
using testing::StartsWith;

namespace {

const std::string menuSearch = "Interface/SideMenu/Pages/Search/Main";

struct Searches : RunningApp {
  static QuickSearchPageDisplayer_acupuncture& OpenQuickList() {
    Tap("Interface/TopBar/Search");
    return Find<QuickSearchPageDisplayer_acupuncture>();
  }
  // Empty when there is no single selection, so that a failed search shows up as a wrong code
  // instead of a crash.
  static std::string Selected() {
    const auto* point = SelectionManager::Get().GetSingleSelection();
    return point ? point->completeCleanName : "";
  }
  static std::string Row(const ListView& list, int index) {
    return Text(*list.ShownRow(index)->object);
  }
  // What the side menu lists for a keyword in one of its sets.
  static std::string Found(int set, const std::string& keyword) {
    auto& page = Find<ExtendedSearchPageDisplayer_acupuncture>();
    // The set is chosen and settled before the keyword, so that the search runs in the new set.
    page.categoryDropdown->SetIndex(set);
    Settle();
    page.searchInputfield->SetText(keyword);
    StepFrames(2);
    return Text(menuSearch + "/Lists");
  }
};

}  // namespace

TEST_F(Searches, ReturnTakesThePointThatIsNamedExactly) {
  using enum selectionObjectLocalizationFiles;
  auto& page = OpenQuickList();
  // With nothing typed the list holds all points. The same number has to come together from the
  // categories below, or the loops would leave some out.
  const auto points = page.allPointsListView->Count();
  ASSERT_EQ(points, 361);
  auto& language = LocalizationManager::Get();
  SelectionObjectReferences references;
  for (const auto& category : page.selectionCategoriesToUse) {
    const auto& ofMeridian = category->GetSelectionObjectReferences();
    references.insert(references.end(), ofMeridian.begin(), ofMeridian.end());
  }
  ASSERT_EQ(references.size(), 361u);
  for (const auto table : {acupoints_point_code, acupoints_pinyin_tone, acupoints_pinyin_plain,
                           acupoints_chinese_characters, acupoints_translated_name}) {
    for (const auto& point : references) {
      const std::string name =
          language.LocalizeSelectionObject(point->completeCleanName, {table}).front();
      page.searchField->SetText(name);
      // Entering stands for Return: it has to select a point with exactly this name, even if
      // others that contain it are listed too.
      page.searchField->OnEntered(name);
      // Some points share a name: then it is one of them.
      EXPECT_EQ(language.LocalizeSelectionObject(Selected(), {table}).front(), name);
    }
  }
}

TEST_F(Searches, FindTheCodesOfBooksAtEachKey) {
  // Each pair holds what is typed and the point that Return must select. Those in this string hold
  // for all three languages.
  const std::string inAll =
      "LR3=LIV_3 LV-3=LIV_3 k3=KID_3 KD3=KID_3 UB40=BL_40 H7=HT_7 tb5=SJ_5 "
      "B1=BL_1 S36=ST_36 RN4=REN_4 P6=P_6 du3=DU_3 Dü3=SI_3";
  const std::pair<std::string, std::string> cases[] = {
      {"English(en)", "L7=LU_7 " + inAll},
      {"Chinese Simplified(zh-CN)", inAll},
      {"German(de)",
       "Di4=LI_4 ma36=ST_36 Mi6=SP_6 He7=HT_7 Ni3=KID_3 Pe6=P_6 KS6=P_6 3E5=SJ_5 "
       "Le3=LIV_3 KG6=REN_6 LG4=DU_4 " +
           inAll}};
  for (const auto& [language, codes] : cases) {
    Await(LocalizationManager::Get().LoadLanguage(language));
    auto& page = OpenQuickList();
    for (const std::string& line : Split(codes, {" "})) {
      const auto code = Split(line, {"="});
      // Goes through the code as it is typed, and no step may leave the list empty. Positions are
      // counted in characters and turned into bytes: two characters of Dü3 are three bytes, so the
      // ü is not cut in half.
      for (int typed = 1; typed <= static_cast<int>(Utf16Length(code[0])); ++typed) {
        page.searchField->SetText(code[0].substr(0, MovePosition(code[0], 0, typed)));
        EXPECT_GT(page.allPointsListView->Count(), 0) << line << " after " << typed;
      }
      page.searchField->OnEntered(code[0]);
      EXPECT_EQ(Selected(), code[1]) << line << " in " << language;
    }
    // Each language's codes end with Dü3, so the list still shows its result. One row means that
    // DU 3 is not mixed in.
    EXPECT_EQ(page.allPointsListView->Count(), 1) << "Dü3 is SI 3 alone";
    Settle();
  }
}

TEST_F(Searches, CodesThatBeginSoStandBeforeTheRest) {
  auto& page = OpenQuickList();
  const auto& list = *page.allPointsListView;
  const auto search = [&](const std::string& keyword) {
    page.searchField->SetText(keyword);
    StepFrames(2);
  };
  // SP 1 contains the keyword too, but P 1 begins with it and comes first.
  search("p1");
  EXPECT_THAT(Row(list, 0), StartsWith("P 1\n"));
  EXPECT_THAT(Row(list, 1), StartsWith("SP 1\n"));
  search("LI-1");
  EXPECT_THAT(Row(list, 0), StartsWith("LI 1\n"));
  EXPECT_THAT(Row(list, 1), StartsWith("LI 10\n"));
  // Beginnings of words count in the same way: mile begins miles, whereas ile only stands inside
  // it.
  search("mile");
  EXPECT_THAT(Row(list, 0), HasSubstr("miles"));
  search("ile");
  EXPECT_THAT(Row(list, 0), Not(HasSubstr("miles")));
}

TEST_F(Searches, FavouritesCarryNoMarksOfTheMenusSearch) {
  const auto hasMarks = [](const ListView& list, int row) {
    return std::ranges::any_of(
        list.ShownRow(row)->object->GetAllBelow<Label>(false),
        [](const auto* label) { return label->Text().find("<mark") != std::string::npos; });
  };
  // The same point is a favourite and a result of the menu's search, so marks could pass from one
  // list to the other.
  FavoriteSelectionObjectsManager::Get().AddAsFavorite(
      std::make_shared<SelectionObjectReference>("ST_36"));
  Tap("Interface/TopBar/Menu/Button");
  Found(0, "zusanli");
  const auto& found = *Find<ExtendedSearchPageDisplayer_acupuncture>().allPointsListView;
  // Without marks here, their absence in the favourites would prove nothing.
  EXPECT_TRUE(hasMarks(found, 1));
  Tap("Interface/SideMenu/Exit");
  auto& page = OpenQuickList();
  page.favoritesToggle->SetOn(true);
  Settle();
  EXPECT_FALSE(hasMarks(*page.favoritesListView, 0));
}

TEST_F(Searches, ThePickerTakesTheFirstAtReturn) {
  std::string chosen;
  AddSelectionObjectPopup::Instance()->Open(
      [&](const auto& point) { chosen = point->completeCleanName; });
  Settle();
  // Typed as keys and not set in a field, so this also needs the popup's field to have the focus
  // from the start.
  Type("guanyuan");
  Press(Key::Return);
  EXPECT_EQ(chosen, "REN_4");
}

TEST_F(Searches, TheMenuFindsWhatItsRowsMean) {
  Tap("Interface/TopBar/Menu/Button");
  // The word in brackets is shown when the keyword matches it, and left out when the row is found
  // by its title.
  EXPECT_THAT(Found(4, "migraine"), HasSubstr("Headache on one side (migraine)"));
  EXPECT_THAT(Found(4, "Headache on one"), Not(HasSubstr("migraine")));
  for (const auto& [keyword, group] : {std::pair{"yuan", "Source points (yuan)"},
                                       {"luo", "Connecting points (luo)"},
                                       {"mu", "Front collecting points (front-mu)"},
                                       {"back shu", "Back transport points (back-shu)"}}) {
    // A group is found by the short name in its brackets and has to stand at the top.
    EXPECT_THAT(Found(2, keyword), StartsWith(group));
  }
  // Equal texts would fall together in the set, so six entries mean that each of the six sets has
  // a hint of its own.
  std::set<std::string> hints;
  for (int set = 0; set < 6; ++set) hints.insert(Found(set, "no such thing"));
  EXPECT_EQ(hints.size(), 6u);
}
