#pragma once
#include <string>
#include <vector>

#include "body/selection/region.h"
#include "body/selection/selection_category.h"
#include "localization/type_localizers.h"

// What questions are sorted by.
class QuestionKind : public Asset {
 public:
  FIELDS(Asset, uniqueID, icon, categoryName)
  std::string uniqueID;  // stands in the files of results
  Ref<Texture> icon;
  LocalizeableStringValue categoryName;
};
class QuizTag : public QuestionKind {};
class QuizType : public QuestionKind {};
using QuizTags = std::vector<Ref<QuizTag>>;
using QuizTypes = std::vector<Ref<QuizType>>;

class Quizable;
using Quizables = std::vector<Ref<Quizable>>;

// What the user wants to be asked about, and what there is to ask about it.
struct QuizChoice {
  SelectionCategories selectionCategories;
  BodypartCategories bodypartCategories;  // none means all
  QuizTypes quizTypes;                    // only recorded
  QuizTags quizTags;                      // none means all
  Quizables allQuizablesForCriteria;

  inline static std::weak_ptr<const QuizChoice> ofRunningQuiz;
};
