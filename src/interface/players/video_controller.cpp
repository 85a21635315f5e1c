/*
 * Plays a video with its controls, time slider and full screen. Play stops the other active
 * controllers, then starts a prepared player at once or asks for preparation, whose completion
 * continues the start. isStarted_ tells whether a start still holds, and playsWhenPrepared_
 * whether completion should go on to play; Stop clears both and Pause the second. The slider
 * follows the video while it plays, and the video is set to the slider when the user moves it or
 * playback starts.
 */
#include "interface/players/video_controller.h"

#include <fmt/format.h>

#include "engine/core/clock.h"
#include "engine/system/application.h"
#include "utilities/media/audio.h"
#include "utilities/text/rich_text.h"

std::string FormatTime(double seconds) {
  // Fractions are cut off and minutes are not carried into hours: 75.9 gives "01:15" and 3725
  // gives "62:05".
  const auto whole = static_cast<long>(seconds);
  return fmt::format("{:02}:{:02}", whole / 60, whole % 60);
}

void VidePlayerTimeScrubSlider::OnEnable() {
  using This = VidePlayerTimeScrubSlider;
  feedbackBox->SetActive(false);
  ListenWhileEnabled<&This::OnVideoPrepared>(videoPlayer->prepareCompleted);
  ListenWhileEnabled<&This::OnVideoFinished>(videoPlayer->loopPointReached);
  ListenWhileEnabled<&This::OnSliderMoved>(slider->OnValueChanged);
  OnFrame();  // the video went on while it was hidden
}

void VidePlayerTimeScrubSlider::OnFrame() {
  // Just after a seek the player may still report its old time, which would pull the slider back.
  if (videoPlayer->IsPlaying() && !waitForUpdateSlider) SetToVideoTime();
}

void VidePlayerTimeScrubSlider::SetToVideoTime() {
  if (isDragging || isPointerDown || !videoPlayer->IsPrepared()) return;
  // The slider holds a fraction, 0.25 for second 30 of 120. It is set silently because
  // OnValueChanged leads to OnSliderMoved, which would seek the video.
  slider->SetValueSilently(static_cast<float>(videoPlayer->Time() / videoPlayer->Length()));
}

void VidePlayerTimeScrubSlider::SetVideoToScrubSliderValue() {
  // An earlier wait is dropped, so the half second counts from the latest seek.
  StopAllRoutines();
  if (IsActiveAndEnabled()) StartRoutine(waitBeforeUpdateSlider());
  videoPlayer->SetTime(SliderTime());
}

Routine VidePlayerTimeScrubSlider::waitBeforeUpdateSlider() {
  waitForUpdateSlider = true;
  co_await GameSeconds{0.5};
  waitForUpdateSlider = false;
}

void VidePlayerTimeScrubSlider::OnVideoPrepared() {
  slider->SetLimits(0, 1);
  SetToDefaultState();
}

// Arrow keys move the slider without a pointer, and the tap of a finger moves it after it has left.
void VidePlayerTimeScrubSlider::OnSliderMoved() {
  // While the pointer holds the slider, the seek is left to OnPointerUp or OnEndDrag, so the video
  // does not jump with each small movement.
  if (!isDragging && !isPointerDown) SetVideoToScrubSliderValue();
}

void VidePlayerTimeScrubSlider::OnPointerUp(const PointerEvent&) {
  Log::Debug("pointer up!");
  // A drag has already cleared isPointerDown, so after one the seek is left to OnEndDrag.
  if (std::exchange(isPointerDown, false)) SetVideoToScrubSliderValue();
}

void VidePlayerTimeScrubSlider::OnBeginDrag(const PointerEvent&) {
  isDragging = true;
  isPointerDown = false;
}

void VidePlayerTimeScrubSlider::OnDrag(const PointerEvent&) {
  feedbackBox->SetActive(true);
  realTimeFeedbackText->SetText(FormatTime(SliderTime()));
}

void VidePlayerTimeScrubSlider::OnEndDrag(const PointerEvent&) {
  feedbackBox->SetActive(false);
  // In a paused video the slider alone keeps the new place, and StartPlayback seeks there on the
  // next Play.
  if (videoPlayer->IsPlaying()) SetVideoToScrubSliderValue();
  isDragging = false;
}

void VideoPlayerFullScreenManager::SetFullScreen() {
  // Full screen is applied once until SetBack undoes it, however often it is asked for.
  if (std::exchange(isFullScreenMode, true)) return;
  showHide->Set();
  reparent->Set();
  setToRect->Set();
}

