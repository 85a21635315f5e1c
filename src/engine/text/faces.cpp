/*
 * Turns a font's name and weight, or a character, into the number of a face, and a number into an
 * opened face. Numbers below files.size() are places in the table of our own files, which Get
 * opens on first use; those above count through systemFaces, which grows as characters turn up
 * that none of our fallbacks has. Faces::For ties the two together: it tries the wanted face, then
 * the fallbacks, then the device, and remembers what the device answered.
 */
#include "engine/text/faces.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include <array>
#include <cmath>
#include <cstdlib>
#include <deque>
#include <hb-ft.h>
#include <hb.h>
#include <map>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/scene/asset.h"
#include "engine/text/system_fonts.h"

namespace {

struct FontFile {
  const char* font;
  int weight;
  const char* name;
};
// A place in this table is the face's number, and the last three are the fallbacks in the order
// they are tried, so other fonts have to go in before them.
constexpr std::array files{FontFile{"Inter", 400, "Inter-Regular.otf"},
                           FontFile{"Inter", 500, "Inter-Medium.otf"},
                           FontFile{"Inter", 600, "Inter-SemiBold.otf"},
                           FontFile{"Inter", 700, "Inter-Bold.otf"},
                           FontFile{"Figures", 400, "Inter-Regular.otf"},
                           FontFile{"Icons", 400, "MaterialIcons-Regular.ttf"},
                           FontFile{"Characters", 400, "wqy-microhei.ttc"},
                           FontFile{"RareCharacters", 400, "DroidSansFallbackFull.ttf"},
                           FontFile{"Symbols", 400, "Symbola_hint.ttf"}};
// With nine entries this is 6, the place of "Characters"; the 3 must change along with the number
// of fallbacks.
constexpr uint32_t firstFallback = files.size() - 3;

Face Open(const std::string& path, int index = 0) {
  static const FT_Library library = [] {
    FT_Library opened = nullptr;
    FT_Init_FreeType(&opened);
    return opened;
  }();
  Face face;
  if (FT_New_Face(library, path.c_str(), index, &face.outlines) != 0)
    throw InvalidData("cannot read the font " + path);
  const auto& outlines = *face.outlines;
  face.unit = 1 / static_cast<float>(outlines.units_per_EM);
  face.ascent = static_cast<float>(outlines.ascender) * face.unit;
  // FreeType counts upwards from the baseline, so a descender is usually negative there and turns
  // positive here.
  face.descent = -static_cast<float>(outlines.descender) * face.unit;
  face.underlineHeight = static_cast<float>(outlines.underline_thickness) * face.unit;
  // FreeType gives the middle of the underline, so half its thickness comes off: at 1000 units,
  // position -100 and thickness 50 make 0.1 - 0.025 = 0.075 below the baseline.
  face.underlineTop =
      -static_cast<float>(outlines.underline_position) * face.unit - face.underlineHeight / 2;
  // The HarfBuzz face holds a reference to the FreeType one, and the font holds one to that face,
  // so ours can be given up at once.
  hb_face_t* tables = hb_ft_face_create_referenced(face.outlines);
  face.shapes = hb_font_create(tables);
  hb_face_destroy(tables);
  return face;
}

// Those of the device that were needed. They follow our own in the numbering, and like those they
// are never closed.
std::deque<Face>& systemFaces = *new std::deque<Face>;

// The face for a character that ours lack, or nothing.
uint32_t FindSystemFace(uint32_t character) {
  for (uint32_t i = 0; i < systemFaces.size(); ++i) {
    if (systemFaces[i].GlyphOf(character) != 0) return files.size() + i;
  }
  const auto font = SystemFont::With(character);
  // 0 can stand for nothing because the numbers of system faces start at files.size().
  if (!font) return 0;
  try {
    // A deque that grows at its end leaves its elements in place, so references handed out by Get
    // stay valid.
    systemFaces.push_back(Open(font->path, font->index));
  } catch (const InvalidData& error) {
    Log::Warning(error.what());
    return 0;
  }
  return files.size() + systemFaces.size() - 1;
}

}  // namespace

uint32_t Face::GlyphOf(uint32_t character) const {
  hb_codepoint_t glyph = 0;
  return hb_font_get_nominal_glyph(shapes, character, &glyph) ? glyph : 0;
}

float Face::AdvanceOf(uint32_t glyph) const {
  // A new HarfBuzz font is scaled to its units per em, so the advance comes in design units and
  // becomes a share of the size.
  return static_cast<float>(hb_font_get_glyph_h_advance(shapes, glyph)) * unit;
}

uint32_t Faces::Find(const std::string& font, int weight) {
  uint32_t best = files.size();
  for (uint32_t i = 0; i < files.size(); ++i) {
    if (font != files[i].font) continue;
    // At equal distance the earlier entry stays: a weight of 450 gives 400, not 500.
    const bool isCloser = best == files.size() || std::abs(files[i].weight - weight) <
                                                      std::abs(files[best].weight - weight);
    if (isCloser) best = i;
  }
  if (best == files.size()) throw InvalidData("there is no font \"" + font + "\"");
  return best;
}

uint32_t Faces::For(uint32_t character, uint32_t wanted) {
  if (character < 0x80) return wanted;
  if (Get(wanted).GlyphOf(character) != 0) return wanted;
  // The font of Chinese has symbols, too, but those that emoji are joined of come from one font.
  constexpr uint32_t firstChinese = 0x2E80;
  // Below 0x2E80 the comparison adds 1 and the search starts at 7, past "Characters"; 0x4E00
  // starts at 6.
  for (uint32_t face = firstFallback + (character < firstChinese); face < files.size(); ++face) {
    if (Get(face).GlyphOf(character) != 0) return face;
  }
  static std::map<uint32_t, uint32_t> found;  // asking the system takes milliseconds
  // A failed search is kept as 0, too, so the device is asked just once for each character.
  const auto [place, isNew] = found.try_emplace(character);
  if (isNew) place->second = FindSystemFace(character);
  return place->second != 0 ? place->second : wanted;
}

bool Faces::IsFallback(uint32_t index) { return index >= firstFallback; }

// The first font that can be read stands in for one that can't.
const Face& Faces::Get(uint32_t index) {
  if (index >= files.size()) return systemFaces.at(index - files.size());
  static std::array<Face, files.size()> faces;
  Face& face = faces.at(index);
  // The asked index is tried first, then 0, 1, 2 and so on. The result lands in the slot of the
  // asked index, so the replacement lasts; if no file can be read, files.at throws in the end.
  for (uint32_t other = 0; !face.outlines; index = other++) {
    try {
      face = Open(Assets::Folder() + "/fonts/" + files.at(index).name);
    } catch (const InvalidData& error) {
      Log::Error(error.what());
    }
  }
  return face;
}
