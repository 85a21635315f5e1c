#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <unordered_map>
#include <vector>

#include "kit/singleton_asset.h"

struct IGotContentFolder;

// The name tables of the body's parts.
enum class selectionObjectLocalizationFiles {
  acupoints_pinyin_plain,
  acupoints_pinyin_tone,
  acupoints_point_code,
  acupoints_translated_name,
  acupoints_chinese_characters
};
ENUMERATORS(selectionObjectLocalizationFiles, "acupoints_pinyin_plain", "acupoints_pinyin_tone",
            "acupoints_point_code", "acupoints_translated_name", "acupoints_chinese_characters");

// Owns the language of the interface: the text of every key, and the names of points and meridians.
// A language is written as its name and code: "English(en)". A switch reads everything first, so
// that the old language stays whole if the new one can't be read.
class LocalizationManager : public SingletonAsset<LocalizationManager> {
 public:
  FIELDS(SingletonAsset<>, localizationFilesPath, defaultLocalizationFilePath, translationFilePath,
         availableLanguages, defaultLanguageIndex, userSetLanguageKey, googleTranslateAPIKey,
         selectionObjectCSVTranslationFolderPath)
  std::string translationFilePath;  // in the shipped folder, with a leading slash
  std::vector<std::string> availableLanguages;
  int defaultLanguageIndex = 0;
  std::string userSetLanguageKey = "user_set_language";
  std::string selectionObjectCSVTranslationFolderPath = "localization/selectionobjects/";
  // For the tools that edit the tables.
  std::string localizationFilesPath, defaultLocalizationFilePath, googleTranslateAPIKey;

  std::string currentLanguage;  // empty until one is loaded
  Event<> OnNewLanguageLoaded;
  Event<> OnInitializedLocalationManager;  // also if no language could be loaded

  Task<> Initialize() override;
  void DeInitialize() override;

  // Never fails. The last call wins over those still under way.
  Task<> LoadLanguage(std::string languageToUse);
  void SetInitializationLanguage(const std::string& language);  // from the next start on

  // The text of a key, or the key itself.
  std::string Localize(const std::string& key) const;

  // One name for each table, in their order; a part without one goes by its key ("ST_36").
  using Tables = std::vector<selectionObjectLocalizationFiles>;
  using Names = std::vector<std::string>;
  Names LocalizeSelectionObject(const std::string& selobjName, const Tables& tablesToUse = {});
  Names LocalizeSelectionObject(const IGotContentFolder* part, const Tables& tablesToUse = {});
  std::map<std::string, Names> LocalizeSelectionObjectBatch(const Names& selobjNames,
                                                            const Tables& tablesToUse = {});
  // Empty, with an error, if nothing is selected. The selection plugs in here.
  Names LocalizeCurrentSelectedSelectionObject(const Tables& tablesToUse = {});
  inline static std::function<const IGotContentFolder*()> singleSelection;
  void ClearLocalizationCache() { selectionObjectLocalizationCache_.clear(); }

  static std::string GetLanguageISO(const std::string& language);  // "en"
  std::string GetCurrentLanguageISO() const { return GetLanguageISO(currentLanguage); }
  std::vector<std::string> GetAvailableLanguageISOs() const;
  static std::string GetFullLanguagenameFromLanguageISO(const std::string& languageISO);

  std::string GetCurrentlyUsedLocalizationFilePath() const;
  std::string GetDefaultLocalizationFilePath() const;
  std::string GetLocalizationDataPath() const { return localizationFilesPath; }

  // The cells of a table's first line as they are compared: without blanks, in upper case.
  static std::vector<std::string> ParseHeaders(const std::string& headerLine);

 private:
  using TextTable = std::unordered_map<std::string, std::string>;
  using NameTables = std::map<std::string, TextTable>;
  Task<TextTable> LoadUICsvIntoDictionary(std::string language, CancellationToken token) const;
  Task<NameTables> LoadSelectionObjectCSVsIntoDictionary(std::string language,
                                                         CancellationToken token) const;

  std::unique_ptr<TextTable> translationDictionaryCurrentLanguage_;  // nothing before the first
  NameTables selectionObjectCSVDictionary_;
  std::map<std::string, std::unordered_map<std::string, Names>> selectionObjectLocalizationCache_;
  Tables defaultTables_;
  CancellationSource cancellationTokenSource_;
};
