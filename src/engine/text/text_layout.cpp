/*
 * Answers where points and bytes lie in a finished layout, without changing it. Carets are the
 * common measure: the binary searches need them sorted by line and by byte alike, with at least
 * one present.
 */
#include "engine/text/text_layout.h"

#include <algorithm>
#include <cmath>

int TextLayout::CaretAt(Vec2 point) const {
  int line = 0;
  while (line + 1 < static_cast<int>(lines.size()) && point.y >= lines[line + 1].top) ++line;
  // Points above or below the text have been given the first or last line. On a tie the earlier
  // caret wins.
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

std::vector<Rect> TextLayout::RectsOf(int beginByte, int endByte) const {
  std::vector<Rect> rects;
  const int end = CaretBeforeByte(endByte);
  int former = -1;
  // The last caret has no successor; end is at most its index, so i + 1 exists.
  for (int i = CaretBeforeByte(beginByte); i < end; ++i) {
    const Caret& from = carets[i];
    const Caret& to = carets[i + 1];
    const Line& line = lines[from.line];
    if (from.line != former) rects.push_back({from.x, line.top, 0, line.height});
    const bool endsLine = to.line != from.line;  // a line feed or a blank that shall be seen
    rects.back().width = (endsLine ? from.x + line.height / 4 : to.x) - rects.back().x;
    former = from.line;
  }
  return rects;
}

int TextLayout::LinkAt(Vec2 point) const {
  const auto link = std::ranges::find_if(links, [&](const Link& candidate) {
    return std::ranges::any_of(candidate.rects, [&](const Rect& r) { return r.Contains(point); });
  });
  return link == links.end() ? -1 : static_cast<int>(link - links.begin());
}
