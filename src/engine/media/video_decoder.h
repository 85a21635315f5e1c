#pragma once
#include <memory>
#include <string>

#include "engine/media/track_reader.h"

class SoundClip;
class Texture;

// An MP4 or MOV file in memory: all of its sound, and the picture of one moment.
class VideoDecoder {
 public:
  explicit VideoDecoder(std::string bytes);  // what can't be played throws InvalidData

  int Width() const { return width_; }
  int Height() const { return height_; }
  double Length() const { return pictures_.Length(); }
  SoundClip* Sound() const { return sound_.get(); }  // nothing for a silent one

  void Seek(double seconds);
  // Only forwards. True if another picture is to be seen than at the last call; throws InvalidData
  // where a damaged file has none left.
  bool MoveOnTo(double seconds);
  void Draw(Texture& target);

 private:
  std::string bytes_;
  TrackReader pictures_;
  std::shared_ptr<SoundClip> sound_;
  int width_ = 0, height_ = 0;  // upright
  int quarterTurns_ = 0;
  codec::Frame present_, next_;
  codec::Scaler scaler_;
  codec::Frame converted_;
};
