#include "engine/media/video_decoder.h"

#include <algorithm>
#include <utility>

#include "engine/core/errors.h"
#include "engine/core/redraw.h"
#include "engine/media/sound.h"
#include "engine/render/texture.h"

namespace {

// The library's name for MP4 and MOV.
const std::string format = "mov";

void TellColorsOf(const AVFrame& picture, SwsContext& scaler) {
  const bool isHighDefinition = picture.colorspace == AVCOL_SPC_UNSPECIFIED && picture.height > 576;
  const int* weights = sws_getCoefficients(isHighDefinition ? SWS_CS_ITU709 : picture.colorspace);
  constexpr int unchanged = 1 << 16;
  sws_setColorspaceDetails(&scaler, weights, picture.color_range == AVCOL_RANGE_JPEG, weights, 1, 0,
                           unchanged, unchanged);
}

}  // namespace

VideoDecoder::VideoDecoder(std::string bytes)
    : bytes_(std::move(bytes)), pictures_(bytes_, format, AVMEDIA_TYPE_VIDEO) {
  if (pictures_.HasTrack()) next_ = pictures_.Next();
  if (!next_ || !(Length() > 0)) throw InvalidData("there is nothing to see");
  if (pictures_.IsCutOff()) throw InvalidData("its end is missing");
  width_ = next_->width;
  height_ = next_->height;
  TrackReader sound(bytes_, format, AVMEDIA_TYPE_AUDIO);
  if (sound.HasTrack()) sound_ = SoundClip::Decode(sound);
}

void VideoDecoder::Seek(double seconds) {
  pictures_.Seek(seconds);
  present_ = nullptr;
  next_ = pictures_.Next();
}

bool VideoDecoder::MoveOnTo(double seconds) {
  bool isNew = false;
  while (next_ && (!present_ || pictures_.TimeOf(*next_) <= seconds)) {
    present_ = std::exchange(next_, pictures_.Next());
    isNew = true;
  }
  const bool breaksOff = !next_ && pictures_.IsBroken();
  if (!present_ || breaksOff) throw InvalidData("its pictures break off");
  return isNew;
}

void VideoDecoder::Draw(Texture& target) {
  if (!present_) return;
  const int width = target.Width(), height = target.Height();
  if (!converted_ || converted_->width != width || converted_->height != height) {
    converted_ = codec::NewPicture(width, height, AV_PIX_FMT_RGBA);
  }
  scaler_.reset(sws_getCachedContext(scaler_.release(), present_->width, present_->height,
                                     static_cast<AVPixelFormat>(present_->format), width, height,
                                     AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
  if (!scaler_) throw InvalidData("its colours are of an unknown kind");
  TellColorsOf(*present_, *scaler_);
  CheckDecoding(sws_scale_frame(scaler_.get(), converted_.get(), present_.get()));

  // A texture begins with its bottom row.
  const ptrdiff_t row = ptrdiff_t{width} * 4;
  target.Pixels().resize(row * height);
  for (ptrdiff_t y = 0; y < height; ++y) {
    std::copy_n(converted_->data[0] + y * converted_->linesize[0], row,
                target.Pixels().begin() + (height - 1 - y) * row);
  }
  // Apply would have the 3D scene drawn anew as well.
  ++target.version;
  RequestDraw();
}
