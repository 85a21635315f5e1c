#include "services/catalogue/app_item_feed.h"

#include <algorithm>

#include "engine/system/application.h"
#include "interface/popups/notifications.h"
#include "interface/popups/questions.h"
#include "kit/core/app_state.h"
#include "localization/localizeable_keys.h"
#include "services/catalogue/cached_files.h"
#include "utilities/data/json.h"
#include "utilities/system/files.h"
#include "utilities/text/text.h"

namespace {

std::optional<AppItems> ReadItems(const std::string& text) {
  if (text.empty()) {
    Log::Error("result other apps was empty or null!");
    return {};
  }
  try {
    return ReadJson<AppItems>(text);
  } catch (const std::exception&) {
    Log::Error("app items was null!");
    return {};
  }
}

bool IsVideo(const std::string& path) {
  const auto name = ToLower(path);
  return name.find(".mp4") != name.npos || name.find(".mov") != name.npos;
}

}  // namespace

std::optional<std::string> AppLinks::StoreLink() const {
  switch (PlatformUtilities::GetCurrentPlatform()) {
    case Platform::android:
      return android;
    case Platform::ios:
      return ios;
    case Platform::osx:
      return mac;
    case Platform::windows:
      return windows;
    case Platform::amazon:
      return amazon;
    default:
      return {};
  }
}

HttpForm OtherAppsForm::GetForm() {
  Log::Info("GetCurrentLanguageISO " + appState.languageISO);
  return {{{"languageISO", appState.languageISO}}};
}

Task<> OtherAppsResultHandler::HandleResult(std::string result, CancellationToken token) {
  if (token.IsCancelled()) co_return;
  Log::Info("restul: " + result);
  for (const auto& row : appElements) row->object->SetActive(false);
  const auto items = ReadItems(result);
  OnEmptyList->SetActive(!items);
  OnGotList->SetActive(items.has_value());
  if (!items) co_return;
  ShowRows(items->appItems);
  if (setLayout) setLayout->Set();
  if (scrollRect) scrollRect->SetNormalizedPosition({0, 0});
}

bool OtherAppsResultHandler::IsListed(const AppItem& item) const {
  const auto title = ToUpper(item.appInformation.title);
  const bool isThisApp = title.find(ToUpper(Trim(application.productName))) != title.npos;
  if (removeCurrentAppNameFromList && isThisApp) return false;
  return !filterOnlyWithAppstoreLinkOnCurrentPlatform || item.links.StoreLink() != "";
}

void OtherAppsResultHandler::ShowRows(std::vector<std::optional<AppItem>> items) const {
  std::erase_if(items, [this](const auto& item) { return !item || !IsListed(*item); });
  std::ranges::stable_sort(items, [](const auto& a, const auto& b) {
    return CompareInLanguageOrder(a->order, b->order) < 0;
  });
  for (size_t i = 0; i < std::min(items.size(), appElements.size()); ++i) {
    Log::Info("setup item");
    SceneObject& row = *appElements[i]->object;
    row.SetActive(true);
    if (auto* element = row.Get<OtherAppsInstantiatableElement>()) element->Setup(*items[i]);
  }
}

Task<> OpenAppStoreLink::OpenLink() const {
  const AppLinks links = getableAppItemToUse->GetValue().links;
  if (const auto link = links.StoreLink().value_or(""); !link.empty()) {
    co_return co_await ::OpenLink(link);
  }
  using Labels = LocalizeableKeys::buttons;
  std::vector<std::pair<std::string, std::string>> stores{
      {Labels::iosAppStore(), links.iosWeblink},
      {Labels::androidAppStore(), links.androidWeblink},
      {Labels::micrososftAppStore(), links.windowsWeblink},
      {Labels::macOsAppStore(), links.macWeblink},
      {Labels::amazonAppStore(), links.amazonWeblink}};
  std::erase_if(stores, [](const auto& store) { return !IsWebAddress(store.second); });
  std::vector<std::string> buttons;
  for (const auto& [label, link] : stores) buttons.push_back(label);
  buttons.push_back(Labels::close());
  const auto answer =
      co_await NotificationManager::Instance()->defaultStringNotification->OpenAsync(
          LocalizeableKeys::popupMessages::OpenAppStoreLink(), buttons);
  for (const auto& [label, link] : stores) {
    if (label == answer.buttonPressed) co_return co_await ::OpenLink(link);
  }
}

void SetupOtherAppsScreenshotThumbnail::OnEnable() {
  if (!OpenMediaEvent) return;
  ListenWhileEnabled<&SetupOtherAppsScreenshotThumbnail::OpenMedia>(OpenMediaEvent->Notify());
}

void SetupOtherAppsScreenshotThumbnail::Setup(std::string serverBasePath, std::string localBasePath,
                                              std::string streamingAssetsBasePath,
                                              const std::vector<std::string>& thumbnailPaths,
                                              std::vector<std::string> filePaths, int index) {
  bases_ = {std::move(serverBasePath), std::move(localBasePath),
            std::move(streamingAssetsBasePath)};
  filePaths_ = std::move(filePaths);
  filePath_ = filePaths_.at(static_cast<size_t>(index));
  ShowPicture(thumbnailImageDownloader, PlacesOf(thumbnailPaths.at(static_cast<size_t>(index))));
  isVideo = IsVideo(filePath_);
  videoOverlay->SetActive(isVideo);
}

UniversalPath SetupOtherAppsScreenshotThumbnail::PlacesOf(const std::string& relativePath) const {
  const auto below = [&](const std::string& base) {
    return base.empty() ? "" : IOUtilities::CombinePaths({base, relativePath});
  };
  return SparingUserFiles(
      {below(bases_.serverPath), below(bases_.localPath), below(bases_.streamingPath)});
}

void SetupOtherAppsScreenshotThumbnail::OpenMedia() {
  Log::Debug("open media other apps");
  if (isVideo) {
    videoPlayerPopup->Setup(PlacesOf(filePath_));
    return videoPlayerPopup->Display();
  }
  std::vector<StepableImageGalleryItem> pictures;
  int start = 0;
  for (const auto& path : filePaths_) {
    if (IsVideo(path)) continue;
    if (path == filePath_) start = static_cast<int>(pictures.size());
    pictures.emplace_back(PlacesOf(path), "");
  }
  stepableImageGallery->Setup(std::move(pictures), start);
  stepableImageGallery->Display();
}
