/*
 * Sends the inputs of the account forms to the UserManager and clears or closes a form once its
 * request has succeeded. The requests are awaited, and a page may go in the meantime, which is why
 * IsAlive is tested before fields are used again. The logout and delete events put a question to
 * the user first.
 */
#include "account/pages/account_actions.h"

#include "account/user/user_manager.h"
#include "engine/core/busy.h"
#include "interface/popups/notifications.h"
#include "interface/popups/questions.h"
#include "utilities/scene/interface_elements.h"

using UILabelUtilities::GetLabelText;
using UILabelUtilities::SetLabelText;

Task<> LoginUser::LoginAsync() {
  if (isTryingToLogin) co_return;
  const Busy busy(isTryingToLogin);
  // Both texts are read before the wait, so typing during it doesn't change what is sent.
  const bool isIn =
      co_await UserManager::Get().LoginUser(emailField->Text(), passwordField->Text());
  if (!isIn || !IsAlive()) co_return;
  emailField->SetText("");
  passwordField->SetText("");
}

Task<> RegisterUser::Register() {
  if (isTryingToSignup) co_return;
  // Without the terms accepted nothing is sent, and the fields keep their text.
  if (!agreeToTermsToggle->IsOn()) co_return Tell(mustAgreeToTermsToCreateAccount.Value());
  const Busy busy(isTryingToSignup);
  const bool isAccepted = co_await UserManager::Get().RegisterUser(
      GetLabelText(*emailField), GetLabelText(*passwordField), subscribeToNewsletter->IsOn());
  if (!isAccepted) co_return;
  SetLabelText(emailField.Get(), "");
  SetLabelText(passwordField.Get(), "");
}

Task<> UpdateUser::UpdateAccount() const {
  auto& users = UserManager::Get();
  if (!users.IsUserLoggedIn()) co_return Log::Error("cannot update, not logged in");
  // A copy of the whole record, so this method edits nothing in the shared one, and fields that
  // the form doesn't offer, such as id and email, go along unchanged.
  UserData wanted = users.userData;
  wanted.username = GetLabelText(*usernameField);
  wanted.subscribedToNewsletter = newsLetterSubscriptionToggle->IsOn();
  const Texture* picture = avatarField ? UIImageUtilities::GetUIImage(*avatarField) : nullptr;
  // GetUIImage gives a plain pointer that owns nothing, so the record gets a texture of its own.
  // Without a picture the avatar is emptied, whatever the copied record held.
  wanted.avatar = picture ? Texture2DUtilities::Copy(*picture) : nullptr;
  const bool isSaved = co_await users.UpdateUserDataServer(std::move(wanted));
  if (isSaved && IsAlive() && onSucces) onSucces->NotifyNow();
}

Task<> UpdateUserEmail::UpdateEmailAsync() {
  // A refused address leaves the form open with its text.
  if (!co_await UserManager::Get().UpdateEmail(GetLabelText(*emailField)) || !IsAlive()) co_return;
  SetLabelText(emailField.Get(), "");
  tweener->TweenOutVoid();
}

void ResetUserPassword::OnEnable() {
  using This = ResetUserPassword;
  ListenWhileEnabled<&This::ResetPassword>(resetPasswordEvent->Notify());
  // The two popup events may be unset, since OpenPopup and ClosePopup are operations as well; the
  // reset event must be set.
  if (OpenPopupEvent) ListenWhileEnabled<&This::OpenPopup>(OpenPopupEvent->Notify());
  if (ClosePopupEvent) ListenWhileEnabled<&This::ClosePopup>(ClosePopupEvent->Notify());
}

Task<> ResetUserPassword::ResetPasswordAsync() {
  if (!co_await UserManager::Get().ResetPassword(emailField->Text()) || !IsAlive()) co_return;
  emailField->SetText("");
  ClosePopup();
}

Task<> UserLogout::AskAndLogout() const {
  const auto answer =
      co_await NotificationManager::Instance()->defaultStringNotification->OpenAsync(
          sureLogoutMessage.Value(), {PopupButtons::Yes(), PopupButtons::No()});
  if (answer.buttonPressed == PopupButtons::No()) co_return;
  // Not awaited, so onSucces fires as soon as this call returns.
  UserManager::Get().LogoutUser();
  if (onSucces) onSucces->NotifyNow();
}

void LogoutUserWithPopup::LogoutNow() { UserManager::Get().LogoutUser(); }

Task<> LogoutUserWithPopup::AskAndLogout() {
  if (co_await Ask(SureWantToLogoutPopup.Value())) LogoutNow();
}

Task<> DeleteUser::AskAndDelete() const {
  if (co_await AskToDelete(sureWantToDeletePopupMessage.Value())) {
    co_await UserManager::Get().DeleteAccount();
  }
}
