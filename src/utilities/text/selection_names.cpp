/*
 * Reads, removes and exchanges the markers in names of body parts by plain text replacement and a
 * few expressions. The Clean functions chain the removals and end with one that makes every
 * separator an underscore, so markers in brackets must be handled before it. The mirror functions
 * swap a marker for its opposite, and IsMirrorNamed and IsSimilairNamed build on them and on
 * RemoveLRTag to compare two names. Nothing is kept between calls except the constant tables and
 * compiled expressions.
 */
#include "utilities/text/selection_names.h"

#include <algorithm>

#include "utilities/text/pattern.h"
#include "utilities/text/rich_text.h"
#include "utilities/text/text.h"

namespace {

using Markers = std::vector<std::string>;
// The search is exact, so both cases are listed. Underscores are needed on both sides: "arm_L_"
// has a side here, "arm_L" has none.
const Markers leftMarkers{"_L_", "_l_", "(L)", "(l)"};
const Markers rightMarkers{"_R_", "_r_", "(R)", "(r)"};

bool HasAny(const std::string& name, const Markers& markers) {
  return std::ranges::any_of(
      markers, [&](const auto& marker) { return name.find(marker) != std::string::npos; });
}

// Texts and what takes their place, one after the other.
using Replacements = std::vector<std::pair<std::string, std::string>>;

std::string ReplaceInOrder(std::string name, const Replacements& replacements) {
  // Each step works on the result of the one before, so the order of a table is part of its
  // meaning.
  for (const auto& [part, replacement] : replacements) name = ReplaceAll(name, part, replacement);
  return name;
}

// Only the first marker that the name has is exchanged.
std::string Mirror(const std::string& name, const Replacements& replacements) {
  for (const auto& [part, replacement] : replacements) {
    // Returning at once matters: going on, "_L_" would become "_R_" and then "_L_" again.
    if (name.find(part) != std::string::npos) return ReplaceAll(name, part, replacement);
  }
  return name;
}

std::vector<Pattern> PatternsOf(const std::vector<std::string>& expressions) {
  std::vector<Pattern> patterns;
  for (const auto& expression : expressions) patterns.emplace_back(expression, Pattern::IgnoreCase);
  return patterns;
}

std::string RemoveInOrder(std::string name, const std::vector<Pattern>& patterns) {
  for (const auto& pattern : patterns) name = pattern.RemoveFrom(name);
  return name;
}

const std::vector<Pattern>& DetailPatterns() {
  static const auto patterns =
      PatternsOf({"_?details(\\d+)?", "_?detail(\\d+)?", "_?layer(\\d+)?", "_?level(\\d+)?"});
  return patterns;
}

}  // namespace

bool SelectionObjectUtilities::GotLTagInName(const std::string& selectionName) {
  return HasAny(selectionName, leftMarkers);
}

bool SelectionObjectUtilities::GotRTagInName(const std::string& selectionName) {
  return HasAny(selectionName, rightMarkers);
}

bool SelectionObjectUtilities::GotLRTagInName(const std::string& selectionName) {
  return GotRTagInName(selectionName) || GotLTagInName(selectionName);
}

bool SelectionObjectUtilities::GotFrontBackTag(const std::string& selectionName) {
  // The word must be followed by "_" or the end, or stand in brackets, so "_frontal" isn't a
  // marker.
  static const Pattern tag(R"(_(front|back)(_|$)|\((front|back)\))", Pattern::IgnoreCase);
  return tag.IsIn(selectionName);
}

bool SelectionObjectUtilities::GotTopBottomTag(const std::string& selectionName) {
  static const Pattern tag(R"(_(top|bottom)(_|$)|\((top|bottom)\))", Pattern::IgnoreCase);
  return tag.IsIn(selectionName);
}

bool SelectionObjectUtilities::GotDetailsLayersTag(const std::string& selectionName) {
  return std::ranges::any_of(DetailPatterns(),
                             [&](const Pattern& pattern) { return pattern.IsIn(selectionName); });
}

std::string SelectionObjectUtilities::RemoveLRTag(const std::string& selectionName) {
  // The lookahead spares words that begin with these letters: "arm_lower" stays, while "arm_l",
  // "arm_L_" and "arm__L_" all become "arm".
  static const Pattern tag(R"(_{1,2}[lLrR](?![a-zA-Z])_?|\([lLrR]\))");
  auto name = tag.RemoveFrom(selectionName);
  // "arm_(L)" has left "arm_" by now. One underscore at the end goes even if the name had no side.
  if (name.ends_with('_')) name.pop_back();
  return name;
}

std::string SelectionObjectUtilities::RemoveLeftRightTag(const std::string& selectionName) {
  // Whole words in brackets, with blanks allowed inside, as in "( Left )"; RemoveLRTag handles the
  // single letters.
  static const Pattern tag(R"(\(\s*(left|right)\s*\))", Pattern::IgnoreCase);
  return tag.RemoveFrom(selectionName);
}

std::string SelectionObjectUtilities::RemoveBackFrontTag(const std::string& selectionName) {
  // The same forms that GotFrontBackTag and GotTopBottomTag look for, in any case.
  static const auto patterns =
      PatternsOf({"_front_", "_front$", "\\(front\\)", "_back_", "_back$", "\\(back\\)", "_top_",
                  "_top$", "\\(top\\)", "_bottom_", "_bottom$", "\\(bottom\\)"});
  return RemoveInOrder(selectionName, patterns);
}

