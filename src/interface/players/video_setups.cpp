/*
 * Picks the source of a video, downloads it into the cache when asked and switches the objects
 * that show its state. Setup stores the paths, and ChooseSource hands the player a file or an
 * address. A download saves the bytes, after which PlayDownloaded chooses the source again and so
 * finds the new file. Each load carries a token from NewToken, which cancels the load before it;
 * code that resumes after a wait checks that token and its object before it touches the component.
 */
#include "interface/players/video_setups.h"

#include <cmath>
#include <fmt/format.h>

#include "content/transfer/request_processors.h"
#include "content/transfer/shipped_files.h"
#include "engine/core/on_thread.h"
#include "engine/system/files.h"
#include "interface/layout/layout_elements.h"
#include "utilities/data/exceptions.h"
#include "utilities/media/audio.h"
#include "utilities/scene/interface_elements.h"

namespace {

bool IsEmpty(const UniversalPath& path) {
  return !path.GotServerPath() && !path.GotLocalPath() && !path.GotStreamingPath();
}

bool IsOffline() { return reachability() == Reachability::None; }

// The specific types are tested first; whatever else was thrown gets the general words.
const char* WordsFor(const std::exception& failure) {
  if (dynamic_cast<const UrlDestinationNotFound*>(&failure)) return "URL destination not found: ";
  if (dynamic_cast<const FileNotFound*>(&failure)) return "File not found: ";
  return "failed to download video: ";
}

}  // namespace

void VideoFileSetup::OnEnable() {
  if (downloadEvent) ListenWhileEnabled<&VideoFileSetup::DownloadVideo>(downloadEvent->Notify());
  ListenWhileEnabled<&VideoFileSetup::OnUnplayable>(videoPlayerController->OnFailed);
}

void VideoFileSetup::Cancel() {
  source_.Cancel();
  // Cleared here because a cancelled download returns without touching the flag, which may by then
  // belong to its successor.
  isDownloading_ = false;
}

CancellationToken VideoFileSetup::NewToken() {
  Cancel();
  source_ = {};
  return source_.GetToken();
}

std::string VideoFileSetup::FileOnDevice() const {
  // The shipped copy wins over the cached one.
  if (StreamingAssetFilesManager::IsShipped(video_.streamingPath)) return video_.streamingPath;
  return Files::Exists(video_.localPath) ? video_.localPath : "";
}

// What a server calls an address must not be taken for a file.
void VideoFileSetup::ChooseSource() {
  const std::string file = FileOnDevice();
  const std::string address = IsWebAddress(video_.serverPath) ? video_.serverPath : "";
  videoPlayerController->Setup(file.empty() ? address : file);
}

Task<> VideoFileSetup::Download(CancellationToken token) {
  isDownloading_ = true;
  Log::Debug("try to download video");
  try {
    // A report can arrive after the cancellation, and would then bring the progress display back
    // over whatever has replaced it.
    const auto report = [this, token](float progress) {
      if (!token.IsCancelled() && object) Report(progress);
    };
    // A copy, since video_ may change during the waits and the bytes must go to the cache path
    // that belongs to their address.
    const UniversalPath video = video_;
    const auto bytes =
        co_await GetBytesFromUrlProcessor(video.serverPath, report).ProcessRequest(token);
    // An empty answer counts as a failure. Saved, it would be an existing file, which FileOnDevice
    // takes for the video.
    if (bytes.empty()) throw EmptyDataGottenException("no bytes gotten");
    const auto save = [&] { VIdeoUtilities::SaveVideoToFile(bytes, video.localPath, true); };
    co_await OnThread(save, token);
    if (token.IsCancelled() || !object) co_return;
    isDownloading_ = false;
    PlayDownloaded();
  } catch (const OperationCancelled&) {
    Log::Info("Download canceled");
  } catch (const std::exception& failure) {
    // A superseded download fails silently, so its error doesn't cover the newer video.
    if (token.IsCancelled() || !object) co_return;
    isDownloading_ = false;
    Log::Error(WordsFor(failure) + std::string(failure.what()));
    ShowError();
  }
}

void VideoFileSetup::Report(float progress) {
  // Rounds to whole percent: 0.426 is shown as 43%.
  UILabelUtilities::SetLabelText(downloadPercentageLabel.Get(),
                                 fmt::format("{}%", std::lround(progress * 100)));
  if (downloadProgressSlider) downloadProgressSlider->SetValue(progress);
}

// A damaged copy in the cache would stand in the way of the server's for good.
void VideoFileSetup::OnUnplayable() {
  // The player's url tells which source failed. Only the cached copy is deleted; a shipped file or
  // a server address stays. ChooseSource then no longer finds the copy and falls back to the
  // address, ready for the next attempt, while the error is shown for this one.
  const std::string played = videoPlayerController->videoPlayer->url;
  if (!played.empty() && played == video_.localPath && played != video_.streamingPath) {
    Files::Delete(played);
    ChooseSource();
  }
  ShowError();
}

