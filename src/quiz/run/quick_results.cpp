/*
 * Shows the result of a quiz and keeps the caller waiting until the window is closed.
 * OpenQuickResultsWindow stores the result, writes the labels, moves in the window and then the
 * verdict, and looks at closed_ once a frame. CloseResults, which OnEnable ties to the close
 * event, sets that flag. Because the flag is cleared after both moves, a close requested during
 * the opening has no effect.
 */
#include "quiz/run/quick_results.h"

#include "quiz/run/optional_pieces.h"
#include "quiz/run/quiz_manager.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/text/formats.h"

using optional_piece::Move;

void QuizQuickResultsDisplayer::OnEnable() {
  if (!closeQuickResultDisplayEvent) return;
  ListenWhileEnabled<&QuizQuickResultsDisplayer::CloseResults>(
      closeQuickResultDisplayEvent->Notify());
}

Task<> QuizQuickResultsDisplayer::OpenQuickResultsWindow(QuizResult result,
                                                         CancellationToken token) {
  quizResultData = result;
  if (!result) co_return Log::Error("missing quiz results, cannot display");
  WriteLabels();
  const bool passed = result->IsPassed();
  const auto verdict =
      passed ? quickResultScreenSuccesTweenable : quickResultScreenFailureTweenable;
  co_await Move(quickResultScreenTweenable, true, token);
  PlayQuizEffect(passed ? QuizEffectsTypes::passedQuiz : QuizEffectsTypes::FailedQuiz);
  co_await Move(verdict, true, token);

  closed_ = false;
  while (!closed_ && IsAlive() && !token.IsCancelled()) co_await NextFrame{};
  // The moves out are not given the token, so a wait that ended by cancellation still takes the
  // window away.
  co_await Move(verdict, false);
  co_await Move(quickResultScreenTweenable, false);
}

void QuizQuickResultsDisplayer::CloseResults() {
  if (!quizResultData) return Log::Error("missing quiz results, cannot close properly");
  closed_ = true;
}

void QuizQuickResultsDisplayer::WriteLabels() const {
  using UILabelUtilities::SetLabelText;
  const QuizResultData& result = *quizResultData;
  const int right = result.nrCorrectlyAnswered, wrong = result.totalNrQuestions - right;
  // A score of 7.5 is written as 75%: it is multiplied by 10 and shown without decimals.
  SetLabelText(scoreLabel.Get(), Format("{0:F0}%", {10 * result.GetQuizScore()}));
  SetLabelText(correctLabel.Get(), Format("{0}: {1}", {correctString.Value(), right}));
  SetLabelText(incorrectLabel.Get(), Format("{0}: {1}", {incorrectString.Value(), wrong}));
  SetLabelText(mainLabel.Get(),
               Format("{0}: {1} {2}\n\n<i><size=80%>{3}</i></size>",
                      {completedQuizInTextString.Value(), result.GetTimeTaken(),
                       minutesString.Value(), moreDetailedInformationCheckResultsString.Value()}));
}
