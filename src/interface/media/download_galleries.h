#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/ui/scroll_view.h"
#include "interface/media/content_places.h"
#include "interface/media/download_setups.h"
#include "kit/displays/stepable.h"

// Several pictures at once, each on a component that stands in the scene, and the viewers that show
// one of them large.

struct StepableImageGalleryItem {
  StepableImageGalleryItem(std::string serverUrl, std::string cachePath, std::string shippedPath,
                           std::string text)
      : url(std::move(serverUrl)),
        localpath(std::move(cachePath)),
        streamingAssetsPath(std::move(shippedPath)),
        description(std::move(text)) {}
  StepableImageGalleryItem(const UniversalPath& path, std::string text)
      : StepableImageGalleryItem(path.serverPath, path.localPath, path.streamingPath,
                                 std::move(text)) {}
  friend bool operator==(const StepableImageGalleryItem&,
                         const StepableImageGalleryItem&) = default;

  std::string url, localpath, streamingAssetsPath, description;
};

// A picture, its number of all, and a description that is hidden if there is none.
template <class Item>
class StepablePictures : public StepableBase<Item> {
 public:
  FIELDS(StepableBase<>, imageDownloadSetup, countLabel, imageLongDescriptionLabel,
         descriptionParent, layoutSetter, descriptionScroller, metadataDisplayer)
  Ref<ImageDownloadSetup> imageDownloadSetup;
  Ref<SceneObject> countLabel, imageLongDescriptionLabel, descriptionParent;
  Ref<IUISetter> layoutSetter;
  Ref<ScrollView> descriptionScroller;
  IDisplayableContainer<ImageFileMetadata> metadataDisplayer;  // for title, author and the like

 protected:
  void SetLoadingState() override;
  void SetLoadedState() override {}
  Task<> SetStepItem(Item item, bool run) override;

 private:
  CancellationSource source_;  // of the present step
};
class StepableImageGallery : public StepablePictures<StepableImageGalleryItem> {};
class StepableGlobalImageFilePointerGallery
    : public StepablePictures<std::shared_ptr<GlobalImageFilePointer>> {};

// The thumbnails of a part's pictures, with their captions where they have a place for them. A
// click opens the large ones.
class ImageDownloadGallery : public Component {
 public:
  FIELDS(Component, stepableGallery, thumbnailDisplayers, noImagesFound)
  OPERATIONS(Component, Download, Reset)
  Ref<StepableGlobalImageFilePointerGallery> stepableGallery;
  std::vector<Ref<ImageDownloadSetup>> thumbnailDisplayers;
  Ref<SceneObject> noImagesFound;

  FilePointers<GlobalImageFilePointer> globalImageFilePointers;
  Event<int> OnClicked;  // with its place in the list

  void Setup(FilePointers<GlobalImageFilePointer> pointers);
  void Download();
  void Reset();
  void OnCreate() override;

 private:
  void OnClickedThumbnail(ImageDownloadSetup* thumbnail);
};

// Pictures by their paths.
class ImageDownloadSetupList : public Component {
 public:
  FIELDS(Component, imageDownloadSetups, noImagesFound)
  OPERATIONS(Component, Download, Reset)
  std::vector<Ref<ImageDownloadSetup>> imageDownloadSetups;
  Ref<SceneObject> noImagesFound;

  std::vector<std::string> serverpaths, localPaths, streamingPaths;  // one of each for a picture
  Event<int> OnClicked;

  void AddItem(const std::string& serverpath, const std::string& localPath,
               const std::string& streamingPath);
  void AddItem(const UniversalPath& path) {
    AddItem(path.serverPath, path.localPath, path.streamingPath);
  }
  void AddItem(const GlobalImageFilePointer& pointer) {
    AddItem(pointer.GetAbsoluteUniversalFilePath());
  }
  void Setup();
  void Setup(std::vector<std::string> servers, std::vector<std::string> locals,
             std::vector<std::string> shipped);
  void Download();
  void Reset();
  void OnEnable() override;

 private:
  void OnClickedImage(ImageDownloadSetup* image);
};

// One thumbnail with its title, which opens all pictures of its page at its own.
class ImageDownloadButtonSetup : public ContentPlaces {
 public:
  FIELDS(ContentPlaces, downloadThumbnailEvent, openImageGalleryEvent, thumbnailImageDownloadSetup,
         stepableImageGallery, shortDescriptionLabel, titleLabel)
  OPERATIONS(ContentPlaces, DownloadThumbnail, OpenImageGallery)
  Ref<MonoEvent> downloadThumbnailEvent, openImageGalleryEvent;
  Ref<ImageDownloadSetup> thumbnailImageDownloadSetup;
  Ref<StepableImageGallery> stepableImageGallery;
  Ref<SceneObject> shortDescriptionLabel, titleLabel;

  std::shared_ptr<GlobalImageFilePointer> imgFilePointer;
  FilePointers<GlobalImageFilePointer> allImgFilePointers;
  std::string serverPath, localPath, streamingAssetsPath;  // of the thumbnail

  void Setup(std::shared_ptr<GlobalImageFilePointer> pointer,
             FilePointers<GlobalImageFilePointer> allPointers, const std::string& thumbnailUrl,
             const std::string& thumbnailPath, const std::string& shippedThumbnailPath);
  void DownloadThumbnail();
  void OpenImageGallery();
  void OnEnable() override;
};
