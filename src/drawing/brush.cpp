/*
 * Paints lines, arrows, boxes and ellipses into the pixels of a texture by putting a filled square
 * on point after point of their outline. The Draw methods walk the outline with Trace or
 * TraceQuarterEllipse, while Stamp clips the square, copies the prepared row into the texture and
 * widens the patch. The patch is uploaded once, after the whole shape, and returned so that the
 * caller can clear just that block later.
 */
#include "drawing/brush.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace drawing {
namespace {

// Rows follow each other with four bytes a texel: in a texture 100 wide, x 3 and y 2 lead to byte
// (2 * 100 + 3) * 4 = 812. Nothing is checked here, so callers clip first.
uint8_t* PixelAt(Texture& texture, int x, int y) {
  return &texture.Pixels()[(static_cast<size_t>(y) * texture.Width() + x) * 4];
}

// Calls plot with the points of the upper right quarter, by the midpoint algorithm.
void TraceQuarterEllipse(int64_t rx, int64_t ry, const auto& plot) {
  const int64_t rx2 = rx * rx, ry2 = ry * ry;
  // px and py stand for 2 * ry2 * x and 2 * rx2 * y and are kept up to date by addition. Where px
  // reaches py the outline has a slope of 45 degrees, and the second loop takes over.
  int64_t x = 0, y = ry, px = 0, py = 2 * rx2 * ry;
  // Where it is flat, each step goes right.
  for (int64_t p = ry2 - rx2 * ry + rx2 / 4; px < py; ++x) {
    plot(Texel(x, y));
    px += 2 * ry2;
    if (p >= 0) {
      py -= 2 * rx2;
      --y;
      p -= py;
    }
    p += ry2 + px;
  }
  // Where it is steep, each step goes down.
  const double middle = static_cast<double>(x) + 0.5;
  int64_t p = static_cast<int64_t>(static_cast<double>(ry2) * middle * middle) +
              rx2 * (y - 1) * (y - 1) - rx2 * ry2;
  for (; y >= 0; --y) {
    plot(Texel(x, y));
    py -= 2 * rx2;
    if (p <= 0) {
      ++x;
      px += 2 * ry2;
      p += px;
    }
    p += rx2 - py;
  }
}

}  // namespace

void Patch::Upload(Texture& texture) const {
  if (!IsEmpty()) texture.ApplyBlock(from.x, from.y, to.x - from.x, to.y - from.y);
}

void Patch::Clear(Texture& texture) const {
  if (IsEmpty()) return;
  for (int y = from.y; y < to.y; ++y) {
    std::memset(PixelAt(texture, from.x, y), 0, static_cast<size_t>(to.x - from.x) * 4);
  }
  Upload(texture);
}

void Brush::SetSize(int size) {
  size_ = std::max(1, size);
  // The row has at least one cell, so front() can be read, and new cells take its colour.
  row_.resize(size_, Color32(row_.front()));
}

void Brush::SetColor(const Color& color) {
  const auto byte = [](float share) {
    return static_cast<uint8_t>(std::nearbyint(std::clamp(share, 0.f, 1.f) * 255));
  };
  std::ranges::fill(row_, Color32{byte(color.r), byte(color.g), byte(color.b), byte(color.a)});
}

void Brush::Stamp(Texture& texture, Texel lowerLeft, Patch& patch) const {
  // The upper bounds are exclusive. A square of size 5 at x -2 covers -2 to 2, so right is 3 and
  // the texels 0 to 2 are painted. Since the row has a single colour, a clipped square can copy
  // from its beginning too.
  const int left = std::max(lowerLeft.x, 0), right = std::min(lowerLeft.x + size_, texture.Width());
  const int low = std::max(lowerLeft.y, 0), top = std::min(lowerLeft.y + size_, texture.Height());
  if (left >= right || low >= top) return;
  for (int y = low; y < top; ++y) {
    std::memcpy(PixelAt(texture, left, y), row_.data(), static_cast<size_t>(right - left) * 4);
  }
  // An untouched patch has the largest int as from and 0 as to, so the first square sets both
  // corners.
  patch.from = glm::min(patch.from, Texel(left, low));
  patch.to = glm::max(patch.to, Texel(right, top));
}

// Bresenham's line. The square grows right and up from each of its texels.
void Brush::Trace(Texture& texture, Texel from, Texel to, Patch& patch) const {
  const Texel way = glm::abs(to - from), step(to.x > from.x ? 1 : -1, to.y > from.y ? 1 : -1);
  int error = way.x - way.y;
  for (Texel at = from;;) {
    if (at.x >= 0 && at.y >= 0) Stamp(texture, at, patch);
    if (at == to) return;
    // Both tests use this one value, so a turn can step in both directions. From (0, 0) to (4, 2)
    // the line passes (1, 1), (2, 1) and (3, 2).
    const int twice = 2 * error;
    if (twice >= -way.y) error -= way.y, at.x += step.x;
    if (twice <= way.x) error += way.x, at.y += step.y;
  }
}

Patch Brush::DrawLine(Texture& texture, Texel from, Texel to) const {
  Patch patch;
  Trace(texture, from, to, patch);
  patch.Upload(texture);
  return patch;
}

Patch Brush::DrawArrow(Texture& texture, Texel from, Texel to) const {
  constexpr float cos40 = 0.76604444f, sin40 = 0.64278764f;
  // Normalizing a zero vector would divide by zero. With a zero direction both strokes of the head
  // shrink to the tip.
  const Vec2 back = from == to ? Vec2(0) : glm::normalize(Vec2(from - to));
  const Vec2 aside(back.y, -back.x);
  const auto head = static_cast<float>(2 * size_ + 20);
  Patch patch;
  Trace(texture, from, to, patch);
  for (const float side : {sin40, -sin40}) {
    // Each stroke is the way back turned by 40 degrees, once to either side. A brush of size 5
    // gives it a length of 30 texels.
    Trace(texture, to, to + Texel(head * (back * cos40 + aside * side)), patch);
  }
  patch.Upload(texture);
  return patch;
}

Patch Brush::DrawBox(Texture& texture, Texel from, Texel to) const {
  Patch patch;
  for (const int y : {from.y, to.y}) Trace(texture, {from.x, y}, {to.x, y}, patch);
  for (const int x : {from.x, to.x}) Trace(texture, {x, from.y}, {x, to.y}, patch);
  patch.Upload(texture);
  return patch;
}

Patch Brush::DrawEllipse(Texture& texture, Texel from, Texel to) const {
  const Texel radii = glm::abs(to - from) / 2, centre = (from + to) / 2;
  Patch patch;
  TraceQuarterEllipse(radii.x, radii.y, [&](Texel point) {
    for (const Texel mirror : {Texel(1, 1), Texel(-1, 1), Texel(1, -1), Texel(-1, -1)}) {
      // Half the size is taken off to centre the square on the outline: 2 texels for a size of 5.
      // Points on an axis are stamped twice, which changes nothing, as the square replaces what is
      // there.
      Stamp(texture, centre + point * mirror - size_ / 2, patch);
    }
  });
  patch.Upload(texture);
  return patch;
}

}  // namespace drawing
