// draw_icon FILE: the app's icon as a PNG, a meridian with three points of which one is selected.
#include <algorithm>
#include <cmath>
#include <cstdint>
#include <iostream>
#include <png.h>
#include <vector>

#include "tools/write_file.h"

namespace {

constexpr int size = 256;

struct Colour {
  float r, g, b;
};
constexpr Colour accent{12, 102, 86}, paper{255, 253, 250}, selected{198, 50, 30};

// How much of a pixel a shape covers, from the distance to its edge, which is negative inside.
float Cover(float distance) { return std::clamp(0.5f - distance, 0.f, 1.f); }

// A wave that swings 34 pixels to either side. It passes through 0 at y = 0, so the point at
// height 0 lies in the middle of the icon.
float CourseAt(float y) { return 34 * std::sin(y / 46); }

// Places are measured from the middle.
void Paint(float x, float y, uint8_t* pixel) {
  Colour colour = accent;
  // Order counts: each layer covers what was laid before it, in proportion to its share of the
  // pixel.
  const auto lay = [&](Colour over, float distance) {
    const float share = Cover(distance);
    colour = {std::lerp(colour.r, over.r, share), std::lerp(colour.g, over.g, share),
              std::lerp(colour.b, over.b, share)};
  };
  const auto toPoint = [&](float height) { return std::hypot(x - CourseAt(height), y - height); };
  const float slope = CourseAt(y + 0.5f) - CourseAt(y - 0.5f);
  // Dividing the horizontal distance by this length gives roughly the distance at right angles to
  // the curve, so the line keeps its width of 9 where it leans. At y = 0 the slope is about 0.74
  // and the divisor about 1.24.
  lay(paper, std::abs(x - CourseAt(y)) / std::hypot(1.f, slope) - 4.5f);
  lay(paper, std::min(toPoint(-74), toPoint(74)) - 15);
  lay(paper, toPoint(0) - 38);
  lay(selected, toPoint(0) - 31);
  lay(paper, toPoint(0) - 12);

  // A square of half side 64 grown by 52 all round: it reaches 116 of 128 pixels from the middle
  // and has round corners.
  const float tile =
      std::hypot(std::max(std::abs(x) - 64, 0.f), std::max(std::abs(y) - 64, 0.f)) - 52;
  for (const float value : {colour.r, colour.g, colour.b, Cover(tile) * 255}) {
    *pixel++ = static_cast<uint8_t>(std::lround(value));
  }
}

}  // namespace

int main(int count, char** arguments) try {
  if (count != 2) return 2;
  std::vector<uint8_t> pixels(size * size * 4);
  for (int y = 0; y < size; ++y) {
    for (int x = 0; x < size; ++x) {
      Paint(x - (size - 1) / 2.f, y - (size - 1) / 2.f, &pixels[(y * size + x) * 4]);
    }
  }
  png_image image{
      .version = PNG_IMAGE_VERSION, .width = size, .height = size, .format = PNG_FORMAT_RGBA};
  std::string bytes(PNG_IMAGE_PNG_SIZE_MAX(image), 0);
  // Goes in as the room in the buffer and comes back as the bytes used.
  png_alloc_size_t written = bytes.size();
  if (!png_image_write_to_memory(&image, bytes.data(), &written, 0, pixels.data(), 0, nullptr)) {
    throw std::runtime_error(image.message);
  }
  WriteFile(arguments[1], std::string_view(bytes).substr(0, written));
} catch (const std::exception& failure) {
  std::cerr << "draw_icon: " << failure.what() << '\n';
  return 1;
}
