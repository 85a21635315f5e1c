#pragma once
#include <cstddef>
#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

// How every search compares texts: by their letters and digits alone, without case, accents, blanks
// and punctuation. "st36" and "ST-36" are found in "ST 36", "san" in "Zúsānlǐ", "fuss" in "Fuß".
class PlainLetters {
 public:
  enum class Accents { Dropped, Kept };
  PlainLetters() = default;
  explicit PlainLetters(std::string_view text, Accents accents = Accents::Dropped);

  size_t Count() const { return letters_.size(); }
  bool operator==(const PlainLetters& other) const { return letters_ == other.letters_; }
  bool StartsWith(const PlainLetters& keyword) const {
    return letters_.starts_with(keyword.letters_);
  }

  // Where a keyword stands, in bytes of the text. It may go on into the next word from the start of
  // one, or where it has a gap itself: "ear" isn't in "the arm", but "e ar" is. A number belongs to
  // the word before it.
  struct Place {
    uint32_t begin, end;
  };
  std::vector<Place> PlacesOf(const PlainLetters& keyword) const;
  bool Contains(const PlainLetters& keyword) const;  // as everything does one without letters
  bool HasWord(const PlainLetters& word) const { return FindsWord(word, true); }
  bool HasWordWith(const PlainLetters& beginning) const { return FindsWord(beginning, false); }

 private:
  size_t Find(const PlainLetters& keyword, size_t from) const;
  bool FindsWord(const PlainLetters& beginning, bool isWhole) const;
  bool FollowsGap(size_t index) const {
    return index == 0 || places_[index].begin > places_[index - 1].end;
  }

  std::u32string letters_;
  std::vector<Place> places_;  // of each
};

bool IsFoundIn(std::string_view text, const PlainLetters& keyword);
