/*
 * Draws a rounded rectangle as short lines, corner by corner. Each arc and each straight side is a
 * function from a share of 0 to 1 to a point, so one routine can dash both.
 */
#include "interface/widgets/dashed_border.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "engine/render/painter.h"
#include "engine/scene/transform.h"

void DashedBorder::Paint(Painter& painter) {
  constexpr float width = 1, period = 6, dashShare = 0.55f;
  constexpr float quarter = std::numbers::pi_v<float> / 2;
  const Rect rect = GetRect().LocalRect();
  const Color color = ShownColor();
  const auto dashes = [&](float length, const auto& pointAt) {
    // Rounding makes whole periods fill the length: 100 units give 17 dashes, 5.88 apart, and a
    // very short piece still gets one.
    const int count = std::max(1, static_cast<int>(std::lround(length / period)));
    const float step = 1.f / static_cast<float>(count);
    for (int i = 0; i < count; ++i) {
      const float share = static_cast<float>(i) * step;
      painter.Line(pointAt(share), pointAt(share + dashShare * step), width, color);
    }
  };
  // Each corner and the side after it, against the clock from the upper right.
  const Vec2 reach = rect.Size() / 2.f - (radius + width / 2);
  // Centres of the corner arcs, measured from the middle: 100 x 60 with a radius of 12 gives a
  // reach of (37.5, 17.5).
  const Vec2 corners[] = {reach, {-reach.x, reach.y}, -reach, {reach.x, -reach.y}};
  for (int i = 0; i < 4; ++i) {
    const auto onCorner = [&](float share) {
      const float angle = (static_cast<float>(i) + share) * quarter;
      return rect.Center() + corners[i] + radius * Vec2(std::cos(angle), std::sin(angle));
    };
    const Vec2 side = corners[(i + 1) % 4] - corners[i];
    dashes(radius * quarter, onCorner);
    dashes(glm::length(side), [&](float share) { return onCorner(1) + share * side; });
  }
}
