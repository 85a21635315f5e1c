#include "services/logs/analytics_manager.h"

#include "content/transfer/api_call.h"
#include "engine/system/application.h"
#include "engine/system/preferences.h"
#include "services/catalogue/apps_data_manager.h"
#include "utilities/system/device_facts.h"
#include "utilities/text/formats.h"

namespace {

ApiCall Report(const std::string& appID, bool isFirst) {
  const auto deviceID = DeviceUtilities::GetInstallUUID();
  return {.address = PathManager::Get().analyticsApi_full,
          .fields = {{"action", "trackAppEvent"},
                     {"appID", appID},
                     {"deviceMetadata", DeviceUtilities::CreateDeviceMetadata().ToJson()},
                     {"deviceID", deviceID},
                     {"platform", PlatformUtilities::GetCurrentPlatformDatabaseCode()},
                     {"appVersion", application.version},
                     {"isFirst", isFirst ? "1" : "0"},
                     Signature("trackAppEventSecret", {appID, deviceID})}};
}

}  // namespace

Task<> AnalyticsManager::Initialize() {
  if (IsInitialized()) co_return;
  Log::Debug("initialize analytics manager");
  TrackAppOpenDB().Forget();
  IsInitialized() = true;
}

void AnalyticsManager::DeInitialize() {
  Log::Debug("de-initialize analytics manager");
  IsInitialized() = false;
}

Task<bool> AnalyticsManager::TrackAppOpenDB() {
  if (PathManager::Get().analyticsApi_full.empty()) co_return false;
  if (reachability() == Reachability::None) {
    Log::Info("no internet, skipping analytics track");
    co_return false;
  }
  const auto* catalogue = AppsDataManager::Instance();
  if (!catalogue || catalogue->currentAppID.empty()) {
    Log::Warning("no appID available — skipping analytics track");
    co_return false;
  }
  if (!Preferences::CanBeRead()) co_return false;  // which know the device and its first start
  try {
    const bool isFirst = IsFirstOpen();
    const auto reply = co_await CallApi(Report(catalogue->currentAppID, isFirst));
    if (!reply.succes) {
      Log::Warning("failed to track app open: " + reply.errorCode);
      co_return false;
    }
    if (isFirst) MarkFirstOpenTracked();
    Log::Debug("analytics succes set open (first: " + TextOf(isFirst) + ")");
    co_return true;
  } catch (const std::exception& error) {
    Log::Error(std::string("TrackAppOpenDB failed: ") + error.what());
    co_return false;
  }
}

bool AnalyticsManager::IsFirstOpen() { return Preferences::GetInt(FirstTrackedKey) == 0; }

void AnalyticsManager::MarkFirstOpenTracked() {
  Preferences::SetInt(FirstTrackedKey, 1);
  Preferences::Save();
}
