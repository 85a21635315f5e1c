/*
 * Turns the user's choice into a quiz that is ready to run. GetFilteredQuizables collects what
 * fits, which is shuffled and handed to Draw to pick a varied set, and PutNamesFirst then orders
 * it. The setup keeps both the full list of fitting questions and the drawn ones, along with an
 * empty result to be filled during the run.
 */
#include "quiz/run/quiz_setup.h"

#include <set>

#include "interface/popups/questions.h"
#include "quiz/questions/quizables.h"
#include "quiz/run/quiz_displayer.h"
#include "quiz/run/quiz_manager.h"
#include "utilities/data/lists.h"

namespace {

// One common entry is enough, and an empty list overlaps with nothing. So no categories means no
// questions, while empty regions or tags are not tested at all.
template <class T>
bool Overlap(const std::vector<T>& some, const std::vector<T>& others) {
  return std::ranges::find_first_of(some, others) != some.end();
}

// Needs a question with a selection object, which GetFilteredQuizables makes sure of.
const std::string& PointOf(const Ref<Quizable>& quizable) {
  return quizable->associatedSelectionObject->completeCleanName;
}

// Most questions name their point, and an explanation may hold the answers of all that share it. So
// each point and each explanation comes once, as long as there are others; points repeat first.
Quizables Draw(Quizables fitting, size_t count) {
  std::set<std::string> points, explanations;
  Quizables drawn;
  // Pass 0 takes only new points with new explanations, pass 1 also known points, pass 2 also
  // known explanations. Take A with text x, A with text y and B with text x, and a count of 3: the
  // first comes in pass 0, the second in pass 1, the third in pass 2.
  for (int pass = 0; pass < 3; ++pass) {
    for (auto& quizable : fitting) {
      if (!quizable || drawn.size() == count) continue;
      const std::string explanation = quizable->Explanation();
      const int told = explanations.contains(explanation) ? 2 : points.contains(PointOf(quizable));
      if (told > pass) continue;
      points.insert(PointOf(quizable));
      // An empty explanation gives nothing away, so it never counts as told.
      if (!explanation.empty()) explanations.insert(explanation);
      // Leaves an empty place in the list, which later passes skip, so no question is drawn twice.
      drawn.push_back(std::exchange(quizable, {}));
    }
  }
  return drawn;
}

// A point that comes again is first asked for its name.
void PutNamesFirst(Quizables& questions) {
  for (auto question = questions.begin(); question != questions.end(); ++question) {
    if (!(*question)->AsksForName()) continue;
    // Swaps with the earliest question on the same point: A, B, A's name becomes A's name, B, A.
    // Without an earlier one the search ends at the question itself and nothing moves.
    std::iter_swap(question, std::find_if(questions.begin(), question, [&](const auto& earlier) {
                     return PointOf(earlier) == PointOf(*question);
                   }));
  }
  std::ranges::stable_partition(questions, [](const auto& each) { return each->isToldByNames; });
}

void LogChoice(const QuizResultData& choice) {
  ListExtensions::DebugLogList(choice.selectionCategoryUniqueIDs, "selectionCategories", true);
  ListExtensions::DebugLogList(choice.bodypartCategoryUniqueIDs, "bodypartCategories", true);
  ListExtensions::DebugLogList(choice.quizTypeUniqueIDs, "quizTypes", true);
  ListExtensions::DebugLogList(choice.quizTagUniqueIDs, "quizTags", true);
}

}  // namespace

QuizSetup QuizSetupManager::GetQuizSetupData(SelectionCategories categories,
                                             BodypartCategories regions, QuizTypes types,
                                             QuizTags tags, QuizDisplayer* displayer) const {
  Quizables fitting = GetFilteredQuizables(categories, regions, tags);
  // Even a minimum of 0 demands one question.
  if (std::ssize(fitting) < std::max(1, minNrOfQuestions)) {
    Log::Info("no enougg 1: ");
    Tell(notEnoughQuestionsGottenToRun.Value());
    return nullptr;
  }
  Log::Info("quizSetupData._allQuizablesForCriteria: " + std::to_string(fitting.size()));
  // Draw favours what comes early in the list, so without this the same choice would give much the
  // same quiz.
  ListUtilities::Shuffle(fitting);

  const auto setup = std::make_shared<QuizSetupData>(
      QuizSetupData{{categories, regions, types, tags, fitting}, {}, displayer});
  auto& questions = setup->quizableQuestionsForCurrentQuiz;
  Quizables drawn = Draw(fitting, questionsPerQuiz);
  PutNamesFirst(drawn);
  for (const auto& quizable : drawn) {
    if (auto question = quizable->GetQuizableQuestion()) questions.push_back(question);
  }
  // Counts the questions that were really made. If one of 10 drawn yields none, the result starts
  // with 9.
  setup->quizResultData = std::make_shared<QuizResultData>(std::ssize(questions), *setup);
  LogChoice(*setup->quizResultData);
  return setup;
}

Quizables QuizSetupManager::GetFilteredQuizables(const SelectionCategories& categories,
                                                 const BodypartCategories& regions,
                                                 const QuizTags& tags) const {
  Log::Debug("get filtered quizables;");
  if (regions.empty()) Log::Debug("not filtering by bodypart");
  if (tags.empty()) Log::Debug("not filtering by tag");
  Quizables fitting;
  for (const auto& quizable : QuizManager::Get().AllQuizables) {
    const SelectionObject* part = quizable ? quizable->associatedSelectionObject.Get() : nullptr;
    if (!part || !Overlap(part->selectionCategories, categories)) continue;
    if (!regions.empty() && !Overlap(part->bodypartCategories, regions)) continue;
    if (!tags.empty() && !std::ranges::count(tags, quizable->quizTag)) continue;
    if (quizable->IsRunable()) {
      fitting.push_back(quizable);
    } else {
      Log::Debug("quizable not runable: " + quizable->object->name);
    }
  }
  Log::Debug("nr filtered found: " + std::to_string(fitting.size()));
  return fitting;
}
