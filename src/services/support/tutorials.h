#pragma once
#include <string>
#include <vector>

#include "services/catalogue/app_item_feed.h"
#include "services/catalogue/other_apps.h"

// The row of one tutorial. It has a player of its own, or a preview and the popup that plays it.
class SetupTutorialItem : public Component {
 public:
  FIELDS(Component, titleLabel, descriptionLabel, numberLabel, videoControllerSetup,
         previewImageDownloader, videoPlayerPopup)
  OPERATIONS(Component, PlayInPopup)
  Ref<SceneObject> titleLabel, descriptionLabel, numberLabel;
  Ref<VideoControllerSetup_simple> videoControllerSetup;
  Ref<ImageDownloadSetup> previewImageDownloader;
  Ref<VideoPlayerPopup> videoPlayerPopup;

  void Setup(const AppTutorial& tutorial);
  void PlayInPopup();

 private:
  UniversalPath video_;
};

// This app's tutorials, in the order of the catalogue.
class TutorialsPage : public CataloguePage {
 public:
  FIELDS(PageDisplayer, TutorialElements)
  std::vector<Ref<SetupTutorialItem>> TutorialElements;

 protected:
  bool IsAlreadyGottenSuccesfully() override;
  PageDataRequestStatus Fill() override;
};

// The older feed of tutorials, which a request of the scene fetches.

struct TutorialInformation {
  std::string title, description;
  RECORD(TutorialInformation, title, description)
};
struct TutorialVisuals {
  std::string tutorialUrl, tutorialPreviewImageUrl;
  RECORD(TutorialVisuals, tutorialUrl, tutorialPreviewImageUrl)
};
struct TutorialItem {
  int order = 0;
  TutorialInformation tutorialInformation;
  TutorialVisuals mobileVisuals, desktopVisuals;
  RECORD(TutorialItem, order, tutorialInformation, mobileVisuals, desktopVisuals)
};
struct TutorialItems {
  std::vector<TutorialItem> tutorialItems;
  RECORD(TutorialItems, tutorialItems)
};

class TutorialsForm : public Component, public virtual IGotForm {
 public:
  HttpForm GetForm() override;
};

class TutorialItemInstantiatableElement : public FeedElement<TutorialItem> {
 public:
  FIELDS(Component, setupableTutorialItem)
  ISetupableContainer<TutorialItem> setupableTutorialItem;

 private:
  const ISetupableContainer<TutorialItem>& NextInLine() const override {
    return setupableTutorialItem;
  }
};
class TutorialItemInstantiator : public InstantiatorMono<TutorialItem> {};
