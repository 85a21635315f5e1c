/*
 * Reports changes of sound and video players and passes input on to them. The sound events look at
 * the player in each frame and fire when volume or mute has crossed over since the last look. The
 * pause event keeps a flag instead, so that one pause is told once. The other components act
 * directly when an event, a slider or the pointer calls them.
 */
#include "interface/players/media_events.h"

#include "engine/system/input.h"
#include "engine/ui/event_system.h"
#include "engine/ui/screen_points.h"

namespace {

// A volume of 0.005 counts as silent, 0.3 as low, and 0.65 already as high.
constexpr float silentBelow = 0.01f, lowBelow = 0.65f;

}  // namespace

void AudioSourceController::OnEnable() {
  using This = AudioSourceController;
  if (volumeSlider) ListenWhileEnabled<&This::SetVolume>(volumeSlider->OnValueChanged);
  if (muteUnmuteToggleEvent) {
    ListenWhileEnabled<&This::MuteUnmuteToggle>(muteUnmuteToggleEvent->Notify());
  }
  // Volume or mute may have changed while this was disabled.
  SetUI();
}

void AudioSourceController::SetVolume(float volume) {
  audioSource->volume = volume;
  SetUI();
}

void AudioSourceController::MuteUnmuteToggle() {
  audioSource->mute ? UnMute() : Mute();
  SetUI();
}

void AudioSourceController::SetUI() {
  // Mute comes before the volume, so a muted player at full volume shows the mute icon.
  const auto& shown = audioSource->mute                   ? muteIcon
                      : audioSource->volume < silentBelow ? noVolumeIcon
                      : audioSource->volume < lowBelow    ? lowVolumeIcon
                                                          : highVolumeIcon;
  for (const auto& icon : {muteIcon, noVolumeIcon, lowVolumeIcon, highVolumeIcon}) {
    icon->SetActive(icon == shown);
  }
}

void AudioSourceMutedEvent::OnFrame() {
  const float volume = audioSource->volume;
  // A fall from 0.5 to 0 fires once. The former volume starts at -1, so a player that is silent
  // from the start does not fire here.
  if (std::exchange(prevVolume, volume) > silentBelow && volume < silentBelow) NotifyNow();
  const bool isMuted = audioSource->mute;
  // The former state starts empty, which differs from true, so a player already muted in the first
  // frame does fire.
  if (std::exchange(prevMuteState, isMuted) != true && isMuted) NotifyNow();
}

void AudioSrouceUnMutedEvent::OnFrame() {
  const float volume = audioSource->volume, former = std::exchange(prevVolume, volume);
  // A rise from 0 to 0.5 fires, unless the player is muted and so still cannot be heard.
  if (volume != former && volume > 0 && former < silentBelow && !audioSource->mute) NotifyNow();
  const bool isMuted = audioSource->mute;
  if (std::exchange(prevMuteState, isMuted) != false && !isMuted) NotifyNow();
}

void VideoPlayerPauseEvent::OnEnable() {
  VideoPlayerEvent::OnEnable();
  // A pause that is still going on is told again after enabling.
  pauseTriggered_ = false;
}

void VideoPlayerPauseEvent::OnFrame() {
  // Only playing clears the flag, so a long pause does not fire in each frame.
  if (videoPlayer->IsPlaying()) pauseTriggered_ = false;
  if (videoPlayer->IsPaused() && !std::exchange(pauseTriggered_, true)) NotifyNow();
}

void StopVideoPlayer::OnEventTriggered() {
  videoPlayer->Stop();
  if (clearRenderTexture) videoPlayer->DestroyTargetTexture();
}

void SetVolumeAudioSource::OnEnable() {
  ListenWhileEnabled<&SetVolumeAudioSource::SetVolume>(volumeSlider->OnValueChanged);
  // Without this the player would keep its own volume until the slider is first moved.
  SetVolume(volumeSlider->Value());
}

void OnPointerOverArea::OnPointerEnter(const PointerEvent&) {
  if (tweenable->IsTweenedOut() || tweenable->IsCurrentlyTweeningOut()) tweenable->TweenInVoid();
}

void OnPointerOverArea::OnPointerExit(const PointerEvent&) {
  if (tweenable->IsTweenedIn() || tweenable->IsCurrentlyTweeningIn()) tweenable->TweenOutVoid();
}

void OnUsedWithoutTouchEvent::OnFrame() {
  const bool hasMoved = std::exchange(mousePosition_, input.mousePosition) != input.mousePosition;
  const auto* events = EventSystem::Current();
  const bool hasFocus = events && events->Selected() && events->Selected()->IsBelow(*object);
  // A mouse that rests over the object does not count, and neither does focus without a held key.
  if ((hasMoved && ContainsScreenPoint(*object->GetRect(), mousePosition_)) ||
      (hasFocus && !input.keysHeld.empty())) {
    NotifyNow();
  }
}
