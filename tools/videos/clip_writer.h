#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/media/codec_library.h"

// Writes a slide show as an MP4 file: each picture stands as long as its sound takes. It is stored
// once, as a single frame, so that a player has nothing to do in between and seeks at once.
class ClipWriter {
 public:
  explicit ClipWriter(const std::string& path);
  ~ClipWriter();

  void AddSlide(const std::string& jpegPath, const std::string& mp3Path);
  void Finish();

 private:
  struct Track {
    codec::Context encoder;
    AVStream* stream = nullptr;
  };
  Track AddTrack(codec::Context encoder);
  void EncodeSound(const std::vector<float>& samples);
  // No frame means that the track ends.
  void Encode(const Track& track, const AVFrame* frame, int64_t duration);

  AVFormatContext* file_ = nullptr;
  Track picture_, sound_;
  int64_t time_ = 0;  // in samples
};
