/*
 * Declares the gallery, the button of one model and the handler that spreads a requested list over
 * the buttons. Data goes from the handler through each button's Setup into the gallery's items,
 * and from either of these into an AssetDownloadSetup, which does the loading. Each button keeps
 * the whole list besides its own pointer, so it can open the gallery without asking the handler.
 */
#pragma once
#include <memory>
#include <string>
#include <vector>

#include "body/details/model_downloads.h"
#include "content/transfer/requests.h"
#include "interface/media/content_places.h"
#include "kit/displays/stepable.h"

// The detail models of a part: their buttons in a page, and the gallery that steps through them.

struct StepableModelGalleryItem {
  // OpenAssetBundleGallery fills these by position, so a new order here needs the same one there.
  // As all are strings, the compiler wouldn't notice a mix-up.
  std::string url, localpath, streamingAssetsPath, description, templateName;
  friend bool operator==(const StepableModelGalleryItem&,
                         const StepableModelGalleryItem&) = default;
};

class StepableModelGallery : public StepableBase<StepableModelGalleryItem> {
 public:
  FIELDS(StepableBase<>, modelDownloadSetup, countLabel, imageLongDescriptionLabel, setLayout)
  Ref<AssetDownloadSetup> modelDownloadSetup;
  Ref<SceneObject> countLabel, imageLongDescriptionLabel;
  Ref<IUISetter> setLayout;

 protected:
  Task<> SetStepItem(StepableModelGalleryItem item, bool run) override;
};

// The preview and the title of one model. It loads that, or fills the gallery with all of its page.
class AssetDownloadButtonSetup : public ContentPlaces {
 public:
  FIELDS(ContentPlaces, openAssetBundleGalleryEvent, downloadAssetEvent, previewImageSetup,
         stepableModelGallery, assetDownloadSetup, shortDescriptionLabel,
         showIfNoPreviewImgElseHide, titleLabel, titleLabelCopy, onlyShowTitleIfGotNoPreviewImage)
  OPERATIONS(ContentPlaces, DownloadAsset, OpenAssetBundleGallery)
  Ref<MonoEvent> openAssetBundleGalleryEvent, downloadAssetEvent;
  Ref<ImageDownloadSetup> previewImageSetup;
  // Must be set before the gallery is opened, while a missing assetDownloadSetup just makes
  // DownloadAsset do nothing.
  Ref<StepableModelGallery> stepableModelGallery;
  Ref<AssetDownloadSetup> assetDownloadSetup;
  Ref<SceneObject> shortDescriptionLabel, showIfNoPreviewImgElseHide, titleLabel, titleLabelCopy;
  bool onlyShowTitleIfGotNoPreviewImage = false;

  // Null until Setup, and DownloadAsset does nothing until then.
  std::shared_ptr<GlobalAssetBundleFilePointer> assetBundleFilePointer;
  // May hold empty entries and models without metadata; these are skipped when the gallery is
  // filled.
  FilePointers<GlobalAssetBundleFilePointer> allAssetBundleFilePointers;

  void Setup(std::shared_ptr<GlobalAssetBundleFilePointer> pointer,
             FilePointers<GlobalAssetBundleFilePointer> allPointers, UniversalPath bundle,
             const UniversalPath& preview);
  void DownloadAsset();
  void OpenAssetBundleGallery();  // at its own model, which isn't loaded yet
  void OnEnable() override;

 private:
  const ModelFileMetadata* Record() const;
  void ShowTexts(const ModelFileMetadata& record) const;
  UniversalPath assetPath_;
};

// Gives each model of a list that has metadata the button of its number.
class AssetBundleFielsPointerListResultHandler
    : public ContentPlaces,
      public virtual IRequestResultHandler<std::shared_ptr<SelectionObjectFilePointerList>> {
 public:
  FIELDS(ContentPlaces, pointerListNullOrEmpty, gotPointerList, assetsCountLabel, assetsCountPrefix,
         assetDownloadButtonSetups, OnGotPointerList, OnPointerListEmptyOrNull)
  Ref<SceneObject> pointerListNullOrEmpty, gotPointerList, assetsCountLabel;
  // With a prefix the label reads like "Models: 3", without one it is just a number.
  LocalizeableStringValue assetsCountPrefix;
  // Matched to the list by index, so their order here is the order on the page.
  std::vector<Ref<AssetDownloadButtonSetup>> assetDownloadButtonSetups;
  // One of the two is raised for each list shown, after the display has been switched.
  Ref<MonoEvent> OnGotPointerList, OnPointerListEmptyOrNull;

  Task<> HandleResult(std::shared_ptr<SelectionObjectFilePointerList> result,
                      CancellationToken token) override;

 private:
  void Show(const FilePointers<GlobalAssetBundleFilePointer>& pointers) const;
  size_t FillButtons(const FilePointers<GlobalAssetBundleFilePointer>& pointers) const;
};
