/*
 * Draws an icon's name as text in the icon font, centred in the rectangle; an empty name draws
 * nothing.
 */
#include "engine/ui/icon.h"

#include "engine/core/redraw.h"
#include "engine/render/painter.h"
#include "engine/scene/scene_object.h"
#include "engine/text/fonts.h"

void Icon::SetName(const std::string& next) {
  name = next;
  RequestDraw();
}

void Icon::Paint(Painter& painter) {
  const std::string& shown = IsSelected() && !selectedName.empty() ? selectedName : name;
  if (shown.empty()) return;
  TextStyle style{.font = "Icons", .size = size, .lineHeight = size};
  style.wrap = false;
  style.richText = false;
  const auto layout = Fonts::Layout(shown, style, size);
  const Vec2 center = GetRect().LocalRect().Center();
  // Text starts at its top left corner: a layout of 24 by 24 begins 12 left of the centre and 12
  // above it.
  painter.Text(*layout, center + Vec2(-layout->size.x, layout->size.y) / 2.f, ShownColor());
}
