#pragma once
#include <optional>
#include <string>
#include <vector>

#include "engine/core/fields.h"
#include "engine/render/texture.h"
#include "engine/scene/asset.h"
#include "utilities/data/record.h"
#include "utilities/system/platform.h"

// The catalogue of the maker's apps, as the server sends it. Lists travel as texts that hold JSON;
// what reads them throws InvalidData for a damaged one. Media paths lie below the app's own server.

struct FAQ {
  std::string question, answer;
  RECORD(FAQ, question, answer)
};
struct AboutUsMember {
  std::string name, role, description, avatarRelativePath;
  RECORD(AboutUsMember, name, role, description, avatarRelativePath)
};
struct AboutUs {
  std::string title, tagline, description;
  std::vector<AboutUsMember> team;
  RECORD(AboutUs, title, tagline, description, team)
  static AboutUs FromJson(const std::string& json);
};

// What is told about an app, in one language.
struct AppContent {
  std::string id, appID, language;
  std::string icon, heroImage, trailer, screenshots;
  std::string description, reviews, website, descriptionLong;
  std::string privacyPolicy, termsOfService, disclaimer, newsletter;
  std::string instagram, facebook, xTwitter, tiktok, youtube, linkedin, blog;
  std::string faqs, trailerYoutube, heroImageSite, heroImageApp, aboutUs, contactImage;
  AUTHORED_RECORD(AppContent, id, appID, language, icon, heroImage, trailer, screenshots,
                  description, reviews, website, descriptionLong, privacyPolicy, termsOfService,
                  disclaimer, newsletter, instagram, facebook, xTwitter, tiktok, youtube, linkedin,
                  blog, faqs, trailerYoutube, heroImageSite, heroImageApp, aboutUs, contactImage)

  std::vector<std::string> GetScreenshots() const;
  std::vector<FAQ> GetFAQs() const;
  std::optional<AboutUs> GetAboutUs() const;
  std::string GetYoutubeUrl() const;  // empty without a trailer there
  std::string GetYoutubeEmbedUrl() const;
  void KeepWebLinks();  // a link to a file, or to what a program would run, goes
  std::string ToJson() const;
  static AppContent FromJson(const std::string& json);
  void LogData() const;
};

struct AppTutorial {
  std::string id, appID, language, title, description, videoPath, previewImage;
  int sortOrder = 0;  // the number that is shown
  std::string category;
  bool isActive = false;
  AUTHORED_RECORD(AppTutorial, id, appID, language, title, description, videoPath, previewImage,
                  sortOrder, category, isActive)
  void LogData() const;
};
// A server may send a gap between them, which scene data has no need of.
template <>
inline void FieldOperations<std::optional<AppTutorial>>::Read(std::optional<AppTutorial>& field,
                                                              const Json& data,
                                                              const References& references) {
  FieldOperations<AppTutorial>::Read(field.emplace(), data, references);
}

struct AppDataCollection;

// Who an app is and where its servers are. An empty address means the built-in one.
struct AppData {
  std::string appID, appName;
  std::string amazonAppID, androidAppID, appleAppID, microsoftAppID;
  std::string appServerPath, baseServerPath;
  std::string apiApps, apiCloud, apiContributions, apiNotifications;
  std::string apiUser, apiDownload, apiLogging, apiAnalytics;
  std::string supportedPlatforms, supportedLanguages;
  bool isVisible = false;  // among the other apps
  AppContent content;
  AUTHORED_RECORD(AppData, appID, appName, amazonAppID, androidAppID, appleAppID, microsoftAppID,
                  appServerPath, baseServerPath, apiApps, apiCloud, apiContributions,
                  apiNotifications, apiUser, apiDownload, apiLogging, apiAnalytics,
                  supportedPlatforms, supportedLanguages, isVisible, content)

  std::string GetLinkToAppStore(Platform platform) const;  // empty if it isn't there
  std::vector<std::string> GetSupportedPlatforms() const;
  bool IsPlatformSupported() const;
  std::vector<std::string> GetSupportedLanguages() const;
  std::string ToJson() const;
  static AppDataCollection FromJson(const std::string& json);
  void LogData() const;
};

// One entry of the catalogue.
struct AppDataCollection {
  std::string appID;
  AppData appData;
  std::vector<std::optional<AppTutorial>> tutorials;
  AUTHORED_RECORD(AppDataCollection, appID, appData, tutorials)
};

// The running app as its packages are built.
class AppConfig : public Asset {
 public:
  FIELDS(Asset, appName, appID, bundleID, icon, iconsFolder, version, buildNumber,
         pushNotificationsEnabled)
  std::string appName, appID, bundleID;
  Ref<Texture> icon;
  std::string iconsFolder, version = "1.0";
  int buildNumber = 1;
  bool pushNotificationsEnabled = true;
};
