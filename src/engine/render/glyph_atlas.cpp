/*
 * Packs drawn glyphs into one square picture in memory and copies the changed rows to the card.
 * Find looks a glyph up by a packed key and draws it on a miss, filling rows from left to right
 * and then downwards. It only widens the range of rows to send; Bind sends them, so it has to run
 * after the last Find and before the drawing that uses them.
 */
#include "engine/render/glyph_atlas.h"

#include <algorithm>
#include <cmath>

#include "engine/text/fonts.h"

const GlyphAtlas::Place* GlyphAtlas::Find(const TextLayout::Glyph& glyph, float pixelSize,
                                          int quarter) {
  const auto sixteenths = static_cast<uint64_t>(std::lround(pixelSize * 16));
  const auto bold = static_cast<uint64_t>(std::lround(glyph.emboldened * 64)) & 0xFF;
  // The quarter has the lowest two bits, so it must be 0 to 3 or it would run into the slant.
  const uint64_t key = uint64_t{glyph.font} << 52 | uint64_t{glyph.glyph} << 32 |
                       (sixteenths & 0xFFFF) << 16 | bold << 8 | uint64_t{glyph.slanted} << 2 |
                       static_cast<uint64_t>(quarter);
  const auto known = places_.find(key);
  if (known != places_.end()) return &known->second;

  // Drawn at the rounded size, so that all sizes with one key share a picture: 13.04 becomes 209
  // sixteenths, which is 13.0625.
  const auto drawn =
      Fonts::Draw(glyph, static_cast<float>(sixteenths) / 16, static_cast<float>(quarter) / 4);
  // Clear could make no room for this one, so it is remembered as an empty place instead of
  // returning null.
  if (drawn.width + 2 > size || drawn.height + 2 > size) return &(places_[key] = {});
  if (x_ + drawn.width + 1 > size) x_ = 1, y_ += rowHeight_ + 1, rowHeight_ = 0;
  if (y_ + drawn.height + 1 > size) return nullptr;
  for (int row = 0; row < drawn.height; ++row) {
    std::copy_n(drawn.alpha.begin() + static_cast<std::ptrdiff_t>(row) * drawn.width, drawn.width,
                pixels_.begin() + static_cast<std::ptrdiff_t>(y_ + row) * size + x_);
  }
  newFrom_ = std::min(newFrom_, y_);
  newTo_ = std::max(newTo_, y_ + drawn.height);
  const auto narrow = [](int value) { return static_cast<int16_t>(value); };
  const Place place{narrow(x_),           narrow(y_),         narrow(drawn.width),
                    narrow(drawn.height), narrow(drawn.left), narrow(drawn.top)};
  x_ += drawn.width + 1;
  rowHeight_ = std::max(rowHeight_, drawn.height);
  return &(places_[key] = place);
}

void GlyphAtlas::Clear() {
  places_.clear();
  std::ranges::fill(pixels_, uint8_t{0});
  x_ = y_ = 1, rowHeight_ = 0;
  // All rows count as new, or the texture would keep the old glyphs.
  newFrom_ = 0, newTo_ = size;
}

void GlyphAtlas::Bind(int unit) {
  const bool isMissing = texture_.IsMissing();
  BindPlainTexture(unit, texture_.Get());
  glPixelStorei(GL_UNPACK_ALIGNMENT, 1);
  if (isMissing) {
    glTexImage2D(GL_TEXTURE_2D, 0, GL_R8, size, size, 0, GL_RED, GL_UNSIGNED_BYTE, pixels_.data());
    for (const GLenum filter : {GL_TEXTURE_MIN_FILTER, GL_TEXTURE_MAG_FILTER}) {
      glTexParameteri(GL_TEXTURE_2D, filter, GL_LINEAR);
    }
  } else if (newTo_ > newFrom_) {
    glTexSubImage2D(GL_TEXTURE_2D, 0, 0, newFrom_, size, newTo_ - newFrom_, GL_RED,
                    GL_UNSIGNED_BYTE, &pixels_[static_cast<size_t>(newFrom_) * size]);
  }
  newFrom_ = size, newTo_ = 0;
}
