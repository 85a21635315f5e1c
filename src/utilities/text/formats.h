#pragma once
#include <concepts>
#include <optional>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

// The text form of a value: texts as they are, "True" and "False", numbers as short as they can be
// read back, and whatever else has a ToString of its own.
std::string TextOf(std::string text);
std::string TextOf(double number);
std::string TextOf(float number);
std::string TextOf(std::integral auto number) {
  if constexpr (std::is_same_v<decltype(number), bool>) {
    return number ? "True" : "False";
  } else {
    return std::to_string(number);
  }
}
template <class T>
  requires requires(const T& value) { value.ToString(); }
std::string TextOf(const T& value) {
  return value.ToString();
}

// Fills "{0}", "{1:0}", "{0:00}" or "{0:F1}" with the values. Digits after F are decimals, zeros
// are the least number of digits; halves go to the even neighbour. What names no value stays.
struct FormatValue {
  FormatValue(std::string value) : text(std::move(value)) {}
  FormatValue(const char* value) : text(value) {}
  template <class T>
    requires std::is_arithmetic_v<T>
  FormatValue(T value) : text(TextOf(value)), number(static_cast<double>(value)) {}

  std::string text;
  std::optional<double> number;
};
std::string Format(const std::string& pattern, const std::vector<FormatValue>& values);

// Nothing unless the whole text, white space at its ends aside, is a number that fits.
std::optional<int> ParseInteger(std::string_view text);
std::optional<double> ParseNumber(std::string_view text);
