/*
 * Breaks shaped text into lines for a width and places its glyphs, carets, link areas and bars.
 * Break first creates the links, because placing the lines adds rectangles to them. AddLines then
 * picks the clusters of each line with LineEnd and passes them to AddLine, which measures the
 * line, appends it and has PlaceClusters fill it. Lines stack downwards through bottom_, while
 * lineEnd_ keeps where the latest one stopped, for the caret after the whole text. A LineBreaker
 * serves for one Break and only refers to the text and style, which must outlive it.
 */
#include <algorithm>
#include <cmath>
#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include "engine/text/faces.h"
#include "engine/text/shaping.h"

namespace {

constexpr uint32_t ellipsis = 0x2026;
constexpr float tolerance = 0.01f;  // a text fits into its own preferred width

class LineBreaker {
 public:
  LineBreaker(const ShapedText& shaped, const TextStyle& style, float width)
      : shaped_(shaped),
        clusters_(shaped.clusters),
        style_(style),
        width_(width),
        face_(Faces::Get(Faces::Find(style.font, style.weight))) {}

  std::shared_ptr<const TextLayout> Break() {
    layout_->visibleText = shaped_.marked.text;
    layout_->glyphs.reserve(shaped_.glyphs.size());
    layout_->carets.reserve(clusters_.size() + 1);
    AddLinks();
    AddLines();
    const int lastLine = static_cast<int>(layout_->lines.size()) - 1;
    // Stands for the end of the whole text even when the last line was cut; then it lies right
    // before the ellipsis.
    layout_->carets.push_back({TextSize(), lastLine, lineEnd_});
    // An empty text still has its one line, so that the caret has a place and a height, but it
    // takes up no room.
    if (layout_->visibleText.empty()) layout_->size = Vec2(0);
    return layout_;
  }

 private:
  using Cluster = ShapedText::Cluster;

  const TextSpan& SpanOf(const Cluster& cluster) const {
    return shaped_.marked.spans[cluster.span];
  }
  int TextSize() const { return static_cast<int>(shaped_.marked.text.size()); }
  int ByteAt(size_t cluster) const {
    return cluster < clusters_.size() ? clusters_[cluster].begin : TextSize();
  }

  void AddLinks() {
    const auto& spans = shaped_.marked.spans;
    for (const std::string& id : shaped_.marked.linkIds) layout_->links.push_back({.id = id});
    for (size_t i = 0; i < spans.size(); ++i) {
      if (spans[i].link < 0) continue;
      // A span reaches to the start of the next one. A link with a bold word inside consists of
      // several spans, and their texts are joined here.
      const int end = i + 1 < spans.size() ? spans[i + 1].begin : TextSize();
      layout_->links[spans[i].link].text.append(shaped_.marked.text, spans[i].begin,
                                                end - spans[i].begin);
    }
  }

  void AddLines() {
    size_t begin = 0;
    while (true) {
      const size_t end = LineEnd(begin);
      // With maxLines at 0 this never holds, so there is no limit.
      const bool isLast = static_cast<int>(layout_->lines.size()) + 1 == style_.maxLines;
      if (isLast && IsCut(begin, end)) return AddCutLine(begin);
      // A feed at the very end opens one more line, which is empty: "a" and a feed make two lines,
      // and the caret can stand in the second.
      const bool endsWithFeed = end > begin && clusters_[end - 1].isFeed;
      const bool endsText = end == clusters_.size();
      AddLine(begin, end, endsText || endsWithFeed);
      if (isLast || (endsText && !endsWithFeed)) return;
      begin = end;
    }
  }

  // One past the last cluster of the line, with the blanks and the feed that end it.
  size_t LineEnd(size_t begin) const {
    float x = 0;
    size_t lastStart = begin;
    for (size_t i = begin; i < clusters_.size(); ++i) {
      const Cluster& cluster = clusters_[i];
      // Noted before the width is checked, so a word whose first cluster is already too wide moves
      // down as a whole.
      if (cluster.mayStartLine) lastStart = i;
      if (cluster.isFeed) return i + 1;
      x += cluster.advance;
      // Blanks may hang over the edge, and the first cluster is taken at any width, or a narrow
      // column would never get past it. At width 100, a word of 60, a blank of 5 and a word of 50
      // reach 115, so the line ends before the second word. A single word of 40, 40, 40 has no
      // such place and is broken before its third cluster.
      if (!style_.wrap || cluster.isBlank || i == begin || x <= width_ + tolerance) continue;
      return lastStart > begin ? lastStart : i;
    }
    return clusters_.size();
  }

  // Whether the last line that is allowed doesn't show all the rest.
  bool IsCut(size_t begin, size_t end) const {
    // Blanks left over at the end are no reason for an ellipsis. The width is checked as well
    // because without wrapping a line can run to the end of the text and still be too wide.
    const auto isSeen = [](const Cluster& cluster) { return !cluster.isBlank; };
    return std::any_of(clusters_.begin() + static_cast<std::ptrdiff_t>(end), clusters_.end(),
                       isSeen) ||
           WidthOf(begin, ContentEnd(begin, end)) > width_ + tolerance;
  }

