/*
 * Declares the records for pictures and videos and the components that show them. A record reaches
 * its component through a scene field or Setup, which only stores it, and Display then puts it on
 * screen. For pictures, a record equal to a default one stands for "no picture", both where a
 * thumbnail hides and where a gallery list is cleared of gaps.
 */
#pragma once
#include <string>
#include <vector>

#include "interface/media/download_setups.h"
#include "interface/players/video_setups.h"
#include "kit/displays/stepable.h"
#include "kit/events/quillary_button.h"

// Pictures and videos that are built into the app, and so need no download.

struct LocalImageData {
  // The gallery shows the first texture, the thumbnail the second.
  Ref<Texture> image, imageThumbnail;
  // Counts in the comparison, so two entries with the same textures but different texts are
  // different steps.
  std::string imageDescription;
  RECORD_FIELDS(image, imageThumbnail, imageDescription)
  friend bool operator==(const LocalImageData&, const LocalImageData&) = default;
};
struct LocalVideoData {
  Ref<Texture> thumbnail;
  Ref<VideoClip> videoClip;
  std::string description;
  RECORD_FIELDS(thumbnail, videoClip, description)
};
class LocalImageDataAsset : public Asset {
 public:
  FIELDS(Asset, localImageData)
  LocalImageData localImageData;
};
class LocalVideoDataAsset : public Asset {
 public:
  FIELDS(Asset, localVideoData)
  LocalVideoData localVideoData;
};

// Says only what a single step shows. The items and the current step are kept by StepableBase.
class StepableLocalImageGallery : public StepableBase<LocalImageData> {
 public:
  FIELDS(StepableBase<>, countLabel, imageLongDescriptionLabel, rawImage, setLayout,
         setScrollViewPosition)
  Ref<SceneObject> countLabel, imageLongDescriptionLabel;
  Ref<RawImage> rawImage;
  // Both may be unset. They run in this order after each step.
  Ref<IUISetter> setLayout, setScrollViewPosition;

  void Open(const std::vector<LocalImageData>& items, const LocalImageData& shown);

 protected:
  // The override does not use run, and it finishes without suspending.
  Task<> SetStepItem(LocalImageData item, bool run) override;
};

// A thumbnail that opens a gallery at its own picture. One without a picture hides.
class DisplayLocalImage : public Component {
 public:
  FIELDS(Component, thumbnailRawImage, clickToOpenStepableImageGallery, stepableGallery,
         _localImageItem, _localImageDataGalleryItems)
  OPERATIONS(Component, Display, OpenImageGallery)
  Ref<RawImage> thumbnailRawImage;
  // Without it no click is listened for, though OpenImageGallery can still be called as an
  // operation.
  Ref<QuillaryButton> clickToOpenStepableImageGallery;
  // Has to be set before OpenImageGallery runs with a filled list.
  Ref<StepableLocalImageGallery> stepableGallery;
  LocalImageData _localImageItem;
  // Should contain _localImageItem, since the gallery steps only to an item that it finds in its
  // list. An empty list is logged and opens nothing.
  std::vector<LocalImageData> _localImageDataGalleryItems;

  // Changes nothing on screen until Display is called.
  void Setup(LocalImageData item, std::vector<LocalImageData> gallery);
  const LocalImageData& GetImageData() const { return _localImageItem; }
  void Display();
  void OpenImageGallery();
  void OnEnable() override;
};

// Gives a gallery the pictures of several thumbnails, and some more.
class DisplayLocalImageGallery : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, localImageData, localImageDisplayers, stepableLocalImageGallery)
  std::vector<LocalImageData> localImageData;
  // Unset entries are skipped.
  std::vector<Ref<DisplayLocalImage>> localImageDisplayers;
  Ref<StepableLocalImageGallery> stepableLocalImageGallery;

  // Returns a fresh list at each call, so it follows what the thumbnails hold at that time.
  std::vector<LocalImageData> GetGalleryImageData() const;
  // An empty list leaves the gallery as it is.
  void DisplayGallery(const LocalImageData& setToStep);
  void OnEventTriggered() override;  // without moving it
};

class DisplayLocalVideo : public Component {
 public:
  FIELDS(Component, localVideoData, videoPlayerSetupVideoClip, rawImage, descriptionLabel,
         OnClickPlay)
  OPERATIONS(Component, Display, PlayVideo)
  LocalVideoData localVideoData;
  Ref<VideoPlayerSetupVideoClip> videoPlayerSetupVideoClip;
  Ref<RawImage> rawImage;
  Ref<SceneObject> descriptionLabel;
  Ref<MonoEvent> OnClickPlay;

  // Display must follow for the thumbnail and text to change, while PlayVideo reads the new clip
  // without it.
  void Setup(LocalVideoData data) { localVideoData = std::move(data); }
  void Display();
  void PlayVideo();
  void OnEnable() override;
};

// A video and its picture by their names in a folder. A name that would leave it is not found.
class DisplayVideoWithThumbnail : public Component {
 public:
  FIELDS(Component, setupVideoPlayer, displayLocalImage)
  Ref<SetupVideoPlayer> setupVideoPlayer;
  Ref<ImageDownloadSetup> displayLocalImage;

  // The three base folders are one folder in three places, and both names are looked up in each of
  // them.
  void setup(const std::string& baseFolderUrl, const std::string& baseFolderLocal,
             const std::string& baseFolderStreamingassets, const std::string& imageName,
             const std::string& videoName);
};
