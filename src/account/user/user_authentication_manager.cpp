#include "account/user/user_authentication_manager.h"

#include "account/api/api_dialog.h"
#include "account/user/user_manager.h"
#include "interface/popups/questions.h"
#include "services/catalogue/apps_data_manager.h"
#include "utilities/data/exceptions.h"
#include "utilities/system/device_facts.h"
#include "utilities/text/formats.h"
#include "utilities/text/text.h"

FIELDS_OF(UserAuthenticationManager, Asset, loginLoading, successPopupMessage,
          incorrectPasswordPopupMessage, missingCredentialsPopupMessage,
          accountNotActivatedPopupMessage, userNotFoundPopupMessage, tooManyAttemptsPopupMessage,
          sessionLimitReachedChoicePopupMessage, multipleSessionLimitReachedChoicePopupMessage,
          logoutLoading, logoutSucceededFailedOnline, logoutSucceeded, registerLoading,
          succesPopupMessage, emnailSendFailedPopupMessage, emailIncorrectPopupMessage,
          invalidPasswordPopupMessage, emailAlreadyExistsPopupMessage,
          usernameAlreadyExistsPopupMessage, invalidUsernameChosen, refreshingJWTTokenLoading,
          unknownErrorPopupMessage)

namespace {

ApiCall LoginCall(const std::string& name, const std::string& password, const std::string& choice) {
  const auto deviceID = DeviceUtilities::GetInstallUUID();
  const auto appID = AppsDataManager::Get().currentAppID;
  const auto metadata = DeviceUtilities::CreateDeviceMetadata().ToJson();
  return {.address = PathManager::Get().userApi_full,
          .fields = {{"action", "login"},
                     Signature("loginSecret", {name, password, deviceID, appID, metadata}),
                     {"emailOrUsername", name},
                     {"password", password},
                     {"deviceID", deviceID},
                     {"appID", appID},
                     {"sessionChoice", choice},
                     {"metadata", metadata}}};
}

// About the login of this device.
ApiCall SessionCall(const std::string& action, CancellationToken token = {}) {
  return {.address = PathManager::Get().userApi_full,
          .fields = {{"action", action}, {"deviceID", DeviceUtilities::GetInstallUUID()}},
          .bearer = UserManager::AccessToken(),
          .token = std::move(token)};
}

}  // namespace

Task<PHPRequestResult> UserAuthenticationManager::Login(std::string emailOrUsername,
                                                        std::string password,
                                                        std::string sessionChoice) const {
  const auto reply = co_await BehindLoadingScreen(
      loginLoading, LoginCall(emailOrUsername, password, sessionChoice));
  PHPRequestResult outcome = reply;
  outcome.succes = reply.succes && !reply.payload.empty();
  if (!outcome.succes && Trim(reply.errorCode) == "sessionLimitReached") {
    if (!co_await Ask(SessionLimitQuestion())) co_return reply;
    co_return co_await Login(emailOrUsername, password, "overwrite");
  }
  co_await TellOutcome(outcome,
                       {.success = successPopupMessage,
                        .refusals = {{"accountNotActivated", accountNotActivatedPopupMessage},
                                     {"userNotFound", userNotFoundPopupMessage},
                                     {"incorrectPassword", incorrectPasswordPopupMessage},
                                     {"missingCredentials", missingCredentialsPopupMessage},
                                     {"tooManyAttempts", tooManyAttemptsPopupMessage}},
                        .otherRefusal = unknownErrorPopupMessage});
  co_return reply;
}

std::string UserAuthenticationManager::SessionLimitQuestion() const {
  const int limit = UserManager::Get().userData.tryGetSessionLimitAsInt();
  return limit > 1 ? Format(multipleSessionLimitReachedChoicePopupMessage.Value(), {limit})
                   : sessionLimitReachedChoicePopupMessage.Value();
}

Task<bool> UserAuthenticationManager::Register(std::string email, std::string password,
                                               bool subscribeToNewsletter) const {
  const auto reply = co_await CallAndTell(
      {.address = PathManager::Get().userApi_full,
       .fields = {{"action", "register"},
                  {"username", ""},
                  Signature("registerSecret", {email, password}),
                  {"email", email},
                  {"appID", AppsDataManager::Get().currentAppID},
                  {"password", password},
                  {"subscribeToNewsletter", TextOf(subscribeToNewsletter)}}},
      {.loading = registerLoading,
       .success = succesPopupMessage,
       .refusals = {{"invalidPassword", invalidPasswordPopupMessage},
                    {"invalidUsername", invalidUsernameChosen},
                    {"invalidEmailAdres", emailIncorrectPopupMessage},
                    {"emailSendFailed", emnailSendFailedPopupMessage},
                    {"usernameAlreadyExists", usernameAlreadyExistsPopupMessage},
                    {"emailAlreadyExists", emailAlreadyExistsPopupMessage}},
       .otherRefusal = unknownErrorPopupMessage});
  co_return reply.succes;
}

Task<PHPRequestResult> UserAuthenticationManager::Logout() const {
  return CallAndTell(SessionCall("logout"),
                     {.loading = logoutLoading, .keys = ErrorKeys::AsReceived});
}

Task<PHPRequestResult> UserAuthenticationManager::SessionValidtyCheck(
    CancellationToken token) const {
  return CallAndTell(SessionCall("checkSession", std::move(token)),
                     {.keys = ErrorKeys::AsReceived});
}

Task<PHPRequestResult> UserAuthenticationManager::GetRefreshedJWTToken(
    bool showLoadingScreen) const {
  Log::Debug("->try to refresh jwt token");
  const UserData& user = UserManager::Get().userData;
  const auto userID = TextOf(user.id);
  const auto appID = AppsDataManager::Get().currentAppID;
  const auto deviceID = DeviceUtilities::GetInstallUUID();
  const ApiCall call{
      .address = PathManager::Get().userApi_full,
      .fields = {{"action", "refreshJWTToken"},
                 Signature("refreshJWTTokenSecret", {user.refreshToken, userID, appID, deviceID}),
                 {"refreshToken", user.refreshToken},
                 {"userID", userID},
                 {"appID", appID},
                 {"deviceID", deviceID}}};
  return showLoadingScreen ? BehindLoadingScreen(refreshingJWTTokenLoading, call) : CallApi(call);
}

Task<PHPRequestResult> UserAuthenticationManager::HandleRequestWithTokenRefresh(
    ApiRequest request, bool showLoadingScreen) const {
  const CancellationToken login = UserManager::Get().PresentLogin();
  try {
    co_return co_await request();
  } catch (const InvalidJWTTokenException&) {
    Log::Debug("token was invalid");
  }
  login.ThrowIfCancelled();
  const auto refresh = co_await GetRefreshedJWTToken(showLoadingScreen);
  login.ThrowIfCancelled();
  if (!refresh.succes || refresh.payload.empty()) throw InvalidJWTTokenException(refresh.errorCode);

  auto& users = UserManager::Get();
  users.userData.jwtToken = refresh.payload;
  users.userStorageManager->SaveuserData(users.userData);
  try {
    co_return co_await request();
  } catch (const InvalidJWTTokenException&) {
    login.ThrowIfCancelled();
    throw;
  }
}
