#pragma once
#include <cstddef>
#include <unordered_map>

#include "engine/render/card_drawing.h"
#include "engine/render/renderers.h"
#include "engine/render/scene_view.h"

namespace render {

// Gathers markers and draws them all at once, in the order in which they came.
class MarkerBatch {
 public:
  void Add(const MarkerRenderer& marker, const View& view, Pass pass);
  void Draw();

 private:
  // A material's properties, looked up once for all markers that share it.
  struct Look {
    explicit Look(const Material& material);
    Color color, casing, highlight;
    float diameter, smallest, largest, scale;
  };
  struct Corner {
    Vec4 place;
    Vec2 at;
    Vec4 radii;
    uint32_t fill, casing, halo;
    static void Describe(const auto& attribute) {
      attribute(4, GL_FLOAT, offsetof(Corner, place));
      attribute(2, GL_FLOAT, offsetof(Corner, at));
      attribute(4, GL_FLOAT, offsetof(Corner, radii));
      attribute(4, GL_UNSIGNED_BYTE, offsetof(Corner, fill));
      attribute(4, GL_UNSIGNED_BYTE, offsetof(Corner, casing));
      attribute(4, GL_UNSIGNED_BYTE, offsetof(Corner, halo));
    }
  };
  Look LookOf(const MarkerRenderer& marker);
  static Vec4 RadiiOf(const MarkerRenderer& marker, const Look& look, float pixels, float unit);

  std::unordered_map<const Material*, Look> looks_;
  Quads<Corner> quads_;
};

}  // namespace render
