/*
 * Loads the interface texts and part names of one language at a time and answers lookups in them.
 * LoadLanguage awaits two loaders, which read shipped CSV text and pass it to the table readers.
 * Only when both results are there does it swap them in, empty the name cache and set
 * currentLanguage. Lookups use those members and give back the key where a text is missing. Header
 * cells and language names are compared only in the form that ComparedForm makes.
 */
#include "localization/localization_manager.h"

#include <algorithm>
#include <array>
#include <fmt/format.h>

#include "content/transfer/request_processors.h"
#include "content/transfer/shipped_files.h"
#include "engine/core/errors.h"
#include "engine/system/folders.h"
#include "engine/system/preferences.h"
#include "kit/core/app_state.h"
#include "utilities/system/files.h"
#include "utilities/text/text.h"

namespace {

using Row = std::vector<std::string>;
using TextTable = std::unordered_map<std::string, std::string>;
constexpr size_t none = std::string::npos;

// A header cell and a language's name are the same if they are equal in this form.
std::string ComparedForm(std::string name) {
  // A byte order mark would cling to the first header cell and a carriage return to the last, and
  // neither would match. Blanks inside the name go too: "English (en)\r" becomes "ENGLISH(EN)".
  for (const char* left_out : {"\uFEFF", "\r", " "}) name = ReplaceAll(name, left_out, "");
  return ToUpper(Trim(name));
}

// Only the name is converted here, so the header must already come from ParseHeaders. Of two equal
// cells the first counts.
size_t IndexOf(const Row& header, const std::string& name) {
  const auto found = std::ranges::find(header, ComparedForm(name));
  return found == header.end() ? none : found - header.begin();
}

TextTable ReadInterfaceTable(const std::string& text, const std::string& language) {
  const auto rows = ReadTable(text, TableCells::AsTheyStand);
  TextTable table;
  if (rows.empty()) return table;
  // Joined again because ParseHeaders takes one line. A header cell that held a semicolon would
  // split in two and shift the later columns against the rows.
  const Row header = LocalizationManager::ParseHeaders(Join(rows.front(), ";"));
  const size_t keyIndex = IndexOf(header, "KEY"), textIndex = IndexOf(header, language);
  if (keyIndex == none) {
    Log::Error("Could not find matching KEY header in CSV file. Key-value pairs not loaded!");
    for (const auto& cell : header) Log::Info("*Header: " + cell);
    throw InvalidData("Key column not found!");
  }
  if (textIndex == none) {
    Log::Error("Could not find matching language header in CSV file. Missing column: " + language);
    throw InvalidData("Language column not found!");
  }
  for (auto row = rows.begin() + 1; row != rows.end(); ++row) {
    // A row that ends before the key column fails the whole table. One that ends before the
    // language's column loses only its own text: with KEY at 0 and the language at 2,
    // "close;Close" has two cells, so it is left out with a warning.
    if (row->size() <= keyIndex) throw InvalidData("a row has no key: " + Join(*row, ";"));
    if (row->size() > textIndex) {
      // The first row of a repeated key wins. The key is trimmed because Localize trims what it
      // looks up; an empty text is stored as it is.
      table.try_emplace(Trim((*row)[keyIndex]), (*row)[textIndex]);
    } else {
      Log::Warning(fmt::format("No translation cell found for key: {} (language: {})",
                               (*row)[keyIndex], language));
    }
  }
  return table;
}

// Nothing, with an error, for a table that lacks what it needs.
std::optional<TextTable> ReadNameTable(const std::string& text, const std::string& language,
                                       const std::string& path) {
  const auto rows = ReadTable(text);
  if (rows.size() < 2) {
    Log::Error("file does not contain enough rows: " + path);
    return {};
  }
  const Row header = LocalizationManager::ParseHeaders(Join(rows.front(), ";"));
  const size_t keyIndex = IndexOf(header, "KEY"), nameIndex = IndexOf(header, language);
  if (keyIndex == none || nameIndex == none) {
    Log::Error(fmt::format("Missing 'key' or language '{}' column in file: {}", language, path));
    return {};
  }
  TextTable table;
  for (auto row = rows.begin() + 1; row != rows.end(); ++row) {
    // Short rows and rows without a key are passed over and don't cost the table. Of a repeated
    // key the last row wins, unlike in ReadInterfaceTable.
    if (row->size() <= std::max(keyIndex, nameIndex) || (*row)[keyIndex].empty()) continue;
    table[(*row)[keyIndex]] = (*row)[nameIndex];
  }
  return table;
}

// Path and token come by value because a coroutine can outlive its caller's arguments. The check
// after the read keeps a superseded load from going on to parse.
Task<std::string> ReadShippedText(std::string path, CancellationToken token) {
  std::string text = co_await GetTextFromPathProcessor("", path).ProcessRequest(token);
  token.ThrowIfCancelled();
  co_return text;
}

}  // namespace

