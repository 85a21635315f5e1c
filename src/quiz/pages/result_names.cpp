/*
 * Turns the ids stored with a quiz result into names to be read. The three lookups differ only in
 * the list of ids, the manager they ask and the member that holds the name; NamesOf does the work
 * for them.
 */
#include "quiz/pages/result_names.h"

#include "quiz/run/quiz_manager.h"

namespace result_names {
namespace {

// Find has to return a plain pointer, null for an unknown id. Names keep the order of the ids, but
// bad ids are logged and dropped, so the list can be shorter: "a", "" and "b" give two names at
// most.
template <class Find, class Name>
Names NamesOf(const QuizResultData::IDs& ids, Find find, Name name, const char* noID,
              const char* unknown) {
  Names names;
  for (const std::string& id : ids) {
    if (id.empty()) {
      Log::Error(noID);
    } else if (const auto* found = find(id)) {
      names.push_back((found->*name).Value());
    } else {
      Log::Error(unknown + id);
    }
  }
  return names;
}

}  // namespace

Names OfCategories(const QuizResultData& result) {
  return NamesOf(
      result.selectionCategoryUniqueIDs,
      [](const auto& id) { return SelectionCategoryManager::Get().GetFromIdentifier(id); },
      &SelectionCategory::longName, "no id given for selection cateogry",
      "could not find selection category with id:");
}

Names OfRegions(const QuizResultData& result) {
  return NamesOf(
      result.bodypartCategoryUniqueIDs,
      [](const auto& id) { return BodypartCategoriesManager::Get().GetFromIdentifier(id); },
      &BodypartCategory::localizedBodypartName, "no id given for bodypart cateogry",
      "could not find biodypart category with id:");
}

Names OfTags(const QuizResultData& result) {
  return NamesOf(
      result.quizTagUniqueIDs, [](const auto& id) { return QuizManager::Get().GetQuizTagByID(id); },
      &QuizTag::categoryName, "no id given for stag cateogry",
      "could not find tag category with id:");
}

// With "Lung" and "Heart" this gives "Lung+", with "Lung" alone "Lung", and with no known category
// "-".
std::string Header(const Names& categories) {
  if (categories.empty()) return "-";
  return categories.front() + (categories.size() > 1 ? "+" : "");
}

}  // namespace result_names
