/*
 * Takes one question through its life on the screen. ShowQuestion goes from the loading screen to
 * the marked answer, and HideQuestion clears what is still standing afterwards. Prepare loads the
 * content while the loading screen covers the scene. Both public methods test for the description
 * piece to choose how the question ends, so the two tests must stay alike.
 */
#include "quiz/run/question_runner.h"

#include "quiz/run/quiz_manager.h"

namespace {

constexpr double pauseMilliseconds = 800;

}  // namespace

Task<QuizAnswer> SingleQuizableQuestionRunner::ShowQuestion(CancellationToken token) {
  token.ThrowIfCancelled();
  quizDisplayer_->HideMedia();
  co_await quizDisplayer_->ShowQuestionLoadingScreen(token);
  // Prepare's failure is kept for later, since C++ allows no co_await inside a catch block and the
  // loading screen has to go before the caller hears of it.
  std::exception_ptr failure;
  try {
    co_await Prepare(token);
  } catch (...) {
    failure = std::current_exception();
  }
  co_await quizDisplayer_->HideQuestionLoadingScreen(token);
  if (failure) std::rethrow_exception(failure);

  PlayQuizEffect(QuizEffectsTypes::questionTransition);
  co_await quizableQuestion_->PostSetupQuestion(token);
  co_await quizDisplayer_->SetQuestionUI(quizableQuestion_, token);
  co_await quizDisplayer_->SetupMedia(quizableQuestion_->metadata, token);
  co_await quizDisplayer_->SetButtonsUI(quizableQuestion_, token);

  const QuizAnswer answer = co_await quizDisplayer_->WaitAndHandleUserAnswer(token);
  co_await quizDisplayer_->SetButtonsResultUI(answer, token);
  if (quizDisplayer_->descriptionDisplayer) {
    co_await Milliseconds(pauseMilliseconds, token);
    quizDisplayer_->CleanupMedia(token).Forget();
    co_await quizDisplayer_->SetDescriptionUI(quizableQuestion_, answer, token);
  }
  co_return answer;
}

Task<> SingleQuizableQuestionRunner::Prepare(CancellationToken token) {
  OnQuizVisibilitySetupStart();
  co_await quizableQuestion_->SetupQuestion(token);
  co_await quizableQuestion_->LoadQuestionMetadata(token);
  quizDisplayer_->SetMediaUI(quizableQuestion_->metadata);
  OnQuizVisibilitySetupEnd();
  // Tested before the metadata, so that a load cut short by cancellation is reported as such and
  // not as an incomplete question.
  token.ThrowIfCancelled();
  if (!quizableQuestion_->IsMetadataValid()) {
    throw InvalidQuestionMetadataException("the question is incomplete");
  }
}

Task<> SingleQuizableQuestionRunner::HideQuestion(CancellationToken token) {
  quizDisplayer_->CleanupMedia(token).Forget();
  co_await quizableQuestion_->CleanupQuestion(token);
  co_await Milliseconds(pauseMilliseconds, token);
  if (quizDisplayer_->descriptionDisplayer) {
    co_await quizDisplayer_->CleanDescriptionUI(token);
  } else {
    co_await quizDisplayer_->CleanButtonsUI(token);
    co_await quizDisplayer_->CleanQuestionUI(token);
  }
}
