/*
 * Decodes one track of a sound or video file that lies in memory. The constructor opens the
 * container through the callbacks Read and MoveTo, takes the first track of the wanted type and
 * opens its decoder. Next then alternates between asking the decoder for a frame and feeding it a
 * packet, until the file has ended and the decoder is empty. Without a fitting track there is no
 * decoder, and the methods that use one must not be called.
 */
#include "engine/media/track_reader.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <numbers>

#include "engine/core/errors.h"

namespace {

constexpr int64_t mostPixels = int64_t{4096} * 2304;
constexpr int bufferSize = 1 << 15;

}  // namespace

void CheckDecoding(int result) {
  if (result < 0) throw InvalidData(codec::Reason(result));
}

TrackReader::TrackReader(std::string_view bytes, const std::string& formats, AVMediaType type)
    : bytes_(bytes) {
  // Holds for the whole process, not just for this reader.
  av_log_set_level(AV_LOG_QUIET);
  OpenFile(formats);
  for (unsigned i = 0; i < file_->nb_streams; ++i) {
    AVStream* track = file_->streams[i];
    // Cover pictures in sound files appear as video tracks, and would otherwise be taken for one.
    const bool isCover = (track->disposition & AV_DISPOSITION_ATTACHED_PIC) != 0;
    if (!track_ && track->codecpar->codec_type == type && !isCover) track_ = track;
    // Packets of other tracks are dropped while reading.
    if (track != track_) track->discard = AVDISCARD_ALL;
  }
  if (track_) OpenDecoder();
}

void TrackReader::OpenFile(const std::string& formats) {
  // The buffer has to come from av_malloc, as the library may replace it by another one.
  input_.reset(avio_alloc_context(static_cast<uint8_t*>(av_malloc(bufferSize)), bufferSize, 0, this,
                                  Read, nullptr, MoveTo));
  AVFormatContext* file = avformat_alloc_context();
  file->pb = input_.get();
  // Some formats can refer to further files. They are refused, so everything comes from the given
  // bytes.
  file->io_open = [](auto...) { return AVERROR(EPERM); };
  av_opt_set(file, "format_whitelist", formats.c_str(), 0);
  const bool isSingle = formats.find(',') == std::string::npos;
  // A single format is named outright and not guessed from the content.
  const auto* known = isSingle ? av_find_input_format(formats.c_str()) : nullptr;
  CheckDecoding(avformat_open_input(&file, nullptr, known, nullptr));
  // Owned only now, because a failed opening has already freed the context.
  file_.reset(file);
}

void TrackReader::OpenDecoder() {
  const AVCodec* kind = avcodec_find_decoder(track_->codecpar->codec_id);
  if (!kind) CheckDecoding(AVERROR_DECODER_NOT_FOUND);
  if (int64_t{Parameters().width} * Parameters().height > mostPixels) {
    throw InvalidData("its pictures are too large");
  }
  decoder_.reset(avcodec_alloc_context3(kind));
  CheckDecoding(avcodec_parameters_to_context(decoder_.get(), track_->codecpar));
  decoder_->pkt_timebase = track_->time_base;
  // The check above covers the size in the container; this one covers what the decoder finds in
  // the stream.
  decoder_->max_pixels = mostPixels;
  CheckDecoding(avcodec_open2(decoder_.get(), kind, nullptr));
}

double TrackReader::Length() const {
  // An unknown duration is a negative number and becomes 0.
  return static_cast<double>(std::max<int64_t>(track_->duration, 0)) * av_q2d(track_->time_base);
}

bool TrackReader::IsCutOff() const {
  const auto* last = avformat_index_get_entry(track_, avformat_index_get_entries_count(track_) - 1);
  // In a file of 1,000 bytes, a last packet of 200 at 900 is cut off, since 900 > 800. Without an
  // index there is no entry, and the answer is no.
  return last && last->pos > std::ssize(bytes_) - last->size;
}

int TrackReader::QuarterTurns() const {
  int32_t matrix[9];
  size_t size = 0;
  const uint8_t* noted = av_stream_get_side_data(track_, AV_PKT_DATA_DISPLAYMATRIX, &size);
  if (!noted || size < sizeof matrix) return 0;
  std::memcpy(matrix, noted, sizeof matrix);
  // The angle is rounded to quarter turns, and & 3 brings it into 0 to 3: -1 becomes 3.
  return static_cast<int>(std::lround(std::atan2(matrix[1], matrix[0]) * 2 / std::numbers::pi) & 3);
}

codec::Frame TrackReader::Next() {
  codec::Frame frame(av_frame_alloc());
  while (true) {
    // One packet can hold several frames or none, so the decoder is asked first and fed only when
    // it has nothing to give.
    if (avcodec_receive_frame(decoder_.get(), frame.get()) >= 0) return frame;
    if (isFed_) return nullptr;
    Feed();
  }
}

void TrackReader::Feed() {
  const codec::Packet packet(av_packet_alloc());
  isFed_ = av_read_frame(file_.get(), packet.get()) < 0;
  if (isFed_) {
    avcodec_send_packet(decoder_.get(), nullptr);  // it gives up the frames that it holds back
  } else if (packet->stream_index == track_->index) {
    isBroken_ = avcodec_send_packet(decoder_.get(), packet.get()) < 0;
  }
}

double TrackReader::TimeOf(const AVFrame& frame) const {
  return static_cast<double>(frame.best_effort_timestamp) * av_q2d(track_->time_base);
}

void TrackReader::Seek(double seconds) {
  const auto time = std::llround(std::floor(seconds / av_q2d(track_->time_base)));
  // Lands on a key frame at or before the time, so the next frames can be earlier than asked for.
  av_seek_frame(file_.get(), track_->index, time, AVSEEK_FLAG_BACKWARD);
  // Drops frames from the old place, and lets a decoder that had reached the end take packets
  // again.
  avcodec_flush_buffers(decoder_.get());
  isFed_ = false;
}

int TrackReader::Read(void* self, uint8_t* to, int size) {
  auto& reader = *static_cast<TrackReader*>(self);
  const auto count = std::min(reader.bytes_.size() - reader.place_, static_cast<size_t>(size));
  // The end has to be reported as this code, not as 0 bytes.
  if (count == 0) return AVERROR_EOF;
  std::memcpy(to, reader.bytes_.data() + reader.place_, count);
  reader.place_ += count;
  return static_cast<int>(count);
}

int64_t TrackReader::MoveTo(void* self, int64_t offset, int from) {
  auto& reader = *static_cast<TrackReader*>(self);
  const auto size = static_cast<int64_t>(reader.bytes_.size());
  // Not a move, but the question how large the file is.
  if (from == AVSEEK_SIZE) return size;
  if (from == SEEK_CUR) offset += static_cast<int64_t>(reader.place_);
  if (from == SEEK_END) offset += size;
  // The place never passes the size, so the subtraction in Read can't wrap around.
  if (offset < 0 || offset > size) return AVERROR(EINVAL);
  reader.place_ = static_cast<size_t>(offset);
  return offset;
}

void TrackReader::FreeInput(AVIOContext* input) {
  // The buffer is taken from the context, as it may no longer be the first one. Freeing the
  // context alone would leave it behind.
  av_freep(&input->buffer);
  avio_context_free(&input);
}
