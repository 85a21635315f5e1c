#pragma once
#include <memory>
#include <string>
#include <vector>

#include "interface/players/video_setups.h"

// Plays one video over everything else. It stays in the scene and serves the next one:
//   popup->Setup(path, true);
//   popup->Display();
class VideoPlayerPopup : public Component {
 public:
  FIELDS(Component, closeVideoPopupEvent, videoPlayerSetup, popupTweener)
  OPERATIONS(Component, Display, CloseVideoPopup)
  Ref<MonoEvent> closeVideoPopupEvent;
  Ref<VideoControllerSetup_simple> videoPlayerSetup;
  Ref<TweenableBase> popupTweener;

  void Setup(const UniversalPath& universalPath) { video_ = universalPath; }
  void Setup(const UniversalPath& universalPath, bool autoplay) {
    Setup(universalPath);
    videoPlayerSetup->autoPlay = autoplay;
  }
  void Setup(const std::string& videoUrl, const std::string& videoLocalPath,
             const std::string& videoStreamingPath) {
    Setup(UniversalPath{videoUrl, videoLocalPath, videoStreamingPath});
  }
  void Setup(const std::string& videoUrl, const std::string& videoLocalPath,
             const std::string& videoStreamingPath, bool autoplay) {
    Setup(UniversalPath{videoUrl, videoLocalPath, videoStreamingPath}, autoplay);
  }
  void Display() { MoveInAndPlay().Forget(); }
  void CloseVideoPopup();

  void OnCreate() override;

 private:
  Task<> MoveInAndPlay();

  UniversalPath video_;
  CancellationSource opening_;
};

// The preview and the caption of one video. A click plays it in the popup.
class VideoPlayerGalleryItem : public Component {
 public:
  FIELDS(Component, previewImageDownloadSetup, metadataDownloadSetup, videoPlayerPopup)
  OPERATIONS(Component, Download)
  OwnRef<ImageDownloadSetup> previewImageDownloadSetup;
  OwnRef<MetadataDownloadSetup> metadataDownloadSetup;
  Ref<VideoPlayerPopup> videoPlayerPopup;

  UniversalPath universalPath_videoFileMetadataFilePath;  // of the video itself

  void Setup(std::shared_ptr<GlobalVideoFilePointer> globalVideoFilePointer);
  void Download();
  void OnEnable() override;

 private:
  void OnClickedPreview();
};

// As many videos as it has items.
class VideoPlayerGallery : public Component {
 public:
  FIELDS(Component, galleryItems, noVideosFound)
  OPERATIONS(Component, Display)
  std::vector<Ref<VideoPlayerGalleryItem>> galleryItems;
  Ref<SceneObject> noVideosFound;

  void Setup(FilePointers<GlobalVideoFilePointer> globalVideoFilePointers);
  void Display();

 private:
  size_t CountShown() const;

  FilePointers<GlobalVideoFilePointer> videos_;
};
