#pragma once
#include <optional>
#include <string>
#include <vector>

struct Color;

// Rich text that shows what somebody has written as it is: a typed "<b>" makes nothing bold.
// Whatever comes from a user goes through here before it reaches a label, a popup or a notice.
std::string AsTyped(const std::string& text);
// The same, with each place of a keyword marked as searches mark it.
std::string AsTyped(const std::string& text, const std::string& keyword);

// Texts for rich-text labels, search results and file names.
namespace StringUtilities {

// Each place of the target outside of markup tags, as a search finds it, between two tags.
std::string WrapWithTagsPreservingCase(const std::string& input, const std::string& target,
                                       const std::string& openingTag,
                                       const std::string& closingTag);

// A piece of the text with the first match of the keyword in its middle; no line limit with 0.
std::string GetNumberOfCharactersSurroundingKeyword(const std::string& text,
                                                    const std::string& keyword, int charNr,
                                                    int maxLines);

std::string ColorizeAndUnderlineLinksInText(const std::string& input, const Color& color);
std::string TagStringWithStyleTag(const std::string& input, const std::string& styleTagName);
std::string TagStringWithFontTag(const std::string& input, const std::string& fontType);
std::string ReplaceQuotedWordsWithQuoteStyleTags(const std::string& input);

std::string SanitizeFileName(const std::string& fileName);
std::optional<std::string> ExtractLineWithString(const std::string& input,
                                                 const std::string& targetString);
std::vector<std::string> SplitLines(const std::string& text,
                                    const std::vector<std::string>& splitBy);
std::string ListToString(const std::vector<std::string>& text, bool newLineEachItem);
std::string FirstCharToUpper(const std::string& input);

std::string RemoveNewLinesAtStart(const std::string& input);
std::string RemoveNewLinesAtEnd(const std::string& input);
std::string RemoveEmptySpacesAtStartOfLine(const std::string& input);
std::string CleanTooMultiWhiteSpacesInARowToOneMax(const std::string& input);
std::string CleanupMultiNewLineSymbolsInARowToOneMax(const std::string& input);

}  // namespace StringUtilities

namespace MathUtilities {
int GCD(int a, int b);
float CalculateAspectRatioFloat(int width, int height);  // 0 for a picture without height
}  // namespace MathUtilities
