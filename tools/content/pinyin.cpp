#include "pinyin.h"

#include <map>
#include <regex>
#include <unicode/normalizer2.h>
#include <unicode/unistr.h>

namespace {

constexpr char32_t diaeresis = 0x308;
const std::map<char32_t, char> toneOfMark = {
    {0x304, '1'}, {0x301, '2'}, {0x30C, '3'}, {0x300, '4'}};

// Letters and marks one by one.
icu::UnicodeString Decomposed(const std::string& text) {
  UErrorCode status = U_ZERO_ERROR;
  return icu::Normalizer2::getNFDInstance(status)->normalize(icu::UnicodeString::fromUTF8(text),
                                                             status);
}

}  // namespace

std::string WithoutTones(const std::string& pinyin) {
  std::string result;
  icu::UnicodeString letters = Decomposed(pinyin);
  for (int i = 0; i < letters.length(); i++)
    if (letters[i] < 128) result += static_cast<char>(letters[i]);
  return result;
}

std::string WithNumbers(const std::string& pinyin) {
  std::string marked;  // "zu2sa1nli3": the number stands where the mark was
  icu::UnicodeString letters = Decomposed(pinyin).toLower();
  for (int i = 0; i < letters.length(); i++) {
    if (letters[i] < 128) marked += static_cast<char>(letters[i]);
    if (letters[i] == diaeresis) marked.back() = 'v';
    if (auto tone = toneOfMark.find(letters[i]); tone != toneOfMark.end()) marked += tone->second;
  }
  // A consonant belongs to the vowel after it, so a syllable ends before the last one.
  static const std::regex syllable(
      "([1-4])([aeiouv]*(?:ng?|r)?)(?=$|[' ]|(?:[zcs]h|[b-df-hj-np-tw-z])[aeiouv])");
  return std::regex_replace(std::regex_replace(marked, syllable, "$2$1"), std::regex("'"), "");
}
