#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

struct pcre2_real_code_8;

// A regular expression, usable on texts of any length. "^" and "$" mean the ends of the text.
class Pattern {
 public:
  enum Option {
    IgnoreCase = 1,
    DotMatchesAll = 2,  // line breaks, too
    MatchLineEnds = 4,  // "^" and "$" also match at the ends of each line
    Literal = 8,        // no character has a special meaning
  };
  explicit Pattern(const std::string& expression, int options = 0);  // throws InvalidData

  struct Match {
    size_t start;
    size_t end;
    std::vector<std::string_view> groups;  // the whole match, then each group
  };
  std::optional<Match> Find(std::string_view text, size_t from = 0) const;
  std::vector<Match> FindAll(std::string_view text) const;
  bool IsIn(std::string_view text) const { return Find(text).has_value(); }

  std::string Replace(std::string_view text, const std::string& replacement) const;
  std::string Replace(std::string_view text,
                      const std::function<std::string(const Match&)>& replacement) const;
  std::string RemoveFrom(std::string_view text) const { return Replace(text, std::string()); }

  // The text as a piece of an expression that matches just this text.
  static std::string Escape(std::string_view text);

 private:
  std::shared_ptr<const pcre2_real_code_8> code_;
};
