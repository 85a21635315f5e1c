/*
 * Moves the information panel between level 0 (closed), 1 (open) and 2 (enlarged), and brings the
 * bars around it in or out to suit the selection. Buttons, drag handles and app events lead to
 * handlers that start tweeners and write the level headed for into currentLevelTweened, which is
 * shared through appState. The end of a tween reads that level back and announces it through
 * OnSetToLevel. A drag sets the tweeners directly, and StopTracking picks the level on release.
 * SwitchMode takes aside what belongs to the current level, and SwitchBackMode returns it.
 */
#include "shell/information_tweening_manager.h"

#include <algorithm>

#include "body/selection/selection_commands.h"
#include "interface/screen/full_screen.h"
#include "interface/screen/screen_events.h"
#include "shell/side_menu_tweening_manager.h"

namespace {

bool IsInOrComing(const TweenableBase& tweener) {
  return tweener.IsTweenedIn() || tweener.IsCurrentlyTweeningIn();
}
bool IsOutOrLeaving(const TweenableBase& tweener) {
  return tweener.IsTweenedOut() || tweener.IsCurrentlyTweeningOut();
}
// A tweener that is already there or on its way is left alone, so handlers may ask for the same
// state repeatedly.
void Move(TweenableBase& tweener, bool in) {
  if (!(in ? IsInOrComing(tweener) : IsOutOrLeaving(tweener))) tweener.TweenVoid(in);
}
void Snap(TweenableBase& tweener, bool in) {
  if (!(in ? IsInOrComing(tweener) : IsOutOrLeaving(tweener))) tweener.HardSetTween(in);
}

bool GotSelection() { return SelectionManager::Get().GotSelection(); }

}  // namespace

void InformationTweeningManager::OnStart() {
  instance_ = this;
  currentLevelTweened = 0;  // whatever the former scene left
  // Both handles are optional, but the tweeners below are used unchecked and have to be set in the
  // scene.
  if (horizontalDragResizeUIWithTweenable) horizontalDragResizeUIWithTweenable->Setup(this);
  if (verticalDragResizeUIWithTweenable) verticalDragResizeUIWithTweenable->Setup(this);
  for (const auto& tweener :
       {tweenerLevel02, tweenerLevel01, selectionOptionsTweenerDefault, selectionBarTweenerDefault})
    tweener->HardSetTweenOut();
  visibilityBarTweenerDefault->HardSetTweenIn();
  topBarTweenerDefault->HardSetTweenIn();
  // Comes last, so that nothing the tweeners report while they are set above reaches the handlers.
  Listen();
}

void InformationTweeningManager::Listen() {
  using This = InformationTweeningManager;
  ListenForLife<&This::HardSetTweenableStateNow>(ScreenEvents::OnScreenOrientationChange);
  if (horizontalDragResizeUIWithTweenable) {
    ListenForLife<&This::OnResizingInformationArea>(
        horizontalDragResizeUIWithTweenable->OnResizing);
  }
  if (verticalDragResizeUIWithTweenable) {
    ListenForLife<&This::OnResizingInformationArea>(verticalDragResizeUIWithTweenable->OnResizing);
  }
  if (TweenFirstLevelEvent) ListenForLife<&This::ToggleFirstLevel>(TweenFirstLevelEvent->Notify());
  SelectionManager& selection = SelectionManager::Get();
  ListenForLife<&This::OnTotalDeselection>(selection.OnTotalDeselection);
  ListenForLife<&This::OnEachSelection>(selection.OnEachSelection);
  ListenForLife<&This::OnQuizStarted>(appEvents.onQuizStart);
  ListenForLife<&This::SwitchMode>(SideMenuTweeningManager::OnOpenMainMenu);
  ListenForLife<&This::SwitchBackMode>(SideMenuTweeningManager::OnCloseMainMenu);
  ListenForLife<&This::SwitchMode>(appEvents.onEnterDrawMode);
  ListenForLife<&This::SwitchBackMode>(appEvents.onExitDrawMode);
  ListenForLife<&This::SwitchMode>(UIEvents::OnFullScreenUI);
  ListenForLife<&This::SwitchBackMode>(UIEvents::OnNormalSreenUI);

  // Level 1 is reached from both sides, by tweenerLevel01 coming in and by tweenerLevel02 going
  // out, so both ends of the latter count.
  ListenForLife<&This::OnAnyTweenerTweenedInEnd>(tweenerLevel02->OnTweenInEnd);
  ListenForLife<&This::OnAnyTweenerTweenedInEnd>(tweenerLevel02->OnTweenOutEnd);
  for (const auto& tweener :
       {tweenerLevel01, tweenerLevel01_out_noselection, tweenerLevel01_inout_modeswitch,
        tweenerLevel02_out_selection, tweenerLevel02_inout_modeswitch})
    ListenForLife<&This::OnAnyTweenerTweenedInEnd>(tweener->OnTweenInEnd);
}

