/*
 * Measures, paints and hit-tests a styled text in a rectangle. The setters change fields and ask
 * for a redraw. No layout is kept here: a measure gets one from Fonts for the present text, style
 * and width, so it needs no earlier update. Painting and the search for links share one layout and
 * origin and thus agree on where the text stands.
 */
#include "engine/ui/label.h"

#include <algorithm>
#include <limits>

#include "engine/core/redraw.h"
#include "engine/render/painter.h"
#include "engine/scene/scene_object.h"
#include "engine/text/fonts.h"
#include "engine/ui/canvas.h"
#include "engine/ui/screen_points.h"

void AnyLabel::VisitFields(FieldVisitor& visit) {
  Graphic::VisitFields(visit);
  visit("text", text_);
  visit("font", style_.font);
  visit("size", style_.size);
  visit("lineHeight", style_.lineHeight);
  visit("weight", style_.weight);
  visit("styleBits", style_.bits);
  visit("alignment", style_.alignment);
  visit("verticalAlignment", verticalAlignment_);
  visit("wrap", style_.wrap);
  visit("wrappingRatio", style_.wrappingRatio);
  visit("maxLines", style_.maxLines);
}

void AnyLabel::SetText(const std::string& text) {
  if (text == text_) return;
  text_ = text;
  RequestDraw();
}

void AnyLabel::SetStyle(const TextStyle& style) {
  style_ = style;
  RequestDraw();
}

void AnyLabel::SetStyleBits(int bits) {
  style_.bits = bits;
  RequestDraw();
}

void AnyLabel::SetFontSize(float size) {
  // Must come before the size is replaced, as it needs the old one, which must not be 0. From size
  // 20 to 40, a line height of 30 becomes 60.
  style_.lineHeight *= size / style_.size;
  style_.size = size;
  RequestDraw();
}

void AnyLabel::SetVerticalAlignment(VerticalAlignment alignment) {
  verticalAlignment_ = alignment;
  RequestDraw();
}

std::shared_ptr<const TextLayout> AnyLabel::Layout() const {
  return Fonts::Layout(text_, style_, GetRect().Width());
}

Vec2 AnyLabel::PreferredSize(float width) const {
  return Fonts::Layout(text_, style_, width)->size;
}

float AnyLabel::PreferredWidth() const {
  return PreferredSize(std::numeric_limits<float>::infinity()).x;
}

float AnyLabel::PreferredHeight(const std::string& text) const {
  return Fonts::Layout(text, style_, GetRect().Width())->size.y;
}

float AnyLabel::LineHeight() const { return Fonts::LineHeight(style_); }
float AnyLabel::LastLineHeight() const { return Layout()->lines.back().height; }

float AnyLabel::PixelsPerUnit() const {
  const Canvas* canvas = Canvas::Of(*object);
  return canvas ? canvas->ScaleFactor() : 1;
}

Vec2 AnyLabel::Origin() const {
  const Rect rect = GetRect().LocalRect();
  const auto layout = Layout();
  // A text counts as at least one line high. The room gets negative if the text is higher than the
  // rectangle: aligned to the middle, it then sticks out above and below.
  const float room = rect.height - std::max(layout->size.y, layout->lines.front().height);
  // Relies on the enumerators being 0, 1 and 2 from top to bottom. With 60 units of room, the
  // middle starts 30 below the top.
  const float share = static_cast<float>(verticalAlignment_) / 2;
  return {rect.x, rect.Top() - room * share};
}

int AnyLabel::LinkAt(Vec2 screenPosition) const {
  Vec2 local;
  if (!ScreenToLocal(GetRect(), screenPosition, local)) return -1;
  const Vec2 origin = Origin();
  return Layout()->LinkAt({local.x - origin.x, origin.y - local.y});
}

void AnyLabel::Paint(Painter& painter) {
  // Runs for an empty text, too.
  if (paintBehind) paintBehind(painter);
  if (!text_.empty()) painter.Text(*Layout(), Origin(), ShownColor());
}
