/*
 * Carries out the handlers that show, hide, move or label things while a request loads or after it
 * failed. The start of a load puts a state on the scene that its end takes back, and a failure
 * puts up a message that ResetExceptionState, where there is one, removes. The helpers at the top
 * keep the order of showing and hiding the same throughout. Handlers differ in how they treat a
 * cancellation: some ignore it, some skip their work and some throw.
 */
#include "interface/media/simple_handlers.h"

#include "interface/media/handling.h"
#include "interface/popups/questions.h"
#include "utilities/data/exceptions.h"
#include "utilities/scene/interface_elements.h"

using namespace handling;
using UILabelUtilities::SetLabelText;

namespace {

// Works for a single object as well as for a list. Hiding comes last, so an object on both sides
// ends up hidden.
template <class Objects>
void Swap(const Objects& shown, const Objects& hidden) {
  SetActive(shown, true);
  SetActive(hidden, false);
}

void ShowLabel(const Ref<SceneObject>& label, const std::string& text) {
  SetActive(label, true);
  SetLabelText(label.Get(), text);
}
// The text goes too, or an old message would be back as soon as something else shows the label.
void HideLabel(const Ref<SceneObject>& label) {
  SetActive(label, false);
  SetLabelText(label.Get(), "");
}

}  // namespace

Task<> ListShowHideLoadingHandler_Mono::OnStartLoading(CancellationToken token) {
  if (token.IsCancelled()) co_return;
  Swap(showWhileLoading, hideWhileLoading);
  // Comes after the lists for the whole load and so overrules them: an object in both
  // showWhileLoading and hideOnStartLoading ends up hidden.
  Swap(showOnStartLoading, hideOnStartLoading);
}
// Doesn't look at the token: a request cancelled halfway has already changed the scene, and its
// loading objects would stay otherwise.
Task<> ListShowHideLoadingHandler_Mono::OnEndLoading(CancellationToken) {
  // The reverse of the Swap at the start, so it can't be a Swap with the same order: what is in
  // both lists ends up shown again.
  SetActive(showWhileLoading, false);
  SetActive(hideWhileLoading, true);
  Swap(showOnEndLoading, hideOnEndLoading);
  co_return;
}

Task<> SimpleShowHideLoadingHandler_Mono::OnStartLoading(CancellationToken token) {
  if (token.IsCancelled()) co_return;
  Swap(showWhileLoading, hideWhileLoading);
  Swap(showOnLoadingStart, hideOnLoadingStart);
}
// Runs for a cancelled request too, for the same reason as in the list version.
Task<> SimpleShowHideLoadingHandler_Mono::OnEndLoading(CancellationToken) {
  SetActive(showWhileLoading, false);
  SetActive(hideWhileLoading, true);
  Swap(showOnLoadingEnd, hideOnLoadingEnd);
  co_return;
}

Task<> SimpleTextLoadingHandler_Mono::OnStartLoading(CancellationToken token) {
  token.ThrowIfCancelled();
  ShowLabel(label, loadingText.Value());
  co_return;
}
Task<> SimpleTextLoadingHandler_Mono::OnEndLoading(CancellationToken token) {
  token.ThrowIfCancelled();
  // The text can stay in the hidden label, since the next start writes it anew.
  SetActive(label, false);
  co_return;
}

Task<> TweenableLoadingHandler_Mono::OnStartLoading(CancellationToken token) {
  if (token.IsCancelled()) co_return;
  // The object may be destroyed during any of these frames, so it is checked in each round and
  // once more after the loop.
  while (tweenable && (tweenable->IsCurrentlyTweeningIn() || tweenable->IsCurrentlyTweeningOut())) {
    co_await NextFrame{};
  }
  if (!tweenable) co_return;
  tweenable->HardReset();
  co_await tweenable->TweenInAsync(token);
}
Task<> TweenableLoadingHandler_Mono::OnEndLoading(CancellationToken token) {
  if (token.IsCancelled() || !tweenable) co_return;
  // The move out goes on by itself while this task ends at once. Otherwise the task lasts as long
  // as the move.
  if (dontWaitForTweeningOut) co_return tweenable->TweenOutVoid();
  co_await tweenable->TweenOutAsync(token);
}

// Makes no difference between failures, so a cancellation shows the objects too.
void Default_ShowHide_ExceptionHandler::HandleException(std::exception_ptr) {
  SetActive(showOnException, true);
}
void Default_ShowHide_ExceptionHandler::ResetExceptionState() { SetActive(showOnException, false); }

void SimpleShowHideExceptionHandler_Mono::HandleException(std::exception_ptr) {
  SetActive(hideOnException, false);
  SetActive(showOnException, true);
}

void SimpleShowHideExceptionHandlerFileMissingAdded_Mono::HandleException(
    std::exception_ptr failure) {
  const bool isMissing = Is<FileNotFound>(failure);
  if (isMissing) SetLabelText(clearLabelOnFileNotFoundException.Get(), "");
  // A missing file shows only its own object, any other failure only showOnException;
  // hideOnException is hidden in both cases.
  Swap(isMissing ? showOnFileNotFoundException : showOnException, hideOnException);
}
void SimpleShowHideExceptionHandlerFileMissingAdded_Mono::ResetExceptionState() {
  SetActive({showOnException, showOnFileNotFoundException}, false);
}

void SimpleTextExceptionHandler_Mono::HandleException(std::exception_ptr failure) {
  if (!Is<OperationCancelled>(failure)) ShowLabel(label, exceptionMessage.Value());
}
void SimpleTextExceptionHandler_Mono::ResetExceptionState() { HideLabel(label); }

void LocalTextExceptionHandler_Mono::HandleException(std::exception_ptr failure) {
  Log::Warning("handle exception: " + (failure ? MessageOf(failure) : ""));
  // A kind of failure without a text leaves the label as it was. The label is only written to, not
  // shown, so it has to be visible already.
  if (const auto& text = TextFor(failure)) SetLabelText(label.Get(), text.Value());
}
void LocalTextExceptionHandler_Mono::ResetExceptionState() { SetLabelText(label.Get(), ""); }

// The first match wins, and what matches none, such as a std::bad_alloc, gets OnUnknownException.
const LocalizeableStringValue& LocalTextExceptionHandler_Mono::TextFor(
    const std::exception_ptr& failure) const {
  if (Is<FileNotFound>(failure)) return OnFileNotFoundException;
  if (Is<OperationCancelled>(failure)) return OnOperationCancelledException;
  if (Is<ComponentNotFoundException>(failure)) return OnComponentNotFoundException;
  if (Is<CategoryNotFoundException>(failure)) return OnCategoryNotFoundException;
  return OnUnknownException;
}

void NetworkTextExceptionHandler_Mono::Show(const std::string& text) { ShowLabel(label, text); }
void NetworkTextExceptionHandler_Mono::ResetExceptionState() { HideLabel(label); }

void SimplePopupExceptionHandler_Mono::HandleException(std::exception_ptr failure) {
  if (popupMessage && !Is<OperationCancelled>(failure)) Tell(popupMessage.Value());
}
