/*
 * Turns a text into bare comparable letters and keeps for each the bytes it came from, so that
 * searches run on letters and answer in places of the original text. The constructor sends each
 * character through a table or through ICU's decomposition and case folding. letters_ and places_
 * run side by side with equal length, and a hole between neighbouring places is the one record of
 * where a word ends.
 */
#include "utilities/text/plain_letters.h"

#include <algorithm>
#include <array>
#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/utf8.h>

namespace {

constexpr size_t none = std::u32string::npos;

// What a letter is compared as.
struct Part {
  enum class Kind { Letter, Accent, Apostrophe, Gap };  // an apostrophe in a word doesn't end it
  char32_t letter;
  Kind kind;
};
using Parts = std::vector<Part>;

Part::Kind KindOf(UChar32 letter) {
  // Apostrophes come first because u_ispunct would make them gaps. Symbols such as "+" aren't
  // punctuation to ICU and count as letters.
  if (letter == '\'' || letter == 0x2019) return Part::Kind::Apostrophe;
  if (u_charType(letter) == U_NON_SPACING_MARK) return Part::Kind::Accent;
  const bool isGap = u_isUWhiteSpace(letter) || u_ispunct(letter) || u_iscntrl(letter);
  return isGap ? Part::Kind::Gap : Part::Kind::Letter;
}

// A letter apart from its accents, and what stands for several, or for the wide forms of Chinese
// keyboards, in its usual letters.
Parts PartsOf(UChar32 letter) {
  const bool isChinese = letter >= 0x4e00 && letter < 0xa000;
  if (isChinese) return {{static_cast<char32_t>(letter), Part::Kind::Letter}};
  UErrorCode status = U_ZERO_ERROR;
  static const auto* normalizer = icu::Normalizer2::getNFKDInstance(status);
  icu::UnicodeString decomposed;
  if (!normalizer || !normalizer->getDecomposition(letter, decomposed)) decomposed = letter;
  // Full case folding can lengthen the text: "ß" becomes "ss", two parts for one character.
  decomposed.foldCase();
  Parts parts;
  for (int32_t at = 0; at < decomposed.length(); at = decomposed.moveIndex32(at, 1)) {
    const UChar32 part = decomposed.char32At(at);
    parts.push_back({static_cast<char32_t>(part), KindOf(part)});
  }
  return parts;
}

// A search reads thousands of notes at each key, so the usual letters are looked up.
struct UsualLetters {
  static constexpr size_t asciiEnd = 0x80, latinEnd = 0x250;
  std::array<char32_t, asciiEnd> ascii{};  // nothing for a gap
  std::array<Parts, latinEnd> latin;

  UsualLetters() {
    for (size_t i = 0; i < latinEnd; ++i) latin[i] = PartsOf(static_cast<UChar32>(i));
    for (size_t i = 0; i < asciiEnd; ++i) {
      if (latin[i][0].kind == Part::Kind::Letter) ascii[i] = latin[i][0].letter;
    }
  }
};

}  // namespace

PlainLetters::PlainLetters(std::string_view text, Accents accents) {
  static const UsualLetters usual;
  // One letter for each byte is enough for ASCII, so the short path below writes without a check.
  // The length has to fit the int32_t that ICU's macro counts with.
  letters_.resize(text.size());
  places_.resize(text.size());
  size_t count = 0;
  const auto length = static_cast<int32_t>(text.size());
  for (int32_t i = 0; i < length;) {
    const auto begin = static_cast<uint32_t>(i);
    const auto byte = static_cast<unsigned char>(text[begin]);
    // The apostrophe takes the long way, since it may have to stretch the place of the letter
    // before it.
    if (byte < UsualLetters::asciiEnd && byte != '\'') {
      letters_[count] = usual.ascii[byte];
      places_[count] = {begin, begin + 1};
      count += usual.ascii[byte] != 0;  // else the next letter takes this place
      ++i;
      continue;
    }
    UChar32 letter = 0;
    U8_NEXT(text.data(), i, length, letter);
    const auto end = static_cast<uint32_t>(i);
    // U8_NEXT gives a negative letter for malformed bytes, which must not become an index of the
    // table.
    const bool isLatin = letter >= 0 && letter < static_cast<UChar32>(UsualLetters::latinEnd);
    const Parts unusual = isLatin ? Parts() : PartsOf(letter);
    const Parts& parts = isLatin ? usual.latin[static_cast<size_t>(letter)] : unusual;
    // "ǖ" has 2 bytes but decomposes into "u" and two accents, so 3 parts need more room.
    if (parts.size() > end - begin) {  // more than the bytes that it had
      letters_.resize(letters_.size() + parts.size());
      places_.resize(letters_.size());
    }
    for (const Part& part : parts) {
      using enum Part::Kind;
      if (part.kind == Letter || (part.kind == Accent && accents == Accents::Kept)) {
        letters_[count] = part.letter;
        places_[count++] = {begin, end};
      } else if (part.kind != Gap && count > 0 && places_[count - 1].end == begin) {
        // In "don't" the "n" grows from bytes 2-3 to 2-4, so the "t" at 4 follows no gap and the
        // word stays one.
        places_[count - 1].end = end;
      }
    }
  }
  letters_.resize(count);
  places_.resize(count);
}

size_t PlainLetters::Find(const PlainLetters& keyword, size_t from) const {
  const std::u32string& sought = keyword.letters_;
  for (size_t at = letters_.find(sought, from); at != none; at = letters_.find(sought, at + 1)) {
    bool goesOn = false;
    for (size_t i = 1; i < sought.size(); ++i) {
      // "ear" meets "the arm" at letter 2, but its "a" follows a gap that the keyword lacks and
      // its "e" starts no word, so the search goes on. Digits are exempt, which lets "st36" fit
      // "ST 36".
      goesOn = goesOn || (FollowsGap(at + i) && !keyword.FollowsGap(i) &&
                          !u_isdigit(static_cast<UChar32>(sought[i])));
    }
    if (!goesOn || FollowsGap(at)) return at;
  }
  return none;
}

std::vector<PlainLetters::Place> PlainLetters::PlacesOf(const PlainLetters& keyword) const {
  std::vector<Place> found;
  const size_t count = keyword.Count();
  // With a step of 0 the loop below would never end.
  if (count == 0) return found;
  for (size_t at = 0; (at = Find(keyword, at)) != none; at += count) {
    found.push_back({places_[at].begin, places_[at + count - 1].end});
  }
  return found;
}

bool PlainLetters::Contains(const PlainLetters& keyword) const {
  return keyword.Count() == 0 || Find(keyword, 0) != none;
}

// A letter is found with all its kept accents: "du" doesn't begin "dünn".
bool PlainLetters::FindsWord(const PlainLetters& beginning, bool isWhole) const {
  const std::u32string& sought = beginning.letters_;
  for (size_t at = letters_.find(sought); at != none; at = letters_.find(sought, at + 1)) {
    const size_t end = at + sought.size();
    const bool isEnd = end == letters_.size() || FollowsGap(end);
    const bool fits = isEnd || (!isWhole && u_charType(static_cast<UChar32>(letters_[end])) !=
                                                U_NON_SPACING_MARK);
    // An empty beginning is found at 0 even in an empty text; the size test then keeps FollowsGap
    // from being needed.
    if (fits && (at == letters_.size() || FollowsGap(at))) return true;
  }
  return false;
}

bool IsFoundIn(std::string_view text, const PlainLetters& keyword) {
  // The text drops its accents here, so the keyword must have been made without them, too.
  return PlainLetters(text).Contains(keyword);
}
