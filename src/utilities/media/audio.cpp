/*
 * Makes sound clips from WAV and MP3 bytes, fades a player's volume and writes video bytes to a
 * file. WAV samples are unpacked here at fixed offsets, while MP3 goes to the engine's decoder,
 * whose errors end in the log and a null clip. Both public fades run the same coroutine, which
 * moves the volume one step per frame of game time.
 */
#include "utilities/media/audio.h"

#include <bit>
#include <cstring>

#include "engine/core/clock.h"
#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/system/files.h"

static_assert(std::endian::native == std::endian::little, "WAV files are read as they are");

namespace {

constexpr size_t headerSize = 44;
constexpr size_t rateOffset = 24;

// Copies the bytes because the offset needn't be aligned for T. The caller has to make sure that
// the whole value lies within the text.
template <class T>
T ReadAt(const std::string& bytes, size_t offset) {
  T value{};
  std::memcpy(&value, bytes.data() + offset, sizeof value);
  return value;
}

Routine Fade(Ref<SoundPlayer> player, float duration, float target, bool isFadeIn, bool stopAfter) {
  if (!player) {
    Log::Warning(std::string("AudioSource is null. Cannot fade ") + (isFadeIn ? "in." : "out."));
    co_return;
  }
  // Only a silent player starts from volume 0; one that is playing goes on from its present
  // volume.
  if (isFadeIn && !player->IsPlaying()) {
    player->volume = 0;
    player->Play();
  }
  const float start = player->volume;
  // The player may vanish during a wait, hence the test in each round. Frames of 0.4 s in a fade
  // of 1 s give the fractions 0, 0.4 and 0.8, and the line after the loop sets the exact target. A
  // duration of 0 skips the loop and the division.
  for (float elapsed = 0; elapsed < duration; elapsed += now.gameDelta) {
    if (player) player->volume = Interpolate(start, target, elapsed / duration);
    co_await NextFrame{};
  }
  if (player) player->volume = target;
  if (player && stopAfter) player->Stop();
}

}  // namespace

WAV::WAV(const std::string& wav) {
  if (wav.size() < headerSize) throw InvalidData("a WAV file needs at least 44 bytes");
  Frequency = ReadAt<int32_t>(wav, rateOffset);
  SampleCount = static_cast<int>((wav.size() - headerSize) / sizeof(int16_t));
  // An odd last byte is left out here as in SampleCount: 49 bytes give two samples, at 44 and 46.
  for (size_t offset = headerSize; offset + 1 < wav.size(); offset += sizeof(int16_t)) {
    // Maps -32768 to -1 and 32767 to just below 1.
    LeftChannel.push_back(static_cast<float>(ReadAt<int16_t>(wav, offset)) / 32768);
  }
}

std::shared_ptr<SoundClip> AudioUtilities::ConvertToAudioClip(const std::string& audioData) {
  // From 1 to 43 bytes the WAV constructor throws instead.
  if (audioData.empty()) return nullptr;
  const WAV wav(audioData);
  return std::make_shared<SoundClip>("TTS_Audio", wav.LeftChannel, 1, wav.Frequency);
}

Task<std::shared_ptr<SoundClip>> AudioUtilities::ConvertMP3ToAudioClip(std::string mp3Data) {
  try {
    co_return SoundClip::Decode(mp3Data, SoundFormat::Mpeg);
  } catch (const InvalidData& error) {
    Log::Error(std::string("Error loading MP3: ") + error.what());
  } catch (const std::exception& error) {
    Log::Error(std::string("MP3 conversion error: ") + error.what());
  }
  co_return nullptr;
}

Routine AudioUtilities::FadeInAudio(Ref<SoundPlayer> audioSource, float fadeDuration,
                                    float targetVolume) {
  return Fade(audioSource, fadeDuration, targetVolume, true, false);
}

Routine AudioUtilities::FadeOutAudio(Ref<SoundPlayer> audioSource, float fadeDuration,
                                     bool stopAfterFade) {
  return Fade(audioSource, fadeDuration, 0, false, stopAfterFade);
}

void AudioUtilities::SetAudioSession(AudioSessionState) {}
void AudioUtilities::RestoreAudioSession() {}

void VIdeoUtilities::SaveVideoToFile(const std::string& videoBytes, const std::string& path,
                                     bool overwrite) {
  if (Files::Exists(path) && !overwrite) {
    Log::Debug("video already exists, chosen not to overwrite, ancelled");
    return;
  }
  Files::Write(path, videoBytes);
}
