/*
 * Builds the strings that labels, search results and file names need: it escapes typed text, marks
 * keywords, cuts snippets and tidies blanks and line breaks. Keywords are located by PlainLetters,
 * whose byte places are applied to the original text, so what is marked keeps its own case and
 * accents. Markup is recognized with Pattern. The functions share no state but their compiled
 * expressions, which are built at the first call and kept.
 */
#include "utilities/text/rich_text.h"

#include <algorithm>
#include <functional>
#include <numeric>

#include "engine/core/log.h"
#include "utilities/text/colors.h"
#include "utilities/text/pattern.h"
#include "utilities/text/plain_letters.h"
#include "utilities/text/text.h"

namespace {

// Marks each place of a keyword; all parts of the text go through what makes them markup.
std::string Mark(const std::string& text, const std::string& keyword, const std::string& openingTag,
                 const std::string& closingTag,
                 const std::function<std::string(const std::string&)>& toMarkup) {
  std::string marked;
  size_t done = 0;
  // For "san" in "Zúsānlǐ" the place is bytes 3 to 7, so "sān" goes between the tags as it was
  // written.
  for (const auto& place : PlainLetters(text).PlacesOf(PlainLetters(keyword))) {
    // The tags themselves bypass toMarkup, or escaping would make them visible text.
    marked += toMarkup(text.substr(done, place.begin - done)) + openingTag +
              toMarkup(text.substr(place.begin, place.end - place.begin)) + closingTag;
    done = place.end;
  }
  return marked + toMarkup(text.substr(done));
}

// The lines around the first one with the keyword.
std::string KeepLines(const std::string& text, const std::string& keyword, int maxLines) {
  const auto lines = Split(text, {"\n"});
  const PlainLetters letters(keyword);
  const auto count = static_cast<int>(lines.size());
  if (count <= maxLines) return text;
  // Lines are searched one by one, so a keyword that runs over a line break is found in none of
  // them, and the first lines are kept.
  const auto hit =
      std::ranges::find_if(lines, [&](const auto& line) { return IsFoundIn(line, letters); });
  const auto index = hit == lines.end() ? 0 : static_cast<int>(hit - lines.begin());
  const int last = std::min(count, std::max(0, index - maxLines / 2) + maxLines);
  return Join({lines.begin() + last - maxLines, lines.begin() + last}, "\n");
}

}  // namespace

// Changing "<" is enough, since no tag can open without it.
std::string AsTyped(const std::string& text) { return ReplaceAll(text, "<", "<lt>"); }

std::string AsTyped(const std::string& text, const std::string& keyword) {
  // Marking comes before escaping: in escaped text the keyword "lt" would be found inside the
  // escapes.
  return Mark(text, keyword, "<b><color=red>", "</color></b>",
              [](const std::string& part) { return AsTyped(part); });
}

std::string StringUtilities::WrapWithTagsPreservingCase(const std::string& input,
                                                        const std::string& target,
                                                        const std::string& openingTag,
                                                        const std::string& closingTag) {
  if (input.empty()) {
    Log::Error("input cannot be null!");
    return "";
  }
  if (target.empty()) return input;
  // The last alternative takes a "<" that closes nowhere, as in "1 < 2". Each piece of text
  // between tags is searched alone, so a target split by a tag isn't marked.
  static const Pattern tagOrText("<[^<>]*>|[^<]+|<");
  return tagOrText.Replace(input, [&](const Pattern::Match& match) {
    const std::string part(match.groups[0]);
    return part.starts_with('<') ? part
                                 : Mark(part, target, openingTag, closingTag, std::identity());
  });
}

std::string StringUtilities::GetNumberOfCharactersSurroundingKeyword(const std::string& text,
                                                                     const std::string& keyword,
                                                                     int charNr, int maxLines) {
  if (text.empty() || keyword.empty()) return text;
  const auto places = PlainLetters(text).PlacesOf(PlainLetters(keyword));
  // A keyword without letters, such as "-", has no places either and gives the whole text.
  if (places.empty()) return text;

  // charNr counts what surrounds the keyword, half on each side: 40 asks for 20 before and 20
  // after it.
  const auto start = MovePosition(text, places.front().begin, -(charNr / 2));
  const auto end = MovePosition(text, places.front().end, charNr / 2);
  static const Pattern multipleNewlines("(\\r?\\n){2,}");
  // Empty lines go before KeepLines counts, so they don't use up its limit.
  auto snippet = Trim(multipleNewlines.Replace(text.substr(start, end - start), "\n"));
  if (maxLines > 0) snippet = KeepLines(snippet, keyword, maxLines);
  // The dots tell of text cut off by charNr, not of lines that KeepLines dropped.
  return (start > 0 ? "..." : "") + snippet + (end < text.size() ? "..." : "");
}

