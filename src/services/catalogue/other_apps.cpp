#include "services/catalogue/other_apps.h"

#include <algorithm>

#include "interface/popups/notifications.h"
#include "interface/popups/questions.h"
#include "kit/core/app_state.h"
#include "services/catalogue/apps_data_manager.h"
#include "services/catalogue/cached_files.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/text/text.h"

namespace {

bool IsOtherAppInStore(const AppDataCollection& entry) {
  return entry.appData.isVisible && entry.appData.appID != AppsDataManager::Get().currentAppID &&
         !StoreLinkOf(entry).empty();
}

}  // namespace

std::string StoreLinkOf(const AppDataCollection& entry) {
  return entry.appData.GetLinkToAppStore(PlatformUtilities::GetCurrentPlatform());
}

void ShowPicture(const Ref<ImageDownloadSetup>& place, const UniversalPath& path) {
  if (!place) return;
  place->SetupImage(path);
  if (path.GotServerPath() || path.GotStreamingPath()) return place->DownloadImage();
  place->SetNotFoundEmptyUI();
}

bool CataloguePage::IsAlreadyGottenSuccesfully() {
  return gottenSuccesfullyForLanguageIso == appState.languageISO;
}

Task<PageDataRequestStatus> CataloguePage::LoadAndDisplayPageData(CancellationToken) {
  if (!AppsDataManager::Get().IsInitialized()) co_return PageDataRequestStatus::Error;
  const auto status = Fill();
  if (status == PageDataRequestStatus::Success) {
    gottenSuccesfullyForLanguageIso = appState.languageISO;
  }
  co_return status;
}

void SetupOtherAppsDetails::OnEnable() {
  using This = SetupOtherAppsDetails;
  PageDisplayer::OnEnable();
  if (openWebsiteEvent) ListenWhileEnabled<&This::OpenWebsiteLink>(openWebsiteEvent->Notify());
  if (openInAppStoreEvent) {
    ListenWhileEnabled<&This::OpenAppStoreLink>(openInAppStoreEvent->Notify());
  }
  ListenWhileEnabled<&This::ClickedScreenshot>(screenshotThumbnails->OnClicked);
  ListenWhileEnabled<&This::OpenTrailer>(openTrailerEvent->Notify());
}

Task<PageDataRequestStatus> SetupOtherAppsDetails::LoadAndDisplayPageData(CancellationToken) {
  if (!appData_) co_return PageDataRequestStatus::Empty;
  shown_.reset();  // a failure leaves it half filled
  const AppData& app = appData_->appData;
  ShowPicture(iconImageDownloader, MediaOf(*appData_, app.content.icon));
  ShowTexts(app);
  openWebsiteButtonUI->SetActive(!app.content.website.empty());
  openInAppStoreButtonUI->SetActive(!StoreLinkOf(*appData_).empty());
  openTrailerButtonUI->SetActive(!app.content.trailer.empty());
  ShowLanguages(app.GetSupportedLanguages());
  ShowScreenshots();
  shown_ = appData_;
  OnSetupAppDetails();
  co_return PageDataRequestStatus::Success;
}

void SetupOtherAppsDetails::ShowTexts(const AppData& app) const {
  UILabelUtilities::SetTypedText(titleLabel.Get(), app.appName);
  UILabelUtilities::SetTypedText(headingLabel.Get(), app.appName);
  UILabelUtilities::SetTypedText(descriptionLabel.Get(), app.content.description);
  UILabelUtilities::SetTypedText(websiteLabel.Get(), app.content.website);
  UILabelUtilities::SetTypedText(supportedPlatforms.Get(), Join(app.GetSupportedPlatforms(), ", "));
}

void SetupOtherAppsDetails::ShowLanguages(const std::vector<std::string>& languages) const {
  for (const auto& item : supportedLanguageDisplayItems) {
    item.showIfSupported->SetActive(std::ranges::any_of(languages, [&](const std::string& each) {
      return ToUpper(Trim(each)) == ToUpper(Trim(item.language));
    }));
  }
}

