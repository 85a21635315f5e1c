/*
 * Reads the app catalogue's records from JSON and answers questions about them. Lists arrive as
 * JSON inside text fields and are parsed anew on each call, so callers who need one often should
 * keep it. Store and video links are put together from bare IDs, and an empty text stands for a
 * link that doesn't exist.
 */
#include "services/catalogue/app_data.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/system/http.h"
#include "utilities/data/json.h"
#include "utilities/system/platform.h"

namespace {

// An empty text and a JSON null both mean an empty list. Anything else must parse, or the reader
// throws.
template <class T>
std::vector<T> ReadList(const std::string& json) {
  return json.empty() || json == "null" ? std::vector<T>() : ReadJson<std::vector<T>>(json);
}

std::vector<std::string> ReadTexts(const std::string& json) {
  auto texts = ReadList<std::string>(json);
  // Blank entries go, so a list of nothing but blanks counts as empty, which IsPlatformSupported
  // takes as no restriction.
  std::erase(texts, "");
  return texts;
}

// Without an ID there is no link at all, rather than a prefix that leads nowhere.
std::string LinkTo(const std::string& prefix, const std::string& id,
                   const std::string& suffix = "") {
  return id.empty() ? "" : prefix + id + suffix;
}

}  // namespace

AboutUs AboutUs::FromJson(const std::string& json) { return ReadJson<AboutUs>(json); }

std::vector<std::string> AppContent::GetScreenshots() const { return ReadTexts(screenshots); }
std::vector<FAQ> AppContent::GetFAQs() const { return ReadList<FAQ>(faqs); }
std::optional<AboutUs> AppContent::GetAboutUs() const {
  if (aboutUs.empty()) return {};
  return AboutUs::FromJson(aboutUs);
}
std::string AppContent::GetYoutubeUrl() const {
  return LinkTo("https://www.youtube.com/watch?v=", trailerYoutube);
}
std::string AppContent::GetYoutubeEmbedUrl() const {
  return LinkTo("https://www.youtube.com/embed/", trailerYoutube);
}
void AppContent::KeepWebLinks() {
  // Only the fields named here are checked, so a new link field must be added to this list. Media
  // paths are not web links and stay out.
  for (auto* link : {&website, &privacyPolicy, &termsOfService, &disclaimer, &newsletter,
                     &instagram, &facebook, &xTwitter, &tiktok, &youtube, &linkedin, &blog}) {
    // Empty links are normal and pass without a warning.
    if (link->empty() || IsWebAddress(*link)) continue;
    Log::Warning("refused a link of the app catalogue that leads to no website: " + *link);
    link->clear();
  }
}
std::string AppContent::ToJson() const { return WriteJson(*this); }
AppContent AppContent::FromJson(const std::string& json) { return ReadJson<AppContent>(json); }
void AppContent::LogData() const {
  Log::Debug("id: " + id);
  Log::Debug("appID: " + appID);
  Log::Debug("language: " + language);
  Log::Debug("description: " + description);
  Log::Debug("icon: " + icon);
  Log::Debug("heroImage: " + heroImage);
  Log::Debug("trailer: " + trailer);
}

void AppTutorial::LogData() const {
  Log::Debug("id: " + id);
  Log::Debug("title: " + title);
  Log::Debug("category: " + category);
  Log::Debug("videoPath: " + videoPath);
  Log::Debug("sortOrder: " + std::to_string(sortOrder));
}

std::string AppData::GetLinkToAppStore(Platform platform) const {
  // The ID goes between prefix and suffix: on osx, 123 ends the link as id123?mt=12. Platforms
  // without a case get an empty text, just like a missing ID.
  switch (platform) {
    case Platform::android:
      return LinkTo("market://details?id=", androidAppID);
    case Platform::ios:
      return LinkTo("itms-apps://apps.apple.com/app/id", appleAppID);
    case Platform::osx:
      return LinkTo("macappstore://apps.apple.com/app/id", appleAppID, "?mt=12");
    case Platform::windows:
      return LinkTo("ms-windows-store://pdp/?ProductId=", microsoftAppID);
    case Platform::amazon:
      return LinkTo("amzn://android?p=", amazonAppID);
    default:
      return "";
  }
}
std::vector<std::string> AppData::GetSupportedPlatforms() const {
  return ReadTexts(supportedPlatforms);
}
bool AppData::IsPlatformSupported() const {
  const auto platforms = GetSupportedPlatforms();
  // An app that lists no platforms is supported everywhere; otherwise the code of the current one
  // must be in the list.
  return platforms.empty() ||
         std::ranges::count(platforms, PlatformUtilities::GetCurrentPlatformDatabaseCode()) > 0;
}
std::vector<std::string> AppData::GetSupportedLanguages() const {
  return ReadTexts(supportedLanguages);
}
std::string AppData::ToJson() const { return WriteJson(*this); }
// Reads a whole catalogue entry, with tutorials, while ToJson writes the app data alone. The two
// are not a round trip.
AppDataCollection AppData::FromJson(const std::string& json) {
  return ReadJson<AppDataCollection>(json);
}
void AppData::LogData() const {
  Log::Debug("appID: " + appID);
  Log::Debug("appName: " + appName);
  Log::Debug("androidAppID: " + androidAppID);
  Log::Debug("appleAppID: " + appleAppID);
  Log::Debug("microsoftAppID: " + microsoftAppID);
}
