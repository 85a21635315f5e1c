#pragma once
#include <cstddef>
#include <string>
#include <string_view>
#include <vector>

// Texts are UTF-8, and what is done here works for the letters of every language.

std::string ToUpper(std::string_view text);  // letter by letter: "ß" stays as it is
std::string ToLower(std::string_view text);
std::string Trim(std::string_view text);  // white space at both ends
std::string ReplaceAll(std::string text, std::string_view part, std::string_view replacement);

// The parts between the separators, empty ones included. The separator that comes first counts, and
// of several at one place the one listed first.
std::vector<std::string> Split(std::string_view text, const std::vector<std::string>& separators);
std::string Join(const std::vector<std::string>& parts, std::string_view separator);

// The rows of a table: cells between ";", which none can contain. Blank lines are left out.
enum class TableCells { Trimmed, AsTheyStand };
std::vector<std::vector<std::string>> ReadTable(std::string_view text,
                                                TableCells cells = TableCells::Trimmed);

// Negative, zero or positive, as in the dictionaries of the device's language.
int CompareInLanguageOrder(const std::string& a, const std::string& b);

size_t Utf16Length(std::string_view text);  // what counters of characters show

// The byte position that lies some characters before or behind another one, kept within the text.
size_t MovePosition(std::string_view text, size_t position, int characters);
