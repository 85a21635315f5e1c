#pragma once
#include "kit/commands/show_hide.h"
#include "quiz/questions/quizable_question.h"
#include "quiz/results/quiz_records.h"

class QuizDisplayer;

// All that one run needs.
struct QuizSetupData : QuizChoice {
  std::vector<SharedQuestion> quizableQuestionsForCurrentQuiz;
  Ref<QuizDisplayer> quizDisplayer;
  QuizResult quizResultData;
  std::shared_ptr<ShowHideSceneObjects> showHideSceneObjectsBeforeQuestion;

  bool IsRunable() const { return !quizableQuestionsForCurrentQuiz.empty() && quizDisplayer; }
};
using QuizSetup = std::shared_ptr<QuizSetupData>;

// Draws the questions of a quiz from those that fit the user's choice.
class QuizSetupManager : public Asset {
 public:
  static constexpr size_t questionsPerQuiz = 10;

  FIELDS(Asset, notEnoughQuestionsGottenToRun, minNrOfQuestions, maxNrOfQuestions)
  LocalizeableStringValue notEnoughQuestionsGottenToRun;
  int minNrOfQuestions = 5;
  int maxNrOfQuestions = 10;  // has no effect

  // Nothing, after telling the user, if too few fit.
  QuizSetup GetQuizSetupData(SelectionCategories categories, BodypartCategories regions,
                             QuizTypes types, QuizTags tags, QuizDisplayer* displayer) const;
  // Regions and tags narrow the choice only if there are any.
  Quizables GetFilteredQuizables(const SelectionCategories& categories,
                                 const BodypartCategories& regions, const QuizTags& tags) const;
};
