/*
 * Fills thumbnails, galleries and video players from records that already hold their textures and
 * clips, or from names in a folder. A clicked thumbnail hands its list and its own picture to the
 * gallery, which takes over the items and then steps to that picture. DisplayLocalImageGallery
 * builds such a list from several thumbnails.
 */
#include "interface/players/local_media.h"

#include <algorithm>

#include "interface/media/content_places.h"
#include "utilities/scene/interface_elements.h"

using UILabelUtilities::SetLabelText;

void StepableLocalImageGallery::Open(const std::vector<LocalImageData>& items,
                                     const LocalImageData& shown) {
  Setup(items);
  // Steps only to a picture that is in the list, compared by both textures and the description.
  // Otherwise the items are set and no step is asked for.
  if (std::ranges::count(items, shown)) SetToStep(shown, true).Forget();
}

Task<> StepableLocalImageGallery::SetStepItem(LocalImageData item, bool /*run*/) {
  SetLabelText(countLabel.Get(), CountText());
  SetLabelText(imageLongDescriptionLabel.Get(), item.imageDescription);
  if (rawImage) rawImage->SetTexture(item.image.Get());
  // The layout follows the new text and picture so that it can reckon with them, and the scroll
  // position follows the layout.
  if (setLayout) setLayout->Set();
  if (setScrollViewPosition) setScrollViewPosition->Set();
  co_return;
}

void DisplayLocalImage::OnEnable() {
  if (!clickToOpenStepableImageGallery) return;
  ListenWhileEnabled<&DisplayLocalImage::OpenImageGallery>(
      clickToOpenStepableImageGallery->OnClick);
}

void DisplayLocalImage::Setup(LocalImageData item, std::vector<LocalImageData> gallery) {
  _localImageItem = std::move(item);
  _localImageDataGalleryItems = std::move(gallery);
}

void DisplayLocalImage::Display() {
  // Only an item equal to an empty record hides the object. A description without textures keeps
  // it visible.
  object->SetActive(_localImageItem != LocalImageData());
  thumbnailRawImage->SetTexture(_localImageItem.imageThumbnail.Get());
}

void DisplayLocalImage::OpenImageGallery() {
  if (_localImageDataGalleryItems.empty()) return Log::Error("no image gallery items found");
  stepableGallery->Open(_localImageDataGalleryItems, _localImageItem);
}

std::vector<LocalImageData> DisplayLocalImageGallery::GetGalleryImageData() const {
  std::vector<LocalImageData> items;
  for (const auto& displayer : localImageDisplayers) {
    // Thumbnails come first, in their order, and the extra pictures after them.
    if (displayer) items.push_back(displayer->GetImageData());
  }
  items.insert(items.end(), localImageData.begin(), localImageData.end());
  // Empty records are dropped from both sources at once: three thumbnails, one of them empty, and
  // two extra pictures give four items.
  std::erase(items, LocalImageData());
  return items;
}

void DisplayLocalImageGallery::DisplayGallery(const LocalImageData& setToStep) {
  const auto items = GetGalleryImageData();
  if (stepableLocalImageGallery && !items.empty())
    stepableLocalImageGallery->Open(items, setToStep);
}

void DisplayLocalImageGallery::OnEventTriggered() {
  // The list is gathered anew at each event, so thumbnails set up since the last one are included.
  if (stepableLocalImageGallery) stepableLocalImageGallery->Setup(GetGalleryImageData());
}

void DisplayLocalVideo::OnEnable() {
  if (OnClickPlay) ListenWhileEnabled<&DisplayLocalVideo::PlayVideo>(OnClickPlay->Notify());
}

void DisplayLocalVideo::Display() {
  rawImage->SetTexture(localVideoData.thumbnail.Get());
  SetLabelText(descriptionLabel.Get(), localVideoData.description);
}

void DisplayLocalVideo::PlayVideo() {
  // The clip is handed over at the moment of playing, so a Setup after Display still counts.
  videoPlayerSetupVideoClip->Setup(localVideoData.videoClip.Get());
  videoPlayerSetupVideoClip->Display();
}

void DisplayVideoWithThumbnail::setup(const std::string& baseFolderUrl,
                                      const std::string& baseFolderLocal,
                                      const std::string& baseFolderStreamingassets,
                                      const std::string& imageName, const std::string& videoName) {
  const UniversalPath folder{baseFolderUrl, baseFolderLocal, baseFolderStreamingassets};
  // The name is joined to the folder in each of its three places. The same picture serves the
  // thumbnail and the video player.
  const UniversalPath image = PathsInside(folder, imageName);
  displayLocalImage->SetupImage(image);
  displayLocalImage->DownloadImage();
  setupVideoPlayer->Setup(PathsInside(folder, videoName), image, false, true);
}
