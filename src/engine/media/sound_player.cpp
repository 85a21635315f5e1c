/*
 * Plays clips by mixing voices into one stereo stream. A SoundPlayer on the main thread makes a
 * Voice for each start and hands it to the Mixer, which drops it once it has ended. From then on
 * the two sides share only the voice's atomics, and the Mixer's lock guards the list. The stream
 * is pulled by the loudspeakers' thread, or by Step if there is no device, so that sounds end in
 * time either way.
 */
#include <SDL2/SDL.h>
#include <algorithm>
#include <atomic>
#include <cmath>
#include <mutex>

#include "engine/core/log.h"
#include "engine/media/sound.h"
#include "engine/system/application.h"

namespace {

constexpr int outputRate = 48000;
// From silence to full volume takes 240 samples, which is 5 ms.
constexpr float levelStep = 1.0f / 240;  // a jump of the volume would be heard as a click

}  // namespace

// One clip being heard. The loudspeakers ask for it on a thread of their own: only Mix touches it
// while it plays, except for what is atomic.
struct SoundPlayer::Voice {
  std::shared_ptr<const std::vector<float>> samples;
  int channels = 1;
  // For a clip of 44,100 Hz it is 0.91875.
  double step = 1;  // samples of the clip for one of the output
  double place = 0;
  float level = 0;
  std::atomic<double> seconds = 0;  // its place, for the main thread
  std::atomic<float> volume = 0;
  std::atomic<bool> loop = false;
  std::atomic<bool> isStopping = false;
  std::atomic<bool> hasEnded = false;

  // A clip with one channel gives the same sample to both sides; of more than two, the first two
  // are heard.
  float At(size_t moment, int side) const {
    return (*samples)[moment * channels + std::min(side, channels - 1)];
  }

  // Adds so many pairs of samples to those that are there.
  void Mix(float* output, size_t count) {
    const size_t length = samples->size() / channels;
    const float target = isStopping ? 0 : volume.load();
    for (size_t i = 0; i < count; ++i, place += step) {
      if (place >= static_cast<double>(length)) {
        if (!loop || length == 0) {
          hasEnded = true;
          return;
        }
        // Keeps the fraction, so a loop goes on without a jump in time.
        place = std::fmod(place, static_cast<double>(length));
      }
      level += std::clamp(target - level, -levelStep, levelStep);
      // Stopping is a short fade: the voice ends only when its level has come down to 0.
      if (isStopping && level <= 0) {
        hasEnded = true;
        return;
      }
      const auto moment = static_cast<size_t>(place);
      // The neighbour of the last sample is the first one in a loop, otherwise the last sample
      // itself.
      const size_t next = moment + 1 < length ? moment + 1 : loop ? 0 : moment;
      // Between samples the value is interpolated: at place 2.25, a quarter of the way from sample
      // 2 to sample 3, 0.4 and 0.8 give 0.5.
      const auto share = static_cast<float>(place - static_cast<double>(moment));
      for (int side = 0; side < 2; ++side) {
        const float here = At(moment, side);
        output[i * 2 + side] += level * (here + (At(next, side) - here) * share);
      }
    }
    // Step times output rate is the clip's own rate. Set once per block, so the main thread sees
    // the position move in small jumps.
    seconds = place / (step * outputRate);
  }
};

namespace {

struct Mixer {
  std::mutex mutex;
  std::vector<std::shared_ptr<SoundPlayer::Voice>> voices;
  SDL_AudioDeviceID device = 0;
  bool mayOpenDevice = false;
  double rest = 0;  // of a sample, left over from the last step

  void Add(std::shared_ptr<SoundPlayer::Voice> voice) {
    const std::lock_guard lock(mutex);
    voices.push_back(std::move(voice));
  }
  bool IsSilent() {
    const std::lock_guard lock(mutex);
    return voices.empty();
  }
  void Mix(float* output, size_t count) {
    const std::lock_guard lock(mutex);
    std::fill_n(output, count * 2, 0.0f);
    for (const auto& voice : voices) voice->Mix(output, count);
    std::erase_if(voices, [](const auto& voice) { return voice->hasEnded.load(); });
    // Several loud voices can add up to more than 1.
    for (size_t i = 0; i < count * 2; ++i) output[i] = std::clamp(output[i], -1.0f, 1.0f);
  }

