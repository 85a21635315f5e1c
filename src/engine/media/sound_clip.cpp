extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
}

#include <algorithm>
#include <cstring>

#include "engine/core/errors.h"
#include "engine/media/sound.h"
#include "engine/system/files.h"

namespace {

// Frees what the decoding library made, whose functions take a pointer to the pointer.
template <auto Free>
struct Releaser {
  template <class T>
  void operator()(T* made) const {
    Free(&made);
  }
};
template <class T, auto Free>
using Owned = std::unique_ptr<T, Releaser<Free>>;

void FreeInput(AVIOContext** input) {
  av_freep(&(*input)->buffer);
  avio_context_free(input);
}

struct Source {
  std::string_view bytes;
  size_t place = 0;

  static int Read(void* self, uint8_t* to, int size) {
    auto* source = static_cast<Source*>(self);
    const auto count = std::min(source->bytes.size() - source->place, static_cast<size_t>(size));
    if (count == 0) return AVERROR_EOF;
    std::memcpy(to, source->bytes.data() + source->place, count);
    source->place += count;
    return static_cast<int>(count);
  }
  static int64_t Seek(void* self, int64_t offset, int from) {
    auto* source = static_cast<Source*>(self);
    const auto size = static_cast<int64_t>(source->bytes.size());
    if (from == AVSEEK_SIZE) return size;
    if (from == SEEK_CUR) offset += static_cast<int64_t>(source->place);
    if (from == SEEK_END) offset += size;
    if (offset < 0 || offset > size) return AVERROR(EINVAL);
    source->place = static_cast<size_t>(offset);
    return offset;
  }
};

void Check(int result) {
  if (result >= 0) return;
  char reason[AV_ERROR_MAX_STRING_SIZE] = "";
  av_strerror(result, reason, sizeof reason);
  throw InvalidData(std::string("unreadable sound: ") + reason);
}

class Decoder {
 public:
  Decoder(std::string_view bytes, SoundFormat format) : source_{bytes} {
    av_log_set_level(AV_LOG_QUIET);
    constexpr int bufferSize = 1 << 15;
    input_.reset(avio_alloc_context(static_cast<uint8_t*>(av_malloc(bufferSize)), bufferSize, 0,
                                    &source_, Source::Read, nullptr, Source::Seek));
    AVFormatContext* file = avformat_alloc_context();
    file->pb = input_.get();
    // Other formats may lead to further files.
    av_opt_set(file, "format_whitelist", "mp3,wav", 0);
    const auto* known = format == SoundFormat::Mpeg ? av_find_input_format("mp3") : nullptr;
    Check(avformat_open_input(&file, nullptr, known, nullptr));
    file_.reset(file);
    Check(avformat_find_stream_info(file, nullptr));
    const AVCodec* codec = nullptr;
    stream_ = av_find_best_stream(file, AVMEDIA_TYPE_AUDIO, -1, -1, &codec, 0);
    Check(stream_);
    codec_.reset(avcodec_alloc_context3(codec));
    Check(avcodec_parameters_to_context(codec_.get(), file->streams[stream_]->codecpar));
    Check(avcodec_open2(codec_.get(), codec, nullptr));
  }

  void Run() {
    const Owned<AVPacket, av_packet_free> packet(av_packet_alloc());
    while (av_read_frame(file_.get(), packet.get()) >= 0) {
      // A broken piece is left out, as players do; the rest can still be heard.
      if (packet->stream_index == stream_ && avcodec_send_packet(codec_.get(), packet.get()) >= 0)
        TakeFrames();
      av_packet_unref(packet.get());
    }
    avcodec_send_packet(codec_.get(), nullptr);
    TakeFrames();
    if (samples.empty()) throw InvalidData("unreadable sound: there is nothing to hear");
  }

  std::vector<float> samples;
  int channels = 0;
  int rate = 0;

 private:
  void TakeFrames() {
    while (avcodec_receive_frame(codec_.get(), frame_.get()) >= 0) {
      if (!converter_) StartConverter();
      const auto start = samples.size();
      const auto count = static_cast<size_t>(frame_->nb_samples);
      samples.resize(start + count * channels);
      auto* to = reinterpret_cast<uint8_t*>(samples.data() + start);
      const int got =
          swr_convert(converter_.get(), &to, frame_->nb_samples,
                      const_cast<const uint8_t**>(frame_->extended_data), frame_->nb_samples);
      samples.resize(start + static_cast<size_t>(std::max(0, got)) * channels);
    }
  }

  void StartConverter() {
    channels = std::min(2, frame_->ch_layout.nb_channels);
    rate = frame_->sample_rate;
    AVChannelLayout layout;
    av_channel_layout_default(&layout, channels);
    SwrContext* converter = nullptr;
    Check(swr_alloc_set_opts2(&converter, &layout, AV_SAMPLE_FMT_FLT, rate, &frame_->ch_layout,
                              static_cast<AVSampleFormat>(frame_->format), rate, 0, nullptr));
    converter_.reset(converter);
    Check(swr_init(converter));
  }

  Source source_;
  Owned<AVIOContext, FreeInput> input_;
  Owned<AVFormatContext, avformat_close_input> file_;
  Owned<AVCodecContext, avcodec_free_context> codec_;
  Owned<SwrContext, swr_free> converter_;
  Owned<AVFrame, av_frame_free> frame_{av_frame_alloc()};
  int stream_ = -1;
};

}  // namespace

SoundClip::SoundClip(std::string clipName, std::vector<float> samples, int channels, int rate)
    : samples_(std::make_shared<const std::vector<float>>(std::move(samples))),
      channels_(std::max(1, channels)),
      rate_(std::max(1, rate)) {
  name = std::move(clipName);
}

double SoundClip::Length() const {
  return static_cast<double>(samples_->size() / channels_) / rate_;
}

std::shared_ptr<SoundClip> SoundClip::Decode(std::string_view bytes, SoundFormat format) {
  Decoder decoder(bytes, format);
  decoder.Run();
  return std::make_shared<SoundClip>("", std::move(decoder.samples), decoder.channels,
                                     decoder.rate);
}

std::shared_ptr<SoundClip> SoundClip::Read(const std::string& path) {
  try {
    auto clip = Decode(Files::ReadBytes(path));
    const auto file = path.substr(path.find_last_of('/') + 1);
    clip->name = file.substr(0, file.rfind('.'));
    return clip;
  } catch (const InvalidData& error) {
    throw InvalidData(path + ": " + error.what(), std::current_exception());
  }
}
