/*
 * Turns PNG and JPEG bytes into textures and back, and hashes textures. Decode picks a decoder by
 * the first bytes; both decoders fill a Picture, with a reason in it if they fail, and the texture
 * is touched only after success. Textures keep their lowest row first while both formats begin
 * with the highest, so each path flips the rows. The JPEG library reports errors by a jump, which
 * decides where objects with destructors may live.
 */
#include "engine/media/pictures.h"

#include <csetjmp>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <jerror.h>
#include <jpeglib.h>
#include <openssl/evp.h>
#include <optional>
#include <png.h>

#include "engine/core/errors.h"
#include "engine/render/texture.h"
#include "engine/system/files.h"

namespace {

constexpr uint64_t mostPixels = 50 << 20;  // a phone's largest photos
// No file holds more, not even one of a single colour. One that says so is cut off, or lies.
constexpr uint64_t mostPixelsPerByte = 8300;

// Real ones have ten or so. Each goes through the whole picture, and takes but a few bytes.
constexpr int mostScans = 100;

struct Picture {
  int longestSide = 0;  // that it may have
  int width = 0, height = 0;
  std::vector<uint8_t> pixels;  // four channels, the lowest row first
  std::string failure;
};

// Checks the size that the header claims before memory is taken for it. A file of 1,000 bytes may
// claim 8.3 million pixels at most, whatever the general limit allows. The sides are compared
// first, which keeps the product within 64 bits.
bool Prepare(Picture& picture, uint64_t width, uint64_t height, uint64_t fileSize) {
  const auto longest = static_cast<uint64_t>(picture.longestSide);
  if (width == 0 || height == 0 || std::max(width, height) > longest ||
      width * height > std::min(mostPixels, fileSize * mostPixelsPerByte)) {
    picture.failure = "the picture is too large";
    return false;
  }
  picture.width = static_cast<int>(width);
  picture.height = static_cast<int>(height);
  picture.pixels.resize(width * height * 4);
  return true;
}

void DecodePng(std::string_view bytes, Picture& picture) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  if (png_image_begin_read_from_memory(&image, bytes.data(), bytes.size()) &&
      Prepare(picture, image.width, image.height, bytes.size())) {
    image.format = PNG_FORMAT_RGBA;
    // The negative row length makes the library write from the bottom up, so the lowest row comes
    // first.
    png_image_finish_read(&image, nullptr, picture.pixels.data(), -picture.width * 4, nullptr);
  }
  // Mere warnings don't count as failed. After a refusal by Prepare the library has no error, and
  // the reason given there stays.
  if (PNG_IMAGE_FAILED(image)) picture.failure = image.message;
  // Needed for a picture that Prepare refused, because the reading was begun but not finished.
  png_image_free(&image);
}

// The library would end the process at an error; it comes back here instead.
struct JpegErrors {
  // Has to stay the first member: the handlers get only a pointer to it and cast that back to the
  // whole JpegErrors.
  jpeg_error_mgr manager;
  jmp_buf back;
  char message[JMSG_LENGTH_MAX] = "";

  jpeg_error_mgr* Start() {
    jpeg_std_error(&manager);
    // Must not return, since the library counts on that. The message is put into words before the
    // jump, while the codec still holds its parts.
    manager.error_exit = [](j_common_ptr codec) {
      auto* errors = reinterpret_cast<JpegErrors*>(codec->err);
      errors->manager.format_message(codec, errors->message);
      longjmp(errors->back, 1);
    };
    // What is cut off or broken would be filled up in grey; other oddities are harmless.
    manager.emit_message = [](j_common_ptr codec, int) {
      const int code = codec->err->msg_code;
      if (code == JWRN_JPEG_EOF || code == JWRN_HIT_MARKER) codec->err->error_exit(codec);
    };
    return &manager;
  }
};

// Without it, a small file could keep the library busy for minutes.
void RefuseTooManyScans(j_common_ptr codec) {
  // Scan 100 still passes and scan 101 ends the decoding. The cast holds because only DecodeJpeg
  // installs this function.
  if (reinterpret_cast<j_decompress_ptr>(codec)->input_scan_number <= mostScans) return;
  auto* errors = reinterpret_cast<JpegErrors*>(codec->err);
  std::strcpy(errors->message, "it has too many scans");
  longjmp(errors->back, 1);
}

