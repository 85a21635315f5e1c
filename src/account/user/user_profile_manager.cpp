/*
 * Builds the requests that change an account and hands each one, with the texts for its outcome,
 * to CallAndTell, whose result goes back to the caller. They share one address, and the action
 * field says which deed is meant. Three of them act as the present user and carry the token of the
 * login. The password reset goes without, because it has to work for somebody who can't log in.
 */
#include "account/user/user_profile_manager.h"

#include "account/api/api_dialog.h"
#include "account/api/avatar.h"
#include "account/user/user_manager.h"
#include "engine/media/pictures.h"

// Repeats the names of the texts declared in the header. A new text has to be added in both
// places, or VisitFields passes it by.
FIELDS_OF(UserProfileManager, Asset, updateLoading, succesfullyUpdatedProfileMessage,
          updateProfileSyncLimitReached, usernameAlreadyTaken, usernameInvalid, updateEmailLoading,
          succesfullyUpdatedEmailAddressMessage, emailIncorrectPopupMessage,
          emailAddressAlreadyTaken, deleteAccountLoading, succesfullyDeletedAccountMessage,
          couldNotFindUserToDeleteMessage, unknownErrorPopupMessage, resetPasswordLoading,
          resetEmailSentMessage, emailNotFoundMessage, unknownErrorMessage)

namespace {

// The token is copied from the present user while the call is built, so a call kept for later
// wouldn't notice a renewed one.
ApiCall AsUser(std::vector<HttpForm::Part> fields) {
  return {PathManager::Get().userApi_full, std::move(fields), UserManager::AccessToken()};
}

// The name serves twice: "avatar" is the form's field and also gives the file name "avatar.jpg".
// Whatever format the picture came from, a JPEG is sent.
HttpForm::Part PicturePart(const std::string& name, const Texture& picture, int longestSide) {
  const auto scaled = Texture2DUtilities::ResizeImage(picture, longestSide);
  return {name, Pictures::ToJpeg(*scaled, 99), name + ".jpg", "image/jpeg"};
}

}  // namespace

Task<PHPRequestResult> UserProfileManager::UpdateEmailAddress(
    const std::string& pendingEmail) const {
  // The signature is made over the same string that goes into pendingEmail, so any trimming or
  // change of case has to happen before both. The refusal codes are the server's words: a spelling
  // like invalidEmailAdres can't be corrected on this side alone.
  return CallAndTell(AsUser({{"action", "updateEmail"},
                             Signature("updateEmailSecret", {pendingEmail}),
                             {"pendingEmail", pendingEmail}}),
                     {.loading = updateEmailLoading,
                      .success = succesfullyUpdatedEmailAddressMessage,
                      .refusals = {{"invalidEmailAdres", emailIncorrectPopupMessage},
                                   {"emailAlreadyExists", emailAddressAlreadyTaken}},
                      .otherRefusal = unknownErrorPopupMessage});
}

Task<PHPRequestResult> UserProfileManager::UpdateUserdataServer(const UserData& userData) const {
  // Made into JSON once, so that the signed text and the sent text are the same to the byte.
  const auto json = userData.ToJson();
  auto call =
      AsUser({{"action", "update"}, Signature("updateSecret", {json}), {"userDataJson", json}});
  // Without a texture the record goes alone, and no picture parts are sent. With one, the same
  // picture is added twice, in two sizes.
  if (const auto& picture = userData.avatar.texture) {
    call.fields.push_back(PicturePart("avatar", *picture, longestAvatarSide));
    call.fields.push_back(PicturePart("avatarThumbnail", *picture, longestThumbnailSide));
  }
  return CallAndTell(std::move(call),
                     {.loading = updateLoading,
                      .success = succesfullyUpdatedProfileMessage,
                      .refusals = {{"syncLimitReached", updateProfileSyncLimitReached},
                                   {"invalidEmailAdres", emailIncorrectPopupMessage},
                                   {"usernameAlreadyExists", usernameAlreadyTaken},
                                   {"invalidUsername", usernameInvalid}},
                      .otherRefusal = unknownErrorPopupMessage});
}

Task<PHPRequestResult> UserProfileManager::DeleteAccount() const {
  // No id is sent: the token alone says whose account it is. This method leaves the local login
  // and its files as they are, so ending them is up to the caller.
  return CallAndTell(AsUser({{"action", "deleteAccount"}}),
                     {.loading = deleteAccountLoading,
                      .success = succesfullyDeletedAccountMessage,
                      .refusals = {{"userNotFound", couldNotFindUserToDeleteMessage}},
                      .otherRefusal = unknownErrorPopupMessage});
}

Task<PHPRequestResult> UserProfileManager::ResetPassword(const std::string& email) const {
  // The refusal emailAvailable means that no account uses this address. That is good news when
  // registering, but here it is the failure, hence the text that the address wasn't found.
  return CallAndTell({.address = PathManager::Get().userApi_full,
                      .fields = {{"action", "initiatePasswordReset"},
                                 Signature("initiatePasswordResetSecret", {email}),
                                 {"email", email}}},
                     {.loading = resetPasswordLoading,
                      .success = resetEmailSentMessage,
                      .refusals = {{"emailAvailable", emailNotFoundMessage}},
                      .otherRefusal = unknownErrorMessage});
}