std::string StringUtilities::ColorizeAndUnderlineLinksInText(const std::string& input,
                                                             const Color& color) {
  // The lazy ".*?" ends at the nearest closing tag, so two links in a text are coloured apart.
  static const Pattern link("<link=\"[^\"]+\">.*?</link>", Pattern::DotMatchesAll);
  const auto opening = "<color=#" + ToHexWithAlpha(color) + "><u>";
  return link.Replace(input, [&](const Pattern::Match& match) {
    return opening + std::string(match.groups[0]) + "</u></color>";
  });
}

std::string StringUtilities::TagStringWithStyleTag(const std::string& input,
                                                   const std::string& styleTagName) {
  return "<style=" + styleTagName + ">" + input + "</style>";
}

std::string StringUtilities::TagStringWithFontTag(const std::string& input,
                                                  const std::string& fontType) {
  return "<" + fontType + ">" + input + "</" + fontType + ">";
}

std::string StringUtilities::ReplaceQuotedWordsWithQuoteStyleTags(const std::string& input) {
  // "." stops at a line break, so a quote that runs over two lines gets no style.
  static const Pattern quoted("\".*?\"");
  const auto tagged = quoted.Replace(input, [](const Pattern::Match& match) {
    return TagStringWithStyleTag(std::string(match.groups[0]), "Quote");
  });
  // The marks are removed only now, since the expression needed them. Escaped ones go first, or
  // their backslashes would stay behind.
  return ReplaceAll(ReplaceAll(tagged, "\\\"", ""), "\"", "");
}

std::string StringUtilities::SanitizeFileName(const std::string& fileName) {
  // What any system forbids, since pictures and backups travel between devices.
  static const Pattern unsafe(R"([\x00-\x08\x0E-\x1F"<>|*?\\/]+|[:.\s])");
  // A run of forbidden characters becomes one "_", but each colon, dot and white space its own:
  // "a<>b: c.png" gives "a_b__c_png". An extension has to be added afterwards to keep its dot.
  return unsafe.Replace(fileName, "_");
}

std::optional<std::string> StringUtilities::ExtractLineWithString(const std::string& input,
                                                                  const std::string& targetString) {
  for (auto& line : Split(input, {"\n"})) {
    // An exact comparison, with case and accents, unlike the keyword searches above.
    if (line.find(targetString) != std::string::npos) return std::move(line);
  }
  return std::nullopt;
}

std::vector<std::string> StringUtilities::SplitLines(const std::string& text,
                                                     const std::vector<std::string>& splitBy) {
  return Split(text, splitBy);
}

std::string StringUtilities::ListToString(const std::vector<std::string>& text,
                                          bool newLineEachItem) {
  return Join(text, newLineEachItem ? "\n" : "");
}

std::string StringUtilities::FirstCharToUpper(const std::string& input) {
  // The first character may have several bytes, so its end isn't simply 1.
  const auto end = MovePosition(input, 0, 1);
  return ToUpper(input.substr(0, end)) + input.substr(end);
}

std::string StringUtilities::RemoveNewLinesAtStart(const std::string& input) {
  // For a text of nothing but line breaks the search gives npos, which substr would throw on; the
  // size gives an empty text.
  return input.substr(std::min(input.find_first_not_of('\n'), input.size()));
}

std::string StringUtilities::RemoveNewLinesAtEnd(const std::string& input) {
  // Here npos + 1 wraps to 0, so a text of only line breaks becomes empty.
  return input.substr(0, input.find_last_not_of('\n') + 1);
}

std::string StringUtilities::RemoveEmptySpacesAtStartOfLine(const std::string& input) {
  static const Pattern leadingSpace("^\\s+");
  // A text of nothing but blanks stays as it is. Without MatchLineEnds "^" is the start of the
  // text, so later lines keep their blanks.
  const bool applies = input.starts_with(' ') && !Trim(input).empty();
  return applies ? leadingSpace.RemoveFrom(input) : input;
}

std::string StringUtilities::CleanTooMultiWhiteSpacesInARowToOneMax(const std::string& input) {
  static const Pattern blanks(" {2,}");
  return blanks.Replace(input, " ");
}

std::string StringUtilities::CleanupMultiNewLineSymbolsInARowToOneMax(const std::string& input) {
  // Tabs go first, so that line breaks with only tabs between them become neighbours: "a\n\t\nb"
  // gives "a\nb".
  return ReplaceAll(ReplaceAll(ReplaceAll(input, "\t", ""), "\n\n\n", "\n"), "\n\n", "\n");
}

// The result has no sign, so -4 and 6 give 2; it is 0 only if both are 0.
int MathUtilities::GCD(int a, int b) { return std::gcd(a, b); }

float MathUtilities::CalculateAspectRatioFloat(int width, int height) {
  // Both are converted before the division, or 4 by 3 would give 1.
  return height == 0 ? 0 : static_cast<float>(width) / static_cast<float>(height);
}
