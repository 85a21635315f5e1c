/*
 * Swaps menu pages in pairs by tweens: the setup against the results, and inside the results the
 * overview against the questions. OnCreate sets the first state and ties three of the four swaps
 * to events; the swap to the questions has to be called directly.
 */
#include "quiz/pages/menu_pages.h"

#include "quiz/run/optional_pieces.h"

namespace {

// Neither tween is awaited, so both run side by side and the caller goes on at once.
void Exchange(const Ref<TweenableBase>& coming, const Ref<TweenableBase>& leaving) {
  optional_piece::Bring(coming, true).Forget();
  optional_piece::Bring(leaving, false).Forget();
}

}  // namespace

void QuizMenuPagesManager::OnCreate() {
  using This = QuizMenuPagesManager;
  if (OpenSetupEvent) ListenForLife<&This::OpenSetupPage>(OpenSetupEvent->Notify());
  if (OpenOverviewResultsEvent) {
    ListenForLife<&This::OpenOverviewResultPage>(OpenOverviewResultsEvent->Notify());
  }
  if (subMenuResult_overviewEvent) {
    ListenForLife<&This::OpenSubmenuOverviewResults>(subMenuResult_overviewEvent->Notify());
  }
  // The inner pair starts on the overview while the results around it are still out, so the
  // results open on the overview unless the questions were asked for before.
  setupTweener->HardSetTweenIn();
  resultsTweener->HardSetTweenOut();
  subMenuResults_overviewTweener->HardSetTweenIn();
  subMenuResults_questionsweener->HardSetTweenOut();
}

void QuizMenuPagesManager::OpenSetupPage() { Exchange(setupTweener, resultsTweener); }

void QuizMenuPagesManager::OpenOverviewResultPage() { Exchange(resultsTweener, setupTweener); }

void QuizMenuPagesManager::OpenSubmenuOverviewResults() {
  Exchange(subMenuResults_overviewTweener, subMenuResults_questionsweener);
}

void QuizMenuPagesManager::OpenSubmenuQuestionResults() {
  Log::Info("copen questions tweener");
  Exchange(subMenuResults_questionsweener, subMenuResults_overviewTweener);
}

void RestartQuiz::Setup(QuestionResults questionResults, QuizResult result) {
  quizQuestionResultsData = std::move(questionResults);
  quizResultData = std::move(result);
}

void RestartQuiz::OnEnable() {
  if (retryQuizEvent) ListenWhileEnabled<&RestartQuiz::RetrySameQuiz>(retryQuizEvent->Notify());
}
