/*
 * Loads a page's content and shows the one object that fits its state. A display cancels the token
 * of the one before, activates the page, shows the loading object and then either loads or waits
 * for the tweeners. A wait is not held in the coroutine: Load ends there, and the end of a tween
 * calls Display, which starts again from the top. The token is checked after each suspension in
 * Load, so a replaced load stops before it touches the page again.
 */
#include "interface/pages/pages.h"

#include <algorithm>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "interface/layout/fill_parent.h"

SceneObject* Reparent_pageDisplayerOption::Page() const {
  if (!associatedPageDisplayer_ || !activatedParent || !deactivatedParent) return nullptr;
  return associatedPageDisplayer_->displayPage.Get();
}
void Reparent_pageDisplayerOption::ParentToActivated() const {
  SceneObject* page = Page();
  if (!page) return;
  page->SetParent(activatedParent.Get());
  FillParent(*page->GetRect());
}
void Reparent_pageDisplayerOption::ParentToInActive() const {
  if (SceneObject* page = Page()) page->SetParent(deactivatedParent.Get());
}

void PageDisplayer::OnCreate() {
  reparentPageOption_ = object->Get<Reparent_pageDisplayerOption>();
  if (reparentPageOption_) reparentPageOption_->Setup(this);
}

void PageDisplayer::OnEnable() {
  if (displayEvent) ListenWhileEnabled<&PageDisplayer::Display>(displayEvent->Notify());
  if (refreshEvent) ListenWhileEnabled<&PageDisplayer::Refresh>(refreshEvent->Notify());
  if (deactivateEvent)
    ListenWhileEnabled<&PageDisplayer::DeActivatePage>(deactivateEvent->Notify());
  if (tweenAndDisplayEvent) {
    ListenWhileEnabled<&PageDisplayer::TweenAndDisplay>(tweenAndDisplayEvent->Notify());
  }
}

void PageDisplayer::ActivatePage() {
  // The flag lets a repeated display of an active page pass without parenting it anew.
  if (std::exchange(pageActivated, true)) return;
  if (displayPage) displayPage->SetActive(true);
  if (reparentPageOption_) reparentPageOption_->ParentToActivated();
}

void PageDisplayer::DeActivatePage() {
  if (!std::exchange(pageActivated, false)) return;
  // Both ways back to the page are closed before it is hidden: the running load by its token, and
  // a waiting one by taking Display off the tweeners. Otherwise the end of a tween would activate
  // the page again.
  Cancel();
  StopWaitingForTweens();
  if (displayPage) displayPage->SetActive(false);
  if (reparentPageOption_) reparentPageOption_->ParentToInActive();
}

void PageDisplayer::Cancel() {
  if (cts_) cts_->Cancel();
  cts_.reset();
}
CancellationToken PageDisplayer::CancelAndRenewToken() {
  Cancel();
  cts_.emplace();
  return cts_->GetToken();
}

void PageDisplayer::TweenAndDisplay() {
  // The tweeners start first, so that Load finds them on their way and can wait for their end.
  TweenInVoid();
  Display();
}
void PageDisplayer::TweenInVoid() {
  for (const auto& each : tweeners) {
    // A tweener that is in, or moving in, is not started again.
    if (each->IsTweenedOut() || each->IsCurrentlyTweeningOut()) each->TweenInVoid();
  }
}
void PageDisplayer::TweenOutVoid() {
  for (const auto& each : tweeners) {
    if (each->IsTweenedIn() || each->IsCurrentlyTweeningIn()) each->TweenOutVoid();
  }
}

void PageDisplayer::TurnOffUIStates() {
  for (const auto& state : {showOnSucces, showOnLoading, showOnError, showOnEmptyOrNull}) {
    if (state) state->SetActive(false);
  }
}
void PageDisplayer::Show(const Ref<SceneObject>& state) {
  TurnOffUIStates();
  if (state) state->SetActive(true);
}
void PageDisplayer::SetLoadingState() { Show(showOnLoading); }

void PageDisplayer::ScrollToTop() const {
  if (scrollRect) scrollRect->SetNormalizedPosition(Vec2(1));
}

void PageDisplayer::StopWaitingForTweens() {
  for (const auto& each : tweeners) {
    if (each) each->OnTweenInEnd.Remove<&PageDisplayer::Display>(this);
  }
}

// With "always", a tweener that is still moving makes the load wait. With "onlyIfNotYetGotten" it
// waits only if the content is not there yet. Without tweeners all_of is true, so nothing waits.
bool PageDisplayer::MustWaitForTweens() {
  const bool isIn =
      std::ranges::all_of(tweeners, [](const auto& each) { return each->IsTweenedIn(); });
  if (isIn || loadPageDuringTweening == PageTweeningLoadingState::never) return false;
  return loadPageDuringTweening == PageTweeningLoadingState::always ||
         !IsAlreadyGottenSuccesfully();
}

Task<> PageDisplayer::LoadAndDisplayData(CancellationToken cancellationToken, bool refresh) {
  if (conditional && !conditional->GetConditionalState()) co_return;
  try {
    co_await Load(cancellationToken, refresh);
  } catch (const OperationCancelled&) {
    Log::Debug("cancelled display data request: " + (object ? object->name : ""));
  } catch (const std::exception& failure) {
    Log::Info(std::string("exception: ") + failure.what() + " | stack: " + TraceOf(failure));
    // A load that was replaced may still fail late, and its error must not cover what the newer
    // one shows.
    if (!cancellationToken.IsCancelled()) Show(showOnError);
  }
  if (setLayout) setLayout->Set();
}

Task<> PageDisplayer::Load(CancellationToken token, bool refresh) {
  Log::Debug("activate page: " + object->name);
  ActivatePage();
  SetLoadingState();
  ScrollToTop();
  if (!tweeners.empty()) {
    co_await NextFrame{};  // a move that has just ended says so only then
    token.ThrowIfCancelled();
    // Handlers of an earlier wait go first, so they do not add up. With two tweeners, the first to
    // end calls Display, which finds the second still moving and waits once more.
    StopWaitingForTweens();
    if (MustWaitForTweens()) {
      for (const auto& each : tweeners) each->OnTweenInEnd.Add<&PageDisplayer::Display>(this);
      co_return;
    }
  }
  if (!refresh && IsAlreadyGottenSuccesfully()) {
    Log::Debug("already gotten succes return");
    co_return Show(showOnSucces);
  }
  OnStartLoadingData(this);
  SetLoadingState();
  // A listener of OnStartLoadingData may have deactivated the page or begun another display.
  token.ThrowIfCancelled();
  const auto status = co_await LoadAndDisplayPageData(token);
  token.ThrowIfCancelled();  // another load has the page now
  Settle(status);
}

void PageDisplayer::Settle(PageDataRequestStatus status) {
  using enum PageDataRequestStatus;
  // Empty and Cancelled both end at showOnEmptyOrNull.
  Show(status == Success ? showOnSucces : status == Error ? showOnError : showOnEmptyOrNull);
  if (status == Success) ScrollToTop();
  PageDataRequestStatusChanges(status == Empty ? Cancelled : status);
}
