#pragma once
#include <optional>

#include "engine/ui/toggle.h"
#include "kit/core/app_state.h"
#include "kit/events/quillary_button.h"
#include "kit/tweens/tweenable.h"
#include "shell/tweening_manager.h"

// Opens and closes the side menu and the menus in it. It closes by itself when the user turns to
// the body.
class SideMenuTweeningManager : public TweeningManager {
 public:
  struct SubMenu {
    Ref<Toggle> toggle;
    Ref<TweenableBase> tweener;
    Ref<SceneObject> reparent;  // takes the first place among its siblings when it opens
    bool isActive = false;
    RECORD_FIELDS(toggle, tweener, reparent)
  };
  FIELDS(Component, mainMenuButton, exitMainMenuButton, modeSwitchTweener, quizMenu, profileMenu,
         otherAppsMenu, supportMenu, settingsMenu, searchMenu, gamestatesMenu, furtherMenus)
  OPERATIONS(TweeningManager, OpenProfileMenu, CloseMainMenu)
  Ref<QuillaryButton> mainMenuButton, exitMainMenuButton;
  Ref<TweenableBase> modeSwitchTweener;  // all of it: in is open
  SubMenu quizMenu, profileMenu, otherAppsMenu, supportMenu, settingsMenu, searchMenu,
      gamestatesMenu;
  std::vector<SubMenu> furtherMenus;  // those that no code opens

  static Ref<SideMenuTweeningManager> Instance() { return instance_; }
  inline static bool& mainMenuOpen = appState.mainMenuIsOpen;
  inline static Event<> OnOpenMainMenu, OnCloseMainMenu;  // before the flag changes

  void SetMainMenu() { SetMainMenu(!mainMenuOpen); }
  void SetMainMenu(bool state);
  void CloseMainMenu() { SetMainMenu(false); }
  void OpenProfileMenu();  // with the whole menu, if need be

  // Without a state they switch to the other one.
  using State = std::optional<bool>;
  void SetSearchMenu(State state = {}) { SetSubMenu(searchMenu, state); }
  void SetSettingsMenu(State state = {}) { SetSubMenu(settingsMenu, state); }
  void SetQuizMenu(State state = {}) { SetSubMenu(quizMenu, state); }
  void SetProfileMenu(State state = {}) { SetSubMenu(profileMenu, state); }
  void SetOtherAppsMenu(State state = {}) { SetSubMenu(otherAppsMenu, state); }
  void SetSupportMenu(State state = {}) { SetSubMenu(supportMenu, state); }
  void SetGamestateMenu(State state = {}) { SetSubMenu(gamestatesMenu, state); }

  void OverrideSpeed(const FloatValue& speed) { OverrideSpeed(speed.Value()); }
  void OverrideSpeed(float speed) override { modeSwitchTweener->OverrideSpeed(speed); }

  void OnCreate() override;

 private:
  std::vector<SubMenu*> SubMenus();
  static void SetSubMenu(SubMenu& menu, State state);

  void OnNothingHit();
  void OnQuizEnded();
  void OnSelection() { CloseNextFrame("on selection sid emenu set off ").Forget(); }
  void OnTotalDeSelection() { CloseNextFrame("on total deselection sid emenu set off ").Forget(); }
  Task<> CloseNextFrame(const char* reason);

  inline static Ref<SideMenuTweeningManager> instance_;
};