void VideoControllerSetup_simple::OnEnable() {
  using This = VideoControllerSetup_simple;
  VideoFileSetup::OnEnable();
  if (retryInternetConnectionEvent) {
    ListenWhileEnabled<&This::Display>(retryInternetConnectionEvent->Notify());
  }
  if (startPlayback) ListenWhileEnabled<&This::StartVideoPlayback>(startPlayback->Notify());
  ListenWhileEnabled<&This::VideoPlayer_started>(videoPlayerController->OnStartPlaying);
  ListenWhileEnabled<&This::VideoPlayer_stopped>(videoPlayerController->OnStoppedPlaying);
  // After SetLoadingState the display is left to the Setup that follows.
  if (!waitsForVideo_) Display();
}

void VideoControllerSetup_simple::Setup(const UniversalPath& video, const UniversalPath& preview) {
  videoPlayerController->Stop();
  video_ = video;
  preview_ = preview;
  previewImage->SetTexture(nullptr);
  // Needed before Display, which decides by this flag between playing, downloading and asking for
  // internet.
  videoFileFoundLocally = !FileOnDevice().empty();
  ChooseSource();
  Display();
}

void VideoControllerSetup_simple::Display() {
  waitsForVideo_ = false;
  // Ends a running download as well as a preview still loading.
  const auto token = NewToken();
  if (!videoFileFoundLocally && videoPlayerController->videoPlayer->url.empty()) {
    ShowError();
  } else if (HasPreview()) {
    DisplayImage(token).Forget();
  } else {
    DisplayVideo();
  }
  // Nothing waits for the picture, so listeners can't count on the preview being there yet.
  OnSetup();
}

void VideoControllerSetup_simple::DisplayVideo() {
  // The download check comes first. Offline and without a file, downloadPage shows the download
  // overlay, while stream gets past it and shows that internet is required.
  if (!IsPlayable()) return ShowOnly(downloadRequiredOverlay);
  if (NeedsInternet()) return ShowOnly(showOnInternetRequired);
  ShowOnly(videoPlayerPage);
  if (autoPlay) videoPlayerController->Play();
}

Task<> VideoControllerSetup_simple::DisplayImage(CancellationToken token) {
  if (NeedsInternet()) co_return ShowOnly(showOnInternetRequired);
  ShowOnly(showOnLoading);
  TexturePointer texture;
  try {
    texture = co_await GetImgFromUrlOrPathAndSaveProcessor(preview_).ProcessRequest(token);
  } catch (const OperationCancelled&) {
    co_return;
  } catch (const std::exception& error) {
    // Only logged: the texture stays null, and the check below decides whether that matters.
    Log::Error("exception: " + std::string(error.what()));
  }
  if (token.IsCancelled() || !object) co_return;
  // Offline, a video on the device does without a preview that only the server has.
  if (!texture && !(videoFileFoundLocally && IsOffline())) co_return ShowError();
  previewImage->SetTexture(texture.get());
  previewImage->SetEnabled(texture != nullptr);
  ShowPreview();
  if (auto* fitter = previewImage->object->Get<FitRawImageInParentWithAspect>()) fitter->SetSize();
}

void VideoControllerSetup_simple::ShowPreview() {
  // Has to come first, since it switches both overlays off before one of them is turned on.
  ShowOnly(HasPreview() ? previewImagePage : videoPlayerPage);
  (IsPlayable() ? playOverlay : downloadRequiredOverlay)->SetActive(true);
}

void VideoControllerSetup_simple::VideoPlayer_stopped() { ShowPreview(); }

void VideoControllerSetup_simple::StartVideoPlayback() {
  // Otherwise a preview that finishes loading later would put its page over the playing video.
  Cancel();
  if (NeedsInternet()) return ShowOnly(showOnInternetRequired);
  ShowOnly(videoPlayerPage);
  videoPlayerController->Play();
}

void VideoControllerSetup_simple::DownloadVideo() {
  if (videoFileFoundLocally) return Log::Info("file found locally, not need to download");
  // Further clicks leave a running download alone instead of starting it again.
  if (!isDownloading_) Download(NewToken()).Forget();
}

void VideoControllerSetup_simple::Report(float progress) {
  ShowOnly(showWhileDownloading);
  VideoFileSetup::Report(progress);
}

void VideoControllerSetup_simple::PlayDownloaded() {
  // Set before the playback starts, or NeedsInternet would refuse the new file when the connection
  // is gone.
  videoFileFoundLocally = true;
  ChooseSource();
  StartVideoPlayback();
}

void VideoControllerSetup_simple::SetLoadingState() {
  Cancel();
  waitsForVideo_ = true;
  ShowOnly(showOnLoading);
}

