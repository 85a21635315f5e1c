/*
 * Runs the steps of a question between two checks of the token, so that a cancellation during a
 * step surfaces once that step has returned. A missing step counts as done.
 */
#include "quiz/questions/quizable_question.h"

#include "engine/core/log.h"

// The step is taken by value, as the coroutine must own it while it is suspended.
Task<> QuizableQuestion::Run(Step step, CancellationToken token) {
  token.ThrowIfCancelled();
  if (step) co_await step();
  token.ThrowIfCancelled();
}

Task<> QuizableQuestion::LoadQuestionMetadata(CancellationToken token) {
  token.ThrowIfCancelled();
  // The content is replaced before the second check, so a cancelled load may still leave new
  // metadata behind.
  if (loadMetadataTask) metadata = co_await loadMetadataTask();
  token.ThrowIfCancelled();
}

bool QuizableQuestion::IsMetadataValid() const {
  const char* fault = !metadata                    ? "missing metadata, question not valid"
                      : metadata->question.empty() ? "missing question, not valid"
                      : metadata->answers.empty()  ? "missing _quizAnswers, question not valid"
                                                   : nullptr;
  if (fault) Log::Info(fault);
  return !fault;
}
