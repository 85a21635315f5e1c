#pragma once
#include <optional>

#include "engine/media/video.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/slider.h"
#include "kit/core/event_kit.h"
#include "kit/tweens/tweenable.h"

// Small components that tell of a sound or video player, or work it directly.

// A volume slider, a mute button and the icon that tells what is heard.
class AudioSourceController : public Component {
 public:
  FIELDS(Component, audioSource, muteUnmuteToggleEvent, volumeSlider, muteIcon, noVolumeIcon,
         lowVolumeIcon, highVolumeIcon)
  OPERATIONS(Component, SetVolume, MuteUnmuteToggle, Mute, UnMute, SetUI)
  Ref<SoundPlayer> audioSource;
  Ref<MonoEvent> muteUnmuteToggleEvent;
  Ref<Slider> volumeSlider;
  Ref<SceneObject> muteIcon, noVolumeIcon, lowVolumeIcon, highVolumeIcon;

  void SetVolume(float volume);
  void MuteUnmuteToggle();
  void Mute() { audioSource->mute = true; }
  void UnMute() { audioSource->mute = false; }
  void SetUI();
  void OnEnable() override;
};

// They compare the player with what it was in the frame before.
class AudioSourceEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, audioSource)
  Ref<SoundPlayer> audioSource;

 protected:
  float prevVolume = -1;
  std::optional<bool> prevMuteState;
};
class AudioSourceMutedEvent : public AudioSourceEvent {
 public:
  void OnFrame() override;
};
class AudioSrouceUnMutedEvent : public AudioSourceEvent {
 public:
  void OnFrame() override;
};

class VideoPlayerEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, videoPlayer)
  Ref<VideoPlayer> videoPlayer;
  VideoPlayer* Source() const { return videoPlayer.Get(); }
};
using VideoPlayerStartEvent = ForwardedEvent<VideoPlayerEvent, &VideoPlayer::started>;
class VideoPlayerPauseEvent : public VideoPlayerEvent {
 public:
  void OnEnable() override;
  void OnFrame() override;

 private:
  bool pauseTriggered_ = false;
};
class OnVideoPlayerStopEvent : public Component {};

class MuteAudioSource : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, audioSource, toggle)
  Ref<SoundPlayer> audioSource;
  bool toggle = false;
  void OnEventTriggered() override { audioSource->mute = !(toggle && audioSource->mute); }
};

class PlayVideoPlayer : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, videoPlayer, toggle)
  Ref<VideoPlayer> videoPlayer;
  bool toggle = false;
  void OnEventTriggered() override {
    toggle && videoPlayer->IsPlaying() ? videoPlayer->Pause() : videoPlayer->Play();
  }
};

class StopVideoPlayer : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, videoPlayer, clearRenderTexture)
  Ref<VideoPlayer> videoPlayer;
  bool clearRenderTexture = true;
  void OnEventTriggered() override;
};

class SetVolumeAudioSource : public Component {
 public:
  FIELDS(Component, audioSource, volumeSlider)
  Ref<SoundPlayer> audioSource;
  Ref<Slider> volumeSlider;
  void OnEnable() override;

 private:
  void SetVolume(float volume) { audioSource->volume = volume; }
};

// Brings something in while the pointer is over its object.
class OnPointerOverArea : public Component,
                          public virtual IHoverHandler,
                          public virtual IClickHandler {
 public:
  FIELDS(Component, tweenable)
  Ref<TweenableBase> tweenable;
  void OnPointerEnter(const PointerEvent& event) override;
  void OnPointerClick(const PointerEvent& event) override { OnPointerEnter(event); }
  void OnPointerExit(const PointerEvent& event) override;
};

// Fires in each frame in which the mouse moves over its object, or the keys are used while
// something in it has their focus.
class OnUsedWithoutTouchEvent : public MonoEvent {
 public:
  void OnFrame() override;

 private:
  Vec2 mousePosition_{0};
};
