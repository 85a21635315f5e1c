/*
 * Serves text layouts out of a cache and renders single glyphs. A text and its style lead to one
 * Entry, which is shaped once and then broken into lines for each new width; WidestWord reads the
 * same shaped clusters without any line breaking. Changing a markup style or colour empties the
 * cache, since shaped texts carry the spans that the markup gave them, and asks for a redraw. Draw
 * doesn't touch the cache: it sets a size on the shared FreeType face and copies the rendered
 * bitmap out.
 */
#include "engine/text/fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H

#include <algorithm>
#include <functional>
#include <unordered_map>

#include "engine/core/redraw.h"
#include "engine/text/faces.h"
#include "engine/text/shaping.h"

namespace {

struct Key {
  std::string text;
  TextStyle style;
  friend bool operator==(const Key&, const Key&) = default;
};
// Equal keys hash alike, which is all the map needs; styles that differ only in other fields, such
// as alignment, collide and are told apart by ==. The size counts in 64ths, so 16.5 becomes 1056.
struct KeyHash {
  size_t operator()(const Key& key) const {
    const std::hash<std::string> hash;
    const auto size = static_cast<size_t>(key.style.size * 64);
    return hash(key.text) * 31 + size * 8 + static_cast<size_t>(key.style.weight);
  }
};

// One text in its last widths: usually the preferred one and the one it is shown in.
struct Entry {
  explicit Entry(const Key& key) : shaped(Shape(key.text, key.style)) {}

  std::shared_ptr<const TextLayout> Layout(const TextStyle& style, float width) {
    const auto known = std::ranges::find(layouts, width, &std::pair<float, Shared>::first);
    if (known != layouts.end()) return known->second;
    // The width that was added first goes, even if it was just used. Whoever still holds that
    // layout keeps it alive through the shared pointer.
    if (layouts.size() == 3) layouts.erase(layouts.begin());
    return layouts.emplace_back(width, BreakIntoLines(shaped, style, width)).second;
  }

  using Shared = std::shared_ptr<const TextLayout>;
  ShapedText shaped;
  std::vector<std::pair<float, Shared>> layouts;
};

// What isn't asked for while the younger half fills up is forgotten.
class Cache {
 public:
  Entry& Get(const Key& key) {
    if (const auto found = young_.find(key); found != young_.end()) return found->second;
    // Checked before anything is added, so a new entry is never dropped by its own size. The move
    // throws away what still lay in the old half.
    if (youngGlyphs_ > mostGlyphs) {
      old_ = std::move(young_);
      young_.clear();
      youngGlyphs_ = 0;
    }
    // Moving the node over keeps the shaped text and its layouts, so nothing is computed again.
    auto node = old_.extract(key);
    Entry& entry = node ? young_.insert(std::move(node)).position->second
                        : young_.try_emplace(key, key).first->second;
    // The 50 makes short texts count as well: with three glyphs each, 1887 of them fill the half.
    youngGlyphs_ += entry.shaped.glyphs.size() + 50;
    return entry;
  }
  void Clear() {
    old_.clear();
    young_.clear();
    youngGlyphs_ = 0;
  }

 private:
  static constexpr size_t mostGlyphs = 100'000;
  std::unordered_map<Key, Entry, KeyHash> young_, old_;
  size_t youngGlyphs_ = 0;
};
Cache cache;

void ForgetLayouts() {
  cache.Clear();
  RequestDraw();
}

}  // namespace

std::shared_ptr<const TextLayout> Fonts::Layout(const std::string& text, const TextStyle& style,
                                                float width) {
  return cache.Get({text, style}).Layout(style, width);
}

float Fonts::LineHeight(const TextStyle& style) {
  if (style.lineHeight > 0) return style.lineHeight;
  const Face& face = Faces::Get(Faces::Find(style.font, style.weight));
  return (face.ascent + face.descent) * style.size;
}

float Fonts::WidestWord(const std::string& text, const TextStyle& style) {
  float widest = 0, width = 0;
  for (const auto& cluster : cache.Get({text, style}).shaped.clusters) {
    // Advances add up from one possible line start to the next, and blanks add nothing, so
    // clusters of 5, 5, a blank and 6, 6, 6 give 18 if a line may start at the first 6.
    if (cluster.mayStartLine) width = 0;
    if (!cluster.isBlank) width += cluster.advance;
    widest = std::max(widest, width);
  }
  return widest;
}

void Fonts::SetMarkupStyle(const std::string& name, const std::string& openingTags) {
  MarkupSheet().styles[name] = openingTags;
  ForgetLayouts();
}

void Fonts::SetMarkupColor(const std::string& name, const Color& color) {
  MarkupSheet().colors[name] = color;
  ForgetLayouts();
}

Fonts::GlyphPicture Fonts::Draw(const TextLayout::Glyph& glyph, float pixelSize, float subpixel) {
  const FT_Face face = Faces::Get(glyph.font).outlines;
  // FreeType takes sizes in 64ths, so 12.5 becomes 800; at 72 dots per inch a point is a pixel.
  const auto size = static_cast<FT_F26Dot6>(std::clamp(pixelSize, 1.f, 2000.f) * 64);
  GlyphPicture picture;
  const bool isLoaded =
      FT_Set_Char_Size(face, 0, size, 72, 72) == 0 &&
      FT_Load_Glyph(face, glyph.glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) == 0;
  if (!isLoaded || face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return picture;
  FT_Outline& outline = face->glyph->outline;
  if (glyph.emboldened > 0) {
    const auto strength = static_cast<FT_Pos>(glyph.emboldened * static_cast<float>(size));
    FT_Outline_Embolden(&outline, strength);
    // Emboldening grows the outline to the right and up, so half of the strength is taken back to
    // keep it centred: 0.0625 of size 800 is 50, moved back by 25.
    FT_Outline_Translate(&outline, -strength / 2, -strength / 2);
  }
  if (glyph.slanted) {
    // In 16.16 fixed point 0x2E00 is about 0.18: a point moves right by that share of its height,
    // and the baseline stays put.
    const FT_Matrix slant{0x10000, 0x2E00, 0, 0x10000};
    FT_Outline_Transform(&outline, &slant);
  }
  // Comes after the slant and in 64ths of a pixel: 0.25 moves the outline by 16.
  FT_Outline_Translate(&outline, static_cast<FT_Pos>(subpixel * 64), 0);
  if (FT_Render_Glyph(face->glyph, FT_RENDER_MODE_NORMAL) != 0) return picture;

  const FT_Bitmap& bitmap = face->glyph->bitmap;
  picture.width = static_cast<int>(bitmap.width);
  picture.height = static_cast<int>(bitmap.rows);
  picture.left = face->glyph->bitmap_left;
  picture.top = face->glyph->bitmap_top;
  // Rows are copied one by one because the pitch may be larger than the width. The bitmap belongs
  // to the face and is overwritten by the next glyph.
  for (unsigned row = 0; row < bitmap.rows; ++row) {
    const auto* pixels = reinterpret_cast<const char*>(bitmap.buffer);
    picture.alpha.append(pixels + static_cast<std::ptrdiff_t>(row) * bitmap.pitch, bitmap.width);
  }
  return picture;
}