void SetupOtherAppsDetails::ShowScreenshots() {
  screenshotThumbnails->Reset();
  stepableImageGalleryItemsFull_.clear();
  for (const auto& screenshot : appData_->appData.content.GetScreenshots()) {
    auto path = MediaOf(*appData_, screenshot);
    stepableImageGalleryItemsFull_.emplace_back(path, "");
    path.AddFilenameSuffix(PathManager::Get().thumbnail_suffix);
    screenshotThumbnails->AddItem(path);
  }
  const bool hasAny = !stepableImageGalleryItemsFull_.empty();
  thumbnailGalleryScroller->object->SetActive(hasAny);
  thumbnailGalleryScroller->SetNormalizedPosition({0, 0});
  if (!hasAny) return;
  screenshotThumbnails->Setup();
  screenshotThumbnails->Download();
}

void SetupOtherAppsDetails::OpenWebsiteLink() {
  NotificationManager::Instance()->OpenUrlWithPopup(appData_->appData.content.website, false);
}

void SetupOtherAppsDetails::OpenAppStoreLink() {
  NotificationManager::Instance()->OpenUrlWithPopup(StoreLinkOf(*appData_), false);
}

void SetupOtherAppsDetails::OpenTrailer() {
  videoPlayerPopup->Setup(MediaOf(*appData_, appData_->appData.content.trailer), true);
  videoPlayerPopup->videoPlayerSetup->ifVideoFileNotFoundLocally =
      VideoControllerSetup_simple::DownloadType::stream;
  videoPlayerPopup->Display();
}

void SetupOtherAppsDetails::ClickedScreenshot(int index) {
  if (index < 0 || index >= std::ssize(stepableImageGalleryItemsFull_)) return;
  imageGallery->Setup(stepableImageGalleryItemsFull_, index);
  imageGallery->Display();
}

void SetupOtherAppsData::OnEnable() {
  if (!openDetailsButton) return;
  ListenWhileEnabled<&SetupOtherAppsData::OpenDetailsPage>(openDetailsButton->OnClick);
}

void SetupOtherAppsData::Setup(const AppDataCollection& entry) {
  Log::Debug(">>setup other apps data: " + object->name);
  appData_ = std::make_shared<AppDataCollection>(entry);
  ShowPicture(heroImageDownloader, MediaOf(entry, entry.appData.content.heroImage));
  ShowPicture(iconImageDownloader, MediaOf(entry, entry.appData.content.icon));
  UILabelUtilities::SetTypedText(titleLabel.Get(), entry.appData.appName);
  UILabelUtilities::SetTypedText(availablePlatformsLabel.Get(),
                                 Join(entry.appData.GetSupportedPlatforms(), ", "));
}

PageDataRequestStatus GetOtherAppsPage::Fill() {
  const auto apps = AppsDataManager::Get().GetAllAppData();
  if (apps.empty()) return PageDataRequestStatus::Empty;
  for (size_t i = 0; i < appElements.size(); ++i) {
    const bool isShown = i < apps.size() && IsOtherAppInStore(apps[i]);
    appElements[i]->object->SetActive(isShown);
    if (isShown) appElements[i]->Setup(apps[i]);
  }
  return PageDataRequestStatus::Success;
}

bool ShowIfThereAreOtherApps::HasSomethingToShow() const {
  return std::ranges::any_of(AppsDataManager::Get().allApps, IsOtherAppInStore);
}

void OpenAppLink::OnCreate() {
  if (hideIfLinkEmpty) object->SetActive(!PathManager::Get().GetAppLink(link).empty());
}

Task<> OpenAppLink::Open() const {
  const auto address = PathManager::Get().GetAppLink(link);
  if (sureWantToOpenLink && !co_await Ask(sureWantToOpenLink.Value())) co_return;
  co_await OpenLink(address);
}
