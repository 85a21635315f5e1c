/*
 * Plays quizzes through the quiz fixture and compares what then lies on disk: an overview at the
 * top of the quiz folder, and for a stored quiz a folder with its answers and pictures. Restart
 * stands for the next launch, when leftovers go, a damaged overview is set aside and a result that
 * could not be stored turns up again. The last two tests use no fixture and check the result list
 * and the score alone.
 */
#include "engine/media/pictures.h"
#include "engine/render/texture.h"
#include "engine/system/device.h"
#include "tests/quiz/quiz_test.h"

namespace {

struct ResultFiles : QuizTest {
  static std::string Overview() { return QuizFolder() + "/allQuizResultsDataList.json"; }
};

TEST_F(ResultFiles, HaveTheirForms) {
  SetTimeZone("Europe/Amsterdam");
  // In milliseconds: 13:05:09 UTC on 3 March 2025, which is 14:05:09 in Amsterdam's winter time.
  // The folder and "date" take the local time, "date_utc" the other.
  int64_t time = 1'741'007'109'000;
  // Holds a reference to the local variable, so adding to it moves the clock. SystemTime must be
  // put back before the test returns, or the clock would read a dead variable.
  systemTime = [&time] { return time; };
  Resize(1180, 760);
  const SharedQuestion question = Question("kind_LU_5");
  question->loadMetadataTask = []() -> Task<SharedQuizMetadata> {
    TaskSource<SharedQuizMetadata> source;
    // A task that is already complete, with fixed texts; "b" is the right answer, hence
    // correctAnswerIndex 1 below.
    source.SetResult(std::make_shared<QuizMetadata>(
        QuizMetadata{"Q", "D", {{"a", false}, {"b", true}, {"c", false}, {"d", false}}}));
    return source.GetTask();
  };
  Play({question});
  // 125.9 seconds are stored as 125: the fraction is cut off, not rounded.
  time += 125'900;
  Answer(false);
  CloseResult();
  systemTime = SystemTime;

  EXPECT_EQ(Files::ReadText(Overview()),
            R"({"Items":[{"quizQuestionsFolder":"03-03-2025_14-05-09",)"
            R"("selectionCategoryUniqueIDs":[],"bodypartCategoryUniqueIDs":[],)"
            R"("quizTypeUniqueIDs":[],"quizTagUniqueIDs":[],"nrCorrectlyAnswered":0,)"
            R"("totalNrQuestions":1,"date":"2025-03-03 14:05:09","date_utc":"2025-03-03 13:05:09",)"
            R"("secondsTaken":125}]})");
  const std::string folder = QuizFolder() + "/03-03-2025_14-05-09/";
  EXPECT_EQ(
      Files::ReadText(folder + "questionResultDataList.json"),
      R"({"Items":[{"quizableQuestionUniqueID":"kind_LU_5",)"
      R"("screenshotPath_full":"data/quiz/v1/03-03-2025_14-05-09/screenshots/1_full.jpg",)"
      R"("screenshotPath_thumbnail":"data/quiz/v1/03-03-2025_14-05-09/screenshots/1_thumb.jpg",)"
      R"("question":"Q","description":"D","answers":["a","b","c","d"],)"
      R"("correctAnswerIndex":1,"givenAnswerIndex":3,"correctlyAnswered":false}]})");
  EXPECT_EQ(Pictures::Read(folder + "screenshots/1_full.jpg")->Width(), 1024);
  EXPECT_EQ(Pictures::Read(folder + "screenshots/1_thumb.jpg")->Width(), 256);
}

TEST_F(ResultFiles, WhatAKilledQuizHasLeftGoesAtTheNextStart) {
  // Without a questionResultDataList.json its folder counts as left by a killed quiz. The other
  // folder has one and stays, though no overview names it yet.
  const std::string left = QuizFolder() + "/left/screenshots/1_full.jpg";
  const std::string finished = QuizFolder() + "/finished/questionResultDataList.json";
  Files::Write(left, "picture");
  Files::Write(finished, "its overview is still to come");
  Restart();
  EXPECT_FALSE(Files::Exists(left));
  EXPECT_TRUE(Files::Exists(finished));
  const QuizSetup setup = Play({Question("name_LU_1")});
  Answer(true);
  CloseResult();
  Files::Write(left, "picture");
  Restart();
  // Now an overview exists, and the folder that it names is the only one left; "finished" has gone
  // as well.
  EXPECT_THAT(
      Files::ListFolders(QuizFolder()),
      testing::ElementsAre(QuizFolder() + "/" + setup->quizResultData->quizQuestionsFolder));
}

TEST_F(ResultFiles, ADamagedOverviewIsSetAsideWithTheQuizzesThatItNames) {
  mayLogErrors = true;
  const std::string picture = QuizFolder() + "/named/screenshots/1_full.jpg";
  Files::Write(picture, "picture");
  // Cut off in the middle, so it can't be parsed and nobody can tell which folders it named. They
  // must all stay.
  Files::Write(Overview(), R"({"Items":[{"date")");
  Restart();
  TapText("OK");
  Play({Question("name_LU_1")});
  Answer(true);
  CloseResult();

  Restart();
  EXPECT_TRUE(Files::Exists(picture));
  std::vector<std::string> texts;
  for (const std::string& file : Files::ListFiles(QuizFolder()))
    texts.push_back(Files::ReadText(file));
  // The damaged text is kept unchanged beside the new overview. Neither the order nor the file
  // names matter here.
  EXPECT_THAT(texts, testing::UnorderedElementsAre(R"({"Items":[{"date")",
                                                   testing::HasSubstr("nrCorrectlyAnswered")));
}

TEST_F(ResultFiles, NamesFromThemLeadNowhereElse) {
  mayLogErrors = true;
  const std::string notes = folders.persistent + "/data/notes/v1/notes.json";
  const std::string other = QuizFolder() + "/other/screenshots/1_full.jpg";
  Files::Write(notes, "mine");
  Files::Write(other, "picture");
  for (const char* name :
       {"", ".", "..", "/", "../../notes", "other/screenshots", "x/..", "..\\v1"}) {
    // Refuses whatever isn't the plain name of a folder directly inside the quiz folder: nothing,
    // the folder itself, its parents and deeper paths, with either slash.
    EXPECT_FALSE(Storage().DeleteQuizQuestionsFolder(name)) << name;
  }
  EXPECT_TRUE(Files::Exists(notes) && Files::Exists(other));
  EXPECT_EQ(
      QuizQuestionResultData{.screenshotPath_full = "../a.jpg"}.GetAbsoluteScreenshotPath_full(),
      "");
}

TEST_F(ResultFiles, AResultThatCannotBeStoredIsToldAndWaits) {
  mayLogErrors = true;
  // Puts a folder that isn't empty where the overview file belongs, so writing the file fails
  // until Delete clears the way.
  Files::CreateFolders(Overview() + "/in the way");
  Play({Question("name_LU_1")});
  Answer(true);
  AwaitPopup();
  EXPECT_THAT(Text("Interface/Popups"), testing::HasSubstr("are not saved yet"));
  TapText("OK");
  CloseResult();
  EXPECT_EQ(Results().allQuizResultData.size(), 1u);
  Files::Delete(Overview());
  Restart();
  EXPECT_EQ(Results().allQuizResultData.size(), 1u);
}

TEST_F(ResultFiles, AnAnswerIsKeptWithoutItsPicture) {
  mayLogErrors = true;
  // The quiz loses the object for its screenshots while it runs; the answer must be stored all the
  // same, with an empty path.
  Find("Camera/Pivot/Screenshots").DestroyAfter(1);
  const QuizSetup setup = Play({Question("name_LU_1")});
  Answer(true);
  CloseResult();
  const auto stored =
      Await(Storage().LoadQuestionResultDataList(setup->quizResultData->quizQuestionsFolder));
  ASSERT_EQ(stored.size(), 1u);
  EXPECT_EQ(stored[0].screenshotPath_full, "");
}

TEST(QuizResultList, LosesOnlyTheVeryRecordAndTellsOfEachTry) {
  QuizResultdataManager results;
  int changes = 0;
  results.OnQuizResultChanges.Connect(&results, [&] { ++changes; });
  const auto older = std::make_shared<QuizResultData>();
  results.RemoveResultDataFromList(older);  // an empty list has nothing to tell
  results.allQuizResultData = {std::make_shared<QuizResultData>(), older};
  results.RemoveResultDataFromList(results.allQuizResultData.front());
  // An equal copy is another record: the list compares pointers, not contents.
  results.RemoveResultDataFromList(std::make_shared<QuizResultData>(*older));
  results.RemoveResultDataFromList(nullptr);
  EXPECT_EQ(results.allQuizResultData, QuizResults{older});
  // Four calls, two notices: the empty list gave none, so a call that removed nothing has told as
  // well.
  EXPECT_EQ(changes, 2);
}

TEST(QuizScore, MoreThanHalfPasses) {
  // The score is right answers times ten by the total. Exactly half fails, and 0 of 0 gives 0
  // instead of a division by zero.
  for (const auto& [right, total, score, passed] : {std::tuple{7, 10, 7.f, true},
                                                    {5, 10, 5.f, false},
                                                    {2, 3, 6.666667f, true},
                                                    {0, 0, 0.f, false}}) {
    QuizResultData result;
    result.nrCorrectlyAnswered = right;
    result.totalNrQuestions = total;
    EXPECT_FLOAT_EQ(result.GetQuizScore(), score);
    EXPECT_EQ(result.IsPassed(), passed);
  }
}

}  // namespace
