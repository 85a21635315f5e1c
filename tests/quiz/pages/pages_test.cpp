/*
 * Taps through the quiz pages of the running app, from the form that starts a quiz to the stored
 * results and their questions. Store puts a result both into the manager's list and on disk, and
 * the tests do this before they open the page. What follows is checked in the interface, in the
 * manager's list and in the folders.
 */
#include "engine/render/texture.h"
#include "quiz/pages/results_overview.h"
#include "quiz/pages/setup_page.h"
#include "tests/quiz/quiz_test.h"
#include "utilities/system/files.h"

using testing::HasSubstr;

namespace {

const std::string page = "Interface/SideMenu/Pages/Quiz/";

struct QuizPages : QuizTest {
  static void OpenPage() {
    Tap("Interface/TopBar/Menu/Button");
    Tap("Interface/SideMenu/Tabs/Quiz");
  }
  // With three questions, of which the first has no picture.
  static QuizResult Store(const std::string& category) {
    const auto result = std::make_shared<QuizResultData>(
        3, QuizResultData::IDs{category}, QuizResultData::IDs{"hand", "foot"},
        QuizResultData::IDs(), QuizResultData::IDs());
    result->quizQuestionsFolder = category;
    const std::string picture = "data/quiz/v1/" + category + "/1.jpg";
    // Written where the questions' relative path leads from the persistent folder, so that the
    // second and third question have a picture to show.
    IOUtilities::SaveTextureToJPGFile(Texture(8, 8), folders.persistent + "/" + picture, 90, true);
    const QuestionResults questions{{"a", "", "", "First of " + category, "", {"x", "y"}, 0, 1},
                                    {"b", picture, picture, "Second", "Because", {"x", "y"}, 1, 1},
                                    {"c", picture, picture, "Third", "", {"x", "y"}, 1, 1}};
    // Has to come before saving, because the whole list is handed over to be saved together with
    // the new result.
    Results().AddQuizResultList(result);
    Await(Storage().SaveQuizRecordedData(result, questions, Results().allQuizResultData));
    return result;
  }
};

TEST_F(QuizPages, TheSwitchesSayWhichPointsAndLinesAreShown) {
  // One line more than the two of the chosen meridian stands in its category.
  Ref(SelectionManager::Get().GetSelectionObjectFromCompleteCleanName("REN", true))
      ->selectionCategories.emplace_back(Assets::Find<SelectionCategory>("value:LU_points"));
  OpenPage();
  // The number of lines depends on both switches: none while the second is off, otherwise 3 for
  // the chosen category and 26 for all. The number of points depends on the first switch alone.
  for (const auto& [all, lines, points, courses] : {std::tuple{false, false, 22, 0},
                                                    {false, true, 22, 3},
                                                    {true, false, 670, 0},
                                                    {true, true, 670, 26}}) {
    auto& start = Find<StartQuizWithSettings>();
    start.showAllAcuPoints->SetOn(all);
    start.showMeridians->SetOn(lines);
    TapText("Start quiz");
    AwaitQuestion();
    std::map<std::string, int> shown;
    for (const auto& part : SelectionManager::Get().allSelectionObjects) {
      // Adds 1 for a part that is switched on itself and 0 for any other, whatever its parents'
      // state.
      shown[part->visibilityTag] += part->object->IsActiveSelf();
    }
    EXPECT_EQ(shown["acupoint"], points);
    EXPECT_EQ(shown["meridian"], courses);
    Quiz().runingManager->CancelCurrentRun();
    AwaitEnd();
  }
}

TEST_F(QuizPages, AResultShowsItsOwnQuestions) {
  mayLogErrors = true;  // of the missing picture
  Store("LU_points");
  Store("HT_points");
  OpenPage();
  TapText("Results");
  TapText("Lung");
  TapText("Explanation");
  EXPECT_THAT(Text("Interface/Popups"), HasSubstr("Because"));
  Press(Key::Escape);
  Press(Key::Escape);
  TapText("Heart");

  const std::string rows = page + "Results/Questions/List/Content/";
  EXPECT_THAT(Text(rows + "1"), HasSubstr("First of HT_points"));
  // The first question was stored with the indices 0 and 1, the right answer and the given one, so
  // row 1 is marked right and row 2 wrong. The second question has 1 and 1 and thus no wrong mark.
  EXPECT_TRUE(IsVisible(rows + "1/Middle/Answers/1/Right"));
  EXPECT_TRUE(IsVisible(rows + "1/Middle/Answers/2/Wrong"));
  EXPECT_FALSE(IsVisible(rows + "2/Middle/Answers/2/Wrong"));
  EXPECT_FALSE(Find(rows + "4").IsActiveSelf());
  Tap(rows + "2/Links/Picture");
  // Only questions with a picture are counted. The first has none, so the second question is
  // picture 1 of 2.
  EXPECT_THAT(Text("Interface/QuizPictures"),
              testing::AllOf(HasSubstr("1/2"), HasSubstr("Because")));

  Press(Key::Escape);
  Tap("Interface/SideMenu/Tabs/Settings");
  Await(LocalizationManager::Get().LoadLanguage("German(de)"));
  Tap("Interface/SideMenu/Tabs/Quiz");
  EXPECT_THAT(Text(rows + "Summary"), HasSubstr("Richtig"));
}

TEST_F(QuizPages, TheResultThatWasSwipedIsDeleted) {
  const QuizResult lung = Store("LU_points"), heart = Store("HT_points");
  OpenPage();
  TapText("Results");
  // The same row object is given another result while the popup is open. The deletion must hold on
  // to the result it was asked for, not to what the row shows when Yes is tapped.
  QuizResultElement& row = *FindText("Heart").GetAbove<QuizResultElement>();
  row.DeleteItem();
  Settle();
  row.SetItemData(lung);  // as if the list had scrolled
  TapText("Yes");

  EXPECT_FALSE(Files::FolderExists(QuizFolder() + "/HT_points"));
  // Reads the results anew, which shows that the list on disk was updated too.
  Restart();
  ASSERT_EQ(Results().allQuizResultData.size(), 1u);
  EXPECT_EQ(Results().allQuizResultData[0]->quizQuestionsFolder, "LU_points");
}

TEST_F(QuizPages, AFailedDeletionIsToldAndAllCanBeDeleted) {
  mayLogErrors = true;
  Store("LU_points");
  Store("HT_points");
  Files::Delete(Storage().GetQuizResultDataListPath());
  // A folder with something in it now has the path of the list file, so saving the list fails.
  Files::CreateFolders(Storage().GetQuizResultDataListPath() + "/in the way");
  OpenPage();
  TapText("Results");
  Find<QuizResultElement>().DeleteItem();
  Settle();
  TapText("Yes");
  TapText("OK");
  EXPECT_TRUE(Files::FolderExists(QuizFolder() + "/HT_points"));

  TapText("Delete all results");
  TapText("No");
  // The failed deletion had already taken one of the two results out of the list, though its
  // folder stayed; No removes nothing further.
  EXPECT_EQ(Results().allQuizResultData.size(), 1u);
  TapText("Delete all results");
  TapText("Yes");
  EXPECT_FALSE(Files::FolderExists(QuizFolder()));
  EXPECT_TRUE(IsVisible(page + "Results/Overview/Empty"));
}

TEST_F(QuizPages, ARowCanListWhatAQuizWasAbout) {
  const QuizResult result = Store("LU_points");
  result->selectionCategoryUniqueIDs.push_back("HT_points");
  OpenPage();
  TapText("Results");
  auto& row = Find<QuizResultElement>();
  row.categoriesLabel = row.dateLabel;
  row.showBodyCategories = row.showtags = true;
  row.selectionCategoriesText = TextOfKey("meridians");
  row.bodypartCategoriesText = TextOfKey("quickNavTitle");
  row.tagCategoriesText = TextOfKey("quizKinds");
  row.SetItemData(result);
  // The result was stored without question types, which is written as "all+" instead of an empty
  // list.
  EXPECT_EQ(
      row.categoriesLabel->Get<Label>()->Text(),
      "Meridians: <i>Lung,Heart</i>\nBody regions: <i>Hands,Feet</i>\nQuestion type:  <i>all+</i>");
}

}  // namespace
