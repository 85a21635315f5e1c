/*
 * Turns text with markup into measured glyphs, grouped into clusters, whatever the width of a
 * line. Shape repairs the UTF-8 and reads the markup; Shaper then walks through the characters and
 * hands HarfBuzz one run at a time, appending to the result. If the style wraps, FindLineStarts
 * compares the finished clusters with ICU's line breaks. It relies on clusters that rise with the
 * bytes, so runs are shaped in order and from left to right.
 */
#include "engine/text/shaping.h"

#include <algorithm>
#include <hb.h>
#include <span>
#include <unicode/ubrk.h>
#include <unicode/uchar.h>
#include <unicode/utf8.h>

#include "engine/core/utf8.h"
#include "engine/text/faces.h"

namespace {

// Marks, joiners and the like belong to the character before them.
bool IsExtending(UChar32 character) {
  return character >= 0x300 && u_hasBinaryProperty(character, UCHAR_GRAPHEME_EXTEND);
}

bool IsControl(UChar32 character) { return character < 0x20 || character == 0x7F; }

// A font without heavier forms gets thicker strokes instead, but slightly, or Chinese characters
// would run together.
float Emboldening(uint32_t face, int weight) {
  // Weight 700 gives 300 / 10000, so 0.03 of the font's size; 400 and less give 0.
  return Faces::IsFallback(face) ? static_cast<float>(std::max(0, weight - 400)) / 10000 : 0;
}

// Emoji are drawn in one colour, so a tone of skin would stand beside its emoji as a hatched box.
void HideSkinTones(hb_buffer_t* characters) {
  // Swapped before shaping, while codepoint still holds a character and not a glyph. The entry
  // stays in the buffer, so the clusters keep their bytes.
  constexpr hb_codepoint_t invisible = 0xFE0E;
  unsigned count = 0;
  hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(characters, &count);
  for (hb_glyph_info_t& info : std::span(infos, count)) {
    if (info.codepoint >= 0x1F3FB && info.codepoint <= 0x1F3FF) info.codepoint = invisible;
  }
}

// Good for one ShapeAll, since span_ only moves forward. The font's name and the result are held
// by reference and must outlive it.
class Shaper {
 public:
  Shaper(const std::string& font, ShapedText& result)
      : font_(font), result_(result), text_(result.marked.text) {}
  ~Shaper() { hb_buffer_destroy(buffer_); }
  Shaper(const Shaper&) = delete;
  Shaper& operator=(const Shaper&) = delete;

  // Cuts the text into runs of one font and size.
  void ShapeAll() {
    const auto size = static_cast<int32_t>(text_.size());
    result_.clusters.reserve(text_.size() + 1);
    result_.glyphs.reserve(text_.size());
    own_ = Faces::Find(font_, Span().weight);
    int32_t begin = 0;
    uint32_t face = own_;
    for (int32_t i = 0; i < size;) {
      const int32_t place = i;
      UChar32 character = 0;
      U8_NEXT(text_.data(), i, size, character);
      // Tests for equality, so spans must begin at distinct, rising places where a character
      // begins; after a missed one, span_ would stay put.
      const bool spanEnds = place == NextSpanBegin();
      if (IsControl(character) || spanEnds) {
        // Comes before ++span_, because ShapeRun takes size and weight from the current span.
        ShapeRun(begin, place, face);
        begin = place;
      }
      if (spanEnds) {
        ++span_;
        own_ = Faces::Find(font_, Span().weight);
      }
      if (IsControl(character)) {
        AddControl(place, character);
        begin = i;
        continue;
      }
      // A mark stays in the run of its character, whatever face it would get alone, as shaping
      // can't join glyphs across runs. At a run's beginning there is nothing to join.
      if (place > begin && IsExtending(character)) continue;
      const uint32_t next = Faces::For(static_cast<uint32_t>(character), own_);
      // If only 漢 in "a漢b" gets another face, the runs are bytes 0 to 1, 1 to 4 and 4 to 5.
      if (next != face && place > begin) {
        ShapeRun(begin, place, face);
        begin = place;
      }
      face = next;
    }
    ShapeRun(begin, size, face);
  }

 private:
  const TextSpan& Span() const { return result_.marked.spans[span_]; }
  int32_t NextSpanBegin() const {
    const auto& spans = result_.marked.spans;
    return span_ + 1 < spans.size() ? spans[span_ + 1].begin : -1;
  }

