/*
 * Registers the components and assets of the players in two lists, one for CLASS and one for
 * OFFERED. A class that stands in neither is not registered by this function. Shared bases such as
 * AudioSourceEvent and VideoPlayerEvent have no entry, only the classes made from them.
 */
#include "engine/scene/classes.h"

#include "interface/classes.h"
#include "interface/players/local_media.h"
#include "interface/players/media_events.h"
#include "interface/players/video_gallery.h"

void AddInterfacePlayersClasses() {
  CLASS(AudioSourceController);
  CLASS(CoverOfVideos);
  CLASS(OnUsedWithoutTouchEvent);
  CLASS(VidePlayerTimeScrubSlider);
  CLASS(VideoControllerSetup_simple);
  CLASS(VideoPlayerController);
  CLASS(VideoPlayerFullScreenManager);
  CLASS(VideoPlayerGallery);
  CLASS(VideoPlayerGalleryItem);
  CLASS(VideoPlayerPopup);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(AudioSourceMutedEvent);
  OFFERED(AudioSrouceUnMutedEvent);
  OFFERED(DisplayLocalImage);
  OFFERED(DisplayLocalImageGallery);
  OFFERED(DisplayLocalVideo);
  OFFERED(DisplayVideoWithThumbnail);
  OFFERED(LocalImageDataAsset);
  OFFERED(LocalVideoDataAsset);
  OFFERED(MuteAudioSource);
  OFFERED(OnPointerOverArea);
  OFFERED(OnVideoPlayerSetup);
  OFFERED(OnVideoPlayerStopEvent);
  OFFERED(PlayVideoPlayer);
  OFFERED(SetVolumeAudioSource);
  OFFERED(SetupVideoPlayer);
  OFFERED(StepableLocalImageGallery);
  OFFERED(StopVideoPlayer);
  OFFERED(VideoPlayerPauseEvent);
  OFFERED(VideoPlayerSetup);
  OFFERED(VideoPlayerSetupVideoClip);
  // An alias of a ForwardedEvent over VideoPlayerEvent, entered under the alias.
  OFFERED(VideoPlayerStartEvent);
  OFFERED(VideoWithPreviewImageSetup);
}
