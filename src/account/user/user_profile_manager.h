/*
 * Holds the texts and the requests for changing an account: each method sends one request and
 * picks from the texts what the user sees. The methods are const and keep nothing between calls,
 * so the caller has to bring its own record up to date from the reply.
 */
#pragma once
#include <string>

#include "account/api/user_data.h"
#include "kit/core/server_reply.h"
#include "localization/type_localizers.h"

// The calls that change an account. Each tells its outcome; failures of the network are thrown.
class UserProfileManager : public Asset {
 public:
  void VisitFields(FieldVisitor& visit) override;
  LocalizeableStringValue updateLoading, succesfullyUpdatedProfileMessage,
      updateProfileSyncLimitReached, usernameAlreadyTaken, usernameInvalid;
  LocalizeableStringValue updateEmailLoading, succesfullyUpdatedEmailAddressMessage,
      emailIncorrectPopupMessage, emailAddressAlreadyTaken;
  // unknownErrorPopupMessage serves the two updates as well; the password reset has its own.
  LocalizeableStringValue deleteAccountLoading, succesfullyDeletedAccountMessage,
      couldNotFindUserToDeleteMessage, unknownErrorPopupMessage;
  LocalizeableStringValue resetPasswordLoading, resetEmailSentMessage, emailNotFoundMessage,
      unknownErrorMessage;

  Task<PHPRequestResult> UpdateEmailAddress(const std::string& pendingEmail) const;
  Task<PHPRequestResult> UpdateUserdataServer(const UserData& userData) const;
  Task<PHPRequestResult> DeleteAccount() const;
  Task<PHPRequestResult> ResetPassword(const std::string& email) const;
};