// How the camera was held, from 1 to 8, as photos tell it.
int OrientationOf(const jpeg_decompress_struct& codec) {
  const auto* marker = codec.marker_list;
  // Six bytes of mark and eight of header are the least that the reads below build on.
  if (!marker || marker->data_length < 14 || std::memcmp(marker->data, "Exif\0\0", 6) != 0)
    return 1;
  const uint8_t* data = marker->data + 6;
  const uint32_t size = marker->data_length - 6;
  const bool littleEnd = data[0] == 'I';
  // Reads a number in the file's byte order, or 0 if it would reach past the end. The bytes 12 01
  // give 0x112 with the little end first: the last byte is taken first, then shifted up.
  const auto read = [&](uint32_t place, int count) {
    uint32_t value = 0;
    for (int i = 0; i < count && place + count <= size; ++i)
      value = value << 8 | data[place + (littleEnd ? count - 1 - i : i)];
    return value;
  };
  // Held within the data, so that a wild offset can't overflow the sums that follow.
  const uint32_t start = std::min(read(4, 4), size);
  const uint32_t entries = read(start, 2);
  // Entries take 12 bytes each, after a count of two bytes. The tag is at the start of an entry
  // and the value 8 bytes in.
  for (uint32_t i = 0; i < entries && start + 2 + i * 12 < size; ++i) {
    const uint32_t entry = start + 2 + i * 12;
    if (read(entry, 2) != 0x112) continue;
    const auto value = static_cast<int>(read(entry + 8, 2));
    return value >= 1 && value <= 8 ? value : 1;
  }
  return 1;
}

// From the highest row first to the lowest row first, turned as the camera was held.
void Turn(Picture& picture, int orientation) {
  const int width = picture.width;
  const int height = picture.height;
  // The old pixels move out, so the turned ones can be written in order without overwriting what
  // is still to be read.
  const auto source = std::move(picture.pixels);
  const bool isOnItsSide = orientation >= 5;
  // The two mirrorings and the swap of the axes make up all eight cases. For 6, a source of 4 x 3
  // becomes 3 x 4, and its top left pixel comes from column 0 of the source's lowest row, a
  // quarter turn clockwise.
  const bool mirrorsX = orientation == 2 || orientation == 3 || orientation >= 7;
  const bool mirrorsY =
      orientation == 3 || orientation == 4 || orientation == 6 || orientation == 7;
  if (isOnItsSide) std::swap(picture.width, picture.height);
  picture.pixels.resize(source.size());
  uint8_t* to = picture.pixels.data();
  // Here y counts from the top, so starting at the largest puts the lowest row first.
  for (int y = picture.height - 1; y >= 0; --y) {
    for (int x = 0; x < picture.width; ++x, to += 4) {
      // Column and row are places in the source; that's why they are mirrored within the old width
      // and height, not the swapped ones.
      int column = isOnItsSide ? y : x;
      int row = isOnItsSide ? x : y;
      if (mirrorsX) column = width - 1 - column;
      if (mirrorsY) row = height - 1 - row;
      std::memcpy(to, &source[(static_cast<size_t>(row) * width + column) * 4], 4);
    }
  }
}

// Nothing here may need a destructor: an error leaves the function without running it.
void DecodeJpeg(std::string_view bytes, Picture& picture) {
  jpeg_decompress_struct codec;
  JpegErrors errors;
  codec.err = errors.Start();
  // Returns 0 at first. After an error it returns a second time with 1, and the reason is then in
  // errors.message.
  if (setjmp(errors.back)) {
    picture.failure = errors.message;
    jpeg_destroy_decompress(&codec);
    return;
  }
  jpeg_create_decompress(&codec);
  // Comes after the creation, which clears the codec except for its error manager.
  jpeg_progress_mgr progress{.progress_monitor = RefuseTooManyScans};
  codec.progress = &progress;
  jpeg_mem_src(&codec, reinterpret_cast<const uint8_t*>(bytes.data()), bytes.size());
  // Markers are dropped unless asked for before the header is read. This is the one that carries
  // the orientation.
  jpeg_save_markers(&codec, JPEG_APP0 + 1, 0xFFFF);
  jpeg_read_header(&codec, TRUE);
  // Reading the header chooses a default, so this has to follow it. The fourth channel is filled
  // as opaque.
  codec.out_color_space = JCS_EXT_RGBA;
  if (Prepare(picture, codec.image_width, codec.image_height, bytes.size())) {
    jpeg_start_decompress(&codec);
    while (codec.output_scanline < codec.output_height) {
      // Rows are stored as they come, the highest first; Turn reverses them afterwards.
      uint8_t* row =
          &picture.pixels[static_cast<size_t>(codec.output_scanline) * picture.width * 4];
      jpeg_read_scanlines(&codec, &row, 1);
    }
    // Must happen before finishing, which releases the saved markers.
    Turn(picture, OrientationOf(codec));
    jpeg_finish_decompress(&codec);
  }
  jpeg_destroy_decompress(&codec);
}

// The colours as they are seen on a white ground, for formats without transparency.
std::vector<uint8_t> OnWhite(const Texture& texture) {
  if (texture.Channels() == 3) return texture.Pixels();
  std::vector<uint8_t> colors;
  colors.reserve(texture.Pixels().size() / 4 * 3);
  for (size_t i = 0; i < texture.Pixels().size(); i += 4) {
    const uint8_t* pixel = &texture.Pixels()[i];
    for (int channel = 0; channel < 3; ++channel) {
      // Opaque pixels keep their value and fully transparent ones become 255. A channel of 100
      // with an alpha of 51 gives 255 - 155 * 51 / 255 = 224.
      colors.push_back(static_cast<uint8_t>(255 - (255 - pixel[channel]) * pixel[3] / 255));
    }
  }
  return colors;
}

}  // namespace

