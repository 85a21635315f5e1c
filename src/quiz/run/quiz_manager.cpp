/*
 * Gathers the questions of the scene when the quiz comes up, abandons a running quiz when it goes
 * down, and finds tags, types and questions by unique ID through one shared search.
 */
#include "quiz/run/quiz_manager.h"

#include "engine/scene/world.h"
#include "quiz/questions/quizables.h"

namespace {

// Empty references are passed over and the first match wins. Null means that none has the ID.
template <class T>
T* FindByID(const std::vector<Ref<T>>& list, const std::string& uniqueID) {
  const auto found = std::ranges::find_if(
      list, [&](const auto& each) { return each && each->uniqueID == uniqueID; });
  return found == list.end() ? nullptr : found->Get();
}

}  // namespace

Task<> QuizManager::Initialize() {
  QuizRuningManager::IsRunning = false;
  const std::vector<Quizable*> found = world.GetAll<Quizable>();
  AllQuizables.assign(found.begin(), found.end());
  co_await resultdataManager->LoadStoredResultDataList();
  // Set only once the stored results are loaded, so it stays unset if loading throws.
  IsInitialized() = true;
}

void QuizManager::DeInitialize() {
  effectsManager->Deinitialize();
  runingManager->Abandon();
  IsInitialized() = false;
}

QuizTag* QuizManager::GetQuizTagByID(const std::string& uniqueID) const {
  return FindByID(quizTags, uniqueID);
}

QuizType* QuizManager::GetQuizType(const std::string& uniqueID) const {
  return FindByID(quizTypes, uniqueID);
}

Quizables QuizManager::GetQuizablesByUniqueID(const std::vector<std::string>& uniqueIDs) const {
  if (AllQuizables.empty() || uniqueIDs.empty()) {
    Log::Error(AllQuizables.empty() ? "AllQuizables list is empty" : "No unique IDs given");
    return {};
  }
  Quizables found;
  // The result follows the order of the IDs. Unknown ones are left out, and an ID given twice
  // yields its question twice.
  for (const std::string& id : uniqueIDs) {
    if (id.empty()) continue;
    if (Quizable* quizable = FindByID(AllQuizables, id)) found.emplace_back(quizable);
  }
  return found;
}
