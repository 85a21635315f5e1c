/*
 * Holds a semicolon-separated table in memory as lines of cells, with the names of the columns in
 * the first line. Lookups go from a column name to its index and from a key to its line, and
 * CellOf joins the two. Both give -1 for what they don't find, which the cell helpers turn into an
 * empty text. Nothing here writes to the file: LineWith and GetLocalizationFileLine only return
 * the text of a line.
 */
#include "developer/editor_localization.h"

#include <algorithm>

#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/system/files.h"
#include "localization/localization_manager.h"
#include "utilities/text/text.h"

namespace {

using Table = EditorLocalizationUtilities;
using Texts = Table::Texts;

std::string Compared(const std::string& text) { return ToUpper(Trim(text)); }
bool HasCell(const Texts& line, int column) { return column >= 0 && column < std::ssize(line); }
std::string Cell(const Texts& line, int column) {
  return HasCell(line, column) ? line[column] : "";
}

// The table knows no quoting, so a cell can hold neither its separator nor a line break.
std::string AsCell(std::string text) {
  // The pair comes first so that it counts as one break: "a\r\nb" becomes "a<br>b", with a single
  // tag.
  for (const char* lineBreak : {"\r\n", "\n", "\r"}) text = ReplaceAll(text, lineBreak, "<br>");
  return ReplaceAll(text, ";", ",");
}

}  // namespace

Table::EditorLocalizationUtilities(const std::string& path) {
  for (const auto& line : Split(Files::ReadText(path), {"\r\n", "\n"})) {
    // An empty line is kept, without cells, so that an index into lines_ stays the number of the
    // line in the file.
    lines_.push_back(line.empty() ? Texts() : Split(line, {";"}));
  }
  // The header is read with front(), which needs a line to be there.
  if (lines_.empty()) lines_.emplace_back();
}

std::string Table::GetHeaderLine() const { return Join(lines_.front(), ";"); }

Texts Table::GetHeaderLineSplit() const {
  Texts cells = lines_.front();
  std::ranges::transform(cells, cells.begin(), Compared);
  return cells;
}

int Table::GetColumnIndexForColumnName(const std::string& columnName) const {
  const Texts header = GetHeaderLineSplit();
  // Where two columns have the same name, the first one counts.
  const auto found = std::ranges::find(header, Compared(columnName));
  return found == header.end() ? -1 : static_cast<int>(found - header.begin());
}

Texts Table::GetValuesForColumnName(const std::string& columnName) const {
  const int column = GetColumnIndexForColumnName(columnName);
  if (column < 0) Log::Error("column with name not found: " + columnName);
  Texts values;
  for (size_t line = 1; line < lines_.size(); ++line) {
    // Lines too short for the column are passed over, so a position in the result says nothing
    // about the line it came from. For an unknown column that is every line, and the result is
    // empty.
    if (HasCell(lines_[line], column)) values.push_back(lines_[line][column]);
  }
  return values;
}

Texts Table::GetLanguages() const {
  Texts languages;
  for (const auto& cell : lines_.front()) {
    // A column counts as a language if its name yields a country code; "key" or "description" is
    // meant to yield none. The name is returned trimmed but in its own case.
    if (!cell.empty() && !GetCountryCode(cell).empty()) languages.push_back(Trim(cell));
  }
  return languages;
}

Texts Table::GetAllCategories() const {
  Texts categories;
  // Asked first because GetValuesForColumnName logs an error for a missing column, and a table may
  // do without this one.
  if (GetColumnIndexForColumnName("category") < 0) return categories;
  for (const auto& name : GetValuesForColumnName("category")) {
    if (!name.empty() && std::ranges::count(categories, name) == 0) categories.push_back(name);
  }
  return categories;
}

Texts Table::GetAllKeys() const {
  Texts keys = GetValuesForColumnName("key");
  std::erase(keys, "");
  return keys;
}

Texts Table::GetAllKeysForCategory(const std::string& category) const {
  const int column = GetColumnIndexForColumnName("category");
  const int keyColumn = GetColumnIndexForColumnName("key");
  Texts keys;
  for (size_t line = 1; line < lines_.size(); ++line) {
    const Texts& cells = lines_[line];
    if (HasCell(cells, column) && Compared(cells[column]) == Compared(category)) {
      keys.push_back(Cell(cells, keyColumn));
    }
  }
  return keys;
}

int Table::GetTextFileLineNrForKey(const std::string& key) const {
  const int column = GetColumnIndexForColumnName("key");
  const std::string wanted = Compared(key);
  // An empty key would otherwise match the first line whose key cell is empty or missing.
  if (wanted.empty()) return -1;
  for (int line = 1; line < std::ssize(lines_); ++line) {
    if (Compared(Cell(lines_[line], column)) == wanted) return line;
  }
  return -1;
}

std::vector<TranslationItem> Table::GetAllTranslationsForKey(const std::string& key) const {
  std::vector<TranslationItem> items;
  if (key.empty()) return items;
  for (const auto& language : GetLanguages()) {
    items.push_back(GetSpecificTranslationsForKey(key, language));
  }
  return items;
}

TranslationItem Table::GetSpecificTranslationsForKey(const std::string& key,
                                                     const std::string& language) const {
  return {language, CellOf(key, language)};
}

bool Table::IsKeyIncludedInDefaultLocalization(const std::string& key,
                                               const std::string& defaultPath) const {
  const int column = GetColumnIndexForColumnName("key");
  if (!Files::Exists(defaultPath)) return false;
  return std::ranges::any_of(Table(defaultPath).lines_, [&](const Texts& line) {
    return HasCell(line, column) && Compared(line[column]) == Compared(key);
  });
}

std::string Table::LineWith(const std::string& key,
                            const std::vector<TranslationItem>& items) const {
  // For an unknown key the -1 becomes an index far past the end, so at() throws. The same happens
  // below for a language without a column.
  Texts cells = lines_.at(GetTextFileLineNrForKey(key));
  // Short lines are padded to the width of the header, while longer ones keep their extra cells.
  // Under "key;English(en);German(de)", the line "ok;OK" with the German text "Gut; ja" becomes
  // "ok;OK;Gut, ja".
  cells.resize(std::max(cells.size(), lines_.front().size()));
  for (const auto& item : items) {
    cells.at(GetColumnIndexForColumnName(item.language)) = AsCell(item.translation);
  }
  return Join(cells, ";");
}

std::string Table::GetCountryCode(const std::string& languageName) {
  return LocalizationManager::GetLanguageISO(languageName);
}

std::string Table::CellOf(const std::string& key, const std::string& columnName) const {
  const int line = GetTextFileLineNrForKey(key);
  return line < 1 ? "" : Cell(lines_[line], GetColumnIndexForColumnName(columnName));
}

std::string LoadDefaultData::LocalizationKeyValue::GetLocalizationFileLine() const {
  // The order of the cells is fixed here and differs from that of the members: category "menu",
  // key "ok" and value "Yes; go" without a description give "menu;;ok;Yes, go".
  return Join({AsCell(category), AsCell(description), AsCell(key), AsCell(value)}, ";");
}
