#pragma once
#include "engine/core/geometry.h"

class Texture;
struct TextLayout;

// Corner radii in the order top left, top right, bottom right, bottom left.
using Radii = Vec4;

// How a box looks. All of it is drawn by the shader, sharp at every scale.
struct BoxStyle {
  Color fill = transparent;
  Radii radii{0};
  Color border = transparent;
  float borderWidth = 0;  // inside the edge
  Color shadow = transparent;
  Vec2 shadowOffset{0, -4};
  float shadowBlur = 0;
  // A gradient from the fill at the top to this at the bottom, if it isn't transparent.
  Color fillBottom = transparent;
};

// Draws flat things in the order of the calls, gathered into few batches. Coordinates are those of
// the placement set last: x right, y up. Nothing is kept from one picture to the next but textures
// and glyphs.
class Painter {
 public:
  virtual ~Painter() = default;

  virtual void SetPlacement(const Mat4& toScreen) = 0;  // local coordinates to screen pixels
  virtual void PushAlpha(float alpha) = 0;              // multiplies into all that follows
  virtual void PopAlpha() = 0;
  // In the coordinates of the present placement, with rounded corners. Clips intersect.
  virtual void PushClip(const Rect& rect, Radii radii = Radii(0)) = 0;
  virtual void PopClip() = 0;

  virtual void Box(const Rect& rect, const BoxStyle& style) = 0;
  // The part uv of a texture (0..1, may run beyond) over the whole rectangle.
  virtual void Picture(const Rect& rect, const Texture& texture, const Rect& uv, const Color& color,
                       Radii radii = Radii(0)) = 0;
  virtual void Line(Vec2 from, Vec2 to, float width, const Color& color) = 0;
  // A laid-out text with its upper left corner at this place; color fills all that has no own
  // colour.
  virtual void Text(const TextLayout& layout, Vec2 topLeft, const Color& color) = 0;
};
