#pragma once
#include <cstdint>
#include <unordered_map>
#include <vector>

#include "engine/render/card.h"
#include "engine/text/text_layout.h"

// Pictures of glyphs, drawn once for each size and side by side in one texture.
class GlyphAtlas {
 public:
  static constexpr int size = 2048;

  struct Place {
    int16_t x, y, width, height;  // in the texture
    int16_t left, top;            // from the origin on the baseline to the upper left, y up
  };
  // For a size in pixels and a quarter of a pixel to the right. Nothing if there is no room left:
  // then draw what waits, and Clear.
  const Place* Find(const TextLayout::Glyph& glyph, float pixelSize, int quarter);
  void Clear();
  void Bind(int unit);  // after sending what is new

 private:
  std::unordered_map<uint64_t, Place> places_;
  std::vector<uint8_t> pixels_ = std::vector<uint8_t>(static_cast<size_t>(size) * size);
  int x_ = 1, y_ = 1, rowHeight_ = 0;
  int newFrom_ = size, newTo_ = 0;  // rows to send
  CardObject texture_{CardKind::Texture};
};
