/*
 * Reacts to the start, the end and the failure of a request with events, invokeables, objects,
 * texts or a loading screen. Lists pass each call on to the handlers they hold. For failures,
 * TargetFor or TextFor picks what fits the kind of exception; where that is left empty, the first
 * falls back on a default and the second leads to no text.
 */
#include "interface/media/request_handlers.h"

#include "engine/core/busy.h"
#include "interface/media/handling.h"
#include "interface/popups/questions.h"
#include "utilities/data/exceptions.h"

using namespace handling;

namespace {

void OpenPopup(const LocalizeableStringValue& text) {
  if (text) Tell(text.Value());
}

template <class Target>
const Target& TargetFor(const std::exception_ptr& failure, const Target& other,
                        const Target& fileMissing, const Target& networking,
                        const Target& cancelled, const Target& http) {
  // The order has to match the values of FailureKind, which index it, and isn't that of the
  // parameters: the value 1 picks fileMissing. A target left empty gives way to other, which may
  // be empty itself. The result refers to the caller's own argument, so that has to outlive its
  // use.
  const Target* targets[] = {&cancelled, &fileMissing, &networking, &http, &other};
  const Target& target = *targets[static_cast<size_t>(KindOf(failure))];
  return target ? target : other;
}

}  // namespace

Task<> LoadingHandlerList::OnStartLoading(CancellationToken token) {
  // No handler's task is awaited, so an end may reach a handler while its start is still running.
  for (const auto& handler : loadingHandlerContainers.Get()) {
    if (handler) handler->OnStartLoading(token).Forget();
  }
  co_return;
}
Task<> LoadingHandlerList::OnEndLoading(CancellationToken token) {
  for (const auto& handler : loadingHandlerContainers.Get()) {
    if (handler) handler->OnEndLoading(token).Forget();
  }
  co_return;
}

Task<> LoadingHandler_Events::OnStartLoading(CancellationToken) {
  Notify(onStartLoadingEvent);
  co_return;
}
Task<> LoadingHandler_Events::OnEndLoading(CancellationToken) {
  Notify(onEndLoadingEvent);
  co_return;
}

Task<> LoadingHandler_Invokeables::OnStartLoading(CancellationToken) {
  Invoke(OnStartLoadingInvokeable);
  co_return;
}
Task<> LoadingHandler_Invokeables::OnEndLoading(CancellationToken) {
  Invoke(OnEndLoadingInvokeable);
  co_return;
}

// One screen serves any number of starts, and an end that comes while it moves in counts.
Task<> SimpleFullScreenLoadingHandler_Mono::OnStartLoading(CancellationToken) {
  // Set before the early return, so that with a start, an end and another start during one
  // move-in, the last start wins and the screen stays.
  isLoading_ = true;
  if (loadingScreen_ || isMovingIn_) co_return;
  const Busy movingIn(isMovingIn_);
  const auto& screen = LoadingScreenManager::Instance()->defaultStringLoadingScreen;
  loadingScreen_ = co_await screen->ShowAsync(stringValue.Value());
  // An end that came during the move-in found loadingScreen_ still empty and could hide nothing,
  // so it is made up for here.
  if (!isLoading_) OnEndLoading({}).Forget();
}
Task<> SimpleFullScreenLoadingHandler_Mono::OnEndLoading(CancellationToken) {
  isLoading_ = false;
  // Emptied before the wait: a second end finds nothing to hide, and a start in the meantime opens
  // a screen of its own.
  if (const auto screen = std::exchange(loadingScreen_, {})) co_await screen->HideAsync();
}

void ExceptionHandlerList::HandleException(std::exception_ptr failure) {
  for (const auto& handler : exceptionHandlerContainers.Get()) {
    if (handler) handler->HandleException(failure);
  }
}

void ExceptionHandlerPopup::HandleException(std::exception_ptr failure) {
  // A cancelled request opens no popup; the other kinds share one text.
  if (KindOf(failure) != FailureKind::Cancelled) OpenPopup(popupMessageDefault);
}

void ExceptionHandler_DisplayExceptionString::HandleException(std::exception_ptr failure) {
  if (displayableString) displayableString->Display(failure ? MessageOf(failure) : "");
}

void ExceptionHandler_Invokeable::HandleException(std::exception_ptr /*failure*/) {
  Invoke(invokeOnExceptionGotten);
}

void ExceptionHandler_Events::HandleException(std::exception_ptr failure) {
  Notify(TargetFor(failure, defaultEvent, onFileNotFoundOrEmptyEvent, onNetworkingErrorsEvent,
                   onCancelledEvent, onHttpErrorsEvent));
}

void ExceptionHandler_NetworkingExceptionInvokeables::HandleException(std::exception_ptr failure) {
  Invoke(TargetFor(failure, defaultInvokeable, onFileNotFoundInvokeable, onNetworkingErrors,
                   onCancelledInvokeable, onHttpErrorsInvokeable));
}

void ExceptionHandler_ShowHide::HandleException(std::exception_ptr failure) {
  for (const auto& object : {onFileNotFoundOrEmptySceneObject, onNetworkingErrorsSceneObject,
                             onCancelledSceneObject, onHttpErrorsSceneObject}) {
    if (object) object->SetActive(false);
  }
  const auto& shown =
      TargetFor(failure, defaultSceneObject, onFileNotFoundOrEmptySceneObject,
                onNetworkingErrorsSceneObject, onCancelledSceneObject, onHttpErrorsSceneObject);
  // Empty if neither the fitting object nor the default one is set.
  if (shown) shown->SetActive(true);
}

void NetworkPopupExceptionHandler_Mono::Show(const std::string& text) { Tell(text); }

void NetworkExceptionTexts::HandleException(std::exception_ptr failure) {
  Log::Warning("handle exception: " + (failure ? MessageOf(failure) : ""));
  // Unlike with TargetFor, a kind whose text is left out shows nothing, not the text for unknown
  // failures. Leaving out the one for cancelled requests thus keeps them silent.
  if (const auto& text = TextFor(failure)) Show(text.Value());
}

const LocalizeableStringValue& NetworkExceptionTexts::TextFor(
    const std::exception_ptr& failure) const {
  // The first match wins, so a type that derives from another one listed here has to be asked for
  // before it.
  if (Is<OperationCancelled>(failure)) return OnOperationCancelledException;
  if (Is<MalformedAddress>(failure)) return OnMisformedUrlException;
  if (Is<NoInternetConnectionException>(failure)) return OnNoInternetException;
  if (Is<HTTPErrorException>(failure)) return OnHttpErrorException;
  if (Is<NetworkErrorException>(failure)) return OnNetworkErrorException;
  if (Is<ComponentNotFoundException>(failure)) return OnComponentNotFoundException;
  if (Is<CategoryNotFoundException>(failure)) return OnCategoryNotFoundException;
  return OnUnknownException;
}
