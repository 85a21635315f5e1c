/*
 * Finds word boundaries with ICU. Each function wraps its text in a Words, which points the shared
 * iterator at it, and steps from boundary to boundary, passing over blanks and signs where a word
 * is wanted.
 */
#include "engine/text/words.h"

#include <algorithm>
#include <unicode/ubrk.h>

namespace {

class Words {
 public:
  explicit Words(const std::string& text) : size_(static_cast<int>(text.size())) {
    utext_openUTF8(&source_, text.data(), size_, &error_);
    ubrk_setUText(Breaks(), &source_, &error_);
  }
  ~Words() { utext_close(&source_); }
  Words(const Words&) = delete;
  Words& operator=(const Words&) = delete;

  int After(int byte) const {
    const int next = ubrk_following(Breaks(), byte);
    return next == UBRK_DONE ? size_ : next;
  }
  int Before(int byte) const { return std::max(0, ubrk_preceding(Breaks(), byte)); }
  // Whether the stretch that ends here is a word and not blanks or signs.
  bool IsWordEnd(int byte) const {
    // The rule status belongs to the iterator's present place, so ubrk_isBoundary has to move it
    // there first.
    return ubrk_isBoundary(Breaks(), byte) && ubrk_getRuleStatus(Breaks()) >= UBRK_WORD_NONE_LIMIT;
  }

 private:
  // One iterator serves all Words, so two of them must not be in use at once.
  static UBreakIterator* Breaks() {
    static UErrorCode error = U_ZERO_ERROR;
    static UBreakIterator* const breaks = ubrk_open(UBRK_WORD, "", nullptr, 0, &error);
    return breaks;
  }
  UText source_ = UTEXT_INITIALIZER;
  UErrorCode error_ = U_ZERO_ERROR;
  int size_;
};

}  // namespace

WordRange WordAt(const std::string& text, int byte) {
  if (text.empty()) return {0, 0};
  const Words words(text);
  // A place at the end counts as the last byte: in "ab cd", 5 becomes 4 and the range is 3 to 5.
  const int end = words.After(std::min(byte, static_cast<int>(text.size()) - 1));
  return {words.Before(end), end};
}

int NextWordEnd(const std::string& text, int byte) {
  const Words words(text);
  const int size = static_cast<int>(text.size());
  // From 2 in "ab, cd" this passes 3 and 4, the ends of the comma and the blank, and stops at 6.
  int end = words.After(byte);
  while (end < size && !words.IsWordEnd(end)) end = words.After(end);
  return end;
}

int PreviousWordBegin(const std::string& text, int byte) {
  const Words words(text);
  int begin = words.Before(byte);
  while (begin > 0 && !words.IsWordEnd(words.After(begin))) begin = words.Before(begin);
  return begin;
}
