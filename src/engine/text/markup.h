#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/text/text_layout.h"

// What markup says about a stretch of the visible text, up to the next one.
struct TextSpan {
  int begin = 0;  // byte of the visible text
  float size = 15;
  int weight = 400;
  bool slanted = false;
  bool underlined = false;
  Color color = transparent;  // transparent: the label's own
  float alpha = 1;
  Color mark = transparent;
  int link = -1;
  int unbroken = 0;  // text with the same number above 0 stays in one line
};

struct MarkedText {
  std::string text;  // what is seen: valid UTF-8
  std::vector<TextSpan> spans;
  std::vector<std::string> linkIds;
};

// Reads b, i, u, nobr, br, color=, alpha=, size=N%, mark=, link= and style=; lt is a "<" that
// begins no tag. Closing tags may cross: each kind has its own stack. Whatever isn't a known tag is
// text.
MarkedText ReadMarkup(const std::string& text, const TextStyle& style);

// What names in markup mean.
struct MarkupTables {
  std::map<std::string, std::string, std::less<>> styles;  // the tags that open them
  std::map<std::string, Color, std::less<>> colors;
};
MarkupTables& MarkupSheet();
