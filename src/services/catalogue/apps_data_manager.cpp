#include "services/catalogue/apps_data_manager.h"

#include <algorithm>

#include "content/transfer/api_call.h"
#include "engine/core/busy.h"
#include "engine/core/errors.h"
#include "engine/system/files.h"
#include "interface/popups/notifications.h"
#include "kit/core/app_state.h"
#include "localization/localizeable_keys.h"
#include "utilities/data/cryptography.h"
#include "utilities/data/json.h"
#include "utilities/system/deployment.h"
#include "utilities/system/files.h"

namespace {

constexpr int retryIntervalSeconds = 60;

// Everything the app sends goes to these addresses, so they have to be safe ones. A test server may
// do without if the installation's settings name it.
bool IsSafeAddress(const std::string& address) {
  if (address.starts_with("https://")) return true;
  const auto testHost = DeploymentSetting("testHost");
  const auto start = "http://" + testHost;
  if (testHost.empty() || !address.starts_with(start)) return false;
  // Only a port may follow: in "http://host:x@other/" the host is the other one.
  const size_t portEnd = address[start.size()] == ':'
                             ? address.find_first_not_of("0123456789", start.size() + 1)
                             : start.size();
  return portEnd >= address.size() || address[portEnd] == '/';
}

}  // namespace

Task<> AppsDataManager::Initialize() {
  if (isInitializing || IsInitialized()) co_return;
  Log::Info("initialize apps manager");
  const Busy busy(isInitializing);
  allApps.clear();
  if (!defaultAppData_) {
    defaultAppData_ = currentAppData;
    if (HasServer()) builtInApi_ = PathManager::Get().appsApi_full;
  }
  if (HasServer() && LoadCachedData()) Log::Info("loaded cached apps data");
  if (!HasValidAppData() && LoadShippedDataFromTextAsset()) {
    Log::Info("loaded shipped apps data");
  }
  if (!HasValidAppData()) allApps = {currentAppData};
  if (HasServer()) StartRetryLoop();
  if (HasValidAppData()) {
    IsInitialized() = true;
    Log::Info("succesfully initialized apps manager");
  }
}

void AppsDataManager::DeInitialize() {
  Log::Info("de-initialize apps manager");
  StopRetryLoop();
  IsInitialized() = false;
  isInitializing = false;
  if (defaultAppData_) currentAppData = *defaultAppData_;
  allApps.clear();
}

Task<bool> AppsDataManager::PrepareLanguage(std::string languageISO) {
  if (!HasServer()) co_return true;
  co_return co_await GetAllAppsDataDB(std::move(languageISO));
}

bool AppsDataManager::HasServer() {
  const auto* paths = PathManager::Instance();
  return paths && !paths->appsApi_full.empty();
}

bool AppsDataManager::HasValidAppData() const {
  return !allApps.empty() && !currentAppData.appData.appID.empty();
}

std::optional<AppDataCollection> AppsDataManager::GetAppData(const std::string& appID) const {
  const auto found = std::ranges::find_if(
      allApps, [&](const AppDataCollection& entry) { return entry.appData.appID == appID; });
  if (found != allApps.end()) return *found;
  Log::Error("could not find app collection fir id: " + appID);
  return {};
}

std::string AppsDataManager::GetAppServerPath(const AppData& app) const {
  return app.appID == currentAppID ? PathManager::Get().appServerPath : app.appServerPath;
}

void AppsDataManager::Use(std::vector<AppDataCollection> apps) {
  allApps = std::move(apps);
  for (auto& entry : allApps) entry.appData.content.KeepWebLinks();
  const auto own = std::ranges::find_if(
      allApps, [&](const AppDataCollection& entry) { return entry.appData.appID == currentAppID; });
  currentAppData = own == allApps.end() ? defaultAppData_.value_or(currentAppData) : *own;
  SetPathsFromAppData(currentAppData);
}

void AppsDataManager::SetPathsFromAppData(const AppDataCollection& entry) const {
  auto& paths = PathManager::Get();
  const auto& app = entry.appData;
  const auto& content = app.content;
  const auto replace = [](std::string& path, const std::string& value) {
    if (!value.empty()) path = value;
  };
  replace(paths.website_full, content.website);
  replace(paths.privacypolicy_full, content.privacyPolicy);
  replace(paths.termsofservice_full, content.termsOfService);
  replace(paths.disclaimer_full, content.disclaimer);
  replace(paths.newsletter_full, content.newsletter);
  replace(paths.instagram_full, content.instagram);
  replace(paths.facebook_full, content.facebook);
  replace(paths.x_full, content.xTwitter);
  replace(paths.tiktok_full, content.tiktok);
  replace(paths.youtube_full, content.youtube);
  replace(paths.linkedin_full, content.linkedin);
  replace(paths.blog_full, content.blog);

  const auto redirect = [&](std::string& path, const std::string& address) {
    if (address.empty() || IsSafeAddress(address)) return replace(path, address);
    Log::Warning("refused an address of the app catalogue that is not https: " + address);
  };
  redirect(paths.appServerPath, app.appServerPath);
  redirect(paths.baseServerPath, app.baseServerPath);
  redirect(paths.appsApi_full, app.apiApps);
  redirect(paths.cloudApi_full, app.apiCloud);
  redirect(paths.contributionsApi_full, app.apiContributions);
  redirect(paths.notificationApi_full, app.apiNotifications);
  redirect(paths.userApi_full, app.apiUser);
  redirect(paths.downloadCloudFile_full, app.apiDownload);
  redirect(paths.loggingApi_full, app.apiLogging);
  redirect(paths.analyticsApi_full, app.apiAnalytics);
  Log::Info("paths set from app data: " + entry.appID);
  app.LogData();
}