// LoadLanguage sets IsInitialized, so if no language could be loaded, a second call tries again.
// With no saved choice, defaultLanguageIndex must be in range, since at() throws otherwise.
Task<> LocalizationManager::Initialize() {
  if (IsInitialized()) co_return;
  Log::Debug("-Initialize localiation manager");
  currentLanguage.clear();
  std::string language = Preferences::GetText(userSetLanguageKey);
  if (language.empty()) language = availableLanguages.at(defaultLanguageIndex);
  co_await LoadLanguage(language);
  OnInitializedLocalationManager();
}

// The tables stay, so Localize goes on answering. Clearing currentLanguage makes the next
// LoadLanguage read the files even for the same language.
void LocalizationManager::DeInitialize() {
  Log::Debug("-initialize localiation manager");
  IsInitialized() = false;
  currentLanguage.clear();
}

Task<> LocalizationManager::LoadLanguage(std::string languageToUse) {
  // Cancelling comes before the comparison: if English is loaded, German is on its way and English
  // is asked for again, German must not arrive later.
  cancellationTokenSource_.Cancel();
  if (languageToUse == currentLanguage) {
    Log::Info("already set to: " + languageToUse + " dont set language again");
    co_return;
  }
  Log::Debug("load  language translation file(s) into dictionary. language: " + languageToUse);
  cancellationTokenSource_ = CancellationSource();
  const auto token = cancellationTokenSource_.GetToken();
  try {
    const auto texts = LoadUICsvIntoDictionary(languageToUse, token);
    const auto names = LoadSelectionObjectCSVsIntoDictionary(languageToUse, token);
    auto newTexts = co_await texts;
    auto newNames = co_await names;
    // Nothing is awaited between this check and the last assignment, so on one thread no later
    // call can come in between and the members change together.
    if (token.IsCancelled()) co_return;
    translationDictionaryCurrentLanguage_ = std::move(newTexts);
    selectionObjectCSVDictionary_ = std::move(newNames);
    ClearLocalizationCache();
    currentLanguage = languageToUse;
  } catch (const std::exception& error) {
    if (token.IsCancelled()) co_return;
    Log::Error("failed to load language: " + std::string(error.what()));
  }
  if (currentLanguage == languageToUse) {
    Log::Debug("---->language succesfully loaded: " + languageToUse);
    appState.languageISO = GetCurrentLanguageISO();
    IsInitialized() = true;
    OnNewLanguageLoaded();
  } else if (currentLanguage.empty() && languageToUse != DefaultLanguage()) {
    // Tried only while no language is loaded; otherwise the old one stays. This ends: a failed
    // default doesn't ask for itself, and an empty default equals the empty currentLanguage and
    // returns at once.
    co_await LoadLanguage(DefaultLanguage());
  }
}

Task<LocalizationManager::TextTable> LocalizationManager::LoadUICsvIntoDictionary(
    std::string language, CancellationToken token) const {
  const std::string path = GetCurrentlyUsedLocalizationFilePath();
  Log::Debug("Trying to load UI localizable CSV file from path: " + path);
  // A missing file is no failure: the switch can go through with an empty table, and Localize then
  // returns the keys. A missing language column throws instead, so the old language stays.
  if (!StreamingAssetFilesManager::Get().FileExists(path)) {
    Log::Warning("Could not find CSV: " + path);
    co_return TextTable{};
  }
  co_return ReadInterfaceTable(co_await ReadShippedText(path, token), language);
}

Task<LocalizationManager::NameTables> LocalizationManager::LoadSelectionObjectCSVsIntoDictionary(
    std::string language, CancellationToken token) const {
  const auto paths = StreamingAssetFilesManager::Get().GetFilesInFolder(
      selectionObjectCSVTranslationFolderPath, ".csv");
  if (paths.empty()) {
    Log::Warning("no CSVs found in manifest for: " + selectionObjectCSVTranslationFolderPath);
  }
  NameTables tables;
  for (const std::string& path : paths) {
    auto table = ReadNameTable(co_await ReadShippedText(path, token), language, path);
    // An unusable table is left out without failing the language; NameOf then gives back the
    // part's key.
    if (!table) continue;
    // NameOf looks a table up by its enumerator's text, so the file must be named after the
    // enumerator.
    const std::string name = IOUtilities::GetFileNameForFilePath(path, false);
    Log::Debug(fmt::format("Loaded localization file: {} ({} entries)", name, table->size()));
    tables[name] = std::move(*table);
  }
  co_return tables;
}

// The table is read anew for each language, and a language without a column ends the check with
// InvalidData. The key must come without outer blanks, since the table's keys are trimmed and this
// one isn't.
std::vector<std::string> LocalizationManager::LanguagesWithoutText(const std::string& key) const {
  const auto text = IOUtilities::ReadFile(GetCurrentlyUsedLocalizationFilePath());
  std::vector<std::string> incomplete;
  for (const std::string& language : availableLanguages) {
    const auto table = ReadInterfaceTable(text.value_or(""), language);
    const auto found = table.find(key);
    if (found == table.end() || Trim(found->second).empty()) incomplete.push_back(language);
  }
  return incomplete;
}

