#include "tests/support/end_frame.h"

#include <utility>

#include "engine/engine.h"
#include "engine/render/graphics.h"
#include "engine/render/painter.h"
#include "engine/ui/canvas.h"

namespace {

class DryPainter : public Painter {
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

}  // namespace

void EndFrame(Window& window) {
  if (std::exchange(isScreenWanted, false)) return Engine::Draw(window);
  Engine::Draw(window, [] {
    DryPainter painter;
    Canvas::PaintAll(painter);
  });
}