void Pictures::Decode(std::string_view bytes, Texture& texture, int longest) {
  Picture picture{.longestSide = longest};
  if (bytes.starts_with("\x89PNG")) {
    DecodePng(bytes, picture);
  } else if (bytes.starts_with("\xFF\xD8\xFF")) {
    DecodeJpeg(bytes, picture);
  } else {
    picture.failure = "it is neither PNG nor JPEG";
  }
  // Thrown only here, after the decoders have released what they held, and before the texture
  // changes.
  if (!picture.failure.empty()) throw InvalidData("unreadable picture: " + picture.failure);
  texture.Reset(picture.width, picture.height, 4, std::move(picture.pixels));
}

std::shared_ptr<Texture> Pictures::Read(const std::string& path) {
  auto texture = std::make_shared<Texture>(1, 1);
  try {
    Decode(Files::ReadBytes(path), *texture);
  } catch (const InvalidData&) {
    // Names the file, and carries the reason along as the inner exception. Errors of other kinds
    // pass through unchanged.
    throw InvalidData(path, std::current_exception());
  }
  return texture;
}

std::string Pictures::ToPng(const Texture& texture) {
  png_image image{};
  image.version = PNG_IMAGE_VERSION;
  image.width = static_cast<uint32_t>(texture.Width());
  image.height = static_cast<uint32_t>(texture.Height());
  image.format = texture.Channels() == 4 ? PNG_FORMAT_RGBA : PNG_FORMAT_RGB;
  // An upper limit for the finished file, so one call is enough. The call puts the true length
  // into size, and the string is cut to it.
  png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(image);
  std::string bytes(size, '\0');
  const int upwards = -texture.Width() * texture.Channels();
  if (!png_image_write_to_memory(&image, bytes.data(), &size, 0, texture.Pixels().data(), upwards,
                                 nullptr)) {
    throw InvalidData(std::string("the picture can't be written as PNG: ") + image.message);
  }
  bytes.resize(size);
  return bytes;
}

std::string Pictures::ToJpeg(const Texture& texture, int quality) {
  // Made before setjmp, so that it exists on both ways out and is destroyed normally when the
  // error is thrown.
  const auto pixels = OnWhite(texture);
  jpeg_compress_struct codec;
  JpegErrors errors;
  codec.err = errors.Start();
  uint8_t* buffer = nullptr;
  unsigned long size = 0;
  const size_t row = static_cast<size_t>(texture.Width()) * 3;
  if (setjmp(errors.back)) {
    jpeg_destroy_compress(&codec);
    std::free(buffer);
    throw InvalidData(std::string("the picture can't be written as JPEG: ") + errors.message);
  }
  jpeg_create_compress(&codec);
  // The library allocates the buffer itself, with malloc, and sets pointer and size through these
  // addresses. Freeing it is left to the caller.
  jpeg_mem_dest(&codec, &buffer, &size);
  codec.image_width = static_cast<JDIMENSION>(texture.Width());
  codec.image_height = static_cast<JDIMENSION>(texture.Height());
  codec.input_components = 3;
  codec.in_color_space = JCS_EXT_RGB;
  // Derives its settings from the colour space given above, and would overwrite a quality set
  // earlier.
  jpeg_set_defaults(&codec);
  jpeg_set_quality(&codec, quality, TRUE);
  // At high quality, coloured text keeps its sharp edges.
  if (quality >= 90) codec.comp_info[0].h_samp_factor = codec.comp_info[0].v_samp_factor = 1;
  jpeg_start_compress(&codec, TRUE);
  while (codec.next_scanline < codec.image_height) {
    auto* line =
        const_cast<uint8_t*>(&pixels[(codec.image_height - 1 - codec.next_scanline) * row]);
    jpeg_write_scanlines(&codec, &line, 1);
  }
  jpeg_finish_compress(&codec);
  jpeg_destroy_compress(&codec);
  std::string bytes(reinterpret_cast<char*>(buffer), size);
  std::free(buffer);
  return bytes;
}

std::string Pictures::Hash(const Texture& texture) {
  const int shape[] = {texture.Width(), texture.Height(), texture.Channels()};
  uint8_t digest[EVP_MAX_MD_SIZE];
  const std::unique_ptr<EVP_MD_CTX, decltype(&EVP_MD_CTX_free)> context(EVP_MD_CTX_new(),
                                                                        EVP_MD_CTX_free);
  EVP_DigestInit_ex(context.get(), EVP_md5(), nullptr);
  // The shape goes in first, so that pictures of 2 x 3 and 3 x 2 with the same bytes differ.
  EVP_DigestUpdate(context.get(), shape, sizeof shape);
  EVP_DigestUpdate(context.get(), texture.Pixels().data(), texture.Pixels().size());
  EVP_DigestFinal_ex(context.get(), digest, nullptr);
  std::string text;
  for (int i = 0; i < 16; ++i) {
    constexpr const char* digits = "0123456789abcdef";
    // High half first: the byte 0xA7 becomes "a7".
    text += {digits[digest[i] >> 4], digits[digest[i] & 15]};
  }
  return text;
}
