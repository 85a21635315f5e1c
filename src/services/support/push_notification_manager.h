#pragma once
#include <string>

#include "kit/core/singleton_asset.h"

// The place where a platform's push service would put the device's token. None does so yet.
class PushNotificationManager : public SingletonAsset<PushNotificationManager> {
 public:
  FIELDS(SingletonAsset<>, enabled, clearBadgeNrOnInit)
  bool enabled = false, clearBadgeNrOnInit = true;

  std::string deviceToken;
  inline static Event<const std::string&> OnTokenReceived;

  bool HasDeviceToken() const { return !deviceToken.empty(); }

  Task<> Initialize() override {
    IsInitialized() = enabled;
    co_return;
  }
  void DeInitialize() override { IsInitialized() = false; }
};
