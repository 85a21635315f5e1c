#pragma once
#include <string>
#include <vector>

#include "engine/media/video.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "kit/actions/interface_setters.h"
#include "kit/commands/show_hide.h"
#include "kit/tweens/tweenable.h"

// "01:05". Minutes don't turn into hours.
std::string FormatTime(double seconds);

// Follows the video, and seeks where the user puts it. It stands after the slider on its object.
class VidePlayerTimeScrubSlider : public Component,
                                  public virtual IPressHandler,
                                  public virtual IDragHandler {
 public:
  FIELDS(Component, videoPlayer, slider, feedbackBox, realTimeFeedbackText)
  OPERATIONS(Component, SetToDefaultState, SetVideoToScrubSliderValue)
  Ref<VideoPlayer> videoPlayer;
  OwnRef<Slider> slider;
  Ref<SceneObject> feedbackBox;  // during a drag
  Ref<Label> realTimeFeedbackText;

  bool isDragging = false, isPointerDown = false, waitForUpdateSlider = false;

  void SetToDefaultState() { slider->SetValueSilently(0); }
  void SetToVideoTime();
  void SetVideoToScrubSliderValue();

  void OnEnable() override;
  void OnFrame() override;
  void OnPointerDown(const PointerEvent&) override { isPointerDown = true; }
  void OnPointerUp(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnDisable() override { isDragging = isPointerDown = waitForUpdateSlider = false; }

 private:
  double SliderTime() const { return videoPlayer->Length() * slider->Value(); }
  Routine waitBeforeUpdateSlider();
  void OnVideoPrepared();
  void OnVideoFinished() { SetToDefaultState(); }
  void OnSliderMoved();
};

// Moves a player from its page over the whole window, and back. As a conditional it tells
// whether the player is there, for a BackStep.
class VideoPlayerFullScreenManager : public MonoConditional {
 public:
  FIELDS(MonoConditional, setToRect, reparent, showHide)
  OPERATIONS(MonoConditional, SwitchFullScreenAndBack, SetFullScreen, SetBack)
  Ref<SetToRect_SetterResetter> setToRect;
  Ref<Reparent_SetterResetter> reparent;
  Ref<ShowHideSceneObjects_SetableResetableReversable> showHide;

  bool isFullScreenMode = false;

  void SwitchFullScreenAndBack() { isFullScreenMode ? SetBack() : SetFullScreen(); }
  void SetFullScreen();
  void SetBack();
  bool GetConditionalState() override { return isFullScreenMode; }

  void OnDisable() override { SetBack(); }
};

// The buttons, the time and the control bar of one video player. Only one of them plays at a time,
// and the screen stays on from its start until it is stopped.
class VideoPlayerController : public Component {
 public:
  FIELDS(Component, videoPlayer, rawImage, playPauseToggleEvent, stopEvent, showControlsEvent,
         mouseOverScreenAndMovingEvent, delayHideControlsEvents, setFullScreenEvent, playIcon,
         pauseIcon, timeText, stoppedVideoPage, playingVideoPage, playingVideoControls,
         showWhilePreparing, scrubSlider, fullScreenManager, PlayTweener, PauseTweener, waitTime,
         aspectRatioFitter)
  OPERATIONS(Component, Setup, Play, Pause, PlayPauseToggle, Stop, ShowControlTabbedVideo,
             ShowControlTabbedPlay, DelayHideControl, SetFullScreen)
  Ref<VideoPlayer> videoPlayer;
  Ref<RawImage> rawImage;
  Ref<MonoEvent> playPauseToggleEvent, stopEvent, showControlsEvent;
  Ref<MonoEvent> mouseOverScreenAndMovingEvent, delayHideControlsEvents, setFullScreenEvent;
  Ref<SceneObject> playIcon, pauseIcon;
  Ref<Label> timeText;
  Ref<SceneObject> stoppedVideoPage, playingVideoPage, playingVideoControls, showWhilePreparing;
  Ref<VidePlayerTimeScrubSlider> scrubSlider;
  Ref<VideoPlayerFullScreenManager> fullScreenManager;
  Ref<TweenableBase> PlayTweener, PauseTweener;
  float waitTime = 2.5f;                // seconds for which the bar stays while it plays
  Ref<AspectFitter> aspectRatioFitter;  // else that of the picture

  inline static std::vector<Ref<VideoPlayerController>> videoPlayerControllersCurrentlyActive;
  std::string totalTime;
  Event<> OnStartPlaying, OnStoppedPlaying;
  Event<> OnFailed;  // after it has stopped for that

  void Setup(const std::string& url);  // a file or a web address
  void Play();
  void Pause();
  static void PauseAll();
  void PlayPauseToggle() { IsPlayingOrAboutTo() ? Pause() : Play(); }
  void Stop();
  void SetFullScreen() { fullScreenManager->SwitchFullScreenAndBack(); }

  void ShowControlTabbedPlay();
  void ShowControlTabbedVideo();  // a tap on the video
  void DelayHideControl();
  void mouseOverScreenAndMoving() { DelayHideControl(); }
  void CreateRenderTexture();
  void ResetControlsToDefault();

  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override;

 private:
  bool IsPlayingOrAboutTo() const { return videoPlayer->IsPlaying() || playsWhenPrepared_; }
  bool IsPlayerIdle() const;
  void StartPlayback();
  void ShowPlayingPage(bool isShown) const;
  void ShowPauseIcon(bool isShown) const;
  void ShowTime(double seconds) const;
  Routine HideControlsLater();
  void OnPreperationCompleted();
  void VideoPlayer_loopPointReached();
  void OnPlayerError();

  bool isStarted_ = false;  // until it is stopped here, whatever becomes of the player
  bool playsWhenPrepared_ = false;
};

// What covers the videos while it is shown: they pause.
class CoverOfVideos : public Component {
 public:
  void OnEnable() override { VideoPlayerController::PauseAll(); }
};