void LocalizationManager::SetInitializationLanguage(const std::string& language) {
  Preferences::SetText(userSetLanguageKey, language);
}

std::string LocalizationManager::DefaultLanguage() const {
  // A negative index becomes a huge one, so the one comparison below covers both ends.
  const auto index = static_cast<size_t>(defaultLanguageIndex);
  return index < availableLanguages.size() ? availableLanguages[index] : "";
}

std::string LocalizationManager::Localize(const std::string& key) const {
  if (!translationDictionaryCurrentLanguage_) {
    Log::Error("no dictionary laoded, cannot localize: " + key);
    return key;
  }
  const auto found = translationDictionaryCurrentLanguage_->find(Trim(key));
  if (found != translationDictionaryCurrentLanguage_->end()) return found->second;
  Log::Warning("Key '" + key + "' not found in UI dictionary");
  return key;
}

LocalizationManager::Names LocalizationManager::LocalizeSelectionObject(
    const std::string& selobjName, const Tables& tablesToUse) {
  static const Tables byDefault = {selectionObjectLocalizationFiles::acupoints_pinyin_plain};
  const Tables& tables = tablesToUse.empty() ? byDefault : tablesToUse;
  // The order of the tables is part of the cache key, so the same tables in another order are kept
  // apart. Names that fell back to the part's key are cached too, until ClearLocalizationCache.
  auto& cache = selectionObjectLocalizationCache_[tables];
  if (const auto known = cache.find(selobjName); known != cache.end()) return known->second;

  Names names;
  for (const auto table : tables) names.push_back(NameOf(selobjName, table));
  return cache[selobjName] = names;
}

std::string LocalizationManager::NameOf(const std::string& part,
                                        selectionObjectLocalizationFiles kind) const {
  // The enumerator's value picks the text, so the strings given to ENUMERATORS must follow the
  // order of the enum.
  const std::string name = enumerators<selectionObjectLocalizationFiles>[static_cast<size_t>(kind)];
  const auto table = selectionObjectCSVDictionary_.find(name);
  if (table == selectionObjectCSVDictionary_.end()) {
    Log::Warning("Table '" + name + "' not found in loaded CSV dictionaries");
    return part;
  }
  const auto found = table->second.find(part);
  if (found != table->second.end()) return found->second;
  Log::Warning("Key '" + part + "' not found in table '" + name + "'");
  return part;
}

std::map<std::string, LocalizationManager::Names> LocalizationManager::LocalizeSelectionObjectBatch(
    const Names& selobjNames, const Tables& tablesToUse) {
  std::map<std::string, Names> batch;
  for (const auto& name : selobjNames) batch[name] = LocalizeSelectionObject(name, tablesToUse);
  return batch;
}

LocalizationManager::Names LocalizationManager::LocalizeCurrentSelectedSelectionObject(
    const Tables& tablesToUse) {
  // An empty std::function throws when called, so it is tested first.
  const std::string selected = singleSelection ? singleSelection() : "";
  if (!selected.empty()) return LocalizeSelectionObject(selected, tablesToUse);
  Log::Error("cannot localize current selectionobject, no selection found");
  return {};
}

std::string LocalizationManager::LocalizeIfThere(const std::string& key) {
  const auto* manager = Instance();
  return manager ? manager->Localize(key) : key;
}

std::string LocalizationManager::GetLanguageISO(const std::string& language) {
  if (language.empty()) Log::Error("language not yet loaded");
  // "English(en)" gives open 7 and close 10, so substr(8, 2) is "en". Without an opening bracket
  // open is npos, which is greater than close, and the result is empty.
  const size_t open = language.find('('), close = language.find(')');
  return close == none || open > close ? "" : language.substr(open + 1, close - open - 1);
}

std::vector<std::string> LocalizationManager::GetAvailableLanguageISOs() const {
  std::vector<std::string> codes;
  for (const auto& language : availableLanguages) codes.push_back(GetLanguageISO(language));
  return codes;
}

std::string LocalizationManager::GetFullLanguagenameFromLanguageISO(
    const std::string& languageISO) {
  // Searches the possible languages, not just the offered ones. The code must match in case as
  // well.
  for (const std::string language : EditorLocalizationPossibleLanguages::possibleLanguages) {
    if (GetLanguageISO(language) == languageISO) return language;
  }
  return "";
}

std::string LocalizationManager::GetCurrentlyUsedLocalizationFilePath() const {
  return folders.shipped + translationFilePath;
}
std::string LocalizationManager::GetDefaultLocalizationFilePath() const {
  // The slash is added here, while translationFilePath brings its own.
  return IOUtilities::GetPathFromEnum(DefaultBasePaths::Project) + "/" +
         defaultLocalizationFilePath;
}

std::vector<std::string> LocalizationManager::ParseHeaders(const std::string& headerLine) {
  auto cells = Split(headerLine, {";"});
  std::ranges::transform(cells, cells.begin(), ComparedForm);
  return cells;
}