void VideoPlayerFullScreenManager::SetBack() {
  if (!std::exchange(isFullScreenMode, false)) return;
  // They may have gone already if the scene ends.
  if (reparent) reparent->ResetNow();
  if (setToRect) setToRect->ResetNow();
  if (showHide) showHide->ResetNow();
}

void VideoPlayerController::OnEnable() {
  using This = VideoPlayerController;
  // Play and PauseAll reach the other controllers through this shared list, which OnDisable leaves
  // again.
  videoPlayerControllersCurrentlyActive.emplace_back(this);
  if (playPauseToggleEvent) {
    ListenWhileEnabled<&This::PlayPauseToggle>(playPauseToggleEvent->Notify());
  }
  if (stopEvent) ListenWhileEnabled<&This::Stop>(stopEvent->Notify());
  if (showControlsEvent) {
    ListenWhileEnabled<&This::ShowControlTabbedVideo>(showControlsEvent->Notify());
  }
  for (const auto& use : {mouseOverScreenAndMovingEvent, delayHideControlsEvents}) {
    if (use) ListenWhileEnabled<&This::DelayHideControl>(use->Notify());
  }
  if (setFullScreenEvent) ListenWhileEnabled<&This::SetFullScreen>(setFullScreenEvent->Notify());
  ListenWhileEnabled<&This::OnPreperationCompleted>(videoPlayer->prepareCompleted);
  ListenWhileEnabled<&This::VideoPlayer_loopPointReached>(videoPlayer->loopPointReached);
  ListenWhileEnabled<&This::OnPlayerError>(videoPlayer->errorReceived);
  playingVideoControls->SetActive(false);
  ShowPlayingPage(!IsPlayerIdle());
}

void VideoPlayerController::OnFrame() {
  if (videoPlayer->IsPrepared()) ShowTime(videoPlayer->Time());
}

void VideoPlayerController::OnDisable() {
  std::erase(videoPlayerControllersCurrentlyActive, Ref(this));
  Stop();
}

void VideoPlayerController::Setup(const std::string& url) {
  if (videoPlayer->url != url) Stop();  // a prepared player would go on with its former video
  videoPlayer->source = VideoSource::Url;
  videoPlayer->url = url;
}

void VideoPlayerController::Play() {
  if (!IsActiveAndEnabled()) return;
  ShowPlayingPage(true);
  // The loop runs over a copy, because Stop raises OnStoppedPlaying, whose listeners may enable or
  // disable controllers and so change the list.
  for (const auto all = videoPlayerControllersCurrentlyActive; const auto& other : all) {
    if (other && other.Get() != this) other->Stop();
  }
  // Set before the player is touched: an error on the way calls Stop, which clears it, and the
  // checks further down then end the start.
  isStarted_ = true;
  if (PlayTweener) PlayTweener->TweenInVoid();
  ShowPauseIcon(true);
  application.keepsScreenOn = true;
  AudioUtilities::SetAudioSession(AudioSessionState::Playback);
  // An unprepared player only prepares now, and OnPreperationCompleted starts it.
  playsWhenPrepared_ = !videoPlayer->IsPrepared();
  if (showWhilePreparing) showWhilePreparing->SetActive(playsWhenPrepared_);
  playsWhenPrepared_ ? videoPlayer->Prepare() : StartPlayback();
  if (!isStarted_) return;  // it has failed
  ShowControlTabbedPlay();
  OnStartPlaying();
}

void VideoPlayerController::OnPreperationCompleted() {
  totalTime = FormatTime(videoPlayer->Length());
  if (showWhilePreparing) showWhilePreparing->SetActive(false);
  CreateRenderTexture();
  // Pause or Stop during the preparation has cleared the flag, so the video then stays still.
  if (!std::exchange(playsWhenPrepared_, false)) return;
  StartPlayback();
  if (isStarted_) ShowControlTabbedPlay();  // its time counts from now
}

void VideoPlayerController::StartPlayback() {
  CreateRenderTexture();
  // Playback begins where the slider stands, which is how a paused video resumes and how a drag
  // during the pause takes effect. The seek may fail and stop the player, hence the check after
  // it.
  scrubSlider->SetVideoToScrubSliderValue();
  if (isStarted_) videoPlayer->Play();
}

void VideoPlayerController::CreateRenderTexture() {
  // The size is known only once the video is prepared. A texture that is already there is kept, so
  // both callers can ask for it.
  if (videoPlayer->TargetTexture() || !videoPlayer->IsPrepared()) return;
  const int width = videoPlayer->Width(), height = videoPlayer->Height();
  const auto texture = std::make_shared<RenderTexture>(width, height, "videoRT");
  // The image gets the bare pointer, while the shared one goes to the player below. Stop therefore
  // disables the image when it has the texture destroyed.
  rawImage->SetTexture(texture.get());
  rawImage->SetEnabled(true);
  if (!aspectRatioFitter) aspectRatioFitter = rawImage->object->Get<AspectFitter>();
  if (aspectRatioFitter) {
    aspectRatioFitter->SetAspect(MathUtilities::CalculateAspectRatioFloat(width, height));
  }
  videoPlayer->SetTargetTexture(texture);
}

