#pragma once
#include "engine/render/painter.h"

// Paints nothing. Tests want only the places, or override what they look at.
struct DryPainter : Painter {
  void SetPlacement(const Mat4&) override {}
  void PushAlpha(float) override {}
  void PopAlpha() override {}
  void PushClip(const Rect&, Radii) override {}
  void PopClip() override {}
  void Box(const Rect&, const BoxStyle&) override {}
  void Picture(const Rect&, const Texture&, const Rect&, const Color&, Radii) override {}
  void Line(Vec2, Vec2, float, const Color&) override {}
  void Text(const TextLayout&, Vec2, const Color&) override {}
};
