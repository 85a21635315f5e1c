/*
 * Makes the questions about the points of the body when the component is created, so that the
 * scene needn't hold them. OnCreate gathers the points by clean name, and both makers work from
 * that map: one gives each point a question for its name, the other joins the facts read from JSON
 * to their points. Make puts each quizable on a new object below this one.
 */
#include "quiz/questions/body_quizables.h"

#include "engine/scene/world.h"
#include "quiz/questions/currently_selected_quizable.h"
#include "utilities/data/json.h"

namespace fact_table {

struct FactQuestion {
  // The point is matched with the clean name of a part of the body.
  std::string uniqueID, point;
  bool isToldByNames = false;
  std::vector<SharedQuizMetadata> localizedItems;
  RECORD(FactQuestion, uniqueID, point, isToldByNames, localizedItems)
};

struct FactQuestions {
  std::vector<std::string> languages;
  std::vector<FactQuestion> questions;
  RECORD(FactQuestions, languages, questions)
};

}  // namespace fact_table

void BodyQuizables::OnCreate() {
  Points points;  // of one side
  for (SelectionObject* part : world.GetAll<SelectionObject>()) {
    // The map keeps the first part of each name, so two points that share a name, one on each
    // side, get one set of questions.
    if (part->visibilityTag == pointTag) points.emplace(part->completeCleanName, part);
  }
  MakeNameQuestions(points);
  MakeFactQuestions(points);
}

// The id names the object and is the uniqueID too, so ids must differ. A point "ST36" gets
// "name_ST36", while facts bring their ids along.
template <class Kind>
Kind& BodyQuizables::Make(const std::string& id, SelectionObject* point, const Ref<QuizTag>& tag) {
  Kind& quizable = SceneObject::Create(id, object.Get()).Add<Kind>();
  quizable.uniqueID = id;
  quizable.associatedSelectionObject = point;
  quizable.quizType = quizType;
  quizable.quizTag = tag;
  return quizable;
}

void BodyQuizables::MakeNameQuestions(const Points& points) {
  using Answers = CurrentlySelectedQuizable::GetDynamicAnswersType;
  for (const auto& [name, point] : points) {
    auto& quizable = Make<CurrentlySelectedQuizable>("name_" + name, point, nameTag);
    quizable.question = nameQuestion;
    quizable.getAnswersDynamically = true;
    // No answers are stored here: the quizable looks for them among its point's categories when
    // the question is prepared.
    quizable.getDynamicAnswersType = Answers::withSameSelectionCategory;
  }
}

void BodyQuizables::MakeFactQuestions(const Points& points) {
  auto facts = ReadJson<fact_table::FactQuestions>(factQuestions->text);
  for (auto& fact : facts.questions) {
    const auto point = points.find(fact.point);
    // Facts about a point that this body doesn't have are skipped without a message.
    if (point == points.end()) continue;
    // The quizable below gets a plain pointer to this asset, so contents_ has to keep it alive.
    const auto& content = contents_.emplace_back(std::make_shared<QuizMetadataAsset>());
    content->languages = facts.languages;
    // Each fact is used once, so its items can be moved, while the languages are copied because
    // every question needs them.
    content->localizedItems = std::move(fact.localizedItems);
    auto& quizable = Make<JsonQuizable>(fact.uniqueID, point->second, factTag);
    quizable.supportedLanguages = facts.languages;
    quizable.metadataAsset = content.get();
    quizable.isToldByNames = fact.isToldByNames;
  }
}
