/*
 * Keeps a picture's pixels in memory, lets callers read and change them by pixel or block, and
 * scales them in linear light. Changes to the pixels alone aren't announced: Apply raises the
 * version that the graphics side can compare with its own, while ApplyBlock only widens a changed
 * rectangle there. Reset and Scale end in Apply themselves. Scaling works out weights for each
 * axis once, shrinks or widens the rows, then the columns, and turns the light back into bytes
 * through a table.
 */
#include "engine/render/texture.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <stdexcept>

#include "engine/core/redraw.h"
#include "engine/render/texture_on_card.h"

Texture::Texture(int width, int height, int channels, bool mipmaps)
    : withMipmaps(mipmaps), width_(width), height_(height), channels_(channels) {
  // A width or height of 0 is allowed and leaves the texture without pixels.
  if (width < 0 || height < 0 || (channels != 3 && channels != 4)) {
    throw std::invalid_argument("a texture of this size or form can't be made");
  }
  // The cast comes first so that the product is worked out in size_t and can't overflow an int.
  // New pixels are all zero.
  pixels_.resize(static_cast<size_t>(width) * height * channels);
}

// For a texture with a size but no pixels in memory: CheckBlock throws for it, and Scale leaves it
// as it is.
Texture::Texture(int width, int height, WithoutPixels)
    : width_(std::max(width, 1)), height_(std::max(height, 1)), channels_(4) {}

// Defined here, where OnCard is a complete type, as the unique_ptr needs that to delete it.
Texture::~Texture() = default;

Color Texture::GetPixel(int x, int y) const {
  CheckBlock(x, y, 1, 1);
  // With a width of 10 and 4 channels, the pixel at (3, 2) starts at byte (2 * 10 + 3) * 4 = 92.
  const uint8_t* pixel = &pixels_[(static_cast<size_t>(y) * width_ + x) * channels_];
  return {pixel[0] / 255.f, pixel[1] / 255.f, pixel[2] / 255.f,
          channels_ == 4 ? pixel[3] / 255.f : 1.f};
}

void Texture::SetPixel(int x, int y, const Color& color) {
  CheckBlock(x, y, 1, 1);
  uint8_t* pixel = &pixels_[(static_cast<size_t>(y) * width_ + x) * channels_];
  const float values[] = {color.r, color.g, color.b, color.a};
  for (int i = 0; i < channels_; ++i) {
    // Rounded, not cut off: 0.5 becomes 128. Values outside 0..1 are clamped first, as they
    // wouldn't fit a byte.
    pixel[i] = static_cast<uint8_t>(std::lround(std::clamp(values[i], 0.f, 1.f) * 255));
  }
}

void Texture::CheckBlock(int x, int y, int width, int height) const {
  // The size is compared with the room left after x and y, as adding x and width could overflow.
  // An empty block inside the texture passes.
  const bool isInside =
      x >= 0 && y >= 0 && width >= 0 && height >= 0 && width <= width_ - x && height <= height_ - y;
  if (!isInside || pixels_.empty()) throw std::out_of_range("a block lies outside its texture");
}

std::vector<uint8_t> Texture::GetBlock(int x, int y, int width, int height) const {
  CheckBlock(x, y, width, height);
  std::vector<uint8_t> block;
  block.reserve(static_cast<size_t>(width) * height * channels_);
  for (int row = y; row < y + height; ++row) {
    const auto from = pixels_.begin() + (static_cast<std::ptrdiff_t>(row) * width_ + x) * channels_;
    block.insert(block.end(), from, from + static_cast<std::ptrdiff_t>(width) * channels_);
  }
  return block;
}

void Texture::SetBlock(int x, int y, int width, int height, const std::vector<uint8_t>& pixels) {
  CheckBlock(x, y, width, height);
  const auto row = static_cast<std::ptrdiff_t>(width) * channels_;
  // Checked before anything is written, so a short block changes nothing. Surplus pixels are
  // ignored.
  if (std::ssize(pixels) < row * height) throw std::out_of_range("a block has too few pixels");
  for (int i = 0; i < height; ++i) {
    std::copy_n(pixels.begin() + row * i, row,
                pixels_.begin() + (static_cast<std::ptrdiff_t>(y + i) * width_ + x) * channels_);
  }
}

void Texture::Reset(int width, int height, int channels, std::vector<uint8_t> pixels) {
  // All checks come before the first change, so a throw leaves the old picture whole.
  if (width < 0 || height < 0 || (channels != 3 && channels != 4) ||
      pixels.size() != static_cast<size_t>(width) * height * channels) {
    throw std::invalid_argument("pixels don't fit the size of their texture");
  }
  width_ = width, height_ = height, channels_ = channels;
  pixels_ = std::move(pixels);
  Apply();
}

void Texture::Apply() {
  ++version;
  RequestSceneDraw();
}

void Texture::ApplyBlock(int x, int y, int width, int height) {
  CheckBlock(x, y, width, height);
  RequestDraw();
  // An empty block is left out because its corners would still stretch the rectangle below.
  if (!onCard || width == 0 || height == 0) return;
  const glm::ivec2 from(x, y), to(x + width, y + height);
  // Equal corners mean that nothing is waiting, so the new block replaces them. Otherwise the
  // rectangle grows around both: (0, 0)-(2, 2) and (5, 5)-(6, 6) become (0, 0)-(6, 6), with the
  // unchanged pixels between.
  const bool isFirst = onCard->changedFrom == onCard->changedTo;
  onCard->changedFrom = isFirst ? from : glm::min(from, onCard->changedFrom);
  onCard->changedTo = isFirst ? to : glm::max(to, onCard->changedTo);
}

