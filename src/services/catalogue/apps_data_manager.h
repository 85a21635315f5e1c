#pragma once
#include <optional>
#include <string>
#include <vector>

#include "kit/core/singleton_asset.h"
#include "localization/type_localizers.h"
#include "services/catalogue/app_data.h"

// Holds the catalogue of the maker's apps. The entry of the running app moves its servers and links
// to other addresses. At the start the catalogue comes from the last answer of the server, else
// from what was shipped, else it is the app's own entry; then the server is asked until it answers.
// Without a server its last answer doesn't count. Nothing here throws or holds up the start.
class AppsDataManager : public SingletonAsset<AppsDataManager> {
 public:
  FIELDS(SingletonAsset<>, currentAppID, currentAppData, shippedData)
  std::string currentAppID;
  AppDataCollection currentAppData;  // as authored, until there is a catalogue with this app
  Ref<TextAsset> shippedData;        // enciphered like the cache

  std::vector<AppDataCollection> allApps;
  bool isInitializing = false;
  inline static Event<> OnNewAppDataLoaded;

  Task<> Initialize() override;
  void DeInitialize() override;

  // Asks the server for the catalogue in a language. False if that failed.
  Task<bool> GetAllAppsDataDB(std::string languageISO);
  Task<bool> PrepareLanguage(std::string languageISO);  // the same, but true without a server
  bool HasValidAppData() const;
  std::vector<AppDataCollection> GetAllAppData() const { return allApps; }
  const AppDataCollection& GetCurrentAppData() const { return currentAppData; }
  std::optional<AppDataCollection> GetAppData(const std::string& appID) const;
  // Where an app's media lie. The running app's entry need not say so.
  std::string GetAppServerPath(const AppData& app) const;

  std::string GetCachedFilePath() const;
  void SaveAppsData(const std::string& path) const;
  bool LoadCachedData();
  bool LoadShippedDataFromTextAsset();
  void SetPathsFromAppData(const AppDataCollection& entry) const;

 private:
  static bool HasServer();
  void StartRetryLoop();
  void StopRetryLoop();
  Task<> RunRetryLoop(CancellationToken token);
  Task<bool> Fetch(std::string address, std::string languageISO);
  bool Load(const std::string& enciphered);
  void Use(std::vector<AppDataCollection> apps);

  std::optional<AppDataCollection> defaultAppData_;  // as authored
  std::string builtInApi_;                           // where the first catalogue comes from
  std::optional<CancellationSource> retrySource_;
};

// Keeps asking the user to try again while there is no catalogue.
class InitializeAppDataManager : public Component {
 public:
  FIELDS(Component, failedRetryMssg)
  LocalizeableStringValue failedRetryMssg;
  void OnCreate() override;

 private:
  Task<> InitializeUntilItWorks() const;
};
