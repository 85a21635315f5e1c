#pragma once
#include <functional>
#include <string>

#include "kit/core/server_reply.h"
#include "localization/type_localizers.h"

// Starts one call and gives its reply. It may run a second time, and then builds its form anew.
using ApiRequest = std::function<Task<PHPRequestResult>()>;

// The calls that begin, renew and end a login. Failures of the network are thrown.
class UserAuthenticationManager : public Asset {
 public:
  void VisitFields(FieldVisitor& visit) override;
  LocalizeableStringValue loginLoading, successPopupMessage, incorrectPasswordPopupMessage,
      missingCredentialsPopupMessage, accountNotActivatedPopupMessage, userNotFoundPopupMessage,
      tooManyAttemptsPopupMessage, sessionLimitReachedChoicePopupMessage,
      multipleSessionLimitReachedChoicePopupMessage;
  LocalizeableStringValue logoutLoading, logoutSucceededFailedOnline, logoutSucceeded;
  LocalizeableStringValue registerLoading, succesPopupMessage, emnailSendFailedPopupMessage,
      emailIncorrectPopupMessage, invalidPasswordPopupMessage, emailAlreadyExistsPopupMessage,
      usernameAlreadyExistsPopupMessage, invalidUsernameChosen;
  LocalizeableStringValue refreshingJWTTokenLoading, unknownErrorPopupMessage;

  // The choice is "unknown", or "overwrite" to end the login of another device.
  Task<PHPRequestResult> Login(std::string emailOrUsername, std::string password,
                               std::string sessionChoice) const;
  Task<bool> Register(std::string email, std::string password, bool subscribeToNewsletter) const;
  Task<PHPRequestResult> Logout() const;
  Task<PHPRequestResult> SessionValidtyCheck(CancellationToken token) const;
  Task<PHPRequestResult> GetRefreshedJWTToken(bool showLoadingScreen) const;

  // If the request throws InvalidJWTTokenException, renews the access token and runs it once more.
  // A refused renewal throws the same, with the error key as its message. If the login has ended
  // meanwhile, the failure is no longer its concern nor the next one's: OperationCancelled.
  Task<PHPRequestResult> HandleRequestWithTokenRefresh(ApiRequest request,
                                                       bool showLoadingScreen) const;

 private:
  std::string SessionLimitQuestion() const;
};
