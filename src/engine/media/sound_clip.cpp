/*
 * Unpacks compressed sound into one block of float samples in memory. TrackReader delivers frames,
 * Collector converts them to the form it settled on at the first frame, and the finished samples
 * become a SoundClip that is not changed afterwards. The length that the file claims decides only
 * the quality; the limit itself is enforced while the samples grow.
 */
#include <algorithm>
#include <array>
#include <bit>

#include "engine/core/errors.h"
#include "engine/media/sound.h"
#include "engine/media/track_reader.h"
#include "engine/system/files.h"

namespace {

// A few bytes of a file can stand for hours. These are 128 MB: nearly six minutes at the best
// quality, and 25 at that of speech.
constexpr size_t mostSamples = size_t{1} << 25;
constexpr int speechRate = 22050, highestRate = 96000;
constexpr int mostSamplesASecond = 768000;  // no device records more, and converters grow with it

// Puts frames together in one form, although a file may change its own from frame to frame.
class Collector {
 public:
  Collector(const AVFrame& first, double seconds)
      : channels(std::clamp(first.ch_layout.nb_channels, 1, 2)),
        rate(std::clamp(first.sample_rate, 1, highestRate)) {
    // Ten minutes at 48,000 Hz in stereo would be 57.6 million samples, above the limit of 33.5
    // million. As mono at 22,050 Hz they are 13.2 million. An unknown length counts as 0 and keeps
    // the quality.
    if (seconds * rate * channels < mostSamples) return;
    channels = 1;
    rate = std::min(rate, speechRate);
  }

  void Add(AVFrame& frame) {
    // The form starts as zeros, so the first frame makes a converter too.
    if (form_ != FormOf(frame)) StartConverter(frame);
    // An upper estimate that includes what the converter still holds back. The samples grow by it,
    // and are then cut to what really came.
    const int room = swr_get_out_samples(converter_.get(), frame.nb_samples);
    CheckDecoding(room);
    const size_t start = samples.size();
    Grow(start + static_cast<size_t>(room) * channels);
    auto* to = reinterpret_cast<uint8_t*>(samples.data() + start);
    const int got = swr_convert(converter_.get(), &to, room,
                                const_cast<const uint8_t**>(frame.extended_data), frame.nb_samples);
    samples.resize(start + static_cast<size_t>(std::max(0, got)) * channels);
  }

  std::vector<float> samples;
  int channels, rate;

 private:
  using Form = std::array<int, 3>;
  static Form FormOf(const AVFrame& frame) {
    return {frame.ch_layout.nb_channels, frame.sample_rate, frame.format};
  }

  void StartConverter(AVFrame& frame) {
    if (frame.sample_rate > mostSamplesASecond) throw InvalidData("it names a rate that none has");
    form_ = FormOf(frame);
    AVChannelLayout layout;
    av_channel_layout_default(&layout, channels);
    SwrContext* converter = nullptr;
    CheckDecoding(swr_alloc_set_opts2(&converter, &layout, AV_SAMPLE_FMT_FLT, rate,
                                      &frame.ch_layout, static_cast<AVSampleFormat>(frame.format),
                                      frame.sample_rate, 0, nullptr));
    // Owned before swr_init is checked, so a failure there still releases it.
    converter_.reset(converter);
    CheckDecoding(swr_init(converter));
  }

  void Grow(size_t size) {
    if (size > mostSamples) throw InvalidData("its sound is too long");
    // Powers of two keep the number of reallocations small: 5,000 samples reserve 8,192. As the
    // limit is one itself, rounding up never passes it.
    samples.reserve(std::bit_ceil(size));
    samples.resize(size);
  }

  Form form_{};
  codec::Resampler converter_;
};

}  // namespace

SoundClip::SoundClip(std::string clipName, std::vector<float> samples, int channels, int rate)
    : samples_(std::make_shared<const std::vector<float>>(std::move(samples))),
      channels_(std::max(1, channels)),
      rate_(std::max(1, rate)) {
  name = std::move(clipName);
}

double SoundClip::Length() const {
  // The whole-number division counts moments, not single samples.
  return static_cast<double>(samples_->size() / channels_) / rate_;
}

std::shared_ptr<SoundClip> SoundClip::Decode(std::string_view bytes, SoundFormat format) {
  try {
    TrackReader track(bytes, format == SoundFormat::Mpeg ? "mp3" : "mp3,wav", AVMEDIA_TYPE_AUDIO);
    auto clip = track.HasTrack() ? Decode(track) : nullptr;
    if (!clip) throw InvalidData("there is nothing to hear");
    return clip;
  } catch (const InvalidData&) {
    throw InvalidData("unreadable sound", std::current_exception());
  }
}

std::shared_ptr<SoundClip> SoundClip::Decode(TrackReader& track) {
  // The first frame is fetched ahead because Collector takes its form from it. It is added by the
  // loop like the others.
  auto frame = track.Next();
  if (!frame) return nullptr;
  Collector sound(*frame, track.Length());
  for (; frame; frame = track.Next()) sound.Add(*frame);
  return std::make_shared<SoundClip>("", std::move(sound.samples), sound.channels, sound.rate);
}

std::shared_ptr<SoundClip> SoundClip::Read(const std::string& path) {
  try {
    auto clip = Decode(Files::ReadBytes(path));
    // "sounds/door.open.mp3" gives the name "door.open". A path without a slash or a dot works as
    // well, since a failed search then leaves the whole text.
    const auto file = path.substr(path.find_last_of('/') + 1);
    clip->name = file.substr(0, file.rfind('.'));
    return clip;
  } catch (const InvalidData&) {
    throw InvalidData(path, std::current_exception());
  }
}
