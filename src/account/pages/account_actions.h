/*
 * Declares the components for logging in, signing up, changing the profile or email, resetting the
 * password, logging out and deleting the account. LoginUser, UpdateUserEmail and ResetUserPassword
 * subscribe to their own events while enabled; those derived from MonoEventListener act in
 * OnEventTriggered. Either way a void method starts a coroutine and lets it go, so the event
 * doesn't wait for the server.
 */
#pragma once
#include "engine/ui/input_field.h"
#include "engine/ui/toggle.h"
#include "kit/tweens/tweenable.h"
#include "localization/type_localizers.h"

// The forms and buttons of the account. Each hands its inputs to the UserManager, which tells the
// outcome; after a failure they stay as they are, to be corrected.

class LoginUser : public Component {
 public:
  FIELDS(Component, LoginEvent, emailField, passwordField)
  Ref<MonoEvent> LoginEvent;
  Ref<InputField> emailField, passwordField;
  // Set while a login is under way; further triggers are dropped, so two quick taps send one
  // request.
  bool isTryingToLogin = false;

  void Login() { LoginAsync().Forget(); }
  void OnEnable() override { ListenWhileEnabled<&LoginUser::Login>(LoginEvent->Notify()); }

 private:
  Task<> LoginAsync();
};

class RegisterUser : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, emailField, passwordField, agreeToTermsToggle, subscribeToNewsletter,
         mustAgreeToTermsToCreateAccount)
  Ref<SceneObject> emailField, passwordField;
  // The first must be on for a request to go out; the second is only passed along with it.
  Ref<Toggle> agreeToTermsToggle, subscribeToNewsletter;
  LocalizeableStringValue mustAgreeToTermsToCreateAccount;
  bool isTryingToSignup = false;

  Task<> Register();
  void OnEventTriggered() override { Register().Forget(); }
};

class UpdateUser : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, usernameField, avatarField, newsLetterSubscriptionToggle, onSucces)
  Ref<SceneObject> usernameField;
  // May be unset; the update then carries no picture.
  Ref<SceneObject> avatarField;  // shows the picked picture, if there is one
  Ref<Toggle> newsLetterSubscriptionToggle;
  // May be unset. It fires after the change has been saved, and only if this component still
  // exists.
  Ref<MonoEvent> onSucces;

  Task<> UpdateAccount() const;
  void OnEventTriggered() override { UpdateAccount().Forget(); }
};

class UpdateUserEmail : public Component {
 public:
  FIELDS(Component, updateEmailEvent, emailField, tweener)
  Ref<MonoEvent> updateEmailEvent;
  Ref<SceneObject> emailField;
  Ref<TweenableBase> tweener;  // of its form

  void UpdateEmail() { UpdateEmailAsync().Forget(); }
  void OnEnable() override {
    ListenWhileEnabled<&UpdateUserEmail::UpdateEmail>(updateEmailEvent->Notify());
  }

 private:
  Task<> UpdateEmailAsync();
};
// Has no members of its own; AddAccountClasses registers it under this name.
class UpdateUserEmailPage : public Component {};

class ResetUserPassword : public Component {
 public:
  FIELDS(Component, resetPasswordEvent, OpenPopupEvent, ClosePopupEvent, emailField, tweener)
  OPERATIONS(Component, OpenPopup, ClosePopup)
  Ref<MonoEvent> resetPasswordEvent, OpenPopupEvent, ClosePopupEvent;
  Ref<InputField> emailField;
  // Must be set: it is used without a test, also to close the form after a successful reset.
  Ref<TweenableBase> tweener;  // of its form

  void OpenPopup() { tweener->TweenInVoid(); }
  void ClosePopup() { tweener->TweenOutVoid(); }
  void ResetPassword() { ResetPasswordAsync().Forget(); }
  void OnEnable() override;

 private:
  Task<> ResetPasswordAsync();
};

// Only "No" keeps the user logged in.
class UserLogout : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, sureLogoutMessage, onSucces)
  LocalizeableStringValue sureLogoutMessage;
  // May be unset; the logout then happens without a notice to the scene.
  Ref<MonoEvent> onSucces;

  void OnEventTriggered() override { AskAndLogout().Forget(); }

 private:
  Task<> AskAndLogout() const;
};

// Only "Yes" logs the user out.
class LogoutUserWithPopup : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, SureWantToLogoutPopup)
  OPERATIONS(MonoEventListener, LogoutNow)
  LocalizeableStringValue SureWantToLogoutPopup;

  // Logs out without a question. AskAndLogout calls it after a yes, and as an operation it can
  // also be called directly.
  void LogoutNow();
  void OnEventTriggered() override { AskAndLogout().Forget(); }

 private:
  Task<> AskAndLogout();
};

// Asks for consent before anything is sent. The result of DeleteAccount isn't used here, so
// telling the outcome is left to the UserManager.
class DeleteUser : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, sureWantToDeletePopupMessage)
  LocalizeableStringValue sureWantToDeletePopupMessage;

  void OnEventTriggered() override { AskAndDelete().Forget(); }

 private:
  Task<> AskAndDelete() const;
};