  // Blanks at the end count neither for the width nor for the alignment; a line of nothing but
  // blanks gives begin.
  size_t ContentEnd(size_t begin, size_t end) const {
    while (end > begin && clusters_[end - 1].isBlank) --end;
    return end;
  }
  float WidthOf(size_t begin, size_t end) const {
    float width = 0;
    for (size_t i = begin; i < end; ++i) width += clusters_[i].advance;
    return width;
  }

  void AddCutLine(size_t begin) {
    const float dots = face_.AdvanceOf(face_.GlyphOf(ellipsis)) * style_.size;
    size_t end = begin;
    // Room for the ellipsis is set aside first: at width 100, with dots of 12 and clusters of 30,
    // the sums are 42, 72 and 102, so two clusters stay. If not even one fits, the ellipsis stands
    // alone.
    float x = dots;
    while (end < clusters_.size() && !clusters_[end].isFeed) {
      x += clusters_[end].advance;
      if (x > width_ + tolerance) break;
      ++end;
    }
    // Without the blanks the dots follow the last word directly.
    end = ContentEnd(begin, end);
    // The dots count as part of the line's width so that centring and right alignment include
    // them. Ending the paragraph here keeps the line from being justified, which would move the
    // text away from the place computed for the dots.
    AddLine(begin, end, true, dots);
    auto& line = layout_->lines.back();
    // The ellipsis looks like the text before it in colour and alpha, but keeps the font and size
    // of the whole style.
    const TextSpan& span = end > begin ? SpanOf(clusters_[end - 1]) : shaped_.marked.spans[0];
    layout_->glyphs.push_back({.font = Faces::Find(style_.font, style_.weight),
                               .glyph = face_.GlyphOf(ellipsis),
                               .size = style_.size,
                               .position = {line.left + line.width - dots, line.baseline},
                               .color = span.color,
                               .alpha = span.alpha});
  }

  void AddLine(size_t begin, size_t end, bool endsParagraph, float addedWidth = 0) {
    const size_t contentEnd = ContentEnd(begin, end);
    float largest = 0;
    for (size_t i = begin; i < end; ++i) largest = std::max(largest, SpanOf(clusters_[i]).size);
    // A line without clusters, as after a last feed, takes the size of the text at its place.
    if (largest == 0) largest = SizeAt(begin);
    const float natural = (face_.ascent + face_.descent) * largest;
    // A line height in the style is meant for the style's own size and grows with larger text: 24
    // for size 16 becomes 48 where a span has size 32.
    const float height =
        style_.lineHeight > 0 ? style_.lineHeight * largest / style_.size : natural;

    TextLayout::Line line{.top = bottom_, .height = height};
    // Extra height is split evenly above and below: with a height of 30, a natural height of 24
    // and an ascent of 19, the baseline lies 3 + 19 = 22 below the top.
    line.baseline = bottom_ + (height - natural) / 2 + face_.ascent * largest;
    line.width = WidthOf(begin, contentEnd) + addedWidth;
    line.begin = ByteAt(begin);
    line.end = ByteAt(end);
    bottom_ += height;
    const Gaps gaps = endsParagraph ? Gaps{} : GapsOf(begin, contentEnd, line.width);
    if (gaps.letter > 0 || gaps.word > 0) line.width = width_;
    line.left = std::isfinite(width_) ? LeftOf(line.width, width_) : 0;
    // Must come before PlaceClusters, which reads its line from the back of the list, as the
    // carets do for their line number.
    layout_->lines.push_back(line);
    PlaceClusters(begin, contentEnd, end, gaps);
    // Blank lines at the end don't add to the height. Those between filled lines do, since bottom_
    // has moved on by the time the next filled line sets the size.
    if (contentEnd > begin || layout_->size.y == 0) layout_->size.y = bottom_;
    layout_->size.x = std::max(layout_->size.x, line.width);
  }

  float SizeAt(size_t cluster) const {
    if (cluster < clusters_.size()) return SpanOf(clusters_[cluster]).size;
    return shaped_.marked.spans.back().size;
  }

  float LeftOf(float lineWidth, float room) const {
    if (style_.alignment == TextAlignment::Center) return (room - lineWidth) / 2;
    if (style_.alignment == TextAlignment::Right) return room - lineWidth;
    return 0;
  }

  // What justified lines add after each letter and after each blank.
  struct Gaps {
    float letter = 0, word = 0;
  };
  Gaps GapsOf(size_t begin, size_t end, float lineWidth) const {
    const float room = width_ - lineWidth;
    const bool isJustified = style_.alignment == TextAlignment::Justified && std::isfinite(width_);
    // Fewer than two clusters leave no gap to widen, and the division below would be by zero.
    if (!isJustified || room <= 0 || end < begin + 2) return {};
    float blanks = 0;
    for (size_t i = begin; i < end; ++i) blanks += clusters_[i].isBlank ? 1 : 0;
    // The ratio says how much of the room goes between all letters, the rest going to blanks. With
    // 30 to fill, seven clusters, two blanks among them, and a ratio of 0.4, each of the six gaps
    // gets 12 / 6 = 2 and each blank 18 / 2 = 9 more. Without blanks the letters take it all.
    const float share = blanks > 0 ? std::clamp(style_.wrappingRatio, 0.f, 1.f) : 1;
    return {room * share / static_cast<float>(end - begin - 1),
            blanks > 0 ? room * (1 - share) / blanks : 0};
  }

