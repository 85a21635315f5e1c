/*
 * Turns pictures and spoken names into the two tracks of an MP4 file. For a slide the sound is
 * decoded and padded first, since its length in samples becomes the duration of the picture's one
 * frame. Both tracks take their times from the shared time_, which moves on as the sound is
 * encoded. The constructor writes the header, AddSlide appends slides in the order of its calls,
 * and Finish drains the sound encoder and writes the trailer.
 */
#include "clip_writer.h"

#include <algorithm>
#include <stdexcept>

namespace {

constexpr int width = 896, height = 504;
constexpr int rate = 22050;  // of the spoken names, and the unit of all times
// In samples: 6615 before a name, 11025 after it, and at least 55125 for a slide. Multiplying
// first matters, as 3 / 10 alone would be 0.
constexpr int silenceBefore = rate * 3 / 10, silenceAfter = rate / 2, shortestSlide = rate * 5 / 2;

// FFmpeg reports failure as a negative number; zero and positive results pass.
void Check(int result) {
  if (result < 0) throw std::runtime_error(codec::Reason(result));
}

// Holds all decoded frames in memory. An empty result is thrown, so callers may take the front
// without asking.
std::vector<codec::Frame> ReadFrames(const std::string& path, const char* format) {
  AVFormatContext* opened = nullptr;
  if (avformat_open_input(&opened, path.c_str(), av_find_input_format(format), nullptr) < 0) {
    throw std::runtime_error(path + " cannot be read");
  }
  const codec::InputFile file(opened);
  const AVCodec* kind = avcodec_find_decoder(file->streams[0]->codecpar->codec_id);
  const codec::Context decoder(avcodec_alloc_context3(kind));
  Check(avcodec_open2(decoder.get(), kind, nullptr));
  std::vector<codec::Frame> frames;
  const codec::Packet packet(av_packet_alloc());
  for (; av_read_frame(opened, packet.get()) >= 0; av_packet_unref(packet.get())) {
    Check(avcodec_send_packet(decoder.get(), packet.get()));
    codec::Frame frame(av_frame_alloc());
    if (avcodec_receive_frame(decoder.get(), frame.get()) >= 0) frames.push_back(std::move(frame));
  }
  if (frames.empty()) throw std::runtime_error(path + " is empty");
  return frames;
}

codec::Frame Scaled(const AVFrame& picture, int newWidth) {
  codec::Frame scaled = codec::NewPicture(newWidth, height, AV_PIX_FMT_YUV420P);
  const codec::Scaler scaler(
      sws_getContext(picture.width, picture.height, static_cast<AVPixelFormat>(picture.format),
                     newWidth, height, AV_PIX_FMT_YUV420P, SWS_BICUBIC, nullptr, nullptr, nullptr));
  Check(sws_scale_frame(scaler.get(), scaled.get(), &picture));
  return scaled;
}

// As high as the video and in its middle. A wider picture loses its sides; beside a narrower one
// its backdrop goes on.
codec::Frame ReadPicture(const std::string& path) {
  const auto original = std::move(ReadFrames(path, "image2").front());
  // Rounds the width down to a multiple of 4. The video's width is one too, so the shift below is
  // even and the colour planes move by exactly half of it.
  const auto scaled = Scaled(*original, original->width * height / original->height / 4 * 4);
  codec::Frame framed = codec::NewPicture(width, height, AV_PIX_FMT_YUV420P);
  for (int plane = 0; plane < 3; ++plane) {
    const int step = plane == 0 ? 1 : 2;  // colours have half as many rows and columns
    const int from = scaled->width / step, to = width / step;
    for (ptrdiff_t y = 0; y < height / step; ++y) {
      const uint8_t* source = scaled->data[plane] + y * scaled->linesize[plane];
      uint8_t* row = framed->data[plane] + y * framed->linesize[plane];
      // The clamped shift both crops and fills. A square picture becomes 504 wide: up to x = 195
      // its first column is repeated, from x = 700 its last. Of one that is 1000 wide, columns 52
      // to 947 are taken.
      for (int x = 0; x < to; ++x) row[x] = source[std::clamp(x + (from - to) / 2, 0, from - 1)];
    }
  }
  return framed;
}

std::vector<float> ReadSound(const std::string& path) {
  std::vector<float> samples(silenceBefore);
  for (const auto& frame : ReadFrames(path, "mp3")) {
    if (frame->sample_rate != rate || frame->format != AV_SAMPLE_FMT_FLTP) {
      throw std::runtime_error(path + " has another rate or form than a spoken name");
    }
    const auto* first = reinterpret_cast<const float*>(frame->data[0]);
    samples.insert(samples.end(), first, first + frame->nb_samples);
  }
  // A name of one second comes to 6615 + 22050 + 11025 = 39690 samples and is filled with silence
  // to 55125; one of three seconds keeps its 83790.
  samples.resize(std::max<size_t>(samples.size() + silenceAfter, shortestSlide));
  return samples;
}

codec::Context NewEncoder(const char* name) {
  const AVCodec* kind = avcodec_find_encoder_by_name(name);
  if (!kind) throw std::runtime_error(std::string("the encoder is missing: ") + name);
  codec::Context encoder(avcodec_alloc_context3(kind));
  encoder->time_base = {1, rate};
  // MP4 keeps the codec's setup in the file's header instead of in the packets, which the first
  // flag asks for.
  encoder->flags |= AV_CODEC_FLAG_GLOBAL_HEADER | AV_CODEC_FLAG_BITEXACT;
  encoder->thread_count = 1;
  return encoder;
}

codec::Context PictureEncoder() {
  auto encoder = NewEncoder("libx264");
  encoder->width = width;
  encoder->height = height;
  encoder->pix_fmt = AV_PIX_FMT_YUV420P;
  encoder->colorspace = AVCOL_SPC_SMPTE170M;  // that of JPEG
  encoder->framerate = {1, 1};
  // Makes each picture a key frame, so that a player can start at any slide.
  encoder->gop_size = 1;
  av_opt_set(encoder->priv_data, "preset", "veryfast", 0);
  av_opt_set(encoder->priv_data, "tune", "zerolatency", 0);  // a frame in, its packet out
  av_opt_set(encoder->priv_data, "qp", "29", 0);
  return encoder;
}

codec::Context SoundEncoder() {
  auto encoder = NewEncoder("aac");
  encoder->sample_rate = rate;
  encoder->sample_fmt = AV_SAMPLE_FMT_FLTP;
  encoder->bit_rate = 24000;
  av_channel_layout_default(&encoder->ch_layout, 1);
  av_opt_set(encoder->priv_data, "aac_coder", "fast", 0);
  return encoder;
}

}  // namespace

