/*
 * Starts requests on behalf of scene data and turns their results into events and actions. A start
 * is not awaited, so InvokeNow returns before the request is done.
 */
#include "content/requests/data_request_components.h"

void InvokeDataRequestStart::InvokeNow() {
  if (!dataRequest) return;
  if (waitTillfullyCancelledCurrentRequest) {
    dataRequest->WaitTillCancelledCurrentRequestThenStartNewRequest().Forget();
  } else {
    // Cancels and starts at once, without waiting for the old run to unwind, so the two may
    // overlap for a while.
    dataRequest->CancelRequest();
    dataRequest->StartRequest().Forget();
  }
}

Task<> DataRequestResultHandler_BoolResultInvokeables::HandleResult(bool result,
                                                                    CancellationToken /*token*/) {
  const auto& event = result ? OnSucces : OnFail;
  if (event) event->NotifyNow();
  co_return;
}

Task<> DataRequestResultHandler_DisplayString::HandleResult(std::string result,
                                                            CancellationToken /*token*/) {
  // An empty result is passed on for display as well.
  if (displayableString) displayableString->Display(result);
  const auto& event = result.empty() ? OnEmpty : OnGotText;
  // The event is notified before the action is invoked, and either may be missing.
  if (event) event->NotifyNow();
  const auto& action = result.empty() ? invokeOnNoDataGotten : invokeOnGotData;
  if (action) action->InvokeNow();
  co_return;
}