namespace {

// Which source pixels make up one pixel of the scaled picture, along one axis.
struct Share {
  // The weights belong to this pixel and those right after it.
  int first;
  std::vector<float> weights;
};

// For 4 pixels made into 2, the scale and reach are 2 and the first new pixel's middle lies at
// 0.5. Pixels 0, 1 and 2 get 0.75, 0.75 and 0.25, which become about 0.43, 0.43 and 0.14 when
// divided by their sum.
std::vector<Share> SharesOf(int from, int to) {
  const float scale = static_cast<float>(from) / static_cast<float>(to);
  const float reach = std::max(1.f, scale);  // of a triangle around each new pixel's middle
  std::vector<Share> shares(to);
  for (int i = 0; i < to; ++i) {
    // Pixel middles lie at halves, so half a pixel is added before scaling and taken off after it;
    // without this the picture would shift.
    const float middle = (static_cast<float>(i) + 0.5f) * scale - 0.5f;
    const int first = std::max(0, static_cast<int>(std::ceil(middle - reach)));
    const int last = std::min(from - 1, static_cast<int>(std::floor(middle + reach)));
    Share& share = shares[i];
    share.first = first;
    float sum = 0;
    for (int k = first; k <= last; ++k) {
      // A pixel exactly at the reach would get 0; the tiny least weight keeps the sum above 0 for
      // the division.
      share.weights.push_back(
          std::max(1e-6f, 1 - std::abs(static_cast<float>(k) - middle) / reach));
      sum += share.weights.back();
    }
    // Near the border part of the triangle is cut off. Dividing by the sum makes up for it, so
    // edges don't darken.
    for (float& weight : share.weights) weight /= sum;
  }
  return shares;
}

// The sRGB curve from a stored value to linear light; FromLight goes the other way.
float ToLight(float value) {
  return value <= 0.04045f ? value / 12.92f : std::pow((value + 0.055f) / 1.055f, 2.4f);
}
uint8_t FromLight(float light) {
  constexpr int steps = 1 << 14;  // five for each of the darkest values
  static const auto table = [] {
    std::array<uint8_t, steps + 1> values{};
    for (int i = 0; i <= steps; ++i) {
      const float part = static_cast<float>(i) / steps;
      const float value =
          part <= 0.0031308f ? part * 12.92f : 1.055f * std::pow(part, 1 / 2.4f) - 0.055f;
      values[i] = static_cast<uint8_t>(std::lround(value * 255));
    }
    return values;
  }();
  // Adding 0.5 picks the nearest step. A light of 1 gives the index 16384, which is why the table
  // has one entry more than steps.
  return table[static_cast<size_t>(std::clamp(light, 0.f, 1.f) * steps + 0.5f)];
}

}  // namespace

void Texture::Scale(int width, int height) {
  if (width <= 0 || height <= 0)
    throw std::invalid_argument("a texture can't be scaled to nothing");
  if (pixels_.empty() || (width == width_ && height == height_)) return;
  Reset(width, height, channels_, ScaledPixels(width, height));
}

// Mixes light, not numbers, and lets what can't be seen count for nothing.
std::vector<uint8_t> Texture::ScaledPixels(int width, int height) const {
  static const auto lightOf = [] {
    std::array<float, 256> table{};
    for (int i = 0; i < 256; ++i) table[i] = ToLight(static_cast<float>(i) / 255);
    return table;
  }();

  // One axis after the other needs far fewer reads than whole blocks would. The picture in between
  // has the new width but still the old height.
  const auto columns = SharesOf(width_, width), rows = SharesOf(height_, height);
  std::vector<Vec4> narrowed(static_cast<size_t>(width) * height_);
  for (int y = 0; y < height_; ++y) {
    for (int x = 0; x < width; ++x) {
      Vec4 sum(0);
      const Share& share = columns[x];
      const uint8_t* pixel = &pixels_[(static_cast<size_t>(y) * width_ + share.first) * channels_];
      for (const float weight : share.weights) {
        // Colours count by weight and alpha, and the last component gathers the alpha. Opaque red
        // and invisible green in equal parts give (0.5, 0, 0, 0.5), which the division below turns
        // back into pure red at half alpha.
        const float alpha = weight * (channels_ == 4 ? static_cast<float>(pixel[3]) / 255 : 1.f);
        sum += Vec4(lightOf[pixel[0]], lightOf[pixel[1]], lightOf[pixel[2]], 1) * alpha;
        pixel += channels_;
      }
      narrowed[static_cast<size_t>(y) * width + x] = sum;
    }
  }

  std::vector<uint8_t> scaled;
  scaled.reserve(static_cast<size_t>(width) * height * channels_);
  for (int y = 0; y < height; ++y) {
    for (int x = 0; x < width; ++x) {
      Vec4 sum(0);
      int row = rows[y].first;
      for (const float weight : rows[y].weights) {
        sum += narrowed[static_cast<size_t>(row++) * width + x] * weight;
      }
      // Where nothing is visible there is no colour to recover; the 0 gives black instead of a
      // division by zero.
      const float part = sum.a > 0 ? 1 / sum.a : 0;
      for (int i = 0; i < 3; ++i) scaled.push_back(FromLight(sum[i] * part));
      // Alpha is a share, not light, so it doesn't go through the curve.
      if (channels_ == 4) scaled.push_back(static_cast<uint8_t>(std::lround(sum.a * 255)));
    }
  }
  return scaled;
}
