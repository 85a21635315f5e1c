#pragma once
#include <cstdint>
#include <string>
#include <vector>

#include "engine/core/geometry.h"

enum class TextAlignment { Left, Center, Right, Justified };
enum class VerticalAlignment { Top, Middle, Bottom };

// Bits as they are stored with drawn labels.
enum TextStyleBits { TextBold = 1, TextItalic = 2, TextUnderline = 4 };

struct TextStyle {
  std::string font = "Inter";  // "Icons": the text is the name of an icon, as in "star_border"
  float size = 15;
  float lineHeight = 0;  // 0: the font's own
  int weight = 400;      // 400, 500, 600 or 700
  int bits = 0;          // TextStyleBits
  TextAlignment alignment = TextAlignment::Left;
  bool wrap = true;
  float wrappingRatio = 0;  // share of a justified line's free space that goes between letters
  bool richText = true;     // reads markup
  int maxLines = 0;         // 0: no limit; what is cut ends with "…"

  friend bool operator==(const TextStyle&, const TextStyle&) = default;
};

// Text that is shaped, broken into lines and placed. Units are interface units, y runs down from
// the top of the first line. Shared by all who show the same text in the same way.
struct TextLayout {
  struct Glyph {
    uint32_t font;    // which loaded face
    uint32_t glyph;   // in that face
    float size;       // of the font, in units
    Vec2 position;    // of its origin on the baseline
    Color color;      // transparent: the label's own
    float alpha = 1;  // from markup
    bool slanted = false;
    float emboldened = 0;  // by this share of the font's size
  };
  // Underlines, marked backgrounds.
  struct Bar {
    Rect rect;    // y runs down
    Color color;  // transparent: the label's own
    float alpha = 1;
    bool behind = false;
  };
  struct Line {
    float top, baseline, height, left, width;
    int begin, end;  // bytes of the visible text
  };
  // The place before each character of the visible text, and after the last one.
  struct Caret {
    int byte;
    int line;
    float x;
  };
  struct Link {
    std::string id;
    std::string text;         // visible text without markup
    std::vector<Rect> rects;  // y runs down
  };

  std::string visibleText;
  std::vector<Glyph> glyphs;
  std::vector<Bar> bars;
  std::vector<Line> lines;
  std::vector<Caret> carets;
  std::vector<Link> links;
  // Preferred width and height. Empty lines at the end don't count.
  Vec2 size{0};

  int CaretAt(Vec2 point) const;        // index into carets nearest to a point
  int CaretBeforeByte(int byte) const;  // index into carets
  std::vector<Rect> RectsOf(int beginByte, int endByte) const;  // one for each line, y runs down
  int LinkAt(Vec2 point) const;                                 // -1: none
};
