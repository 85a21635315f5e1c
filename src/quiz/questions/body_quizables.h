#pragma once
#include "engine/scene/asset.h"
#include "quiz/questions/quizables.h"

// Makes the quizables of the body below its own object: one that asks for the name of each point,
// and one for each of the fact questions that the build has written.
class BodyQuizables : public Component {
 public:
  static constexpr int order = -400;  // after the body, and before the managers look for them

  FIELDS(Component, pointTag, nameQuestion, nameTag, factQuestions, factTag, quizType)
  std::string pointTag;  // the visibility tag of points
  LocalizeableStringValue nameQuestion;
  Ref<QuizTag> nameTag;
  Ref<TextAsset> factQuestions;
  Ref<QuizTag> factTag;
  Ref<QuizType> quizType;

  void OnCreate() override;

 private:
  using Points = std::map<std::string, SelectionObject*>;  // by clean name

  void MakeNameQuestions(const Points& points);
  void MakeFactQuestions(const Points& points);
  template <class Kind>
  Kind& Make(const std::string& id, SelectionObject* point, const Ref<QuizTag>& tag);

  std::vector<std::shared_ptr<QuizMetadataAsset>> contents_;
};
