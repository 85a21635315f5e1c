#include "utilities/text/formats.h"

#include <charconv>
#include <cmath>
#include <fmt/format.h>

#include "utilities/text/pattern.h"
#include "utilities/text/text.h"

namespace {

std::string FormatNumber(double number, std::string_view style) {
  if (style.starts_with('F')) {
    return fmt::format("{:.{}f}", number, ParseInteger(style.substr(1)).value_or(2));
  }
  const auto digits = fmt::format("{:0{}.0f}", std::abs(number), style.size());
  return number < 0 && digits.find_first_not_of('0') != std::string::npos ? "-" + digits : digits;
}

template <class T>
std::optional<T> Parse(std::string_view text) {
  const auto trimmed = Trim(text);
  const char* start = trimmed.data();
  const char* end = start + trimmed.size();
  if (trimmed.size() > 1 && *start == '+' && start[1] != '-') ++start;
  T value{};
  const auto [stop, error] = std::from_chars(start, end, value);
  if (error != std::errc() || stop != end) return std::nullopt;
  return value;
}

}  // namespace

std::string TextOf(std::string text) { return text; }
std::string TextOf(double number) { return fmt::format("{}", number); }
std::string TextOf(float number) { return fmt::format("{}", number); }

std::string Format(const std::string& pattern, const std::vector<FormatValue>& values) {
  static const Pattern place(R"(\{(\d{1,3})(?::(F\d{0,2}|0+))?\})");
  return place.Replace(pattern, [&](const Pattern::Match& match) {
    const auto index = static_cast<size_t>(ParseInteger(match.groups[1]).value_or(0));
    if (index >= values.size()) return std::string(match.groups[0]);
    const auto& value = values[index];
    const auto style = match.groups[2];
    return style.empty() || !value.number ? value.text : FormatNumber(*value.number, style);
  });
}

std::optional<int> ParseInteger(std::string_view text) { return Parse<int>(text); }
std::optional<double> ParseNumber(std::string_view text) { return Parse<double>(text); }
