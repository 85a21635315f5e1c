#include "account/pages/account_menu.h"

#include "account/user/user_manager.h"

namespace {

void SetActive(const std::vector<Ref<SceneObject>>& objects, bool active) {
  for (const auto& object : objects) {
    if (object) object->SetActive(active);
  }
}

}  // namespace

bool ShowIfThereAreAccounts::HasSomethingToShow() const { return UserManager::HasServer(); }

void ShowBasedOnUserLoggedInState::OnEnable() {
  auto& users = UserManager::Get();
  ListenWhileEnabled<&ShowBasedOnUserLoggedInState::OnLoginChanged>(users.OnUserLogin);
  ListenWhileEnabled<&ShowBasedOnUserLoggedInState::OnLoginChanged>(users.OnUserLogout);
  Apply();
}

void ShowBasedOnUserLoggedInState::OnLoginChanged() {
  if (layoutSetter) layoutSetter->Set();
  Apply();
}

void ShowBasedOnUserLoggedInState::Apply() const {
  SetActive({showOnLoggedIn, showOnLoggedOut}, false);
  SetActive({UserManager::Get().IsUserLoggedIn() ? showOnLoggedIn : showOnLoggedOut}, true);
}

void MoreAccountOptionsTweeningManager::OnEnable() {
  using This = MoreAccountOptionsTweeningManager;
  ListenWhileEnabled<&This::Open>(OpenMoreOptionsEvent->Notify());
  ListenWhileEnabled<&This::Close>(CloseMoreOptionsEvent->Notify());
  ListenWhileEnabled<&This::Close>(UserManager::Get().OnUserLogout);
}

void UserPageTweeningManager::OnCreate() {
  using This = UserPageTweeningManager;
  auto& users = UserManager::Get();
  ListenForLife<&This::OpenLoginPage>(OpenLoginPageEvent->Notify());
  ListenForLife<&This::OpenSignupPage>(OpenSignupPageEvent->Notify());
  ListenForLife<&This::OpenProfilePage>(OpenProfilePageEvent->Notify());
  ListenForLife<&This::OpenCloudPage>(OpenCloudPageEvent->Notify());
  ListenForLife<&This::OpenLoginPage>(users.OnUserRegisterd);
  ListenForLife<&This::OnLoginChanged>(users.OnUserLogin);
  ListenForLife<&This::OnLoginChanged>(users.OnUserLogout);
  loginPageTweener->HardSetTweenOut();
  signUpPageTweener->HardSetTweenOut();
  OnLoginChanged();
}

void UserPageTweeningManager::Switch(TweenableBase& from, TweenableBase& to) {
  if (!to.IsTweenedIn() && !to.IsCurrentlyTweeningIn()) to.TweenInVoid();
  if (from.IsTweenedIn() || from.IsCurrentlyTweeningIn()) from.TweenOutVoid();
}

// Each login begins with the profile, wherever the last one has ended.
void UserPageTweeningManager::OnLoginChanged() {
  const bool isLoggedIn = UserManager::Get().IsUserLoggedIn();
  SetActive(isLoggedIn ? showOnLoggedOut : showOnLoggedIn, false);
  cloudPageTweener->HardSetTweenOut();
  profilePageTweener->HardSetTweenIn();
  SetActive(isLoggedIn ? showOnLoggedIn : showOnLoggedOut, true);
}
