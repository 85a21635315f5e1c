/*
 * Turns a film's bytes into upright RGBA pixels for the moment asked for. It holds two pictures,
 * the one shown and the one after it, whose time tells when to change over. MoveOnTo advances the
 * pair, and Draw scales, recolours and turns the shown one. Seek refills only the later half, so
 * MoveOnTo must run before Draw has a picture again.
 */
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

// Where a film names no colour space its height decides: 720 rows get the BT.709 weights, 576 do
// not.
void TellColorsOf(const AVFrame& picture, SwsContext& scaler) {
  const bool isHighDefinition = picture.colorspace == AVCOL_SPC_UNSPECIFIED && picture.height > 576;
  const int* weights = sws_getCoefficients(isHighDefinition ? SWS_CS_ITU709 : picture.colorspace);
  constexpr int unchanged = 1 << 16;
  sws_setColorspaceDetails(&scaler, weights, picture.color_range == AVCOL_RANGE_JPEG, weights, 1, 0,
                           unchanged, unchanged);
}

// Turns a picture clockwise on its way into a texture, which begins with its bottom row.
void CopyTurned(const AVFrame& picture, int quarterTurns, Texture& target) {
  constexpr ptrdiff_t pixel = 4;
  const ptrdiff_t row = picture.linesize[0];
  const ptrdiff_t right = (picture.width - 1) * pixel, bottom = (picture.height - 1) * row;
  // In the picture's bytes: the texture's first pixel, and the steps to its right and upwards.
  const struct {
    ptrdiff_t first, across, up;
  } ways[] = {
      {bottom, pixel, -row}, {bottom + right, -row, -pixel}, {right, -pixel, row}, {0, row, pixel}};
  // The turns are the index, so they must be 0 to 3. With 1, the texture's lower left pixel is the
  // picture's lower right; a step to the right then climbs a row.
  const auto [first, across, up] = ways[quarterTurns];
  const ptrdiff_t width = target.Width(), height = target.Height();
  target.Pixels().resize(width * height * pixel);
  for (ptrdiff_t y = 0; y < height; ++y) {
    const uint8_t* from = picture.data[0] + first + y * up;
    uint8_t* to = target.Pixels().data() + y * width * pixel;
    if (across == pixel) {
      std::copy_n(from, width * pixel, to);
    } else {
      for (ptrdiff_t x = 0; x < width; ++x) std::copy_n(from + x * across, pixel, to + x * pixel);
    }
  }
}

}  // namespace

// pictures_ looks into bytes_ without owning them, so bytes_ must stay declared before it and
// unchanged afterwards.
VideoDecoder::VideoDecoder(std::string bytes)
    : bytes_(std::move(bytes)), pictures_(bytes_, format, AVMEDIA_TYPE_VIDEO) {
  if (pictures_.HasTrack()) next_ = pictures_.Next();
  if (!next_ || !(Length() > 0)) throw InvalidData("there is nothing to see");
  if (pictures_.IsCutOff()) throw InvalidData("its end is missing");
  width_ = next_->width;
  height_ = next_->height;
  quarterTurns_ = pictures_.QuarterTurns();
  if (quarterTurns_ % 2 == 1) std::swap(width_, height_);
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
  // With pictures at 0, 0.04 and 0.08 s, a first call for 0.05 takes two and leaves the third
  // waiting; a call for 0.06 then returns false.
  while (next_ && (!present_ || pictures_.TimeOf(*next_) <= seconds)) {
    present_ = std::exchange(next_, pictures_.Next());
    isNew = true;
  }
  // Running out is the normal end, and the last picture stays; only a broken last piece makes it
  // an error.
  const bool breaksOff = !next_ && pictures_.IsBroken();
  if (!present_ || breaksOff) throw InvalidData("its pictures break off");
  return isNew;
}

void VideoDecoder::Draw(Texture& target) {
  if (!present_) return;
  int width = target.Width(), height = target.Height();
  // The scaler works before the turn: for one turn and a 1080 x 1920 target it makes 1920 x 1080.
  if (quarterTurns_ % 2 == 1) std::swap(width, height);
  if (!converted_ || converted_->width != width || converted_->height != height) {
    converted_ = codec::NewPicture(width, height, AV_PIX_FMT_RGBA);
  }
  // The library reuses the old context or frees it, so scaler_ must let go of it first.
  scaler_.reset(sws_getCachedContext(scaler_.release(), present_->width, present_->height,
                                     static_cast<AVPixelFormat>(present_->format), width, height,
                                     AV_PIX_FMT_RGBA, SWS_BILINEAR, nullptr, nullptr, nullptr));
  if (!scaler_) throw InvalidData("its colours are of an unknown kind");
  TellColorsOf(*present_, *scaler_);
  CheckDecoding(sws_scale_frame(scaler_.get(), converted_.get(), present_.get()));
  CopyTurned(*converted_, quarterTurns_, target);
  // Apply would have the 3D scene drawn anew as well.
  ++target.version;
  RequestDraw();
}
