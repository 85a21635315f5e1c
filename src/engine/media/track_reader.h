#pragma once
#include <string_view>

#include "engine/media/codec_library.h"

// Unpacks the sound or the pictures of a file in memory, frame by frame. The library sees these
// bytes and nothing else: it opens no file and no address, whatever they name.
class TrackReader {
 public:
  // The bytes must outlive it. Formats are the library's names, as "mp3,wav"; a single one is taken
  // without looking. What is none of them throws InvalidData.
  TrackReader(std::string_view bytes, const std::string& formats, AVMediaType type);
  TrackReader(const TrackReader&) = delete;

  bool HasTrack() const { return track_ != nullptr; }
  const AVCodecParameters& Parameters() const { return *track_->codecpar; }
  double Length() const;  // in seconds, as the file says
  bool IsCutOff() const;  // its list of frames names more than there is
  // From 0 to 3, clockwise. A phone stores its pictures as the sensor lay, and notes this.
  int QuarterTurns() const;

  // Nothing at the end. A broken piece is left out, as players do.
  codec::Frame Next();
  double TimeOf(const AVFrame& frame) const;
  void Seek(double seconds);                   // to a frame at or before it
  bool IsBroken() const { return isBroken_; }  // the last piece that it has read

 private:
  static int Read(void* self, uint8_t* to, int size);
  static int64_t MoveTo(void* self, int64_t offset, int from);
  static void FreeInput(AVIOContext* input);
  void OpenFile(const std::string& formats);
  void OpenDecoder();
  void Feed();

  std::string_view bytes_;
  size_t place_ = 0;
  codec::Owned<AVIOContext, FreeInput> input_;
  codec::InputFile file_;
  codec::Context decoder_;
  AVStream* track_ = nullptr;
  bool isFed_ = false;  // with all that there is
  bool isBroken_ = false;
};

// Throws InvalidData for a result of the library that tells of a failure.
void CheckDecoding(int result);
