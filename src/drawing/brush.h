#pragma once
#include <array>
#include <cstdint>
#include <limits>
#include <vector>

#include "engine/render/texture.h"

namespace drawing {

using Texel = glm::ivec2;  // from the lower left

// The block of a texture that has been painted on.
struct Patch {
  Texel from{std::numeric_limits<int>::max()}, to{0};

  bool IsEmpty() const { return from.x >= to.x || from.y >= to.y; }
  void Upload(Texture& texture) const;
  void Clear(Texture& texture) const;  // and uploads
};

// A square that replaces the texels it is put on. It paints into textures of four channels, leaves
// out what lies beside them, and uploads what it has changed.
class Brush {
 public:
  void SetSize(int size);
  void SetColor(const Color& color);

  Patch DrawLine(Texture& texture, Texel from, Texel to) const;
  Patch DrawArrow(Texture& texture, Texel from, Texel to) const;
  Patch DrawBox(Texture& texture, Texel from, Texel to) const;
  Patch DrawEllipse(Texture& texture, Texel from, Texel to) const;  // the one that fills that box

 private:
  void Stamp(Texture& texture, Texel lowerLeft, Patch& patch) const;
  void Trace(Texture& texture, Texel from, Texel to, Patch& patch) const;

  using Color32 = std::array<uint8_t, 4>;
  int size_ = 5;
  std::vector<Color32> row_ = std::vector<Color32>(size_);  // of the square
};

}  // namespace drawing