// The speed stays until the next call: OnCLicked and SwitchMode set none of their own.
void InformationTweeningManager::OverrideSpeed(float speed) {
  for (const auto& tweener :
       {tweenerLevel01, tweenerLevel01_out_noselection, tweenerLevel02,
        tweenerLevel02_out_noselection, tweenerLevel02_out_selection,
        selectionOptionsTweenerDefault, selectionBarTweenerDefault, visibilityBarTweenerDefault,
        topBarTweenerDefault, tweenerLevel01_inout_modeswitch, tweenerLevel02_inout_modeswitch})
    tweener->OverrideSpeed(speed);
}

bool InformationTweeningManager::IsResizing() const {
  const auto isResizing = [](const auto& handle) { return handle && handle->isResizing; };
  return isResizing(horizontalDragResizeUIWithTweenable) ||
         isResizing(verticalDragResizeUIWithTweenable);
}

// Whoever opens or closes the panel takes it out of the finger's hands.
void InformationTweeningManager::EndDrag() {
  bool wasDragged = false;
  if (auto* handle = horizontalDragResizeUIWithTweenable.Get()) wasDragged |= handle->LetGo();
  if (auto* handle = verticalDragResizeUIWithTweenable.Get()) wasDragged |= handle->LetGo();
  if (wasDragged) tweenerLevel02->TweenOutVoid();  // from wherever it was left
}

void InformationTweeningManager::OnAnyTweenerTweenedInEnd() {
  // Several tweeners can end for one change, and only the first end at a new level is announced.
  // During a drag the level isn't settled yet.
  if (IsResizing() || currentLevelTweened == previousTweenLevel_) return;
  // A listener may change the level during the event. If it moves on from 1 to 2,
  // previousTweenLevel_ still becomes 1, and the arrival at 2 is announced as well.
  const int level = currentLevelTweened;
  OnSetToLevel(level);
  previousTweenLevel_ = level;
}

void InformationTweeningManager::TweenFirstLevel(bool state) {
  const bool gotSelection = GotSelection();
  // Before the level is read or a tweener started, so that a finger still on a handle doesn't work
  // against the tween.
  EndDrag();
  // The selection bar can still be pressed while it leaves.
  if (state && (!gotSelection || appState.quizIsRunning)) return Collapse();
  if (state) {
    OverrideSpeed(level01Speed);
    // Closing from level 2 runs another tweener and leaves this one at its end, so it has to go
    // back before it can open the panel again.
    if (tweenerLevel01->IsTweenedIn()) tweenerLevel01->HardSetTweenOut();
    tweenerLevel01->TweenInVoid();
    currentLevelTweened = 1;
    return StayAside();
  }
  const int level = currentLevelTweened;
  // At level 0 the panel stays where it is and at most the bars change places, at the default
  // speed.
  OverrideSpeed(level == 1 ? level01Speed : level == 2 ? level02Speed : defaultSpeed);
  if (level == 1) {
    (gotSelection ? tweenerLevel01 : tweenerLevel01_out_noselection)->TweenOutVoid();
  } else if (level == 2) {
    // The options vanish at once here, and ShowSelectionBars then finds them out and skips them.
    if (!gotSelection) selectionOptionsTweenerDefault->HardSetTweenOut();
    (gotSelection ? tweenerLevel02_out_selection : tweenerLevel02_out_noselection)->TweenOutVoid();
  }
  if (!gotSelection) ShowSelectionBars(false);
  currentLevelTweened = 0;
}

