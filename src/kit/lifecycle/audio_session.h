#pragma once
#include "engine/core/log.h"
#include "kit/core/event_kit.h"
#include "utilities/media/audio.h"

// Which sounds go on beside the app's own, on phones that ask for it.

class SetIOSAudioSessionState : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, audioSessionState)
  AudioSessionState audioSessionState = AudioSessionState::Ambient;

  void OnEventTriggered() override { SetAudioSession(); }
  void SetAudioSession() const {
    const auto state = static_cast<size_t>(audioSessionState);
    Log::Debug(std::string("set to audio session (ios only): ") +
               enumerators<AudioSessionState>.at(state));
    AudioUtilities::SetAudioSession(audioSessionState);
  }
};

class RestoreIOSAudioSessionState : public MonoEventListener {
 public:
  void OnEventTriggered() override { RestoreAudioSession(); }
  void RestoreAudioSession() const {
    Log::Debug("restore to previous audio session (ios only)");
    AudioUtilities::RestoreAudioSession();
  }
};
