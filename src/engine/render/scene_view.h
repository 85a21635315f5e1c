#pragma once
#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/core/geometry.h"

namespace render {

// A camera as one picture needs it.
struct View {
  Mat4 toClip, toPixels;
  Vec3 eye, forward;
  bool isOrthographic;
  Rect area;      // of the viewport, in pixels
  float perUnit;  // pixels that a centimetre at a distance of one has, or any in a parallel view
  int width, height;
  float unit;  // pixels that one of the interface has

  struct Sight {
    Vec3 toEye;
    float pixels;  // that a centimetre has there
  };
  Sight SightOf(Vec3 place) const {
    if (isOrthographic) return {-forward, perUnit};
    const float distance = std::max(glm::distance(eye, place), 1e-3f);
    return {(eye - place) / distance, perUnit / distance};
  }
  Vec4 EyeOrDirection() const { return isOrthographic ? Vec4(-forward, 0) : Vec4(eye, 1); }
  bool operator==(const View&) const = default;
};

// Markers and lines are drawn before the see-through things, to be seen through them, and again
// where they lie in front.
enum class Pass { Behind, InFront };

// How much shows of a marker or line with this alpha; `facing` is 1 on the near side of its surface
// and 0 on the far side. Faint ones stay out of the first pass, where they would only add clutter.
inline float Strength(Pass pass, float alpha, float facing, float farOpacity) {
  if (pass == Pass::InFront) return alpha * facing;
  return alpha < 0.5f ? 0 : alpha * Interpolate(farOpacity, 1, facing);
}

}  // namespace render
