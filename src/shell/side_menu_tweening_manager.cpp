/*
 * Opens and closes the side menu and its sub menus by starting their tweens. The buttons and the
 * events of selection, quiz and taps end in SetMainMenu, apart from the sign-in page, which has a
 * way of its own. Sub menus follow their toggles through SetSubMenu, so closing the whole menu
 * only has to switch the toggles off. Whether the menu is open is kept in the app's state, which
 * outlives this object.
 */
#include "shell/side_menu_tweening_manager.h"

#include "body/selection/selection_manager.h"
#include "body/taps/tap_recognizer.h"
#include "engine/core/log.h"
#include "interface/screen/full_screen.h"
#include "utilities/text/formats.h"

std::vector<SideMenuTweeningManager::SubMenu*> SideMenuTweeningManager::SubMenus() {
  std::vector<SubMenu*> menus{&quizMenu,     &profileMenu, &otherAppsMenu, &supportMenu,
                              &settingsMenu, &searchMenu,  &gamestatesMenu};
  // These point into the vector, and OnCreate hands them to listeners that stay. Adding to
  // furtherMenus later could leave them dangling.
  for (auto& menu : furtherMenus) menus.push_back(&menu);
  return menus;
}

void SideMenuTweeningManager::OnCreate() {
  using This = SideMenuTweeningManager;
  instance_ = this;
  mainMenuOpen = false;  // whatever the former scene left
  for (const auto& button : {mainMenuButton, exitMainMenuButton}) {
    button->OnClick.Connect(this, [this] { SetMainMenu(); });
  }
  ListenForLife<&This::OpenProfileMenu>(appEvents.onOpenSigninPage);
  SelectionManager& selection = SelectionManager::Get();
  ListenForLife<&This::OnSelection>(selection.OnEachSelection);
  ListenForLife<&This::OnTotalDeSelection>(selection.OnTotalDeselection);
  ListenForLife<&This::OnQuizEnded>(appEvents.onQuizEnd);
  ListenForLife<&This::CloseMainMenu>(appEvents.onQuizStart);
  ListenForLife<&This::OnNothingHit>(TabEventSystem::OnSingleTabNothingHitEvent);
  for (SubMenu* menu : SubMenus()) {
    if (menu->toggle) {
      menu->toggle->OnValueChanged.Connect(this, [menu](bool on) { SetSubMenu(*menu, on); });
    }
    if (menu->tweener) menu->tweener->HardSetTweenOut();
  }
  modeSwitchTweener->HardSetTweenOut();
}

void SideMenuTweeningManager::SetSubMenu(SubMenu& menu, State state) {
  menu.isActive = state.value_or(!menu.isActive);
  TweenableBase* tweener = menu.tweener.Get();
  if (!tweener) return;
  if (!menu.isActive) {
    if (tweener->IsTweenedIn() || tweener->IsCurrentlyTweeningIn()) tweener->TweenOutVoid();
  } else if (tweener->IsTweenedOut() || tweener->IsCurrentlyTweeningOut()) {
    tweener->TweenInVoid();
    if (menu.reparent) menu.reparent->MakeFirst();
  }
}

void SideMenuTweeningManager::SetMainMenu(bool state) {
  Log::Info("set side menu " + TextOf(state));
  // Another finger may have opened something that takes the whole screen.
  const bool isTaken =
      appState.drawingModeIsOn || appState.quizIsRunning || UIEvents::IsFullScreenUI();
  // Only opening can be refused. Closing has to work during a quiz too, since the start of one
  // closes the menu.
  if (state == mainMenuOpen || (state && isTaken)) return;
  modeSwitchTweener->TweenVoid(state);
  if (state) {
    OnOpenMainMenu();
  } else {
    for (const SubMenu* menu : SubMenus()) {
      if (menu->toggle) menu->toggle->SetOn(false);
    }
    // While a quiz is running, the menu closes without telling the listeners.
    if (!appState.quizIsRunning) OnCloseMainMenu();
  }
  mainMenuOpen = state;
}

void SideMenuTweeningManager::OpenProfileMenu() {
  // Asks the tween instead of the flag, so a menu that is just closing is opened again. The check
  // for a quiz or a drawing in SetMainMenu doesn't apply here.
  if (modeSwitchTweener->IsTweenedOut() || modeSwitchTweener->IsCurrentlyTweeningOut()) {
    OnOpenMainMenu();
    modeSwitchTweener->TweenInVoid();
    mainMenuOpen = true;
  }
  profileMenu.toggle->SetOn(true);
}

void SideMenuTweeningManager::OnNothingHit() {
  if (mainMenuOpen) SetMainMenu(false);
}

void SideMenuTweeningManager::OnQuizEnded() {
  // Does nothing while quizIsRunning is still set, so that has to be cleared before the event.
  SetMainMenu(true);
  quizMenu.toggle->SetOn(true);
}

// The others have heard of the selection while the menu was still open.
Task<> SideMenuTweeningManager::CloseNextFrame(const char* reason) {
  Log::Info(reason);
  co_await NextFrame{};
  // During the wait this object can go, or something else can close the menu, so both are asked
  // only now.
  if (IsAlive() && mainMenuOpen) SetMainMenu(false);
}
