#pragma once
#include <memory>
#include <string>
#include <vector>

#include "engine/text/markup.h"

// Text whose glyphs are chosen and measured but not yet broken into lines: the same for all widths.
struct ShapedText {
  // What is placed as a whole: a character with its marks, or a ligature.
  struct Cluster {
    int begin = 0;  // byte of the visible text; it ends where the next one begins
    int span = 0;
    int firstGlyph = 0;
    int glyphCount = 0;
    float advance = 0;
    bool mayStartLine = false;
    bool isBlank = false;
    bool isFeed = false;
  };
  struct Glyph {
    uint32_t font, glyph;
    Vec2 offset;  // from its cluster's origin, y down
    float emboldened;
  };

  MarkedText marked;
  std::vector<Cluster> clusters;
  std::vector<Glyph> glyphs;
};

ShapedText Shape(const std::string& text, const TextStyle& style);
std::shared_ptr<const TextLayout> BreakIntoLines(const ShapedText& shaped, const TextStyle& style,
                                                 float width);
