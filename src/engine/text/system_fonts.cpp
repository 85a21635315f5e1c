/*
 * Finds an installed font for a single character through fontconfig. Characters that can't be
 * shown are turned away before any search. The rest become a pattern that asks for the character,
 * outlines and a sans-serif family. Fontconfig answers with the nearest font, which may lack any
 * of these, so the answer is checked before its path and index are handed out.
 */
#include "engine/text/system_fonts.h"

#include <fontconfig/fontconfig.h>
#include <memory>
#include <unicode/uchar.h>

namespace {

template <auto destroy>
struct Destroy {
  template <class T>
  void operator()(T* thing) const {
    destroy(thing);
  }
};
using Pattern = std::unique_ptr<FcPattern, Destroy<FcPatternDestroy>>;
using Config = std::unique_ptr<FcConfig, Destroy<FcConfigDestroy>>;
using Characters = std::unique_ptr<FcCharSet, Destroy<FcCharSetDestroy>>;

bool CanBeShown(uint32_t character) {
  const auto direction = u_charDirection(static_cast<UChar32>(character));
  const auto kind = u_charType(static_cast<UChar32>(character));
  return direction != U_RIGHT_TO_LEFT && direction != U_RIGHT_TO_LEFT_ARABIC &&
         kind != U_PRIVATE_USE_CHAR && kind != U_UNASSIGNED && kind != U_CONTROL_CHAR;
}

}  // namespace

std::optional<SystemFont> SystemFont::With(uint32_t character) {
  if (!CanBeShown(character)) return std::nullopt;
  // Loaded once, by the first call that gets this far, and kept for all later ones.
  static const Config config(FcInitLoadConfigAndFonts());
  const Characters wanted(FcCharSetCreate());
  FcCharSetAddChar(wanted.get(), character);
  const Pattern pattern(FcPatternCreate());
  FcPatternAddCharSet(pattern.get(), FC_CHARSET, wanted.get());
  FcPatternAddBool(pattern.get(), FC_OUTLINE, FcTrue);
  FcPatternAddString(pattern.get(), FC_FAMILY, reinterpret_cast<const FcChar8*>("sans-serif"));
  // FcFontMatch expects both substitutions to have been made, and the wishes above must be in the
  // pattern before them so that the configuration's rules can see them.
  FcConfigSubstitute(config.get(), pattern.get(), FcMatchPattern);
  FcDefaultSubstitute(pattern.get());

  FcResult result = FcResultNoMatch;
  const Pattern font(FcFontMatch(config.get(), pattern.get(), &result));
  FcCharSet* characters = nullptr;
  FcChar8* path = nullptr;
  FcBool hasOutlines = FcFalse;  // emoji may come as pictures
  SystemFont found;
  if (!font || FcPatternGetCharSet(font.get(), FC_CHARSET, 0, &characters) != FcResultMatch ||
      !FcCharSetHasChar(characters, character) ||
      FcPatternGetBool(font.get(), FC_OUTLINE, 0, &hasOutlines) != FcResultMatch || !hasOutlines ||
      FcPatternGetString(font.get(), FC_FILE, 0, &path) != FcResultMatch) {
    return std::nullopt;  // the nearest is no help
  }
  // Without an index in the pattern, found.index stays 0, the first font of its file.
  FcPatternGetInteger(font.get(), FC_INDEX, 0, &found.index);
  // The path belongs to the font's pattern, which is destroyed on return, so it is copied.
  found.path = reinterpret_cast<const char*>(path);
  return found;
}
