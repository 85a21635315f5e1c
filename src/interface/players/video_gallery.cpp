/*
 * Fills gallery items with videos and plays a clicked one in a popup. Setup stores the list and
 * gives each item its paths; Display then shows the items and starts their downloads, so it comes
 * second. A click hands the item's paths to the popup, which first tweens in and then passes the
 * video to its player setup.
 */
#include "interface/players/video_gallery.h"

#include <algorithm>

void VideoPlayerPopup::OnCreate() {
  if (!closeVideoPopupEvent) return;
  ListenForLife<&VideoPlayerPopup::CloseVideoPopup>(closeVideoPopupEvent->Notify());
}

Task<> VideoPlayerPopup::MoveInAndPlay() {
  // Cancels an opening still under way and leaves a fresh source, whose token isn't cancelled yet.
  std::exchange(opening_, {}).Cancel();
  const auto token = opening_.GetToken();
  popupTweener->HardSetTweenOut();
  // Has to precede the tween: it marks the setup as waiting, so that its OnEnable doesn't display
  // the former video.
  videoPlayerSetup->SetLoadingState();
  co_await popupTweener->TweenInAsync();
  if (!token.IsCancelled() && object) videoPlayerSetup->Setup(video_);
}

void VideoPlayerPopup::CloseVideoPopup() {
  opening_.Cancel();
  videoPlayerSetup->Cancel();
  videoPlayerSetup->videoPlayerController->Stop();
  popupTweener->TweenOutVoid();
}

void VideoPlayerGalleryItem::OnEnable() {
  ListenWhileEnabled<&VideoPlayerGalleryItem::OnClickedPreview>(
      previewImageDownloadSetup->OnClicked);
}

void VideoPlayerGalleryItem::Setup(std::shared_ptr<GlobalVideoFilePointer> globalVideoFilePointer) {
  universalPath_videoFileMetadataFilePath = globalVideoFilePointer->GetAbsoluteUniversalFilePath();
  previewImageDownloadSetup->SetupImage(
      globalVideoFilePointer->GetAbsoluteUniversalPreviewImageFilePath());
  metadataDownloadSetup->Setup(std::move(globalVideoFilePointer));
}

void VideoPlayerGalleryItem::Download() {
  metadataDownloadSetup->DownloadMetadata();
  previewImageDownloadSetup->DownloadImage();
}

void VideoPlayerGalleryItem::OnClickedPreview() {
  if (!videoPlayerPopup) return;
  videoPlayerPopup->Setup(universalPath_videoFileMetadataFilePath, true);
  videoPlayerPopup->Display();
}

void VideoPlayerGallery::Setup(FilePointers<GlobalVideoFilePointer> globalVideoFilePointers) {
  videos_ = std::move(globalVideoFilePointers);
  const size_t count = CountShown();
  for (size_t i = 0; i < count; ++i) galleryItems[i]->Setup(videos_[i]);
}

void VideoPlayerGallery::Display() {
  if (noVideosFound) noVideosFound->SetActive(videos_.empty());
  const size_t count = CountShown();
  // Visits the unfilled items too, to hide them: with 2 videos and 5 items, 0 and 1 are shown and
  // 2 to 4 go off.
  for (size_t i = 0; i < galleryItems.size(); ++i) {
    galleryItems[i]->object->SetActive(i < count);
    if (i < count) galleryItems[i]->Download();
  }
}

size_t VideoPlayerGallery::CountShown() const {
  if (videos_.size() > galleryItems.size()) {
    Log::Error("need more image displayers to display all data");
  }
  return std::min(videos_.size(), galleryItems.size());
}
