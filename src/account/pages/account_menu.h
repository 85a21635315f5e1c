#pragma once
#include <vector>

#include "interface/layout/layout_pass.h"
#include "kit/tweens/tweenable.h"
#include "services/catalogue/shown_by_catalogue.h"

// What of the account's menu is shown.

// Shows an object only where there is a server for accounts.
class ShowIfThereAreAccounts : public ShownByCatalogue {
  bool HasSomethingToShow() const override;
};

class ShowBasedOnUserLoggedInState : public Component {
 public:
  FIELDS(Component, showOnLoggedIn, showOnLoggedOut, layoutSetter)
  Ref<SceneObject> showOnLoggedIn, showOnLoggedOut;
  Ref<LayoutSetter> layoutSetter;

  void OnEnable() override;

 private:
  void OnLoginChanged();
  void Apply() const;
};

class MoreAccountOptionsTweeningManager : public Component {
 public:
  FIELDS(Component, OpenMoreOptionsEvent, CloseMoreOptionsEvent, moreOptionsTweener)
  Ref<MonoEvent> OpenMoreOptionsEvent, CloseMoreOptionsEvent;
  Ref<TweenableBase> moreOptionsTweener;

  void OnEnable() override;

 private:
  void Open() { moreOptionsTweener->TweenInVoid(); }
  void Close() { moreOptionsTweener->TweenOutVoid(); }
};

// Switches between signing in and creating an account, and between the profile and the backups.
class UserPageTweeningManager : public Component {
 public:
  FIELDS(Component, OpenLoginPageEvent, OpenSignupPageEvent, OpenProfilePageEvent,
         OpenCloudPageEvent, loginPageTweener, signUpPageTweener, profilePageTweener,
         cloudPageTweener, showOnLoggedIn, showOnLoggedOut)
  Ref<MonoEvent> OpenLoginPageEvent, OpenSignupPageEvent, OpenProfilePageEvent, OpenCloudPageEvent;
  Ref<TweenableBase> loginPageTweener, signUpPageTweener, profilePageTweener, cloudPageTweener;
  std::vector<Ref<SceneObject>> showOnLoggedIn, showOnLoggedOut;

  void OnCreate() override;

 private:
  void OpenLoginPage() { Switch(*signUpPageTweener, *loginPageTweener); }
  void OpenSignupPage() { Switch(*loginPageTweener, *signUpPageTweener); }
  void OpenProfilePage() { Switch(*cloudPageTweener, *profilePageTweener); }
  void OpenCloudPage() { Switch(*profilePageTweener, *cloudPageTweener); }
  static void Switch(TweenableBase& from, TweenableBase& to);
  void OnLoginChanged();
};
