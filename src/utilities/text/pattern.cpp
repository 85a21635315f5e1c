/*
 * Compiles regular expressions with PCRE2 and runs them over UTF-8 bytes. Find does each search,
 * FindAll repeats it from where the last match ended, and Replace copies what lies between those
 * matches. The groups of a match are views into the searched text, so that text must outlive them.
 */
#include "utilities/text/pattern.h"

// Must stand before pcre2.h, which needs the width to name its types and functions.
#define PCRE2_CODE_UNIT_WIDTH 8
#include <cctype>
#include <pcre2.h>

#include "engine/core/errors.h"
#include "utilities/text/text.h"

namespace {

[[noreturn]] void Fail(const std::string& what, int code) {
  PCRE2_UCHAR message[120] = {};
  pcre2_get_error_message(code, message, sizeof message);
  throw InvalidData(what + reinterpret_cast<const char*>(message));
}

}  // namespace

Pattern::Pattern(const std::string& expression, int options) {
  uint32_t flags = PCRE2_UTF | PCRE2_MATCH_INVALID_UTF;
  if (options & IgnoreCase) flags |= PCRE2_CASELESS;
  if (options & Literal) {
    // PCRE2 allows few other options beside this one; any of the three below would make the
    // compilation fail.
    flags |= PCRE2_LITERAL;
  } else {
    flags |= PCRE2_UCP;
    if (options & DotMatchesAll) flags |= PCRE2_DOTALL;
    if (options & MatchLineEnds) flags |= PCRE2_MULTILINE;
  }
  int error = 0;
  PCRE2_SIZE place = 0;
  auto* code = pcre2_compile(reinterpret_cast<PCRE2_SPTR>(expression.data()), expression.size(),
                             flags, &error, &place, nullptr);
  if (!code) Fail("can't read the pattern " + expression + ": ", error);
  code_ = std::shared_ptr<const pcre2_code>(code, pcre2_code_free);
}

std::optional<Pattern::Match> Pattern::Find(std::string_view text, size_t from) const {
  if (from > text.size()) return std::nullopt;
  const std::unique_ptr<pcre2_match_data, void (*)(pcre2_match_data*)> data(
      pcre2_match_data_create_from_pattern(code_.get(), nullptr), pcre2_match_data_free);
  const int count = pcre2_match(code_.get(), reinterpret_cast<PCRE2_SPTR>(text.data()), text.size(),
                                from, 0, data.get(), nullptr);
  if (count == PCRE2_ERROR_NOMATCH) return std::nullopt;
  if (count < 0) Fail("can't search a text: ", count);

  const auto* places = pcre2_get_ovector_pointer(data.get());
  Match match{places[0], places[1], {}};
  // Sized for all groups of the expression, not for count: "(a)|(b)" on "a" gives a count of 2 but
  // 3 groups, the last an empty view.
  match.groups.resize(pcre2_get_ovector_count(data.get()));
  for (size_t i = 0; i < static_cast<size_t>(count); ++i) {
    if (places[2 * i] == PCRE2_UNSET) continue;
    match.groups[i] = text.substr(places[2 * i], places[2 * i + 1] - places[2 * i]);
  }
  return match;
}

std::vector<Pattern::Match> Pattern::FindAll(std::string_view text) const {
  std::vector<Match> matches;
  for (auto match = Find(text); match;) {
    // An empty match would be found again at the same place, so the search moves one position on.
    const auto next = match->end > match->start ? match->end : MovePosition(text, match->end, 1);
    // Without this, "a*" on "ba" would find one more empty match after the "a".
    const bool isLast = match->end == text.size();
    matches.push_back(std::move(*match));
    match = isLast ? std::nullopt : Find(text, next);
  }
  return matches;
}

std::string Pattern::Replace(std::string_view text, const std::string& replacement) const {
  return Replace(text, [&](const Match&) { return replacement; });
}

std::string Pattern::Replace(std::string_view text,
                             const std::function<std::string(const Match&)>& replacement) const {
  std::string result;
  size_t copied = 0;
  for (const auto& match : FindAll(text)) {
    result.append(text.substr(copied, match.start - copied));
    result += replacement(match);
    copied = match.end;
  }
  return result.append(text.substr(copied));
}

std::string Pattern::Escape(std::string_view text) {
  std::string escaped;
  for (const char c : text) {
    const auto byte = static_cast<unsigned char>(c);
    // Letters and digits stay bare, as a backslash would give "d" a meaning. Bytes from 0x80 on
    // belong to longer characters.
    if (byte < 0x80 && !std::isalnum(byte)) escaped += '\\';
    escaped += c;
  }
  return escaped;
}