  void OpenDevice() {
    // One attempt for each Open, made when the first sound starts. If it fails, later sounds don't
    // try again.
    if (!std::exchange(mayOpenDevice, false)) return;
    SDL_AudioSpec wanted{};
    wanted.freq = outputRate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = 1024;
    wanted.userdata = this;
    wanted.callback = [](void* self, Uint8* bytes, int size) {
      // The size is in bytes, and a pair of floats takes 8 of them.
      static_cast<Mixer*>(self)->Mix(reinterpret_cast<float*>(bytes),
                                     static_cast<size_t>(size) / (2 * sizeof(float)));
    };
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0)
      device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
    if (!device) Log::Warning(std::string("there is no sound: ") + SDL_GetError());
  }
};

Mixer& Output() {
  static Mixer mixer;
  return mixer;
}

}  // namespace

void SoundPlayer::Play() {
  Stop();
  Resume();
}

void SoundPlayer::Resume() {
  if (!clip || !IsActiveAndEnabled() || IsPlaying()) return;
  // Read before the voice is replaced: one that has ended gives 0, so the clip starts over.
  position_ = Position();
  voice_ = std::make_shared<Voice>();
  voice_->samples = clip->samples_;
  voice_->channels = clip->channels_;
  voice_->step = static_cast<double>(clip->rate_) / outputRate;
  voice_->place = position_ * clip->rate_;
  voice_->seconds = position_;
  // Sets volume and loop while the voice is still unknown to the other thread.
  OnLateFrame();
  if (position_ == 0) voice_->level = voice_->volume;  // anywhere else it fades in
  Output().OpenDevice();
  // Comes last, since the voice may be mixed as soon as it is in the list.
  Output().Add(voice_);
}

void SoundPlayer::Pause() {
  position_ = Position();
  // The Mixer's own reference keeps the voice alive until it has faded out. A Resume meanwhile
  // makes a new voice and doesn't wait for the old one.
  if (voice_) voice_->isStopping = true;
  voice_ = nullptr;
}

void SoundPlayer::Stop() {
  Pause();
  position_ = 0;
}

double SoundPlayer::Position() const {
  if (!voice_) return position_;
  return voice_->hasEnded ? 0 : voice_->seconds.load();
}

void SoundPlayer::SetPosition(double seconds) {
  const bool wasPlaying = IsPlaying();
  // A voice's place belongs to the mixing thread, so the voice is given up and a new one starts at
  // the position.
  Pause();
  position_ = std::max(0.0, seconds);
  if (wasPlaying) Resume();
}

bool SoundPlayer::IsPlaying() const { return voice_ && !voice_->hasEnded; }

void SoundPlayer::OnEnable() {
  if (playWhenEnabled) Play();
}

void SoundPlayer::OnLateFrame() {
  if (!voice_) return;
  voice_->volume = mute ? 0 : std::clamp(volume, 0.0f, 1.0f);
  voice_->loop = loop;
}

void SoundPlayer::OnDisable() { Stop(); }

void SoundOutput::Open() { Output().mayOpenDevice = Output().device == 0; }

void SoundOutput::Close() {
  auto& output = Output();
  // Closing waits for a running callback. After it no other thread uses the list, which is why it
  // can be cleared without the lock.
  if (output.device) SDL_CloseAudioDevice(std::exchange(output.device, 0));
  output.mayOpenDevice = false;
  output.voices.clear();
}

void SoundOutput::Step(double seconds) {
  auto& output = Output();
  const bool rests = output.IsSilent() || application.isPaused;
  if (output.device) {
    SDL_PauseAudioDevice(output.device, rests);
  } else if (!rests) {
    // The samples are thrown away; the call only moves the voices on.
    Mix(seconds);
  }
}

std::vector<float> SoundOutput::Mix(double seconds) {
  auto& output = Output();
  const double exact = seconds * outputRate + output.rest;
  const auto count = static_cast<size_t>(std::max(0.0, exact));
  // Keeps short frames from losing time: 484.8 samples give 484 now, and the 0.8 is added to the
  // next step.
  output.rest = exact - static_cast<double>(count);
  std::vector<float> samples(count * 2);
  output.Mix(samples.data(), count);
  return samples;
}
