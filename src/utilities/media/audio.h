#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/core/routine.h"
#include "engine/media/sound.h"

enum class AudioSessionState { Ambient = 0, Playback = 1, Record = 2 };
ENUMERATORS(AudioSessionState, "Ambient", "Playback", "Record");

// The sound of a plain WAV file: a header of 44 bytes, then samples of 16 bits, taken as one
// channel.
class WAV {
 public:
  explicit WAV(const std::string& wav);  // throws InvalidData

  std::vector<float> LeftChannel;  // -1 to 1
  int SampleCount = 0;
  int Frequency = 0;
};

namespace AudioUtilities {

// Nothing comes of no bytes.
std::shared_ptr<SoundClip> ConvertToAudioClip(const std::string& audioData);
// Nothing, with an error in the log, for what is no sound.
Task<std::shared_ptr<SoundClip>> ConvertMP3ToAudioClip(std::string mp3Data);

// The caller starts them on one of its components. A player that is gone is no error.
Routine FadeInAudio(Ref<SoundPlayer> audioSource, float fadeDuration, float targetVolume);
Routine FadeOutAudio(Ref<SoundPlayer> audioSource, float fadeDuration, bool stopAfterFade);

// Which sounds go on beside ours matters on phones alone; elsewhere these do nothing.
void SetAudioSession(AudioSessionState sessionState);
void RestoreAudioSession();

}  // namespace AudioUtilities

namespace VIdeoUtilities {
void SaveVideoToFile(const std::string& videoBytes, const std::string& path, bool overwrite);
}
