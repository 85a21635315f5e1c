/*
 * Checks the content of the app's questions and how a quiz is put together from them. Most tests
 * load a question's metadata through ContentOf and look at its answers, some for each question in
 * each language. Others ask the setup manager for questions by category, body region and tag.
 * Since answers and quizzes are drawn anew at each call, rules about them are tested over many
 * draws.
 */
#include <set>

#include "engine/system/http.h"
#include "quiz/questions/currently_selected_quizable.h"
#include "tests/quiz/quiz_test.h"
#include "utilities/text/text.h"

using testing::HasSubstr;
using testing::StartsWith;

namespace {

struct Questions : QuizTest {
  // Gives null when the question can't be filled with enough answers, and lets exceptions from
  // loading through to the caller, which the tests below rely on.
  static SharedQuizMetadata ContentOf(Quizable& quizable) {
    const SharedQuestion question = quizable.GetQuizableQuestion();
    Await(question->LoadQuestionMetadata({}));
    return question->metadata;
  }
  static std::string RightAnswer(const QuizMetadata& content) {
    return content.answers.at(content.CorrectAnswerIndex()).answer;
  }
  template <class T>
  static Ref<T> Value(const std::string& name) {
    return Assets::Find<T>("value:" + name);
  }
};

TEST_F(Questions, EachHasFourDifferentAnswersAndOneRightInEveryLanguage) {
  EXPECT_GT(Quiz().AllQuizables.size(), 361u + 190);
  for (const std::string& language : LocalizationManager::Get().availableLanguages) {
    Await(LocalizationManager::Get().LoadLanguage(language));
    for (const auto& quizable : Quiz().AllQuizables) {
      SCOPED_TRACE(language + " " + quizable->uniqueID);
      ASSERT_TRUE(quizable->IsRunable() && quizable->IsSetupCorrectlyInEditor());
      const SharedQuizMetadata content = ContentOf(*quizable);
      std::set<std::string> texts;
      // Equal texts fall together in the set, so two answers that differ by name but read alike in
      // one language make the count fall short of four.
      for (const QuizAnswer& answer : content->answers) texts.insert(answer.answer);
      ASSERT_EQ(texts.size(), 4u);
      ASSERT_EQ(std::ranges::count_if(content->answers, &QuizAnswer::isCorrect), 1);
    }
  }
}

TEST_F(Questions, FactsComeFromTheGroups) {
  for (const auto& [id, right] : {std::pair{"kind_LU_5", "Sea point"},
                                  {"phase_ST_36", "Earth"},
                                  {"source_LI_4", "Source point"},
                                  {"back_BL_23", "Kidney"},
                                  {"front_ST_25", "Large intestine"},
                                  {"tissue_GB_34", "Sinews"},
                                  {"opening_LU_7", "Conception vessel"}}) {
    EXPECT_EQ(RightAnswer(*ContentOf(QuizableOf(id))), right) << id;
  }
  // The right answer for one point of a pair must not be offered as a wrong one for its partner,
  // in either direction.
  for (const auto& [point, partner] :
       {std::pair{"SP_4", "P_6"}, {"SI_3", "BL_62"}, {"GB_41", "SJ_5"}, {"LU_7", "KID_6"}}) {
    const auto one = ContentOf(QuizableOf(std::string("opening_") + point));
    const auto other = ContentOf(QuizableOf(std::string("opening_") + partner));
    EXPECT_EQ(std::ranges::count(one->answers, RightAnswer(*other), &QuizAnswer::answer), 0);
    EXPECT_EQ(std::ranges::count(other->answers, RightAnswer(*one), &QuizAnswer::answer), 0);
  }
}

TEST_F(Questions, WrongNamesAreThoseOfNeighboursOnTheMeridian) {
  std::set<std::string> offered;
  auto& quizable = dynamic_cast<CurrentlySelectedQuizable&>(QuizableOf("name_DU_20"));
  // One call offers only a few wrong names, so the whole pool shows itself over many calls. It has
  // ten names, all from the same meridian, the two direct neighbours among them.
  for (int i = 0; i < 100; ++i) {
    for (const auto& answer : quizable.GetAnswersDynamically()) {
      if (!answer.isCorrect) offered.insert(answer.selectionObject->completeCleanName);
    }
  }
  EXPECT_EQ(offered.size(), 10u);
  EXPECT_THAT(offered, testing::Each(StartsWith("DU_")));
  EXPECT_THAT(offered, testing::IsSupersetOf({"DU_19", "DU_21"}));
  const std::string stored = RightAnswer(*ContentOf(quizable));
  EXPECT_EQ(stored,
            "<b>DU 20</b> \n<size=80%>Bǎihuì</size> "
            "<size=70%><b><color=#0C6656><alpha=#66>百会</b></size></color>");
  // The displayed form drops sizes and colours and turns the line break into a blank, hence the
  // two blanks after the code.
  EXPECT_EQ(AsShown(stored), "<b>DU 20</b>  Bǎihuì <nobr>百会</nobr>");
}

TEST_F(Questions, TooFewAnswersGiveNoContent) {
  mayLogErrors = true;
  auto& quizable = dynamic_cast<CurrentlySelectedQuizable&>(QuizableOf("name_DU_20"));
  quizable.getAnswersDynamically = false;
  // None of these is right, which is logged. With DU_20 added there is a right answer, but the
  // null entry doesn't count and three are too few. DU_3 makes four, and only then is there
  // content.
  quizable.answers = {{false, &Part("DU_1")}, {false, &Part("DU_2")}, {false, nullptr}};
  EXPECT_FALSE(ContentOf(quizable));
  EXPECT_TRUE(log.Has("No correct answer found, is null: True"));
  quizable.answers.push_back({true, &Part("DU_20")});
  EXPECT_FALSE(ContentOf(quizable));
  quizable.answers.push_back({false, &Part("DU_3")});
  EXPECT_TRUE(ContentOf(quizable));

  quizable.getAnswersDynamically = true;
  quizable.getDynamicAnswersType =
      CurrentlySelectedQuizable::GetDynamicAnswersType::withVisibilityTag;
  // A way of finding answers that doesn't work for this question throws, whereas the short lists
  // above give null.
  EXPECT_THROW(ContentOf(quizable), InvalidQuestionMetadataException);
}

TEST_F(Questions, CloseNeighboursStandBesideTheMark) {
  const std::pair<std::string, std::string> pairs[] = {
      {"DU_27", "DU_28"}, {"DU_28", "DU_27"}, {"BL_3", "BL_4"}, {"HT_5", "HT_6"}};
  std::vector<SharedQuestion> questions;
  // In the same order as the pairs, because the loop below takes it that the question on screen
  // belongs to its current pair. Answering is what brings up the next one.
  for (const auto& pair : pairs) questions.push_back(Question("name_" + pair.first));
  Play(questions, false);
  const auto placeOf = [](const Ref<SelectionObject>& part) {
    return Vec2(Camera::Main()->WorldToScreen(part->object->GetTransform().Position()));
  };
  const SelectionManager& parts = SelectionManager::Get();
  for (const auto& pair : pairs) {
    AwaitQuestion();
    // A name can stand for several parts, and each of them has to keep its distance from the
    // marked one on the screen.
    for (const auto& other : parts.GetSelectionObjectsFromCompleteCleanName(pair.second)) {
      EXPECT_GT(glm::distance(placeOf(parts.GetSingleSelection()), placeOf(other)), 18)
          << pair.first;
    }
    Answer(true);
  }
}

TEST_F(Questions, TheChoiceNarrowsThem) {
  const SelectionCategories lung{Value<SelectionCategory>("LU_points")};
  const QuizTags names{Value<QuizTag>("nameQuestions")};
  const QuizSetupManager& setups = *Quiz().setupManager;
  EXPECT_EQ(setups.GetFilteredQuizables({}, {}, {}).size(), 0u);
  EXPECT_EQ(setups.GetFilteredQuizables(lung, {}, names).size(), 11u);
  EXPECT_EQ(setups.GetFilteredQuizables(lung, {Value<BodypartCategory>("chest")}, names).size(),
            2u);

  QuizDisplayer* displayer = &Find<QuizDisplayer>();
  // Empty choices of body region and tag don't narrow anything here, and a quiz takes ten of the
  // questions found. Heart has fewer name questions than that, so its quiz is as long as there are
  // questions, nine.
  const QuizSetup whole = setups.GetQuizSetupData(lung, {}, {}, {}, displayer);
  EXPECT_EQ(whole->quizableQuestionsForCurrentQuiz.size(), 10u);
  const QuizSetup heart =
      setups.GetQuizSetupData({Value<SelectionCategory>("HT_points")}, {}, {}, names, displayer);
  EXPECT_EQ(heart->quizResultData->totalNrQuestions, 9);
  EXPECT_THAT(heart->quizResultData->quizTagUniqueIDs, testing::ElementsAre("name"));

  // The chest leaves two name questions of the Lung, as counted above. That is not enough for a
  // quiz, so there is no setup and a popup tells why.
  EXPECT_FALSE(
      setups.GetQuizSetupData(lung, {Value<BodypartCategory>("chest")}, {}, names, displayer));
  Settle();
  EXPECT_THAT(Text("Interface/Popups"), HasSubstr("too few questions"));
}

// Each quiz has enough points and explanations to choose from.
TEST_F(Questions, NoneOfAQuizIsAnsweredByAnEarlierOne) {
  const QuizSetupManager& setups = *Quiz().setupManager;
  for (const char* meridian :
       {"LU", "LI", "ST", "SP", "HT", "SI", "BL", "KID", "P", "SJ", "GB", "LIV", "REN", "DU"}) {
    SCOPED_TRACE(meridian);
    const SelectionCategories points{Value<SelectionCategory>(meridian + std::string("_points"))};
    for (int quiz = 0; quiz < 50; ++quiz) {
      std::set<std::string> pointsSeen, explanationsSeen;
      const auto setup = setups.GetQuizSetupData(points, {}, {}, {}, &Find<QuizDisplayer>());
      ASSERT_EQ(setup->quizableQuestionsForCurrentQuiz.size(), 10u);
      for (const SharedQuestion& question : setup->quizableQuestionsForCurrentQuiz) {
        Quizable& quizable = QuizableOf(question->id);
        const std::string& point = quizable.associatedSelectionObject->completeCleanName;
        const std::string explanation = quizable.Explanation();
        // Any question about a point gives its name away, so a name question must not follow one.
        // The other order is allowed, which is why the point is noted only after the check.
        ASSERT_FALSE(quizable.AsksForName() && pointsSeen.contains(point)) << question->id;
        ASSERT_FALSE(explanationsSeen.contains(explanation)) << question->id;
        pointsSeen.insert(point);
        // Questions without an explanation may occur several times in a quiz, so the empty text is
        // not remembered.
        if (!explanation.empty()) explanationsSeen.insert(explanation);
      }
    }
  }
}

TEST_F(Questions, ExplanationsSpeakOfTheirPoint) {
  std::map<std::string, int> uses;
  // Needs a full pass before the check, which asks how many questions share a text.
  for (const auto& quizable : Quiz().AllQuizables) ++uses[quizable->Explanation()];
  for (const auto& quizable : Quiz().AllQuizables) {
    if (quizable->AsksForName()) continue;
    const std::string code =
        ReplaceAll(quizable->associatedSelectionObject->completeCleanName, "_", "\u00A0");
    const std::string explanation = quizable->Explanation();
    // An explanation used by one question may leave out the point's code. A shared one has to
    // contain it, for example LU_7 written with a no-break space, or it couldn't be told which
    // point is meant.
    EXPECT_TRUE(explanation.find(code) != std::string::npos || uses[explanation] == 1)
        << quizable->uniqueID << ": " << explanation;
  }
  EXPECT_EQ(QuizableOf("connecting_LU_7").Explanation(),
            "LU: source\u00A0LU\u00A09, connecting\u00A0LU\u00A07, accumulation\u00A0LU\u00A06.");
}

TEST_F(Questions, AFileThatCannotBeHadFailsByItsCause) {
  mayLogErrors = true;
  QuizMetadata content;
  EXPECT_THROW(Await(content.LoadQuizMetadataFromFilePath("none.json", {})),
               InternetQuestionMetadataException);
  CancellationSource source;
  source.Cancel();
  // The file is as unobtainable as before, but a cancelled token takes precedence over the missing
  // connection.
  EXPECT_THROW(Await(content.LoadQuizMetadataFromFilePath("none.json", source.GetToken())),
               OperationCancelled);

  Files::Write(folders.persistent + "/secret.json", R"({"question": "outside"})");
  // Three steps up from data/selectionData/v1 lie the persistent folder and the file just written.
  // It exists, and loading it by this path must fail all the same.
  EXPECT_ANY_THROW(Await(content.LoadQuizMetadataFromFilePath("../../../secret.json", {})));
  // With a connection the failure can only come from the content, so the unfinished JSON must be
  // reported as invalid data.
  SetOnline(true);
  Files::Write(folders.persistent + "/data/selectionData/v1/bad.json", "{");
  EXPECT_THROW(Await(content.LoadQuizMetadataFromFilePath("bad.json", {})), InvalidData);
}

}  // namespace