ClipWriter::ClipWriter(const std::string& path) {
  Check(avformat_alloc_output_context2(&file_, nullptr, "mp4", path.c_str()));
  file_->flags |= AVFMT_FLAG_BITEXACT;
  picture_ = AddTrack(PictureEncoder());
  sound_ = AddTrack(SoundEncoder());
  Check(avio_open(&file_->pb, path.c_str(), AVIO_FLAG_WRITE));
  Check(avformat_write_header(file_, nullptr));
}

ClipWriter::~ClipWriter() {
  avio_closep(&file_->pb);
  avformat_free_context(file_);
}

// The encoder is opened before its parameters are copied, because opening fills in what the header
// needs, such as the setup data. Tracks must be added before the header is written.
ClipWriter::Track ClipWriter::AddTrack(codec::Context encoder) {
  Check(avcodec_open2(encoder.get(), nullptr, nullptr));
  AVStream* stream = avformat_new_stream(file_, nullptr);
  stream->time_base = encoder->time_base;
  Check(avcodec_parameters_from_context(stream->codecpar, encoder.get()));
  return {std::move(encoder), stream};
}

void ClipWriter::AddSlide(const std::string& jpegPath, const std::string& mp3Path) {
  auto samples = ReadSound(mp3Path);
  const auto piece = static_cast<size_t>(sound_.encoder->frame_size);
  // Rounds up to whole encoder frames, or EncodeSound would step past the end. With frames of
  // 1024, the shortest slide grows from 55125 to 55296 samples.
  samples.resize((samples.size() + piece - 1) / piece * piece);
  const auto picture = ReadPicture(jpegPath);
  // Must be read before EncodeSound moves time_ to the start of the next slide.
  picture->pts = time_;
  Encode(picture_, picture.get(), std::ssize(samples));
  EncodeSound(samples);
}

void ClipWriter::EncodeSound(const std::vector<float>& samples) {
  const int piece = sound_.encoder->frame_size;
  for (auto next = samples.begin(); next != samples.end(); next += piece, time_ += piece) {
    const codec::Frame frame(av_frame_alloc());
    frame->format = AV_SAMPLE_FMT_FLTP;
    frame->nb_samples = piece;
    frame->pts = time_;
    av_channel_layout_default(&frame->ch_layout, 1);
    Check(av_frame_get_buffer(frame.get(), 0));
    std::copy_n(next, piece, reinterpret_cast<float*>(frame->data[0]));
    Encode(sound_, frame.get(), piece);
  }
}

void ClipWriter::Encode(const Track& track, const AVFrame* frame, int64_t duration) {
  Check(avcodec_send_frame(track.encoder.get(), frame));
  const codec::Packet packet(av_packet_alloc());
  // The encoder may hand out nothing yet or several packets; a negative result ends the loop.
  // Sound may thus come out in a later call than the one that sent it.
  while (avcodec_receive_packet(track.encoder.get(), packet.get()) >= 0) {
    packet->duration = duration;
    packet->stream_index = track.stream->index;
    // Writing the header may have changed the stream's time base, so the times are converted from
    // samples here.
    av_packet_rescale_ts(packet.get(), track.encoder->time_base, track.stream->time_base);
    // Takes over the packet's data and leaves it blank for the next round.
    Check(av_interleaved_write_frame(file_, packet.get()));
  }
}

void ClipWriter::Finish() {
  // Brings out the sound that the encoder still holds. The picture encoder is tuned to hold none
  // back.
  Encode(sound_, nullptr, sound_.encoder->frame_size);
  Check(av_write_trailer(file_));
  // Sets the pointer to null, so the destructor's own close then does nothing.
  Check(avio_closep(&file_->pb));
}