  void PlaceClusters(size_t begin, size_t contentEnd, size_t end, const Gaps& gaps) {
    const auto line = layout_->lines.back();
    float x = line.left;
    for (size_t i = begin; i < contentEnd;) {
      const int span = clusters_[i].span;
      const float left = x;
      // Clusters of one span are placed in one run, so that a link, mark or underline gets a
      // single rectangle per run. The last cluster gets no gap, and a justified line ends exactly
      // at the width.
      for (; i < contentEnd && clusters_[i].span == span; ++i)
        x += PlaceCluster(i, {x, line.baseline}, i + 1 < contentEnd ? gaps : Gaps{});
      AddBars(shaped_.marked.spans[span], line, left, x - left);
    }
    // Blanks at the end are placed only after the bars are made: they have carets, but no
    // underline or mark.
    for (size_t i = contentEnd; i < end; ++i) x += PlaceCluster(i, {x, line.baseline}, Gaps{});
    lineEnd_ = x;
  }

  float PlaceCluster(size_t index, Vec2 origin, const Gaps& gaps) {
    const Cluster& cluster = clusters_[index];
    const float advance = cluster.advance + gaps.letter + (cluster.isBlank ? gaps.word : 0);
    AddCarets(index, origin.x, advance);
    AddGlyphs(cluster, origin);
    return advance;
  }

  void AddGlyphs(const Cluster& cluster, Vec2 origin) {
    const TextSpan& span = SpanOf(cluster);
    for (int i = 0; i < cluster.glyphCount; ++i) {
      const auto& glyph = shaped_.glyphs[cluster.firstGlyph + i];
      layout_->glyphs.push_back({.font = glyph.font,
                                 .glyph = glyph.glyph,
                                 .size = span.size,
                                 .position = origin + glyph.offset,
                                 .color = span.color,
                                 .alpha = span.alpha,
                                 .slanted = span.slanted,
                                 .emboldened = glyph.emboldened});
    }
  }

  // A ligature has a place before each of its characters; marks have none of their own.
  void AddCarets(size_t index, float x, float advance) {
    const auto line = static_cast<int>(layout_->lines.size()) - 1;
    const int begin = clusters_[index].begin, end = ByteAt(index + 1);
    auto& carets = layout_->carets;
    const size_t first = carets.size();
    const std::string& text = shaped_.marked.text;
    for (int byte = begin; byte < end;) {
      const int place = byte;
      UChar32 character = 0;
      U8_NEXT_UNSAFE(text.data(), byte, character);
      // The first character has its place even if it is a mark itself, so each cluster that isn't
      // empty has at least one caret.
      const bool isOwn = place == begin || !u_hasBinaryProperty(character, UCHAR_GRAPHEME_EXTEND);
      if (isOwn) carets.push_back({place, line, x});
    }
    const size_t count = carets.size() - first;
    // Spreads the places evenly over the advance: a ligature of three characters that is 12 wide
    // has them at 0, 4 and 8.
    for (size_t i = 1; i < count; ++i)
      carets[first + i].x += advance * static_cast<float>(i) / static_cast<float>(count);
  }

  void AddBars(const TextSpan& span, const TextLayout::Line& line, float left, float width) {
    const Rect whole{left, line.top, width, line.height};
    if (span.link >= 0) layout_->links[span.link].rects.push_back(whole);
    if (span.mark.a > 0) {
      const float ascent = face_.ascent * span.size, descent = face_.descent * span.size;
      // Follows the size of the span, not the height of the line, so a mark behind small text
      // stays small in a tall line.
      const Rect rect{left, line.baseline - ascent, width, ascent + descent};
      layout_->bars.push_back({rect, span.mark, 1, true});
    }
    if (!span.underlined) return;
    const Rect rect{left, line.baseline + face_.underlineTop * span.size, width,
                    face_.underlineHeight * span.size};
    layout_->bars.push_back({rect, span.color, span.alpha, false});
  }

  const ShapedText& shaped_;
  const std::vector<Cluster>& clusters_;
  const TextStyle& style_;
  const float width_;
  const Face& face_;
  std::shared_ptr<TextLayout> layout_ = std::make_shared<TextLayout>();
  float bottom_ = 0;
  float lineEnd_ = 0;
};

}  // namespace

std::shared_ptr<const TextLayout> BreakIntoLines(const ShapedText& shaped, const TextStyle& style,
                                                 float width) {
  // Centred, right-aligned or justified text without a width needs a second pass, as only the
  // first one tells how wide the widest line is. With centred lines of 80 and 50 the second line
  // then starts at 15. The tolerance keeps the widest line from breaking in its own width.
  auto layout = LineBreaker(shaped, style, width).Break();
  const bool isAligned = std::isfinite(width) || style.alignment == TextAlignment::Left;
  return isAligned ? layout : LineBreaker(shaped, style, layout->size.x).Break();
}
