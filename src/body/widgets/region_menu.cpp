/*
 * Menu items report a choice through OnActivated, which both the manager and the switch listen to.
 * The manager answers with a flight, unless the mode is isolate; the switch isolates the chosen
 * region while its toggle is on. The switch derives the mode from its toggle, so that a choice
 * isn't answered by both. Whether regions are hidden is asked anew each time, so undo and redo
 * can't leave a stale flag behind.
 */
#include "body/widgets/region_menu.h"

#include <algorithm>

#include "body/camera/flight.h"
#include "engine/core/log.h"

namespace {

bool IsAnyRegionHidden() {
  // The command is built but not run: if it holds no steps, there is no region left to activate.
  return !BodypartCategoriesManager::Get().ActivateAllBodypartsCommand()->GetCommands().empty();
}

}  // namespace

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
  // Switching off isn't a choice, so the item that loses its toggle to another one reports
  // nothing.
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

void OnlyThisRegion::OnCreate() {
  ListenForLife<&OnlyThisRegion::OnToggled>(toggle->OnValueChanged);
  for (const auto& item : menu->quickNavBodyPartItems) {
    ListenForLife<&OnlyThisRegion::OnChosen>(item->OnActivated);
  }
}

void OnlyThisRegion::OnEnable() {
  ListenWhileEnabled<&OnlyThisRegion::ShowState>(CommandManager::Get().OnCommandRemoved);
  ListenWhileEnabled<&OnlyThisRegion::ShowState>(CommandManager::Get().OnCommandRedo);
  ShowState();
}

BodypartCategory* OnlyThisRegion::RegionOf(const QuickNavigationBodypartItem& item) const {
  const bool isFront = menu->locateMode == QuickNavigationLocateMode::front;
  return (isFront ? item.region_front : item.region_back).Get();
}

CamView OnlyThisRegion::GetValue() {
  // Isolate fills this reference from chosen_, so a region in it means that there is an item to
  // ask. An empty one stands for all regions, which have no view here.
  const bool isAlone = setter->bodypartCategoryReference->bodypartCategory.Get() != nullptr;
  return isAlone ? chosen_->GetCamNavigationData(menu->locateMode) : nullptr;
}

void OnlyThisRegion::OnChosen(QuickNavigationBodypartItem* item) {
  // Remembered even while the toggle is off, so that switching it on later isolates this region at
  // once.
  chosen_ = item;
  if (toggle->IsOn()) Isolate(true);
}

// Before any choice it stays on and waits for one.
void OnlyThisRegion::OnToggled(bool on) {
  SetMode();
  // Switching off while nothing is hidden changes only the mode and doesn't trouble the setter.
  if (on ? chosen_.Get() != nullptr : IsAnyRegionHidden()) Isolate(on);
}

void OnlyThisRegion::Isolate(bool chosenAlone) {
  // The reference must be set first, because the setter asks GetValue for a view and that reads
  // it.
  setter->bodypartCategoryReference->bodypartCategory = chosenAlone ? RegionOf(*chosen_) : nullptr;
  setter->Isolate();
}

// Undo and saved views change the regions, too.
void OnlyThisRegion::ShowState() {
  // Set silently, or OnToggled would isolate again in answer to an undo. The mode then has to be
  // brought in line by hand.
  toggle->SetOnSilently(IsAnyRegionHidden());
  SetMode();
  const auto isShown = [](const auto& item) {
    return item && (item->region_front->activated || item->region_back->activated);
  };
  const auto& items = menu->quickNavBodyPartItems;
  // The remembered choice is kept as long as its front or back region is active. Otherwise the
  // first item with an active region takes its place, but only while the toggle is on.
  if (const auto shown = std::ranges::find_if(items, isShown);
      toggle->IsOn() && !isShown(chosen_) && shown != items.end()) {
    chosen_ = *shown;
  }
  for (const auto& item : items) item->activeState->SetActive(item == chosen_);
}

void OnlyThisRegion::SetMode() const {
  using enum QuickNavigationMode;
  menu->quickNavigationMode = toggle->IsOn() ? isolate : autolocate;
}

// With regions hidden the setter does the work, and the plain flight of the base class is left
// out.
void ShowWholeBody::Set() { IsAnyRegionHidden() ? allRegions->Isolate() : SetToCamNavData::Set(); }
