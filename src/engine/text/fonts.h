#pragma once
#include <memory>
#include <string>

#include "engine/text/text_layout.h"

// Fonts, and texts laid out with them. Both come from a cache, so that asking again costs next to
// nothing.
namespace Fonts {
// Lays out text for a width; an infinite width never breaks a line by itself.
std::shared_ptr<const TextLayout> Layout(const std::string& text, const TextStyle& style,
                                         float width);
float LineHeight(const TextStyle& style);
// How much room a text needs so that no word of it is broken.
float WidestWord(const std::string& text, const TextStyle& style);

// A named style for <style=Heading> in markup, as the tags that open it.
void SetMarkupStyle(const std::string& name, const std::string& openingTags);
// What <color=red> means; a theme may set its own.
void SetMarkupColor(const std::string& name, const Color& color);

// The shape of one glyph as alpha values, rendered for a size in pixels; kept by the painter's
// atlas.
struct GlyphPicture {
  int width = 0, height = 0;
  int left = 0, top = 0;  // from the origin on the baseline to the picture's upper left, y up
  std::string alpha;      // rows from the top
};
// The origin lies the share "subpixel" of a pixel right of a whole one.
GlyphPicture Draw(const TextLayout::Glyph& glyph, float pixelSize, float subpixel);
}  // namespace Fonts
