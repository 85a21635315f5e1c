#pragma once
#include <optional>
#include <string>
#include <vector>

#include "content/transfer/requests.h"
#include "engine/system/http.h"
#include "kit/actions/invokeables.h"
#include "kit/displays/instantiators.h"
#include "services/catalogue/other_apps.h"

// The older way to list the maker's apps: a feed that a request of the scene fetches.

struct AppInformation {
  std::string title, shortDescription, longDescription;
  RECORD(AppInformation, title, shortDescription, longDescription)
};
struct AppVisuals {
  std::string iconUrl, heroImageUrl, previewVideoUrl;
  std::vector<std::string> screenshotUrls, screenshotThumbnailUrls, videoUrls, videoThumbnailUrls;
  RECORD(AppVisuals, iconUrl, heroImageUrl, previewVideoUrl, screenshotUrls,
         screenshotThumbnailUrls, videoUrls, videoThumbnailUrls)
};
// For each store, the link that opens its app and the one to its web page.
struct AppLinks {
  std::string windows, windowsWeblink, ios, iosWeblink, mac, macWeblink;
  std::string android, androidWeblink, amazon, amazonWeblink;
  std::string website, youtubeVideo, youtubeVideoThumbnail, availableForString;
  RECORD(AppLinks, windows, windowsWeblink, ios, iosWeblink, mac, macWeblink, android,
         androidWeblink, amazon, amazonWeblink, website, youtubeVideo, youtubeVideoThumbnail,
         availableForString)

  std::optional<std::string> StoreLink() const;  // nothing on a platform without a store
  std::string GetAppStoreLinkForCurrentPlatform() const { return StoreLink().value_or(website); }
};
struct AppPricing {
  std::string price;
  bool offersIAP = false;
  RECORD(AppPricing, price, offersIAP)
};
struct AppItem {
  std::string id, order;
  AppInformation appInformation;
  AppVisuals appVisuals;
  AppLinks links;
  AppPricing pricing;
  std::string supportedLanguages;
  RECORD(AppItem, id, order, appInformation, appVisuals, links, pricing, supportedLanguages)
};
struct AppItems {
  std::vector<std::optional<AppItem>> appItems;
  RECORD(AppItems, appItems)
};

class OtherAppsForm : public Component, public virtual IGotForm {
 public:
  HttpForm GetForm() override;
};

// Shows a prepared row for each item, and hands the item to the row's element if it has one.
class OtherAppsResultHandler : public Component, public virtual IRequestResultHandler<std::string> {
 public:
  FIELDS(Component, filterOnlyWithAppstoreLinkOnCurrentPlatform, removeCurrentAppNameFromList,
         appElements, OnGotList, OnEmptyList, setLayout, scrollRect)
  bool filterOnlyWithAppstoreLinkOnCurrentPlatform = false, removeCurrentAppNameFromList = true;
  std::vector<Ref<SetupOtherAppsData>> appElements;
  Ref<SceneObject> OnGotList, OnEmptyList;
  Ref<SetLayout> setLayout;
  Ref<ScrollView> scrollRect;

  Task<> HandleResult(std::string result, CancellationToken token) override;

 private:
  bool IsListed(const AppItem& item) const;
  void ShowRows(std::vector<std::optional<AppItem>> items) const;
};

// An element of a feed's list, which keeps its item for others and passes it on.
template <class Item>
class FeedElement : public InstantiableElementMono<Item>, public virtual IGetableValue<Item> {
 public:
  Item GetValue() override { return item_; }
  void Setup(Item item) override {
    item_ = std::move(item);
    if (const auto& next = NextInLine()) next->Setup(item_);
  }

 private:
  virtual const ISetupableContainer<Item>& NextInLine() const = 0;
  Item item_;
};

class OtherAppsInstantiatableElement : public FeedElement<AppItem> {
 public:
  FIELDS(Component, setupableAppItem)
  ISetupableContainer<AppItem> setupableAppItem;

 private:
  const ISetupableContainer<AppItem>& NextInLine() const override { return setupableAppItem; }
};
class OtherAppsInstantiator : public InstantiatorMono<AppItem> {};
class InvokeSetupable_AppItem : public InvokeSetupable<AppItem> {};

// Opens an item in this platform's store, or else offers the web pages of all stores.
class OpenAppStoreLink : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, getableAppItemToUse)
  IGetableValueContainer<AppItem> getableAppItemToUse;

  void OnEventTriggered() override { OpenLink().Forget(); }
  Task<> OpenLink() const;
};

// The thumbnail of one of an item's pictures and videos. A tap opens it.
class SetupOtherAppsScreenshotThumbnail : public Component {
 public:
  FIELDS(Component, OpenMediaEvent, thumbnailImageDownloader, videoOverlay, stepableImageGallery,
         videoPlayerPopup)
  Ref<MonoEvent> OpenMediaEvent;
  Ref<ImageDownloadSetup> thumbnailImageDownloader;
  Ref<SceneObject> videoOverlay;
  Ref<StepableImageGallery> stepableImageGallery;
  Ref<VideoPlayerPopup> videoPlayerPopup;

  bool isVideo = false;

  void Setup(std::string serverBasePath, std::string localBasePath,
             std::string streamingAssetsBasePath, const std::vector<std::string>& thumbnailPaths,
             std::vector<std::string> filePaths, int index);
  void OpenMedia();
  void OnEnable() override;

 private:
  UniversalPath PlacesOf(const std::string& relativePath) const;

  UniversalPath bases_;
  std::vector<std::string> filePaths_;
  std::string filePath_;  // its own
};
