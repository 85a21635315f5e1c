#pragma once
#include <cstddef>

#include "engine/render/card_drawing.h"
#include "engine/render/renderers.h"
#include "engine/render/scene_view.h"

namespace render {

// Gathers lines and draws them all at once, in the order in which they came.
class LineBatch {
 public:
  void Add(const LineRenderer& line, const View& view, Pass pass);
  void Draw();

 private:
  struct Look;  // what holds for a whole line
  struct Corner {
    Vec4 place;
    Vec3 across;
    uint32_t fill, casing;
    static void Describe(const auto& attribute) {
      attribute(4, GL_FLOAT, offsetof(Corner, place));
      attribute(3, GL_FLOAT, offsetof(Corner, across));
      attribute(4, GL_UNSIGNED_BYTE, offsetof(Corner, fill));
      attribute(4, GL_UNSIGNED_BYTE, offsetof(Corner, casing));
    }
  };
  void AddPiece(const Look& look, const std::vector<size_t>& indices, const View& view);

  Quads<Corner> quads_;
};

}  // namespace render
