/*
 * Ends a frame with a real draw or with a painter that discards everything; the flag that decides
 * is cleared as it is read.
 */
#include "tests/support/end_frame.h"

#include <utility>

#include "engine/engine.h"
#include "engine/render/graphics.h"
#include "engine/ui/canvas.h"
#include "tests/support/dry_painter.h"

void EndFrame(Window& window) {
  if (std::exchange(isScreenWanted, false)) return Engine::Draw(window);
  Engine::Draw(window, [] {
    DryPainter painter;
    Canvas::PaintAll(painter);
  });
}
