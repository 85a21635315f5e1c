/*
 * Loads and shows one section's data for the selected point, keeping a finished result as long as
 * the same object stays selected. The toggle, a selection or the end of the panel's tween lead
 * into Load, which cancels the load before it, awaits the subclass and then shows one of the state
 * objects. isLoadedSuccesfullyFor_ records whose data the page holds.
 */
#include "points/acupuncture_data.h"

#include "body/selection/selection_manager.h"
#include "engine/core/errors.h"
#include "interface/layout/fill_parent.h"
#include "interface/screen/screen_events.h"

void DisplayAcupunctureData::OnEnable() {
  using This = DisplayAcupunctureData;
  TweenableBase& panel = *informationModeTweeningManager->tweenerLevel01;
  ListenWhileEnabled<&This::OnReloadClicked>(toggle->OnValueChanged);
  ListenWhileEnabled<&This::Reload>(SelectionManager::Get().OnEachSelection);
  ListenWhileEnabled<&This::StartSetLayoutRoutine>(ScreenEvents::OnAllScreenChanges);
  ListenWhileEnabled<&This::Reload>(panel.OnTweenInEnd);
  if (reloadEvent) ListenWhileEnabled<&This::OnReloadClicked>(reloadEvent->Notify());

  if (!toggle->IsOn()) return DeActivate();
  if (!isActivated_) Activate();
  // Until the panel is in, the page shows loading; OnTweenInEnd then calls Reload, which either
  // brings the kept result back or starts a load.
  panel.IsTweenedIn() ? StartSetLayoutRoutine() : SetLoadingState();
}

Task<> DisplayAcupunctureData::Load() {
  if (!toggle->IsOn()) co_return;
  if (!isActivated_) Activate();
  displayPage->SetActive(true);
  if (ShowsTheSelection()) co_return ShowSuccess();

  OnDisplayData(this);
  SetLoadingState();
  isLoadedSuccesfullyFor_ = {};  // this load overwrites what the page shows
  // A fresh source goes in before the old one is cancelled, so the token taken next is live and
  // only the earlier load stops.
  std::exchange(source_, {}).Cancel();
  const CancellationToken token = source_.GetToken();
  currentSelectionObjectToDisplayFor = SelectionManager::Get().GetSingleSelection();
  if (!currentSelectionObjectToDisplayFor) co_return ShowOnly(showOnError);
  try {
    const auto status = co_await GetAndDisplayData(token);
    if (saveLoadNotes) saveLoadNotes->LoadNote();
    if (token.IsCancelled()) co_return;
    if (status != DisplayAcupunctureDataRequestStatus::Success) {
      co_return ShowOnly(status == DisplayAcupunctureDataRequestStatus::Empty ? showOnEmptyOrNull
                                                                              : nullptr);
    }
    // Load cancels the old token before it replaces this field, so past the check above it still
    // names what this load began with.
    isLoadedSuccesfullyFor_ = currentSelectionObjectToDisplayFor;
    ShowSuccess();
    if (setLayout) setLayout->Set();
  } catch (const OperationCancelled&) {
    Log::Debug("cancelled display data request");
  } catch (const std::exception& failure) {
    Log::Error(std::string("exception: ") + failure.what() + " | stack: " + TraceOf(failure));
    if (!token.IsCancelled()) ShowOnly(showOnError);
  }
}

void DisplayAcupunctureData::Activate() {
  displayPage->SetParent(activatedParent.Get());
  displayPage->SetActive(true);
  FillParent(*displayPage->GetRect());
  isActivated_ = true;
}

void DisplayAcupunctureData::DeActivate() {
  displayPage->SetActive(false);
  displayPage->SetParent(deactivatedParent.Get());
  isActivated_ = false;
}

Routine DisplayAcupunctureData::SetLayoutRoutine() {
  co_await NextFrame{};
  // Toggle and selection may have changed during the frame.
  if (toggle->IsOn() && ShowsTheSelection() && setLayout) setLayout->Set();
}

bool DisplayAcupunctureData::ShowsTheSelection() const {
  // Without the first test, nothing loaded would equal nothing selected.
  return isLoadedSuccesfullyFor_ &&
         isLoadedSuccesfullyFor_.Get() == SelectionManager::Get().GetSingleSelection();
}

void DisplayAcupunctureData::ShowOnly(const Ref<SceneObject>& state) const {
  for (const auto& each : {showOnLoading, showOnSucces, showOnError, showOnEmptyOrNull}) {
    // A null state matches none of them and hides all four.
    if (each) each->SetActive(each == state);
  }
}

void DisplayAcupunctureData::ShowSuccess() const {
  ShowOnly(showOnSucces);
  if (scrollRect) scrollRect->SetNormalizedPosition({0, 1});
}
