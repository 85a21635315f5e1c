#include "engine/scene/classes.h"

#include "interface/classes.h"
#include "interface/players/local_media.h"
#include "interface/players/media_events.h"
#include "interface/players/video_gallery.h"

void AddInterfacePlayersClasses() {
  CLASS(AudioSourceController);
  CLASS(AudioSourceMutedEvent);
  CLASS(AudioSrouceUnMutedEvent);
  CLASS(DisplayLocalImage);
  CLASS(DisplayLocalImageGallery);
  CLASS(DisplayLocalVideo);
  CLASS(DisplayVideoWithThumbnail);
  CLASS(LocalImageDataAsset);
  CLASS(LocalVideoDataAsset);
  CLASS(MuteAudioSource);
  CLASS(OnPointerOverArea);
  CLASS(OnUsedWithoutTouchEvent);
  CLASS(OnVideoPlayerSetup);
  CLASS(OnVideoPlayerStopEvent);
  CLASS(PlayVideoPlayer);
  CLASS(SetVolumeAudioSource);
  CLASS(SetupVideoPlayer);
  CLASS(StepableLocalImageGallery);
  CLASS(StopVideoPlayer);
  CLASS(VidePlayerTimeScrubSlider);
  CLASS(VideoControllerSetup_simple);
  CLASS(VideoPlayerController);
  CLASS(VideoPlayerFullScreenManager);
  CLASS(VideoPlayerGallery);
  CLASS(VideoPlayerGalleryItem);
  CLASS(VideoPlayerPauseEvent);
  CLASS(VideoPlayerPopup);
  CLASS(VideoPlayerSetup);
  CLASS(VideoPlayerSetupVideoClip);
  CLASS(VideoPlayerStartEvent);
  CLASS(VideoWithPreviewImageSetup);
}