void VideoPlayerController::Pause() {
  playsWhenPrepared_ = false;
  if (videoPlayer->IsPlaying()) scrubSlider->SetToVideoTime();  // it plays on from there
  ShowPauseIcon(false);
  playingVideoControls->SetActive(true);
  videoPlayer->Pause();
  if (PauseTweener) PauseTweener->TweenInVoid();
}

void VideoPlayerController::PauseAll() {
  for (const auto all = videoPlayerControllersCurrentlyActive; const auto& each : all) {
    if (each && each->IsPlayingOrAboutTo()) each->Pause();
  }
}

bool VideoPlayerController::IsPlayerIdle() const {
  // A missing player counts as idle, so Stop can return before it uses one.
  return !videoPlayer || !(videoPlayer->IsPreparing() || videoPlayer->IsPrepared());
}

void VideoPlayerController::Stop() {
  // Repeated stops end here and do not raise OnStoppedPlaying again. A player that was prepared
  // but never started is not idle and is still stopped.
  if (!std::exchange(isStarted_, false) && IsPlayerIdle()) return;
  playsWhenPrepared_ = false;
  application.keepsScreenOn = false;
  StopAllRoutines();
  videoPlayer->Stop();
  if (fullScreenManager) fullScreenManager->SetBack();
  ShowPlayingPage(false);
  playingVideoControls->SetActive(false);
  ResetControlsToDefault();
  videoPlayer->DestroyTargetTexture();
  rawImage->SetEnabled(false);  // without a texture it would be a white box
  OnStoppedPlaying();
}

void VideoPlayerController::OnPlayerError() {
  // Stopping comes first, so listeners of OnFailed find the controls already reset.
  Stop();
  OnFailed();
}

void VideoPlayerController::VideoPlayer_loopPointReached() {
  // A looping video, or one that was started again meanwhile, has not come to its end.
  if (videoPlayer->isLooping || videoPlayer->IsPlaying()) return;
  ResetControlsToDefault();
  playingVideoControls->SetActive(true);
}

void VideoPlayerController::ResetControlsToDefault() {
  ShowPauseIcon(false);
  videoPlayer->SetTime(0);
  scrubSlider->SetToDefaultState();
  ShowTime(0);
}

void VideoPlayerController::ShowControlTabbedPlay() {
  // Ends an earlier countdown, so the controls stay for the full time after the latest use.
  StopAllRoutines();
  playingVideoControls->SetActive(true);
  StartRoutine(HideControlsLater());
}

void VideoPlayerController::ShowControlTabbedVideo() {
  StopAllRoutines();
  const bool wasShown = playingVideoControls->IsActiveSelf();
  playingVideoControls->SetActive(!wasShown);
  // Controls opened during a pause stay until they are used.
  if (!wasShown && !videoPlayer->IsPaused()) StartRoutine(HideControlsLater());
}

void VideoPlayerController::DelayHideControl() {
  if (videoPlayer->IsPlaying()) ShowControlTabbedPlay();
}

Routine VideoPlayerController::HideControlsLater() {
  for (float elapsedTime = 0; elapsedTime < waitTime; elapsedTime += now.gameDelta) {
    co_await NextFrame{};
    // Holding the slider keeps the countdown at its start, so the wait runs anew from the release.
    if (scrubSlider->isDragging || scrubSlider->isPointerDown) elapsedTime = 0;
  }
  // If the video was paused or has ended during the wait, the controls stay.
  if (videoPlayer->IsPlaying()) playingVideoControls->SetActive(false);
}

void VideoPlayerController::ShowPlayingPage(bool isShown) const {
  stoppedVideoPage->SetActive(!isShown);
  playingVideoPage->SetActive(isShown);
}

void VideoPlayerController::ShowPauseIcon(bool isShown) const {
  pauseIcon->SetActive(isShown);
  playIcon->SetActive(!isShown);
}

void VideoPlayerController::ShowTime(double seconds) const {
  // A hidden text is left alone, since changing it would have the interface drawn anew.
  if (!timeText || (videoPlayer->IsPlaying() && !timeText->IsActiveAndEnabled())) return;
  // Gives "01:15/02:00" for second 75 of 120. The total is the one from the last completed
  // preparation.
  timeText->SetText(FormatTime(seconds) + "/" + totalTime);
}
