#include "utilities/text/rich_text.h"

#include <algorithm>
#include <numeric>

#include "engine/core/log.h"
#include "utilities/text/colors.h"
#include "utilities/text/pattern.h"
#include "utilities/text/text.h"

namespace {

// The lines around the first one with the keyword.
std::string KeepLines(const std::string& text, const Pattern& keyword, int maxLines) {
  const auto lines = Split(text, {"\n"});
  const auto count = static_cast<int>(lines.size());
  if (count <= maxLines) return text;
  const auto hit =
      std::ranges::find_if(lines, [&](const auto& line) { return keyword.IsIn(line); });
  const auto index = hit == lines.end() ? 0 : static_cast<int>(hit - lines.begin());
  const int last = std::min(count, std::max(0, index - maxLines / 2) + maxLines);
  return Join({lines.begin() + last - maxLines, lines.begin() + last}, "\n");
}

}  // namespace

std::string AsTyped(const std::string& text) { return ReplaceAll(text, "<", "<lt>"); }

std::string AsTyped(const std::string& text, const std::string& keyword) {
  if (keyword.empty()) return AsTyped(text);
  const Pattern keywordOrBracket("(" + Pattern::Escape(keyword) + ")|<", Pattern::IgnoreCase);
  return keywordOrBracket.Replace(text, [](const Pattern::Match& match) {
    const std::string found = AsTyped(std::string(match.groups[0]));
    return match.groups[1].empty() ? found : "<b><color=red>" + found + "</color></b>";
  });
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
  // Whole tags match first and are passed over, so that only text is left for the target.
  const Pattern tagOrTarget("<[^<>]*>|(" + Pattern::Escape(target) + ")", Pattern::IgnoreCase);
  return tagOrTarget.Replace(input, [&](const Pattern::Match& match) {
    const std::string found(match.groups[0]);
    return match.groups[1].empty() ? found : openingTag + found + closingTag;
  });
}

std::string StringUtilities::GetNumberOfCharactersSurroundingKeyword(const std::string& text,
                                                                     const std::string& keyword,
                                                                     int charNr, int maxLines) {
  if (text.empty() || keyword.empty()) return text;
  const Pattern search(keyword, Pattern::Literal | Pattern::IgnoreCase);
  const auto match = search.Find(text);
  if (!match) return text;

  const auto start = MovePosition(text, match->start, -(charNr / 2));
  const auto end = MovePosition(text, match->end, charNr / 2);
  static const Pattern multipleNewlines("(\\r?\\n){2,}");
  auto snippet = Trim(multipleNewlines.Replace(text.substr(start, end - start), "\n"));
  if (maxLines > 0) snippet = KeepLines(snippet, search, maxLines);
  return (start > 0 ? "..." : "") + snippet + (end < text.size() ? "..." : "");
}

std::string StringUtilities::ColorizeAndUnderlineLinksInText(const std::string& input,
                                                             const Color& color) {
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
  static const Pattern quoted("\".*?\"");
  const auto tagged = quoted.Replace(input, [](const Pattern::Match& match) {
    return TagStringWithStyleTag(std::string(match.groups[0]), "Quote");
  });
  return ReplaceAll(ReplaceAll(tagged, "\\\"", ""), "\"", "");
}

std::string StringUtilities::SanitizeFileName(const std::string& fileName) {
  // What any system forbids, since pictures and backups travel between devices.
  static const Pattern unsafe(R"([\x00-\x08\x0E-\x1F"<>|*?\\/]+|[:.\s])");
  return unsafe.Replace(fileName, "_");
}

std::optional<std::string> StringUtilities::ExtractLineWithString(const std::string& input,
                                                                  const std::string& targetString) {
  for (auto& line : Split(input, {"\n"})) {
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
  const auto end = MovePosition(input, 0, 1);
  return ToUpper(input.substr(0, end)) + input.substr(end);
}

std::string StringUtilities::RemoveNewLinesAtStart(const std::string& input) {
  return input.substr(std::min(input.find_first_not_of('\n'), input.size()));
}

std::string StringUtilities::RemoveNewLinesAtEnd(const std::string& input) {
  return input.substr(0, input.find_last_not_of('\n') + 1);
}

std::string StringUtilities::RemoveEmptySpacesAtStartOfLine(const std::string& input) {
  static const Pattern leadingSpace("^\\s+");
  const bool applies = input.starts_with(' ') && !Trim(input).empty();
  return applies ? leadingSpace.RemoveFrom(input) : input;
}

std::string StringUtilities::CleanTooMultiWhiteSpacesInARowToOneMax(const std::string& input) {
  static const Pattern blanks(" {2,}");
  return blanks.Replace(input, " ");
}

std::string StringUtilities::CleanupMultiNewLineSymbolsInARowToOneMax(const std::string& input) {
  return ReplaceAll(ReplaceAll(ReplaceAll(input, "\t", ""), "\n\n\n", "\n"), "\n\n", "\n");
}

int MathUtilities::GCD(int a, int b) { return std::gcd(a, b); }

float MathUtilities::CalculateAspectRatioFloat(int width, int height) {
  return height == 0 ? 0 : static_cast<float>(width) / static_cast<float>(height);
}