std::string AppsDataManager::GetCachedFilePath() const {
  const auto& paths = PathManager::Get();
  return paths.GetFullPath(&paths.internalDataFolder_relative, PathLocation::Local,
                           paths.appsData_filename);
}

void AppsDataManager::SaveAppsData(const std::string& path) const {
  try {
    Files::Write(path, CryptographyUtilities::EncryptStringToBytes(
                           JsonUtilities::ToJson(allApps), IOUtilities::Key(), IOUtilities::IV()));
    Log::Info("apps data saved to: " + path);
  } catch (const std::exception& error) {
    Log::Error(std::string("failed to save apps data: ") + error.what());
  }
}

bool AppsDataManager::Load(const std::string& enciphered) {
  auto apps =
      JsonUtilities::FromJson<AppDataCollection>(CryptographyUtilities::DecryptStringFromBytes(
          enciphered, IOUtilities::Key(), IOUtilities::IV()));
  if (apps.empty()) return false;
  Use(std::move(apps));
  OnNewAppDataLoaded();
  return true;
}

bool AppsDataManager::LoadCachedData() {
  try {
    const auto path = GetCachedFilePath();
    return Files::Exists(path) && Load(Files::ReadBytes(path));
  } catch (const std::exception& error) {
    Log::Error(std::string("failed to load cached apps data: ") + error.what());
    return false;
  }
}

bool AppsDataManager::LoadShippedDataFromTextAsset() {
  if (!shippedData) return false;
  try {
    if (Load(shippedData->text)) return true;
    Log::Warning("the shipped apps data are empty");
  } catch (const std::exception& error) {
    Log::Error(std::string("failed to load shipped apps data: ") + error.what());
  }
  return false;
}

Task<bool> AppsDataManager::GetAllAppsDataDB(std::string languageISO) {
  if (reachability() == Reachability::None) {
    Log::Info("no internet, skipping apps data fetch");
    co_return false;
  }
  const auto address = PathManager::Get().appsApi_full;
  if (co_await Fetch(address, languageISO)) co_return true;
  // A catalogue that named a wrong address must not be the last one.
  if (builtInApi_.empty() || address == builtInApi_) co_return false;
  co_return co_await Fetch(builtInApi_, languageISO);
}

Task<bool> AppsDataManager::Fetch(std::string address, std::string languageISO) {
  try {
    const auto reply = co_await CallApi({.address = address,
                                         .fields = {{"action", "getAllAppsContentData"},
                                                    {"languageISO", languageISO},
                                                    Signature("appsApiSecret", {languageISO})}});
    if (!reply.succes || reply.payload.empty()) {
      Log::Warning("failed to get apps data: " + reply.errorCode);
      co_return false;
    }
    auto apps =
        JsonUtilities::FromJson<AppDataCollection>(JsonUtilities::FixJsonArray(reply.payload));
    if (apps.empty()) {
      Log::Warning("failed to deserialize apps data or empty result");
      co_return false;
    }
    Log::Debug("apps loaded from server: " + std::to_string(apps.size()));
    PathManager::Get().appsApi_full = address;  // unless this catalogue names another
    Use(std::move(apps));
    SaveAppsData(GetCachedFilePath());
    OnNewAppDataLoaded();
    co_return true;
  } catch (const std::exception& error) {
    Log::Error(std::string("GetAllAppsDataDB failed: ") + error.what());
    co_return false;
  }
}

void AppsDataManager::StartRetryLoop() {
  StopRetryLoop();
  retrySource_.emplace();
  RunRetryLoop(retrySource_->GetToken()).Forget();
}

void AppsDataManager::StopRetryLoop() {
  if (retrySource_) retrySource_->Cancel();
  retrySource_.reset();
}

Task<> AppsDataManager::RunRetryLoop(CancellationToken token) {
  while (!token.IsCancelled()) {
    if (co_await GetAllAppsDataDB(appState.languageISO)) {
      Log::Debug("gotten app data from server, stopping retry loop");
      if (!token.IsCancelled()) StopRetryLoop();
      co_return;
    }
    Log::Debug("failed getting app data from server, trying again in " +
               std::to_string(retryIntervalSeconds) + "s");
    co_await Seconds{retryIntervalSeconds, token};
  }
}

void InitializeAppDataManager::OnCreate() {
  auto* manager = AppsDataManager::Instance();
  if (manager && !manager->IsInitialized()) InitializeUntilItWorks().Forget();
}

Task<> InitializeAppDataManager::InitializeUntilItWorks() const {
  auto& manager = AppsDataManager::Get();
  while (manager.isInitializing) co_await NextFrame{};
  while (!manager.IsInitialized()) {
    Log::Info("try to initialize the apps data manager");
    co_await manager.Initialize();
    if (manager.IsInitialized()) break;
    while (!NotificationManager::Instance() || !LocalizationManager::Instance()) {
      co_await Milliseconds(100);
    }
    const auto& popup = NotificationManager::Instance()->defaultStringNotification;
    co_await popup->OpenAsync(failedRetryMssg.Value(), {LocalizeableKeys::buttons::retry()});
  }
  Log::Info("the apps data manager is initialized");
}
