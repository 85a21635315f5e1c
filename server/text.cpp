/*
 * Checks, decodes and writes short texts: form fields, mail addresses, numbers, dates and pages.
 * The functions share no state, and input that doesn't fit gives false, nothing or the text
 * unchanged rather than a throw. `ReadForm` rests on `DecodePercents`, and `IsMailAddress` on
 * `HasControlCharacter`.
 */
#include "server/text.h"

#include <algorithm>
#include <charconv>
#include <ctime>
#include <nlohmann/json.hpp>

namespace server {

std::string Lower(std::string text) {
  for (char& c : text) {
    if (c >= 'A' && c <= 'Z') c += 'a' - 'A';
  }
  return text;
}

std::string WithoutBlanks(std::string_view text) {
  const size_t first = text.find_first_not_of(' ');
  if (first == text.npos) return "";
  return std::string(text.substr(first, text.find_last_not_of(' ') - first + 1));
}

size_t CountCharacters(std::string_view text) {
  // Skips the bytes that continue a UTF-8 character: "é" has two bytes and counts as 1.
  return std::ranges::count_if(text, [](unsigned char c) { return (c & 0xC0) != 0x80; });
}

bool IsText(const std::string& bytes) {
  try {
    nlohmann::json(bytes).dump();  // throws at the first byte that isn't UTF-8
    return bytes.find('\0') == bytes.npos;
  } catch (const nlohmann::json::type_error&) {
    return false;
  }
}

bool HasControlCharacter(std::string_view text) {
  // Unsigned, as bytes from 0x80 on could otherwise be negative and pass for control characters.
  return std::ranges::any_of(text, [](unsigned char c) { return c < ' ' || c == 0x7F; });
}

bool IsMailAddress(std::string_view text) {
  if (text.size() > 254 || HasControlCharacter(text)) return false;
  if (text.find_first_of(" <>()[],;:\\\"") != text.npos) return false;
  const size_t at = text.find('@');
  if (at == 0 || at == text.npos || at != text.rfind('@')) return false;
  const auto host = text.substr(at + 1);
  // For "a@" the host is empty, and the search for a dot must fail before front() and back() are
  // reached.
  return host.find('.') != host.npos && host.find("..") == host.npos && host.front() != '.' &&
         host.back() != '.';
}

std::optional<std::int64_t> ReadNumber(std::string_view text) {
  std::int64_t number = 0;
  const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
  // "12a" stops early, and an empty text or too big a number sets the error; all three give
  // nothing. A minus is read, a plus isn't.
  if (error != std::errc() || end != text.data() + text.size()) return {};
  return number;
}

std::string WriteDate(Time time) {
  const std::time_t seconds = time;
  std::tm parts{};
  gmtime_r(&seconds, &parts);
  char text[32];
  return {text, std::strftime(text, sizeof text, "%Y-%m-%d %H:%M:%S", &parts)};
}

std::string DecodePercents(std::string_view text) {
  std::string decoded;
  for (size_t i = 0; i < text.size(); ++i) {
    unsigned char byte = 0;
    const char* digits = text.data() + i + 1;
    // Both digits must be hexadecimal: "%41" becomes "A", while "%4g" and a "%4" at the end stay
    // as they are. Text is decoded once, so "%2541" gives "%41".
    const bool isCode = text[i] == '%' && i + 2 < text.size() &&
                        std::from_chars(digits, digits + 2, byte, 16).ptr == digits + 2;
    decoded += isCode ? static_cast<char>(byte) : text[i];
    if (isCode) i += 2;
  }
  return decoded;
}

Texts ReadForm(std::string_view encoded) {
  Texts fields;
  while (!encoded.empty()) {
    std::string pair(encoded.substr(0, encoded.find('&')));
    encoded.remove_prefix(std::min(pair.size() + 1, encoded.size()));
    // Done before decoding, so that a "%2B" ends as a plus.
    std::ranges::replace(pair, '+', ' ');
    const size_t equals = pair.find('=');
    if (equals == pair.npos) continue;
    // Splits at the first equals sign: "a=b=c" gives "b=c". Of fields with the same name the last
    // one stays.
    fields[DecodePercents(pair.substr(0, equals))] = DecodePercents(pair.substr(equals + 1));
  }
  return fields;
}

std::string ValueOf(const Texts& texts, const std::string& name) {
  const auto found = texts.find(name);
  return found == texts.end() ? "" : found->second;
}

std::string WritePage(const std::string& title, const std::string& html) {
  // Title and HTML go in as they are, so the caller has to escape plain text.
  return R"(<!doctype html>
<html lang="en">
<meta charset="utf-8">
<meta name="viewport" content="width=device-width, initial-scale=1">
<meta name="color-scheme" content="light dark">
<style>
  body { font: 17px/1.5 system-ui, sans-serif; max-width: 30em; margin: 4em auto; padding: 0 1em }
  input, button { font: inherit; padding: .4em .8em }
</style>
<title>)" +
         title + "</title>\n<h1>" + title + "</h1>\n" + html + "\n</html>\n";
}

}  // namespace server
