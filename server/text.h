#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "server/server.h"

namespace server {

std::string Lower(std::string text);               // of ASCII letters
std::string WithoutBlanks(std::string_view text);  // at both ends
size_t CountCharacters(std::string_view text);
bool IsText(const std::string& bytes);  // UTF-8 without a zero
bool HasControlCharacter(std::string_view text);
bool IsMailAddress(std::string_view text);
std::optional<std::int64_t> ReadNumber(std::string_view text);
std::string WriteDate(Time time);          // 2024-03-05 14:07:00
Texts ReadForm(std::string_view encoded);  // a=1&b=two+words
std::string DecodePercents(std::string_view text);
std::string ValueOf(const Texts& texts, const std::string& name);  // empty if it is missing

// A whole page around a piece of HTML.
std::string WritePage(const std::string& title, const std::string& html);

}  // namespace server
