/*
 * Runs one command on a table of interface texts and returns the lines to print together with an
 * exit code. RunTextsTool hands the arguments to RunCommand, which checks them, opens the table
 * and answers from it, going on to Show or TranslateRow for a single key. Wrong usage, an unknown
 * key and failed work are thrown as exceptions, which RunTextsTool turns into a log entry and exit
 * code 1.
 */
#include "developer/texts_tool.h"

#include "developer/editor_localization.h"
#include "developer/google_translate.h"
#include "engine/core/errors.h"
#include "engine/core/log.h"

namespace developer {
namespace {

using Table = EditorLocalizationUtilities;

constexpr const char* usage = R"(usage:
  texts TABLE keys [CATEGORY]
  texts TABLE categories
  texts TABLE show KEY
  texts TABLE translate KEY [--all]
"translate" fills the empty cells of a row from its English text, or all of them, and prints the
row. It needs TRANSLATE_HOST and TRANSLATE_API_KEY in the environment. The table is never written.)";

ToolResult Show(const Table& table, const std::string& key) {
  ToolResult result;
  const auto category = table.GetCategoryForKey(key), description = table.GetDescriptionForKey(key);
  if (!category.empty()) result.lines.push_back("category: " + category);
  if (!description.empty()) result.lines.push_back("description: " + description);
  for (const auto& item : table.GetAllTranslationsForKey(key)) {
    result.lines.push_back(item.language + ": " + item.translation);
  }
  return result;
}

// The table and the key are taken by value: a coroutine keeps such parameters in its own frame,
// where they last through the wait for the translation.
Task<ToolResult> TranslateRow(Table table, std::string key, bool emptyFieldsOnly) {
  const auto english = table.GetSpecificTranslationsForKey(key, "English(en)").translation;
  if (english.empty()) throw Error(key + " has no English text");
  const auto fields = co_await GoogleTranslate::TranslateFieldsAsync(
      english, table.GetAllTranslationsForKey(key), emptyFieldsOnly, false);
  // A language that failed doesn't cost the others their result: the row is still returned, and
  // only the exit code becomes 1.
  co_return ToolResult{{table.LineWith(key, fields.items)}, fields.failedLanguages.empty() ? 0 : 1};
}

Task<ToolResult> RunCommand(std::vector<std::string> arguments) {
  const size_t count = arguments.size();
  if (count < 2) throw Error(usage);
  const Table table(arguments[0]);
  if (table.GetColumnIndexForColumnName("key") < 0) throw Error("the table has no column of keys");
  const std::string command = arguments[1];
  if (command == "categories" && count == 2) co_return ToolResult{table.GetAllCategories()};
  if (command == "keys" && count == 2) co_return ToolResult{table.GetAllKeys()};
  if (command == "keys" && count == 3) {
    co_return ToolResult{table.GetAllKeysForCategory(arguments[2])};
  }
  // A fourth argument counts only if it is --all. With a misspelt option both flags stay false,
  // and the next check answers with the usage text.
  const bool all = count == 4 && arguments[3] == "--all";
  const bool translates = command == "translate" && (count == 3 || all);
  if (!translates && (command != "show" || count != 3)) throw Error(usage);

  const std::string key = arguments[2];
  if (table.GetTextFileLineNrForKey(key) < 0) throw Error("there is no key " + key);
  if (translates) co_return co_await TranslateRow(table, key, !all);
  co_return Show(table, key);
}

}  // namespace

Task<ToolResult> RunTextsTool(std::vector<std::string> arguments) {
  try {
    co_return co_await RunCommand(std::move(arguments));
  } catch (const std::exception& error) {
    Log::Error(error.what());
  }
  // Only a caught exception leads here, so there are no lines to print.
  co_return ToolResult{.exitCode = 1};
}

}  // namespace developer