  void AddControl(int32_t place, UChar32 character) {
    ShapedText::Cluster cluster{.begin = place, .span = static_cast<int>(span_)};
    cluster.isFeed = character == '\n';
    cluster.isBlank = true;
    if (character == '\t') cluster.advance = Span().size;
    result_.clusters.push_back(cluster);
  }

  void ShapeRun(int32_t begin, int32_t end, uint32_t faceIndex) {
    if (begin >= end) return;
    const Face& face = Faces::Get(faceIndex);
    hb_buffer_clear_contents(buffer_);
    // The run is passed as a text of its own, so its clusters count from 0 and begin is added
    // below.
    hb_buffer_add_utf8(buffer_, text_.data() + begin, end - begin, 0, end - begin);
    HideSkinTones(buffer_);
    // What no font has is a plain empty square. Inter's own mark for it is a striped block.
    hb_buffer_set_not_found_glyph(buffer_, face.GlyphOf(U'▢'));
    hb_buffer_guess_segment_properties(buffer_);
    // Set whatever the guess was: a run from right to left would give falling clusters.
    hb_buffer_set_direction(buffer_, HB_DIRECTION_LTR);
    // "Figures" is Inter with digits of one width, for numbers that run.
    const hb_feature_t equalDigits{HB_TAG('t', 'n', 'u', 'm'), 1, 0, HB_FEATURE_GLOBAL_END};
    hb_shape(face.shapes, buffer_, &equalDigits, font_ == "Figures" ? 1 : 0);

    unsigned count = 0;
    const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer_, &count);
    const hb_glyph_position_t* positions = hb_buffer_get_glyph_positions(buffer_, &count);
    const float scale = Span().size * face.unit;
    const float emboldened = Emboldening(faceIndex, Span().weight);
    int last = -1;
    for (unsigned i = 0; i < count; ++i) {
      const int place = begin + static_cast<int>(infos[i].cluster);
      if (place != last) {
        result_.clusters.push_back({.begin = place,
                                    .span = static_cast<int>(span_),
                                    .firstGlyph = static_cast<int>(result_.glyphs.size()),
                                    .isBlank = text_[place] == ' '});
        last = place;
      }
      auto& cluster = result_.clusters.back();
      const Vec2 offset(positions[i].x_offset, -positions[i].y_offset);
      // The advance so far is the pen's place within the cluster, so it grows only after the glyph
      // is stored: advances of 9 and 0 put two glyphs at 0 and 9.
      result_.glyphs.push_back(
          {faceIndex, infos[i].codepoint, Vec2(cluster.advance, 0) + offset * scale, emboldened});
      cluster.advance += static_cast<float>(positions[i].x_advance) * scale;
      ++cluster.glyphCount;
    }
  }

  const std::string& font_;
  ShapedText& result_;
  const std::string& text_;
  size_t span_ = 0;
  uint32_t own_ = 0;  // the face that the span asks for
  hb_buffer_t* buffer_ = hb_buffer_create();
};

void FindLineStarts(ShapedText& shaped) {
  UErrorCode error = U_ZERO_ERROR;
  static UBreakIterator* const breaks = ubrk_open(UBRK_LINE, "", nullptr, 0, &error);
  const std::string& text = shaped.marked.text;
  UText source = UTEXT_INITIALIZER;
  utext_openUTF8(&source, text.data(), static_cast<int64_t>(text.size()), &error);
  ubrk_setUText(breaks, &source, &error);
  if (U_FAILURE(error)) return;
  const auto& spans = shaped.marked.spans;
  int next = ubrk_next(breaks);
  // Breaks and clusters both rise, so one pass matches them. In "ab cd" the breaks are 3 and 5: c
  // is marked, and 5 is the end. A break inside a cluster is passed over.
  for (size_t i = 1; i < shaped.clusters.size(); ++i) {
    auto& cluster = shaped.clusters[i];
    while (next != UBRK_DONE && next < cluster.begin) next = ubrk_next(breaks);
    if (next != cluster.begin) continue;
    const int unbroken = spans[cluster.span].unbroken;
    // With the numbers 0, 1, 1, 0 for four neighbours, a break is barred only before the second 1;
    // a line may still begin with the stretch or right after it.
    cluster.mayStartLine = unbroken == 0 || unbroken != spans[shaped.clusters[i - 1].span].unbroken;
  }
  utext_close(&source);
}

}  // namespace

ShapedText Shape(const std::string& text, const TextStyle& style) {
  ShapedText shaped{.marked = ReadMarkup(RepairUtf8(text), style)};
  Shaper(style.font, shaped).ShapeAll();
  if (style.wrap) FindLineStarts(shaped);
  return shaped;
}
