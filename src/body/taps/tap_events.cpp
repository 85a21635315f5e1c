#include "body/taps/tap_events.h"

#include <algorithm>

#include "body/selection/selection_commands.h"
#include "engine/core/clock.h"
#include "kit/core/app_state.h"

void DeselectCurrentSelection_NothingHit::OnEnable() {
  ListenWhileEnabled<&DeselectCurrentSelection_NothingHit::DeReselect>(
      TabEventSystem::OnSingleTabNothingHitEvent);
}

void DeselectCurrentSelection_NothingHit::DeReselect() {
  if (appState.mainMenuIsOpen) return;
  if (preventFastClicking) {
    const double last = std::exchange(lastTabTime_, now.game);
    clickCount_ = now.game - last < 0.25 ? clickCount_ + 1 : 1;
    if (clickCount_ > 1) return Log::Warning("tabbing too fast on screen, ignoring..");
  }
  const SelectionManager& manager = SelectionManager::Get();
  if (manager.GotSelection()) return EndSelection();
  const auto& previous = manager.previousSelection;
  const auto isShown = [](const auto& part) { return part && part->isActivated; };
  if (reselectOnNothingHitSecondTime && !previous.empty() &&
      std::ranges::all_of(previous, isShown)) {
    RunCommand(std::make_shared<SelectSelectionCommand>(previous), true);
  }
}

void OnTabEventEvent::SubscribeToEvents() {
  Hear(TabEventSystem::OnSingleTabNothingHitEvent);
  Hear(TabEventSystem::OnSingleTabSomethingHitEvent);
}
void OnTabEventSystemSomethinHitEvent::SubscribeToEvents() {
  Hear<&OnTabEventSystemSomethinHitEvent::Check>(TabEventSystem::OnSingleTabSomethingHitEvent);
}
void OnTabEventSystemSomethinHitEvent::Check(SceneObject* hit) {
  if (!ifHitSelectionObject || hit->Get<SelectionObject>()) NotifyNow();
}