// The second click of a double click comes while the panel closes, and ends nothing.
void InformationTweeningManager::StepBack() {
  if (currentLevelTweened > 0) return TweenFirstLevel(false);
  if (!tweenerLevel01->IsCurrentlyTweeningOut()) EndSelection();
}

// From wherever a finger has left it.
void InformationTweeningManager::Collapse() {
  // Both are sent out whatever the level, since a drag may have left either of them midway.
  tweenerLevel02->TweenOutVoid();
  tweenerLevel01->TweenOutVoid();
  currentLevelTweened = 0;
}

// They and the visibility bar take each other's place.
void InformationTweeningManager::ShowSelectionBars(bool state) const {
  Move(*selectionBarTweenerDefault, state);
  Move(*selectionOptionsTweenerDefault, state);
  Move(*visibilityBarTweenerDefault, !state);
}

void InformationTweeningManager::OnCLicked() {
  if (currentLevelTweened == 0) return;
  // Switches between 1 and 2. A closed panel has returned above, so a click never opens it.
  const bool enlarge = currentLevelTweened == 1;
  tweenerLevel02->TweenVoid(enlarge);
  currentLevelTweened = enlarge ? 2 : 1;
}

// As soon as it is dragged out it counts as open, for whoever closes it or takes it aside.
void InformationTweeningManager::SetNormalizedValueLevel01(float value) {
  // A drag that begins at level 2 keeps the 2, by which StopTracking tells shrinking from
  // enlarging.
  currentLevelTweened = std::max(currentLevelTweened, 1);
  tweenerLevel02->SetNormalizedTweenValue(0);
  tweenerLevel01->SetNormalizedTweenValue(value);
  level01NormalizedValue = value;
}
void InformationTweeningManager::SetNormalizedValueLevel02(float value) {
  currentLevelTweened = std::max(currentLevelTweened, 1);
  // Enlarging starts from a fully open panel, so the first tweener is held at its end while the
  // second follows the finger.
  tweenerLevel01->SetNormalizedTweenValue(1);
  tweenerLevel02->SetNormalizedTweenValue(value);
  level02NormalizedValue = value;
}

// A short way to the next level is enough to go there.
void InformationTweeningManager::StopTracking() {
  const double opened = level01NormalizedValue, enlarged = level02NormalizedValue;
  OverrideSpeed(releaseSpeed);
  if (!GotSelection()) return Collapse();  // the selection has ended during the drag
  // From level 2, a release at 0.85 goes back to 1 and one at 0.95 returns to 2. From level 1,
  // 0.15 is enough for 2. At exactly 0 neither branch for level 2 applies, and the last block
  // below settles on 1.
  if (currentLevelTweened == 2) {
    if (enlarged > 0 && enlarged < 0.9) {
      tweenerLevel02->TweenOutVoid();
      currentLevelTweened = 1;
    } else if (enlarged > 0.9) {
      tweenerLevel02->TweenInVoid();
    }
  } else if (enlarged > 0.1) {
    tweenerLevel02->TweenInVoid();
    currentLevelTweened = 2;
  } else if (enlarged < 0.1 && opened == 1) {
    tweenerLevel02->TweenOutVoid();
    tweenerLevel01->TweenInVoid();
    currentLevelTweened = 1;
  }
  // Has the last word over the choice above: a panel opened to 0.85 closes, while one at 0.95 that
  // isn't enlarged opens fully.
  if (opened >= 0 && opened < 0.9) {
    tweenerLevel01->TweenOutVoid();
    currentLevelTweened = 0;
  } else if (opened > 0.9 && enlarged <= 0) {
    tweenerLevel01->TweenInVoid();
    currentLevelTweened = 1;
  }
  StayAside();
}

// The panel may be opened by its handle or button while these leave for the side menu or drawing.
void InformationTweeningManager::StayAside() const {
  const bool isAside = appState.mainMenuIsOpen || appState.drawingModeIsOn;
  if (isAside && currentLevelTweened > 0) Move(*tweenerLevel01_inout_modeswitch, false);
}

