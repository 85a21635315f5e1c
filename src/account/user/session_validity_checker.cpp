#include "account/user/session_validity_checker.h"

#include "account/user/user_manager.h"
#include "engine/system/application.h"
#include "engine/system/preferences.h"
#include "interface/popups/notifications.h"
#include "interface/popups/questions.h"
#include "utilities/data/exceptions.h"
#include "utilities/text/formats.h"

void SessionValidityChecker::StartPeriodicCheck() {
  if (!UserManager::Get().IsUserLoggedIn()) {
    return Log::Debug("->no user logged in, no need to check for valid session");
  }
  if (IsChecking()) return Log::Error("Periodic check is already running.");
  Log::Debug("->Start session check");
  failedAttempts = LoadFailedAttempsLocally();
  if (failedAttempts > 0) {
    Log::Debug("*found nr of failed attemps locally: " + TextOf(failedAttempts));
  }
  KeepChecking(cts_.emplace().GetToken()).Forget();
}

void SessionValidityChecker::StopPeriodicCheck() {
  Log::Debug("stop periodic deviceID checks");
  if (cts_) cts_->Cancel();
  cts_.reset();
}

Task<> SessionValidityChecker::KeepChecking(CancellationToken token) {
  co_await Milliseconds(1200, token);
  while (UserManager::Get().IsUserLoggedIn()) {
    // The server knows the device by a name in the preferences.
    if (UserManager::HasServer() && Preferences::CanBeRead()) co_await Check(token);
    co_await Seconds{checkIntervalInMinutes * 60.0, token};
  }
  Log::Debug("no user logged in, stop session check");
  StopPeriodicCheck();
}

Task<> SessionValidityChecker::Check(CancellationToken token) {
  Log::Debug("-check session (new cycle)");
  const auto authentication = UserManager::Get().userAuthenticationManager;
  try {
    const auto reply = co_await authentication->HandleRequestWithTokenRefresh(
        [=] { return authentication->SessionValidtyCheck(token); }, false);
    if (token.IsCancelled()) co_return;
    if (reply.succes) {
      Log::Debug("-session is valid");
      failedAttempts = 0;
      SaveFailedAttempsLocally();
      UserManager::Get().TakeNewerProfile(reply.payload);
      co_return;
    }
    if (IsDebugBuild())
      Log::Error("-session is no longer valid, log out. code: " + reply.errorCode);
    EndSession(DeviceText());
  } catch (const InvalidJWTTokenException& error) {
    if (token.IsCancelled()) co_return;
    const std::string key = error.what();
    Log::Debug("failed authentication: " + key);
    EndSession(key == "expired"        ? logoutTooUnableToVerifyAccount.Value()
               : key == "userNotFound" ? logoutAccountGone.Value()
                                       : DeviceText());
  } catch (const std::exception& error) {
    if (!token.IsCancelled()) CountFailure(error.what());
  }
}

void SessionValidityChecker::CountFailure(const std::string& reason) {
  ++failedAttempts;
  SaveFailedAttempsLocally();
  Log::Debug(Format("-Failed to check session (attemps: {0}), exception: ", {failedAttempts}) +
             reason);
  if (failedAttempts <= maxFailedAttempsAllowed) return;
  Log::Debug(
      Format("-Too many failed attemps to check session: {0} attempts. Logout", {failedAttempts}));
  EndSession(logoutTooLongUnsuccesfullChecks.Value());
}

std::string SessionValidityChecker::DeviceText() const {
  const auto& limit = UserManager::Get().userData.sessionLimit;
  return limit == "1" ? logoutDeviceIDMismatchOneDeviceMax.Value()
                      : Format(logoutDeviceIDMismatch.Value(), {limit});
}

void SessionValidityChecker::EndSession(const std::string& popupMessage) {
  UserManager::Get().LogoutUserLocally();
  failedAttempts = 0;
  DeleteFailedAttempsLocally();
  TellOnceThereArePopups(popupMessage).Forget();
}

// The first check may end while the loading scene is still shown, which has none.
Task<> SessionValidityChecker::TellOnceThereArePopups(std::string message) const {
  while (IsAlive() && !NotificationManager::Instance()) co_await Milliseconds(100);
  if (IsAlive() && !NotificationManager::IsPopupActive()) Tell(message);
}

void SessionValidityChecker::SaveFailedAttempsLocally() const {
  Preferences::SetInt(failedAttempsPreferenceKey, failedAttempts);
  Preferences::Save();
}
int SessionValidityChecker::LoadFailedAttempsLocally() const {
  return Preferences::GetInt(failedAttempsPreferenceKey);
}
void SessionValidityChecker::DeleteFailedAttempsLocally() const {
  Preferences::Delete(failedAttempsPreferenceKey);
}
