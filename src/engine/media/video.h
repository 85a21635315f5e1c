#pragma once
#include <memory>
#include <string>

#include "engine/media/sound.h"
#include "engine/render/render_texture.h"

class VideoDecoder;

// A video that came with the app: "video:intro.mp4".
class VideoClip : public Asset {
 public:
  explicit VideoClip(std::string fileBytes) : bytes(std::move(fileBytes)) {}
  std::string bytes;
};

enum class VideoSource { Url, Clip };
ENUMERATORS(VideoSource, "url", "clip");

// Plays an MP4 or MOV file into a texture of the interface, by the clock of the frames and while it
// is enabled. It draws only when the picture changes. At the end of a video it pauses.
class VideoPlayer : public Component {
 public:
  FIELDS(Component, source, url, clip, sound, isLooping, playWhenEnabled)
  OPERATIONS(Component, Prepare, Play, Pause, Stop)
  // What it plays, read at each preparation.
  VideoSource source = VideoSource::Url;
  std::string url;  // a file, or a web address, whose video is fetched into memory as a whole
  Ref<VideoClip> clip;
  Ref<SoundPlayer> sound;  // without one it is silent
  bool isLooping = false;
  bool playWhenEnabled = false;

  Event<> prepareCompleted, started;
  Event<> loopPointReached;                 // the end of the video
  Event<const std::string&> errorReceived;  // it has stopped then

  void Prepare();
  void Play();  // prepares first if it must
  void Pause();
  void Stop();  // lets go of the video, also of one that it still prepares

  bool IsPreparing() const { return state_ == State::Preparing; }
  bool IsPrepared() const { return video_ != nullptr; }
  bool IsPlaying() const { return state_ == State::Playing; }
  bool IsPaused() const { return state_ == State::Paused; }

  // All are 0 unless it is prepared. Times are seconds.
  double Time() const { return time_; }
  void SetTime(double seconds);
  double Length() const;
  int Width() const;
  int Height() const;

  RenderTexture* TargetTexture() const { return target_.get(); }
  void SetTargetTexture(std::shared_ptr<RenderTexture> texture);
  void DestroyTargetTexture();  // also for those who show it

  void OnEnable() override;
  void OnFrame() override;
  void OnDisable() override { Stop(); }

 private:
  enum class State { Stopped, Preparing, Ready, Playing, Paused };
  Task<> PrepareNow(CancellationToken token);
  Task<std::string> GetBytes(CancellationToken token) const;
  void MoveClock();
  void ShowPicture();
  void ReachEnd();
  void Fail(const std::string& reason);

  State state_ = State::Stopped;
  bool playsWhenPrepared_ = false;
  CancellationSource preparation_;
  std::shared_ptr<VideoDecoder> video_;
  std::shared_ptr<RenderTexture> target_;
  bool targetIsBehind_ = false;
  double time_ = 0;
};
