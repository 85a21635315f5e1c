#pragma once
#include "quiz/questions/quizables.h"

// A point as an answer.
struct QuizSelectionObjectAnswer {
  bool isCorrect = false;
  Ref<SelectionObject> selectionObject;
  RECORD_FIELDS(isCorrect, selectionObject)

  bool IsValid() const { return static_cast<bool>(selectionObject); }
  bool IsCorrect() const { return isCorrect; }
  std::string GetAnswer() const;  // code, pinyin and characters
  std::optional<QuizAnswer> GetQuizAnswer() const;
};

// Asks for the name of its point. The wrong answers are given, or drawn from its neighbours.
class CurrentlySelectedQuizable : public Quizable {
 public:
  using Answers = std::vector<QuizSelectionObjectAnswer>;
  enum class GetDynamicAnswersType { all, withVisibilityTag, withSameSelectionCategory };

  FIELDS(Quizable, question, answers, getAnswersDynamically, getDynamicAnswersType,
         visibilityTagToUse)
  LocalizeableStringValue question;
  Answers answers;
  bool getAnswersDynamically = false;
  GetDynamicAnswersType getDynamicAnswersType = GetDynamicAnswersType::all;
  std::string visibilityTagToUse;

  SharedQuestion GetQuizableQuestion() override;
  bool IsSetupCorrectlyInEditor() override;
  bool AsksForName() const override { return true; }
  Answers GetAnswersDynamically() const;  // the right one last
  // Up to three of the ten that are nearest, each name once.
  Answers GetWrongAnswerDynamically(const SelectionObjects& selectionObjectsToUse) const;
  // The point's own view, or a closer one if its mark would hide a neighbour.
  CamView GetView() const;

 private:
  Task<> GetPostSetupTask() { return FlyToQuestion(GetView()); }
  Task<SharedQuizMetadata> GetQuizMetadataTask();
  SelectionObjects Candidates() const;
  SelectionObjects PartsOfOwnCategories() const;
};
ENUMERATORS(CurrentlySelectedQuizable::GetDynamicAnswersType, "all", "withVisibilityTag",
            "withSameSelectionCategory");
