/*
 * Drives one request from start to outcome. StartRequest decides whether to run at all, lets Run
 * do the steps and turns what it throws into log lines and a report. The waiting variant first
 * cancels the run before it and holds back until busy_ is clear. Cancellation goes through
 * tokenSource_, which the runs share until CancelRequest drops it.
 */
#include "content/requests/data_request.h"

#include "engine/core/busy.h"
#include "engine/core/errors.h"
#include "kit/core/app_state.h"

Task<> DataRequest<>::StartRequest() {
  const auto& language = appState.languageISO;
  // A success counts only for the language it was reached in: after one in "en", a start in "de"
  // runs again.
  if (onlyRunSuccesfullyOnce && finishedSuccesfully_ &&
      finishedSuccesfullyLanguageISO_ == language) {
    Log::Debug("dont run webrequest again, chosen to only run once succesfully");
    OnAlreadyFinishedSuccesfully()();
    co_return;
  }
  finishedSuccesfully_ = false;
  // A source that is already there is kept, because the waiting variant has just made one and a
  // cancel must reach this run through it.
  if (!tokenSource_) tokenSource_.emplace();
  const auto token = tokenSource_->GetToken();
  const auto identifier = identifier_;
  try {
    co_await Run(token);
  } catch (const TaskCancelled&) {
    Log::Warning("CANCELLED datarequest");
  } catch (const std::exception& error) {
    finishedSuccesfully_ = false;
    Log::Warning("FAILED datarequest, error: " + std::string(error.what()) +
                 " trac: " + TraceOf(error) + " id:" + identifier);
    // A run that was cancelled meanwhile is logged but not reported, so the user sees no error for
    // a request that was given up.
    if (!token.IsCancelled()) Report(std::current_exception());
  }
  busy_ = false;
  // A cancelled run leaves the loading display alone, as a newer run may be showing its own by
  // now. After a failure this call is what ends the display if Run never got that far.
  if (token.IsCancelled() || !loadingHandler_) co_return;
  try {
    co_await loadingHandler_->OnEndLoading(token);
  } catch (const std::exception&) {  // the run has its outcome already
  }
}

Task<> DataRequest<>::Run(CancellationToken token) {
  Log::Info("try run request ");
  token.ThrowIfCancelled();
  if (loadingHandler_) co_await loadingHandler_->OnStartLoading(token);
  std::optional<Task<>> lastStart;
  for (const auto& start : OnStartLoading) lastStart = start();
  if (lastStart) co_await *lastStart;
  co_await NextFrame{};
  const bool isValid = co_await GetAndHandle(token);
  if (!token.IsCancelled() && loadingHandler_) co_await loadingHandler_->OnEndLoading(token);
  token.ThrowIfCancelled();
  // No value is neither a success nor an error: the run ends quietly and finishedSuccesfully_
  // keeps the false it got at the start.
  if (!isValid) co_return;
  // hasAssociatedGo_ tells "none was given" from "it is gone by now". Without an object the run
  // succeeds, but with one that vanished or is inactive it doesn't.
  finishedSuccesfully_ = !hasAssociatedGo_ || (associatedGo_ && associatedGo_->IsActive());
  if (finishedSuccesfully_) finishedSuccesfullyLanguageISO_ = appState.languageISO;
}

void DataRequest<>::Report(const std::exception_ptr& failure) const {
  if (!exceptionHandler_) return;
  try {
    exceptionHandler_->HandleException(failure);
  } catch (const std::exception&) {  // the failure itself stands in the log
  }
}

Task<> DataRequest<>::WaitTillCancelledCurrentRequestThenStartNewRequest() {
  const auto identifier = identifier_;
  CancelRequest();
  tokenSource_.emplace();
  const auto token = tokenSource_->GetToken();
  // Of several calls that wait here only the newest goes on, because each new call cancels the
  // token of the one before.
  while (busy_ && !token.IsCancelled()) {
    Log::Info("await till no longer busy. busy: True");
    co_await NextFrame{};
  }
  if (token.IsCancelled()) {
    Log::Info("cancel request before start, cancellation already requested, id:" + identifier);
    co_return;
  }
  Log::Info("start before busy ");
  const Busy busy(busy_);
  co_await StartRequest();
  Log::Info("start after busy ");
}

void DataRequest<>::CancelRequest() {
  if (!tokenSource_) return;
  Log::Info("cancel reqest");
  tokenSource_->Cancel();
  // Tokens already handed out stay cancelled. Dropping the source makes the next start create a
  // fresh one, as it would otherwise begin with a cancelled token.
  tokenSource_.reset();
}

void DataRequest<>::SetToLoadingState() {
  if (loadingHandler_) loadingHandler_->OnStartLoading({}).Forget();
}
