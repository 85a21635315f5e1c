/*
 * Changes, cuts, compares and measures UTF-8 texts, with ICU reading the letters where their case,
 * width or white space matters. MapLetters carries both case changes, and ReadTable is put
 * together from ReplaceAll, Split and Trim. The collator is the one thing kept between calls.
 */
#include "utilities/text/text.h"

#include <memory>
#include <unicode/coll.h>
#include <unicode/uchar.h>
#include <unicode/utf8.h>

namespace {

// The result can differ from the text in bytes, since the two cases of a letter may differ in
// width; the reserved size is just a first guess.
std::string MapLetters(std::string_view text, UChar32 (*map)(UChar32)) {
  std::string mapped;
  mapped.reserve(text.size());
  const auto length = static_cast<int32_t>(text.size());
  for (int32_t i = 0; i < length;) {
    const int32_t start = i;
    UChar32 letter = 0;
    U8_NEXT(text.data(), i, length, letter);
    if (letter < 0) {  // bytes that are no text stay as they are
      mapped.append(text.substr(static_cast<size_t>(start), static_cast<size_t>(i - start)));
      continue;
    }
    char bytes[U8_MAX_LENGTH];
    int32_t size = 0;
    // The append checks no bounds, which works because a letter takes at most U8_MAX_LENGTH bytes.
    U8_APPEND_UNSAFE(bytes, size, map(letter));
    mapped.append(bytes, static_cast<size_t>(size));
  }
  return mapped;
}

}  // namespace

std::string ToUpper(std::string_view text) { return MapLetters(text, u_toupper); }
std::string ToLower(std::string_view text) { return MapLetters(text, u_tolower); }

std::string Trim(std::string_view text) {
  int32_t start = 0;
  auto end = static_cast<int32_t>(text.size());
  // next runs one letter ahead and start follows if that was white space, so the break leaves
  // start in front of the first letter to keep. In a blank text start reaches end, and the second
  // loop doesn't run.
  for (int32_t next = start; start < end; start = next) {
    UChar32 letter = 0;
    U8_NEXT(text.data(), next, end, letter);
    if (letter < 0 || !u_isUWhiteSpace(letter)) break;
  }
  for (int32_t next = end; start < end; end = next) {
    UChar32 letter = 0;
    U8_PREV(text.data(), start, next, letter);
    if (letter < 0 || !u_isUWhiteSpace(letter)) break;
  }
  return std::string(text.substr(static_cast<size_t>(start), static_cast<size_t>(end - start)));
}

std::string ReplaceAll(std::string text, std::string_view part, std::string_view replacement) {
  // An empty part is found at every position, so the loop below would not end.
  if (part.empty()) return text;
  // The search goes on behind the replacement: with "a" replaced by "aa", "aba" becomes "aabaa"
  // and what was put in is not replaced again.
  for (size_t at = text.find(part); at != std::string::npos;
       at = text.find(part, at + replacement.size())) {
    text.replace(at, part.size(), replacement);
  }
  return text;
}

std::vector<std::string> Split(std::string_view text, const std::vector<std::string>& separators) {
  std::vector<std::string> parts;
  for (size_t start = 0;;) {
    size_t end = std::string_view::npos;
    size_t width = 0;
    for (const auto& separator : separators) {
      const auto found = separator.empty() ? end : text.find(separator, start);
      // A later separator has to be found strictly earlier to win, so "a--b" split at "-" and "--"
      // gives "a", "" and "b". An empty separator yields end and is passed over.
      if (found >= end) continue;
      end = found;
      width = separator.size();
    }
    parts.emplace_back(text.substr(start, end - start));
    if (end == std::string_view::npos) return parts;
    start = end + width;
  }
}

std::vector<std::vector<std::string>> ReadTable(std::string_view text, TableCells cells) {
  std::vector<std::vector<std::string>> rows;
  // A "\r\n" becomes two line ends, and the blank line between them is dropped below.
  for (const std::string& ended : Split(ReplaceAll(std::string(text), "\r", "\n"), {"\n"})) {
    const std::string line = Trim(ended);
    if (line.empty()) continue;
    rows.push_back(Split(line, {";"}));
    if (cells == TableCells::AsTheyStand) continue;
    for (std::string& cell : rows.back()) cell = Trim(cell);
  }
  return rows;
}

std::string Join(const std::vector<std::string>& parts, std::string_view separator) {
  std::string joined;
  for (const auto& part : parts) {
    // Addresses are compared because a later part may have the same text as the first.
    if (&part != &parts.front()) joined += separator;
    joined += part;
  }
  return joined;
}

int CompareInLanguageOrder(const std::string& a, const std::string& b) {
  UErrorCode error = U_ZERO_ERROR;
  // Made at the first call and then kept, in ICU's default locale of that moment. If it can't be
  // made, the bytes decide the order.
  static const std::unique_ptr<icu::Collator> collator(icu::Collator::createInstance(error));
  if (!collator) return a.compare(b);
  return collator->compareUTF8(a, b, error);
}

size_t Utf16Length(std::string_view text) {
  size_t count = 0;
  const auto length = static_cast<int32_t>(text.size());
  for (int32_t i = 0; i < length;) {
    UChar32 letter = 0;
    U8_NEXT(text.data(), i, length, letter);
    // A letter above 0xFFFF takes two UTF-16 units. A faulty sequence comes as a negative letter
    // and counts as one.
    count += letter > 0xFFFF ? 2 : 1;
  }
  return count;
}

size_t MovePosition(std::string_view text, size_t position, int characters) {
  const auto* bytes = reinterpret_cast<const uint8_t*>(text.data());
  const auto length = static_cast<int32_t>(text.size());
  // A position behind the end counts as the end. The macros stop at both ends too: in a text of
  // one three-byte letter, five characters forward from 0 lead to 3.
  auto at = static_cast<int32_t>(std::min(position, text.size()));
  if (characters < 0) {
    U8_BACK_N(bytes, 0, at, -characters);
  } else {
    U8_FWD_N(bytes, at, length, characters);
  }
  return static_cast<size_t>(at);
}
