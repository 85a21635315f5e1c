#pragma once
#include <string>

#include "interface/media/download_setups.h"
#include "interface/players/video_controller.h"

// Decides where a video comes from (the shipped copy, the cache or the server) and downloads it
// into the cache on request.
class VideoFileSetup : public Component {
 public:
  FIELDS(Component, videoPlayerController, downloadEvent, videoPlayerPage, showOnError,
         downloadPercentageLabel, downloadProgressSlider)
  OPERATIONS(Component, DownloadVideo, SetLoadingState, TurnOffUIStates, Cancel)
  Ref<VideoPlayerController> videoPlayerController;
  Ref<MonoEvent> downloadEvent;
  Ref<SceneObject> videoPlayerPage, showOnError, downloadPercentageLabel;
  Ref<Slider> downloadProgressSlider;

  Event<> OnSetup;

  virtual void DownloadVideo() = 0;
  virtual void Report(float progress);  // from 0 to 1
  virtual void SetLoadingState() = 0;
  virtual void TurnOffUIStates() = 0;
  void Cancel();  // whatever it loads

  void OnEnable() override;

 protected:
  std::string FileOnDevice() const;  // empty if there is none
  // Gives the player that file, else the server's address, else nothing.
  void ChooseSource();
  Task<> Download(CancellationToken token);
  virtual void PlayDownloaded() = 0;
  virtual void ShowError() = 0;
  CancellationToken NewToken();

  UniversalPath video_, preview_;
  bool isDownloading_ = false;

 private:
  void OnUnplayable();

  CancellationSource source_;
};

// A video with its preview picture. One of its objects is to be seen at a time, and over the
// preview one of the two overlays.
class VideoControllerSetup_simple : public VideoFileSetup {
 public:
  enum class DownloadType { downloadPage = 0, stream = 1 };

  FIELDS(VideoFileSetup, retryInternetConnectionEvent, startPlayback, autoPlay,
         ifVideoFileNotFoundLocally, previewImagePage, previewImage, showWhileDownloading,
         showOnInternetRequired, showOnLoading, downloadRequiredOverlay, playOverlay)
  OPERATIONS(VideoFileSetup, Display, StartVideoPlayback)
  Ref<MonoEvent> retryInternetConnectionEvent, startPlayback;
  bool autoPlay = false;  // of a video without a preview
  DownloadType ifVideoFileNotFoundLocally = DownloadType::downloadPage;
  Ref<SceneObject> previewImagePage;
  Ref<RawImage> previewImage;
  Ref<SceneObject> showWhileDownloading, showOnInternetRequired, showOnLoading;
  Ref<SceneObject> downloadRequiredOverlay, playOverlay;

  bool videoFileFoundLocally = true;

  // All stop the former video and display the new one.
  void Setup(const UniversalPath& video, const UniversalPath& preview = {});
  void Setup(const std::string& videoUrl, const std::string& videoPath,
             const std::string& videoStreamingAssetsPath, const std::string& imageurl = "",
             const std::string& imageLocalPath = "", const std::string& imageStreamingPath = "") {
    Setup(UniversalPath{videoUrl, videoPath, videoStreamingAssetsPath},
          UniversalPath{imageurl, imageLocalPath, imageStreamingPath});
  }
  void Display();
  void StartVideoPlayback();
  void DownloadVideo() override;
  void Report(float progress) override;
  void SetLoadingState() override;  // until it is displayed again
  void TurnOffUIStates() override { ShowOnly({}); }
  void VideoPlayer_started() { playOverlay->SetActive(false); }
  void VideoPlayer_stopped();

  void OnEnable() override;
  void OnDisable() override { Cancel(); }

 protected:
  void PlayDownloaded() override;
  void ShowError() override;

 private:
  bool HasPreview() const;
  bool IsPlayable() const;  // without a download
  bool NeedsInternet() const;
  void DisplayVideo();
  Task<> DisplayImage(CancellationToken token);
  void ShowPreview();
  void ShowOnly(const Ref<SceneObject>& shown) const;

  bool waitsForVideo_ = false;
};
ENUMERATORS(VideoControllerSetup_simple::DownloadType, "downloadPage", "stream");
class VideoWithPreviewImageSetup : public VideoControllerSetup_simple {};

// A video with a page of its own for the download, and a preview on each of the two pages.
class VideoPlayerSetup : public VideoFileSetup {
 public:
  FIELDS(VideoFileSetup, videoPlayer, downloadRequiredPage, previewImageDownloader,
         previewImageDownloader2, showDefault, showWhileLoading)
  OPERATIONS(VideoFileSetup, SetUI, SetPath)
  Ref<VideoPlayer> videoPlayer;
  Ref<SceneObject> downloadRequiredPage;
  Ref<ImageDownloadSetup> previewImageDownloader, previewImageDownloader2;
  Ref<SceneObject> showDefault, showWhileLoading;

  void Setup(const UniversalPath& video, const UniversalPath& preview, bool downloadRequired,
             bool autoPlay);
  void SetUI();
  void SetPath();
  void DownloadVideo() override;
  void SetLoadingState() override;
  void TurnOffUIStates() override;

 protected:
  void PlayDownloaded() override { PlayInNextFrame(NewToken()).Forget(); }
  void ShowError() override { showOnError->SetActive(true); }

 private:
  void ShowPlayerPage(bool isShown) const;
  Task<> PlayInNextFrame(CancellationToken token);

  bool downloadRequired_ = false;
};

// Hands a video to such a setup when its event fires.
class SetupVideoPlayer : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, videoPlayerSetup, _videoUrl, _videoStreamingsAssetsPath,
         _videoLocalPath, _imageUrl, _imageStreamingsAssetsPath, _imageLocalPath, _downloadRequired,
         _autoPlay)
  Ref<VideoPlayerSetup> videoPlayerSetup;
  std::string _videoUrl, _videoStreamingsAssetsPath, _videoLocalPath;
  std::string _imageUrl, _imageStreamingsAssetsPath, _imageLocalPath;
  bool _downloadRequired = true, _autoPlay = true;

  void Setup(const UniversalPath& video, const UniversalPath& image, bool downloadRequired,
             bool autoPlay);
  void OnEventTriggered() override;
};

class VideoPlayerSetupEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, videoPlayerSetup)
  Ref<VideoPlayerSetup> videoPlayerSetup;
  VideoPlayerSetup* Source() const { return videoPlayerSetup.Get(); }
};
using OnVideoPlayerSetup = ForwardedEvent<VideoPlayerSetupEvent, &VideoPlayerSetup::OnSetup>;

// Plays a video that is built into the app.
class VideoPlayerSetupVideoClip : public Component {
 public:
  FIELDS(Component, videoPlayer, videoPlayerController, OnDisplay)
  OPERATIONS(Component, Display)
  Ref<VideoPlayer> videoPlayer;
  Ref<VideoPlayerController> videoPlayerController;
  Ref<MonoEvent> OnDisplay;

  void Setup(VideoClip* videoClip);  // stops another one
  void Display();
};
