#include "body/widgets/region_menu.h"

#include "body/camera/flight.h"
#include "engine/core/log.h"

CamView QuickNavigationBodypartItem::GetCamNavigationData(
    QuickNavigationLocateMode locateMode) const {
  const bool isFront = locateMode == QuickNavigationLocateMode::front;
  const auto& view = isFront ? camNavigationData_front : camNavigationData_back;
  return view ? view->GetValue() : nullptr;
}

void QuickNavigationBodypartItem::OnStart() {
  using Item = QuickNavigationBodypartItem;
  if (toggle) toggle->OnValueChanged.Add<&Item::OnToggleValueChanged>(this);
  if (button) button->OnClick.Add<&Item::OnClickButton>(this);
}

void QuickNavigationBodypartItem::OnEnable() {
  if (toggle) ShowState(toggle->IsOn());
}

void QuickNavigationBodypartItem::ShowState(bool isOn) const {
  if (activeState) activeState->SetActive(isOn);
  if (inactiveState) inactiveState->SetActive(!isOn);
}

void QuickNavigationBodypartItem::OnToggleValueChanged(bool state) {
  ShowState(state);
  if (state) OnActivated(this);
}

void QuickNavigationBodypartItem::OnClickButton() {
  Log::Info("clicked: " + object->name);
  OnActivated(this);
}

void QuickNavigationManager::OnStart() {
  for (const auto& item : quickNavBodyPartItems) {
    if (item) item->OnActivated.Add<&QuickNavigationManager::ActivatedItem>(this);
  }
}

void QuickNavigationManager::ActivatedItem(QuickNavigationBodypartItem* item) {
  if (!item || quickNavigationMode == QuickNavigationMode::isolate) return;
  const CamView view = item->GetCamNavigationData(locateMode);
  if (!view) return Log::Error("no cam nav data fournd");
  AutoLocate(view);
  if (popupTweener) popupTweener->TweenOutVoid();
}

void QuickNavigationManager::AutoLocate(const CamView& camNavigationData) {
  if (quickNavigationMode == QuickNavigationMode::isolate) return;
  FlyTo(camNavigationData, autoLocTime, true);
}

void SetQuickNavigationLocateMode::OnStart() {
  if (SetEvent) ListenForLife<&SetQuickNavigationLocateMode::SetLocateMode>(SetEvent->Notify());
}
