#include "engine/text/text_layout.h"

#include <algorithm>
#include <cmath>

int TextLayout::CaretAt(Vec2 point) const {
  int line = 0;
  while (line + 1 < static_cast<int>(lines.size()) && point.y >= lines[line + 1].top) ++line;
  auto nearest = std::ranges::lower_bound(carets, line, {}, &Caret::line);
  if (nearest == carets.end()) return static_cast<int>(carets.size()) - 1;
  for (auto caret = nearest; caret != carets.end() && caret->line == line; ++caret) {
    if (std::abs(caret->x - point.x) < std::abs(nearest->x - point.x)) nearest = caret;
  }
  return static_cast<int>(nearest - carets.begin());
}

int TextLayout::CaretBeforeByte(int byte) const {
  const auto caret = std::ranges::lower_bound(carets, byte, {}, &Caret::byte);
  return static_cast<int>(std::min(caret, carets.end() - 1) - carets.begin());
}

int TextLayout::LinkAt(Vec2 point) const {
  const auto link = std::ranges::find_if(links, [&](const Link& candidate) {
    return std::ranges::any_of(candidate.rects, [&](const Rect& r) { return r.Contains(point); });
  });
  return link == links.end() ? -1 : static_cast<int>(link - links.begin());
}
