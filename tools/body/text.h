/*
 * Small helpers that cut text into trimmed pieces or words and read numbers from it.
 */
#pragma once
#include <optional>
#include <sstream>
#include <string>
#include <vector>

// Text of nothing but blanks gives an empty string, as there is no first character to start from.
inline std::string Trim(const std::string& text) {
  size_t first = text.find_first_not_of(" \t"), last = text.find_last_not_of(" \t");
  return first == std::string::npos ? "" : text.substr(first, last - first + 1);
}

// The trimmed pieces between separators.
inline std::vector<std::string> Split(const std::string& text, const std::string& separator) {
  std::vector<std::string> pieces;
  // Reaching text.size() is allowed, so "a;" gives "a" and an empty piece, and an empty text gives
  // one empty piece. The separator must not be empty, or start would stand still.
  for (size_t start = 0, end; start <= text.size(); start = end + separator.size()) {
    end = std::min(text.find(separator, start), text.size());
    pieces.push_back(Trim(text.substr(start, end - start)));
  }
  return pieces;
}

inline std::optional<double> Number(const std::string& text) {
  char* end;
  double number = std::strtod(text.c_str(), &end);
  // The number has to fill the text to its end: "7 cm" gives nothing.
  if (text.empty() || *end) return {};
  return number;
}

inline std::vector<std::string> Words(const std::string& text) {
  std::istringstream in(text);
  std::vector<std::string> words;
  for (std::string word; in >> word;) words.push_back(word);
  return words;
}
