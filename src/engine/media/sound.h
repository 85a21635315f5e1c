#pragma once
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/asset.h"
#include "engine/scene/component.h"

class TrackReader;

enum class SoundFormat { Unknown, Mpeg };

// A sound in memory: samples from -1 to 1, those of one moment side by side.
class SoundClip : public Asset {
 public:
  SoundClip(std::string clipName, std::vector<float> samples, int channels, int rate);
  // What is no sound, or too long for the memory, throws InvalidData.
  static std::shared_ptr<SoundClip> Decode(std::string_view bytes,
                                           SoundFormat format = SoundFormat::Unknown);
  static std::shared_ptr<SoundClip> Decode(TrackReader& track);  // nothing for an empty one
  static std::shared_ptr<SoundClip> Read(const std::string& path);

  const std::vector<float>& Samples() const { return *samples_; }
  int Channels() const { return channels_; }
  int Rate() const { return rate_; }
  double Length() const;  // in seconds

 private:
  friend class SoundPlayer;
  std::shared_ptr<const std::vector<float>> samples_;  // outlives the clip while it is heard
  int channels_, rate_;
};

// Plays one clip at a time, while it is enabled; many players can be heard at once.
class SoundPlayer : public Component {
 public:
  FIELDS(Component, clip, volume, mute, loop, playWhenEnabled)
  OPERATIONS(Component, Play, Pause, Resume, Stop)

  void Play();  // from the beginning
  void Pause();
  void Resume();  // from its position
  void Stop();
  bool IsPlaying() const;
  double Position() const;  // in seconds
  void SetPosition(double seconds);

  void OnEnable() override;
  void OnLateFrame() override;
  void OnDisable() override;

  Ref<SoundClip> clip;
  float volume = 1;  // 0 to 1, heard from the end of the frame on; changes are smoothed
  bool mute = false;
  bool loop = false;
  bool playWhenEnabled = false;

  struct Voice;

 private:
  std::shared_ptr<Voice> voice_;
  double position_ = 0;  // while there is no voice
};

namespace SoundOutput {

// Starts to use the machine's loudspeakers. Without any, sounds are silent but take their time.
void Open();
void Close();
// The frame loop calls it once a frame.
void Step(double seconds);
// What is heard during so many seconds: 48,000 pairs of samples, left and right, in each. For tests
// without loudspeakers.
std::vector<float> Mix(double seconds);

}  // namespace SoundOutput
