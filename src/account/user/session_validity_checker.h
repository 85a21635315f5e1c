#pragma once
#include <optional>
#include <string>

#include "localization/type_localizers.h"

// Asks the server now and then whether this device's login still holds, and ends it if another
// device has taken over, if the account is gone, if it can't be renewed, or if too many checks in a
// row got no answer.
class SessionValidityChecker : public Asset {
 public:
  FIELDS(Asset, logoutDeviceIDMismatch, logoutDeviceIDMismatchOneDeviceMax,
         logoutTooLongUnsuccesfullChecks, logoutTooUnableToVerifyAccount, logoutAccountGone,
         checkIntervalInMinutes, maxFailedAttempsAllowed)
  LocalizeableStringValue logoutDeviceIDMismatch, logoutDeviceIDMismatchOneDeviceMax,
      logoutTooLongUnsuccesfullChecks, logoutTooUnableToVerifyAccount, logoutAccountGone;
  int checkIntervalInMinutes = 5;
  int maxFailedAttempsAllowed = 6;

  int failedAttempts = 0;  // in a row, also across restarts
  static constexpr const char* failedAttempsPreferenceKey = "failedAttempsSessionCheck";

  void StartPeriodicCheck();
  void StopPeriodicCheck();
  bool IsChecking() const { return cts_.has_value(); }
  void EndSession(const std::string& popupMessage);

  void SaveFailedAttempsLocally() const;
  int LoadFailedAttempsLocally() const;
  void DeleteFailedAttempsLocally() const;

  void OnUnload() override { StopPeriodicCheck(); }

 private:
  Task<> KeepChecking(CancellationToken token);
  Task<> Check(CancellationToken token);
  void CountFailure(const std::string& reason);
  std::string DeviceText() const;
  Task<> TellOnceThereArePopups(std::string message) const;

  std::optional<CancellationSource> cts_;
};
