#pragma once
#include <cstdint>
#include <string>

struct hb_font_t;
using FT_Face = struct FT_FaceRec_*;

// A font file in use. Measures are shares of the font's size.
struct Face {
  FT_Face outlines = nullptr;
  hb_font_t* shapes = nullptr;
  float unit = 0;                               // of the font's design grid
  float ascent = 0, descent = 0;                // both positive
  float underlineTop = 0, underlineHeight = 0;  // below the baseline

  uint32_t GlyphOf(uint32_t character) const;  // 0: it has none
  float AdvanceOf(uint32_t glyph) const;
};

// Fonts are files in the folder "fonts" of the assets, opened when they are first needed. For what
// none of them has, the device's own fonts stand in.
namespace Faces {
uint32_t Find(const std::string& font, int weight);
// The wanted face, unless only a fallback has the character: Chinese ones and emoji above all.
uint32_t For(uint32_t character, uint32_t wanted);
bool IsFallback(uint32_t index);
const Face& Get(uint32_t index);
}  // namespace Faces