void InformationTweeningManager::OnEachSelection() {
  // In full screen the bars stay away, and SwitchBackMode later shows those that the selection
  // then calls for.
  if (appState.quizIsRunning || UIEvents::IsFullScreenUI()) return;
  if (SideMenuTweeningManager::mainMenuOpen) {
    currentLevelTweened = 0;  // the bars come when the menu closes
    return;
  }
  OverrideSpeed(defaultSpeed);
  // Further selections find the bar in or coming and don't start it again.
  if (!IsInOrComing(*selectionBarTweenerDefault)) {
    selectionBarTweenerDefault->TweenInVoid();
    selectionOptionsTweenerDefault->TweenInVoid();
  }
  Move(*visibilityBarTweenerDefault, false);
}

void InformationTweeningManager::OnTotalDeselection() {
  if (appState.quizIsRunning || UIEvents::IsFullScreenUI()) return;
  if (SideMenuTweeningManager::mainMenuOpen) {
    currentLevelTweened = 0;
  } else {
    TweenFirstLevel(false);
  }
}

// The bars may be on their way back: the menu was closed in the same moment, or a part selected.
void InformationTweeningManager::OnQuizStarted() {
  EndDrag();
  OverrideSpeed(defaultSpeed);
  // Has to run before the level is cleared, because it chooses by the level what leaves: at 2 the
  // enlarged panel, at 0 the bars.
  SwitchMode();
  currentLevelTweened = 0;
}

void InformationTweeningManager::SwitchMode() {
  // An open panel leaves by its own tweener alone; the bars are moved one by one only at level 0.
  if (currentLevelTweened == 2) return Move(*tweenerLevel02_inout_modeswitch, false);
  if (currentLevelTweened == 1) return Move(*tweenerLevel01_inout_modeswitch, false);
  Move(*topBarTweenerDefault, false);
  if (GotSelection()) {
    Move(*selectionBarTweenerDefault, false);
    Move(*selectionOptionsTweenerDefault, false);
  } else {
    Move(*visibilityBarTweenerDefault, false);
  }
}

// Whatever left, and at whatever level: another finger may have changed that meanwhile.
void InformationTweeningManager::SwitchBackMode() {
  const bool wasAside = !IsInOrComing(*tweenerLevel02_inout_modeswitch) ||
                        !IsInOrComing(*tweenerLevel01_inout_modeswitch);
  // Everything is first put out of sight without a tween, so that the moves below bring in just
  // the bars, from outside, and the closed panel doesn't slide through the picture.
  if (currentLevelTweened == 0 && wasAside) {
    // The panel was open when it went aside, and has been collapsed meanwhile.
    Snap(*tweenerLevel02_inout_modeswitch, true);
    Snap(*tweenerLevel01_inout_modeswitch, true);
    for (const auto& tweener :
         {tweenerLevel02, tweenerLevel01, selectionBarTweenerDefault,
          selectionOptionsTweenerDefault, visibilityBarTweenerDefault, topBarTweenerDefault})
      Snap(*tweener, false);
  }
  // After the snap above these two are in already and do nothing; otherwise they bring the panel
  // back.
  Move(*tweenerLevel02_inout_modeswitch, true);
  Move(*tweenerLevel01_inout_modeswitch, true);
  Move(*topBarTweenerDefault, true);
  ShowSelectionBars(GotSelection());
}

Routine InformationTweeningManager::HardSetNextFrame() {
  // In these modes the bars are away, and setting them in would bring them back too early.
  if (appState.drawingModeIsOn || appState.quizIsRunning || UIEvents::IsFullScreenUI() ||
      SideMenuTweeningManager::mainMenuOpen)
    co_return;
  co_await NextFrame{};
  if (IsResizing()) co_return;  // the end of the drag settles it
  // The level is read after the wait, so a change made during that frame counts.
  if (currentLevelTweened == 2) {
    tweenerLevel02->HardSetTweenIn();
  } else if (currentLevelTweened == 1) {
    tweenerLevel01->HardSetTweenIn();
  } else {
    tweenerLevel01->HardSetTweenOut();
    if (GotSelection()) {
      selectionBarTweenerDefault->HardSetTweenIn();
      selectionOptionsTweenerDefault->HardSetTweenIn();
    } else {
      visibilityBarTweenerDefault->HardSetTweenIn();
    }
  }
}
