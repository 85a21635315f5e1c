/*
 * Fills a fixed set of rows with the current app's tutorials and plays their videos. The page's
 * Fill hands each tutorial to a row, which sets its texts, resolves its media and keeps the video
 * for the popup. A separate form supplies the language for the older feed.
 */
#include "services/support/tutorials.h"

#include "kit/core/app_state.h"
#include "services/catalogue/apps_data_manager.h"
#include "services/catalogue/cached_files.h"
#include "utilities/data/cryptography.h"
#include "utilities/scene/interface_elements.h"
#include "utilities/system/deployment.h"
#include "utilities/text/formats.h"

void SetupTutorialItem::Setup(const AppTutorial& tutorial) {
  Log::Debug("setup tutorial item");
  UILabelUtilities::SetTypedText(titleLabel.Get(), tutorial.title);
  UILabelUtilities::SetTypedText(descriptionLabel.Get(), tutorial.description);
  UILabelUtilities::SetTypedText(numberLabel.Get(), TextOf(tutorial.sortOrder));
  const auto& app = AppsDataManager::Get().GetCurrentAppData();
  const auto preview = MediaOf(app, tutorial.previewImage);
  // Kept for PlayInPopup, which therefore needs Setup to have run first.
  video_ = MediaOf(app, tutorial.videoPath);
  if (videoControllerSetup) videoControllerSetup->Setup(video_, preview);
  ShowPicture(previewImageDownloader, preview);
}

void SetupTutorialItem::PlayInPopup() {
  videoPlayerPopup->Setup(video_, true);
  videoPlayerPopup->Display();
}

bool TutorialsPage::IsAlreadyGottenSuccesfully() {
  const bool isFilled = CataloguePage::IsAlreadyGottenSuccesfully();
  Log::Debug("tutoirals gottenSuccesfully: " + TextOf(isFilled));
  return isFilled;
}

PageDataRequestStatus TutorialsPage::Fill() {
  Log::Debug("load and dsiplay tutorials page");
  const auto& tutorials = AppsDataManager::Get().GetCurrentAppData().tutorials;
  if (tutorials.empty()) return PageDataRequestStatus::Empty;
  for (size_t i = 0; i < TutorialElements.size(); ++i) {
    // With five rows and three tutorials, the last two rows are switched off. A null entry hides
    // its own row without moving later ones up, and tutorials beyond the last row are not shown.
    const bool isShown = i < tutorials.size() && tutorials[i];
    TutorialElements[i]->object->SetActive(isShown);
    if (isShown) TutorialElements[i]->Setup(*tutorials[i]);
  }
  Log::Debug("tutoirals gotten auccesfully for: " + appState.languageISO);
  return PageDataRequestStatus::Success;
}

HttpForm TutorialsForm::GetForm() {
  return {{{"hash", Md5_C::Md5Sum(DeploymentSetting("tutorialsSecret"))},
           {"languageISO", appState.languageISO}}};
}