void VideoControllerSetup_simple::ShowError() {
  // Looks again, so that a later Display offers the download or the stream instead of the deleted
  // file.
  videoFileFoundLocally = !FileOnDevice().empty();  // a damaged copy is gone
  ShowOnly(showOnError);
}

bool VideoControllerSetup_simple::HasPreview() const { return !IsEmpty(preview_); }
bool VideoControllerSetup_simple::IsPlayable() const {
  return videoFileFoundLocally || ifVideoFileNotFoundLocally == DownloadType::stream;
}
bool VideoControllerSetup_simple::NeedsInternet() const {
  return !videoFileFoundLocally && IsOffline();
}

// Unset objects are skipped. An empty argument matches none of the others, so everything goes off;
// TurnOffUIStates relies on that.
void VideoControllerSetup_simple::ShowOnly(const Ref<SceneObject>& shown) const {
  for (const auto& state :
       {showOnError, downloadRequiredOverlay, videoPlayerPage, previewImagePage,
        showWhileDownloading, showOnLoading, showOnInternetRequired, playOverlay}) {
    if (state) state->SetActive(state == shown);
  }
}

void VideoPlayerSetup::Setup(const UniversalPath& video, const UniversalPath& preview,
                             bool downloadRequired, bool autoPlay) {
  Log::Debug("setup video player");
  videoPlayerController->Stop();
  videoPlayer->playWhenEnabled = autoPlay;
  Cancel();
  video_ = video;
  preview_ = preview;
  downloadRequired_ = downloadRequired;
  SetUI();
  SetPath();
  OnSetup();
}

void VideoPlayerSetup::SetUI() {
  Log::Debug("set video ui..");
  TurnOffUIStates();
  showDefault->SetActive(true);
  // A required download opens the download page only while the device has no copy; with one, the
  // player page is shown at once.
  ShowPlayerPage(!downloadRequired_ || !FileOnDevice().empty());
  for (const auto& picture : {previewImageDownloader, previewImageDownloader2}) {
    picture->object->SetActive(!IsEmpty(preview_));
    // Without a preview both pictures stay hidden and nothing is loaded for them.
    if (IsEmpty(preview_)) continue;
    picture->SetupImage(preview_);
    picture->DownloadImage();
  }
}

void VideoPlayerSetup::SetPath() {
  Log::Debug("set video paths");
  ChooseSource();
}

void VideoPlayerSetup::DownloadVideo() {
  Log::Debug("download video..");
  SetLoadingState();
  // A copy already in the cache is played without a download. Otherwise NewToken drops a running
  // download and a new one begins.
  Files::Exists(video_.localPath) ? PlayDownloaded() : Download(NewToken()).Forget();
}

Task<> VideoPlayerSetup::PlayInNextFrame(CancellationToken token) {
  ShowPlayerPage(true);
  SetPath();
  // Lets a frame pass between showing the page and playing. A Setup or Cancel during that frame
  // cancels the token, and the playback is dropped.
  co_await NextFrame{};
  if (!token.IsCancelled() && object) videoPlayerController->Play();
}

void VideoPlayerSetup::SetLoadingState() {
  TurnOffUIStates();
  showWhileLoading->SetActive(true);
}

void VideoPlayerSetup::TurnOffUIStates() {
  for (const auto& state : {showWhileLoading, showOnError, showDefault}) state->SetActive(false);
}

void VideoPlayerSetup::ShowPlayerPage(bool isShown) const {
  downloadRequiredPage->SetActive(!isShown);
  videoPlayerPage->SetActive(isShown);
}

void SetupVideoPlayer::Setup(const UniversalPath& video, const UniversalPath& image,
                             bool downloadRequired, bool autoPlay) {
  // Only stores the values; the player setup gets them when the event fires, so a later call
  // before that replaces them.
  _videoUrl = video.serverPath;
  _videoLocalPath = video.localPath;
  _videoStreamingsAssetsPath = video.streamingPath;
  _imageUrl = image.serverPath;
  _imageLocalPath = image.localPath;
  _imageStreamingsAssetsPath = image.streamingPath;
  _downloadRequired = downloadRequired;
  _autoPlay = autoPlay;
}

void SetupVideoPlayer::OnEventTriggered() {
  videoPlayerSetup->Setup({_videoUrl, _videoLocalPath, _videoStreamingsAssetsPath},
                          {_imageUrl, _imageLocalPath, _imageStreamingsAssetsPath},
                          _downloadRequired, _autoPlay);
}

void VideoPlayerSetupVideoClip::Setup(VideoClip* videoClip) {
  // Setting the same clip again doesn't interrupt it.
  if (videoPlayer->clip.Get() != videoClip) videoPlayerController->Stop();
  videoPlayer->clip = videoClip;
}

void VideoPlayerSetupVideoClip::Display() {
  videoPlayerController->Play();
  if (OnDisplay) OnDisplay->NotifyNow();
}
