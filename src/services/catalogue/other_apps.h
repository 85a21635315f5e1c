#pragma once
#include <memory>
#include <string>
#include <vector>

#include "interface/media/download_galleries.h"
#include "interface/pages/pages.h"
#include "interface/players/video_gallery.h"
#include "kit/events/quillary_button.h"
#include "localization/type_localizers.h"
#include "services/catalogue/app_data.h"
#include "services/catalogue/shown_by_catalogue.h"

// The pages about the maker's other apps, and the links of this one.

using SharedAppEntry = std::shared_ptr<const AppDataCollection>;  // outlives its catalogue

std::string StoreLinkOf(const AppDataCollection& entry);  // on this platform; empty without one

// A page that is filled from the catalogue, once for each language.
class CataloguePage : public PageDisplayer {
 protected:
  virtual PageDataRequestStatus Fill() = 0;
  bool IsAlreadyGottenSuccesfully() override;
  Task<PageDataRequestStatus> LoadAndDisplayPageData(CancellationToken localToken) override;

 private:
  std::string gottenSuccesfullyForLanguageIso;
};

struct SupportedLanguageDisplayItem {
  std::string language;
  Ref<SceneObject> showIfSupported;
  RECORD_FIELDS(language, showIfSupported)
};

// All about one app.
class SetupOtherAppsDetails : public PageDisplayer {
 public:
  FIELDS(PageDisplayer, openWebsiteEvent, openInAppStoreEvent, openTrailerEvent,
         openWebsiteButtonUI, openInAppStoreButtonUI, openTrailerButtonUI, iconImageDownloader,
         screenshotThumbnails, imageGallery, videoPlayerPopup, descriptionLabel, titleLabel,
         headingLabel, websiteLabel, supportedPlatforms, supportedLanguageDisplayItems,
         thumbnailGalleryScroller)
  Ref<MonoEvent> openWebsiteEvent, openInAppStoreEvent, openTrailerEvent;
  Ref<SceneObject> openWebsiteButtonUI, openInAppStoreButtonUI, openTrailerButtonUI;
  Ref<ImageDownloadSetup> iconImageDownloader;
  Ref<ImageDownloadSetupList> screenshotThumbnails;
  Ref<StepableImageGallery> imageGallery;
  Ref<VideoPlayerPopup> videoPlayerPopup;
  Ref<SceneObject> descriptionLabel, titleLabel, headingLabel, websiteLabel, supportedPlatforms;
  std::vector<SupportedLanguageDisplayItem> supportedLanguageDisplayItems;
  Ref<ScrollView> thumbnailGalleryScroller;

  Event<> OnSetupAppDetails;  // it has been filled

  void Setup(SharedAppEntry entry) { appData_ = std::move(entry); }
  void OpenWebsiteLink();
  void OpenAppStoreLink();
  void OpenTrailer();
  void ClickedScreenshot(int index);

  void OnEnable() override;

 protected:
  bool IsAlreadyGottenSuccesfully() override { return appData_ && shown_ == appData_; }
  Task<PageDataRequestStatus> LoadAndDisplayPageData(CancellationToken localToken) override;

 private:
  void ShowTexts(const AppData& app) const;
  void ShowLanguages(const std::vector<std::string>& languages) const;
  void ShowScreenshots();

  SharedAppEntry appData_, shown_;
  std::vector<StepableImageGalleryItem> stepableImageGalleryItemsFull_;
};

class OtherAppsDetailsEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, setupOtherAppsDetails)
  Ref<SetupOtherAppsDetails> setupOtherAppsDetails;
  SetupOtherAppsDetails* Source() const { return setupOtherAppsDetails.Get(); }
};
using OnSetupOtherAppsDetailPage =
    ForwardedEvent<OtherAppsDetailsEvent, &SetupOtherAppsDetails::OnSetupAppDetails>;

// The row of one app. A tap hands it to the page above; scene data brings that page in.
class SetupOtherAppsData : public Component {
 public:
  FIELDS(Component, openDetailsButton, heroImageDownloader, iconImageDownloader, titleLabel,
         availablePlatformsLabel, setupOtherAppsDetails)
  Ref<QuillaryButton> openDetailsButton;
  Ref<ImageDownloadSetup> heroImageDownloader, iconImageDownloader;
  Ref<SceneObject> titleLabel, availablePlatformsLabel;
  Ref<SetupOtherAppsDetails> setupOtherAppsDetails;

  void Setup(const AppDataCollection& entry);
  void OpenDetailsPage() { setupOtherAppsDetails->Setup(appData_); }
  void OnEnable() override;

 private:
  SharedAppEntry appData_;
};

class GetOtherAppsPage : public CataloguePage {
 public:
  FIELDS(PageDisplayer, appElements)
  std::vector<Ref<SetupOtherAppsData>> appElements;  // one for each place in the catalogue

 protected:
  PageDataRequestStatus Fill() override;
};

class ShowIfThereAreOtherApps : public ShownByCatalogue {
  bool HasSomethingToShow() const override;
};

// Opens one of this app's own links.
class OpenAppLink : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, link, sureWantToOpenLink, hideIfLinkEmpty)
  AppLink link = AppLink::Website;
  LocalizeableStringValue sureWantToOpenLink;  // without one, nothing is asked
  bool hideIfLinkEmpty = true;                 // at its creation

  void OnCreate() override;
  void OnEventTriggered() override { Open().Forget(); }

 private:
  Task<> Open() const;
};
ENUMERATORS(AppLink, "Website", "TermsOfService", "PrivacyPolicy", "Disclaimer", "Blog",
            "instagram", "facebook", "tiktok", "x", "youtube", "linkedin", "newsLetterInformation");

// Shows a picture of the catalogue, or that there is none. Nothing without a place for it.
void ShowPicture(const Ref<ImageDownloadSetup>& place, const UniversalPath& path);
