/*
 * Gives the objects of the FFmpeg libraries owners, so that leaving a scope by return or by
 * exception releases them.
 */
#pragma once
extern "C" {
#include <libavcodec/avcodec.h>
#include <libavformat/avformat.h>
#include <libavutil/opt.h>
#include <libswresample/swresample.h>
#include <libswscale/swscale.h>
}

#include <memory>
#include <new>
#include <string>

// The library that packs and unpacks sounds and videos, with owners for what it makes.
namespace codec {

template <auto Free>
struct Releaser {
  template <class T>
  void operator()(T* made) const {
    // The library's release functions come in two shapes. sws_freeContext takes the pointer
    // itself, while av_frame_free takes the address of a pointer; whichever call compiles is
    // chosen.
    if constexpr (requires { Free(made); }) {
      Free(made);
    } else {
      Free(&made);
    }
  }
};
template <class T, auto Free>
using Owned = std::unique_ptr<T, Releaser<Free>>;

using InputFile = Owned<AVFormatContext, avformat_close_input>;
using Context = Owned<AVCodecContext, avcodec_free_context>;
using Packet = Owned<AVPacket, av_packet_free>;
using Frame = Owned<AVFrame, av_frame_free>;
using Resampler = Owned<SwrContext, swr_free>;
using Scaler = Owned<SwsContext, sws_freeContext>;

inline Frame NewPicture(int width, int height, AVPixelFormat format) {
  Frame picture(av_frame_alloc());
  picture->width = width;
  picture->height = height;
  picture->format = format;
  // Size and format have to be set by now, since the buffer is measured by them. Rows may be
  // padded, so step through them by linesize and not by width.
  if (av_frame_get_buffer(picture.get(), 0) < 0) throw std::bad_alloc();
  return picture;
}

// In words, for a result below zero.
inline std::string Reason(int result) {
  char reason[AV_ERROR_MAX_STRING_SIZE] = "";
  av_strerror(result, reason, sizeof reason);
  return reason;
}

}  // namespace codec
