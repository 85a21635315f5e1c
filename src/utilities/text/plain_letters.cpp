#include "utilities/text/plain_letters.h"

#include <algorithm>
#include <array>
#include <unicode/normalizer2.h>
#include <unicode/uchar.h>
#include <unicode/utf8.h>

namespace {

constexpr size_t none = std::u32string::npos;

bool IsLeftOut(UChar32 letter) {
  return u_isUWhiteSpace(letter) || u_ispunct(letter) || u_iscntrl(letter);
}
bool IsAccent(UChar32 letter) { return u_charType(letter) == U_NON_SPACING_MARK; }
bool IsApostrophe(UChar32 letter) { return letter == '\'' || letter == 0x2019; }  // ends no word

// A letter apart from its accents, and what stands for several, or for the wide forms of Chinese
// keyboards, in its usual letters.
icu::UnicodeString PartsOf(UChar32 letter) {
  UErrorCode status = U_ZERO_ERROR;
  static const auto* parts = icu::Normalizer2::getNFKDInstance(status);
  icu::UnicodeString decomposed;
  if (!parts || !parts->getDecomposition(letter, decomposed)) decomposed = letter;
  return decomposed.foldCase();
}

// Most letters are among these, and a search reads thousands of notes at each key.
std::array<char32_t, 0x80> LettersOfAscii() {  // nothing for what is left out
  std::array<char32_t, 0x80> letters{};
  for (UChar32 letter = 0; letter < 0x80; ++letter) {
    if (!IsLeftOut(letter)) letters[letter] = static_cast<char32_t>(u_tolower(letter));
  }
  return letters;
}

}  // namespace

PlainLetters::PlainLetters(std::string_view text, Accents accents) {
  static const auto lettersOfAscii = LettersOfAscii();
  letters_.reserve(text.size());
  places_.reserve(text.size());
  const auto length = static_cast<int32_t>(text.size());
  for (int32_t i = 0; i < length;) {
    const auto begin = static_cast<size_t>(i);
    UChar32 letter = 0;
    U8_NEXT(text.data(), i, length, letter);
    const Place place{begin, static_cast<size_t>(i)};
    if (letter >= 0 && letter < 0x80 && !IsApostrophe(letter)) {
      if (const char32_t plain = lettersOfAscii[letter]) {
        letters_.push_back(plain);
        places_.push_back(place);
      }
      continue;
    }
    const auto add = [&](UChar32 part) {
      if (IsApostrophe(part) || (accents == Accents::Dropped && IsAccent(part))) {
        if (!places_.empty()) places_.back().end = place.end;
      } else if (!IsLeftOut(part)) {
        letters_.push_back(static_cast<char32_t>(part));
        places_.push_back(place);
      }
    };
    const icu::UnicodeString parts = PartsOf(letter);
    for (int32_t at = 0; at < parts.length(); at = parts.moveIndex32(at, 1))
      add(parts.char32At(at));
  }
}

size_t PlainLetters::Find(const PlainLetters& keyword, size_t from) const {
  const std::u32string& sought = keyword.letters_;
  for (size_t at = letters_.find(sought, from); at != none; at = letters_.find(sought, at + 1)) {
    bool goesOn = false;
    for (size_t i = at + 1; i < at + sought.size(); ++i) {
      goesOn = goesOn || (FollowsGap(i) && !u_isdigit(static_cast<UChar32>(letters_[i])));
    }
    if (!goesOn || FollowsGap(at)) return at;
  }
  return none;
}

std::vector<PlainLetters::Place> PlainLetters::PlacesOf(const PlainLetters& keyword) const {
  std::vector<Place> found;
  const size_t count = keyword.Count();
  if (count == 0) return found;
  for (size_t at = 0; (at = Find(keyword, at)) != none; at += count) {
    found.push_back({places_[at].begin, places_[at + count - 1].end});
  }
  return found;
}

bool PlainLetters::Contains(const PlainLetters& keyword) const {
  return keyword.Count() == 0 || Find(keyword, 0) != none;
}

bool PlainLetters::HasWordWith(const PlainLetters& beginning) const {
  const std::u32string& sought = beginning.letters_;
  for (size_t at = letters_.find(sought); at != none; at = letters_.find(sought, at + 1)) {
    if (at == letters_.size() || FollowsGap(at)) return true;
  }
  return false;
}

bool IsFoundIn(std::string_view text, std::string_view keyword) {
  return PlainLetters(text).Contains(PlainLetters(keyword));
}