std::string SelectionObjectUtilities::RemoveDetailsLayersTag(const std::string& selectionName) {
  return RemoveInOrder(selectionName, DetailPatterns());
}

std::string SelectionObjectUtilities::RemoveAnteriorPosterior(const std::string& selectionName) {
  // "_" counts as part of a word, so "deltoid_anterior" stays while "deltoid anterior" becomes
  // "deltoid".
  static const Pattern word("\\b(anterior|posterior)\\b", Pattern::IgnoreCase);
  return Trim(word.RemoveFrom(selectionName));
}

std::string SelectionObjectUtilities::CleanSpecialCharactersSelectionName(
    const std::string& selectionName) {
  // Longer runs stand before shorter ones, so that a run shrinks to one. Underscores end as blanks
  // to let Trim cut them at the ends: "arm-(L)" becomes "arm__L_", "arm_L_", "arm L " and at last
  // "arm_L".
  static const Replacements replacements{{"/", "_"},  {"[", "_"},    {"]", "_"},    {"-", "_"},
                                         {"(", "_"},  {")", "_"},    {"    ", " "}, {"   ", " "},
                                         {"  ", " "}, {"____", "_"}, {"___", "_"},  {"__", "_"},
                                         {"_", " "}};
  return ReplaceAll(Trim(ReplaceInOrder(selectionName, replacements)), " ", "_");
}

std::string SelectionObjectUtilities::CleanNameComplete(const std::string& selectionName) {
  // The markers go first, since the cleaning would turn "(L)" into "_L_". "Arm(L)_front_details2"
  // becomes "Arm_front_details2", "Armdetails2" and then "Arm".
  return CleanSpecialCharactersSelectionName(
      RemoveDetailsLayersTag(RemoveBackFrontTag(RemoveLRTag(selectionName))));
}

std::string SelectionObjectUtilities::CleanNameLeaveLRTag(const std::string& selectionName) {
  // The side stays but changes its form: "Arm(L)_layer1" becomes "Arm_L", which RemoveLRTag still
  // takes for a side and GotLTagInName doesn't.
  return CleanSpecialCharactersSelectionName(RemoveDetailsLayersTag(selectionName));
}

std::string SelectionObjectUtilities::CleanNameForDisplaying(const std::string& selectionName) {
  // The sides come before the single "_", which would destroy them: "deltoid_muscle_l_" is shown
  // as "Deltoid muscle(L)".
  static const Replacements replacements{{"_l_", "(L)"}, {"_r_", "(R)"}, {"   ", " "}, {"  ", " "},
                                         {"___", "_"},   {"__", " "},    {"_", " "}};
  return Trim(ReplaceInOrder(StringUtilities::FirstCharToUpper(selectionName), replacements));
}

std::string SelectionObjectUtilities::GetLRMirroredName(const std::string& selectionName) {
  // Each marker keeps its case and form on the other side. A name without one comes back
  // unchanged.
  static const Replacements sides{{"_L_", "_R_"}, {"_l_", "_r_"}, {"_R_", "_L_"}, {"_r_", "_l_"},
                                  {"(R)", "(L)"}, {"(L)", "(R)"}, {"(l)", "(r)"}, {"(r)", "(l)"}};
  return Mirror(selectionName, sides);
}

std::string SelectionObjectUtilities::GetFrontBackMirroredName(const std::string& selectionName) {
  // The forms without a second underscore catch a marker at the end, as in "hand_front". Just
  // lower case is exchanged, although GotFrontBackTag accepts any.
  static const Replacements sides{{"_front_", "_back_"}, {"_back_", "_front_"},
                                  {"_front", "_back"},   {"_back", "_front"},
                                  {"(front)", "(back)"}, {"(back)", "(front)"}};
  return Mirror(selectionName, sides);
}

std::string SelectionObjectUtilities::GetTopBottomMirroredName(const std::string& selectionName) {
  // The exact, lower-case rules of the front and back names hold here, too: "lid_top" becomes
  // "lid_bottom".
  static const Replacements sides{{"_top_", "_bottom_"}, {"_bottom_", "_top_"},
                                  {"_top", "_bottom"},   {"_bottom", "_top"},
                                  {"(top)", "(bottom)"}, {"(bottom)", "(top)"}};
  return Mirror(selectionName, sides);
}

std::string SelectionObjectUtilities::AddUnderscoredLTagToName(const std::string& selectionName) {
  // RemoveLRTag takes up to two underscores before the letter, so it turns "arm__L_" back into
  // "arm".
  return selectionName + "__L_";
}

std::string SelectionObjectUtilities::AddUnderscoredRTagToName(const std::string& selectionName) {
  return selectionName + "__R_";
}

bool SelectionObjectUtilities::IsMirrorNamed(const std::string& name, const std::string& other) {
  // Upper case on both sides makes the comparison blind to case: "Arm_l_" fits "arm_R_". The form
  // must agree, so "arm(L)" doesn't fit "arm_R_". Names without a side fit if they are equal.
  return GetLRMirroredName(ToUpper(name)) == ToUpper(other);
}

bool SelectionObjectUtilities::IsSimilairNamed(const std::string& name, const std::string& other) {
  // Here the form and the side don't matter: "Arm_L_" and "arm(r)" both come down to "ARM".
  return RemoveLRTag(ToUpper(name)) == ToUpper(RemoveLRTag(other));
}
