#pragma once
#include <algorithm>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "kit/core/singleton_asset.h"

// The name tables of the body's parts.
enum class selectionObjectLocalizationFiles {
  acupoints_pinyin_plain,
  acupoints_pinyin_tone,
  acupoints_point_code,
  acupoints_translated_name,
  acupoints_chinese_characters,
  acupoints_book_codes  // "KI3 K3 KD3", the international one first
};
ENUMERATORS(selectionObjectLocalizationFiles, "acupoints_pinyin_plain", "acupoints_pinyin_tone",
            "acupoints_point_code", "acupoints_translated_name", "acupoints_chinese_characters",
            "acupoints_book_codes");

// All languages that an app of this kind may come in.
struct EditorLocalizationPossibleLanguages {
  static constexpr const char* possibleLanguages[] = {"Chinese Simplified(zh-CN)",
                                                      "Chinese Traditional(zh-TW)",
                                                      "Croatian(hr)",
                                                      "Czech(cs)",
                                                      "Danish(da)",
                                                      "Dutch(nl)",
                                                      "English(en)",
                                                      "Esperanto(eo)",
                                                      "Estonian(et)",
                                                      "Filipino(tl)",
                                                      "Finnish(fi)",
                                                      "French(fr)",
                                                      "Galician(gl)",
                                                      "Georgian(ka)",
                                                      "German(de)",
                                                      "Greek(el)",
                                                      "Gujarati(gu)",
                                                      "Haitian Creole(ht)",
                                                      "Hebrew(iw)",
                                                      "Hindi(hi)",
                                                      "Hungarian(hu)",
                                                      "Icelandic(is)",
                                                      "Indonesian(id)",
                                                      "Irish(ga)",
                                                      "Italian(it)",
                                                      "Japanese(ja)",
                                                      "Kannada(kn)",
                                                      "Korean(ko)",
                                                      "Latin(la)",
                                                      "Latvian(lv)",
                                                      "Lithuanian(lt)",
                                                      "Macedonian(mk)",
                                                      "Malay(ms)",
                                                      "Maltese(mt)",
                                                      "Norwegian(no)",
                                                      "Persian(fa)",
                                                      "Polish(pl)",
                                                      "Portuguese(pt)",
                                                      "Romanian(ro)",
                                                      "Russian(ru)",
                                                      "Serbian(sr)",
                                                      "Slovak(sk)",
                                                      "Slovenian(sl)",
                                                      "Spanish(es)",
                                                      "Swahili(sw)",
                                                      "Swedish(sv)",
                                                      "Tamil(ta)",
                                                      "Telugu(te)",
                                                      "Thai(th)",
                                                      "Turkish(tr)",
                                                      "Ukrainian(uk)",
                                                      "Urdu(ur)",
                                                      "Vietnamese(vi)",
                                                      "Welsh(cy)",
                                                      "Yiddish(yi)"};
};

// Owns the language of the interface: the text of every key, and the names of points and meridians.
// A language is written as its name and code: "English(en)". A switch reads everything first, so
// that the old language stays whole if the new one can't be read.
class LocalizationManager : public SingletonAsset<LocalizationManager> {
 public:
  FIELDS(SingletonAsset<>, localizationFilesPath, defaultLocalizationFilePath, translationFilePath,
         availableLanguages, defaultLanguageIndex, userSetLanguageKey,
         selectionObjectCSVTranslationFolderPath)
  std::string translationFilePath;  // in the shipped folder, with a leading slash
  std::vector<std::string> availableLanguages;
  int defaultLanguageIndex = 0;
  std::string userSetLanguageKey = "user_set_language";
  std::string selectionObjectCSVTranslationFolderPath = "localization/selectionobjects/";
  // For the tools that edit the tables.
  std::string localizationFilesPath, defaultLocalizationFilePath;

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
  // The offered languages that have no text for a key: to check what is authored.
  std::vector<std::string> LanguagesWithoutText(const std::string& key) const;
  bool HasTexts() const {
    return translationDictionaryCurrentLanguage_ && !translationDictionaryCurrentLanguage_->empty();
  }

  // One name for each table, in their order; a part without one goes by its key ("ST_36").
  using Tables = std::vector<selectionObjectLocalizationFiles>;
  using Names = std::vector<std::string>;
  Names LocalizeSelectionObject(const std::string& selobjName, const Tables& tablesToUse = {});
  template <class Part>  // SelectionObject, or nothing
    requires requires(const Part& part) { part.completeCleanName; }
  Names LocalizeSelectionObject(const Part* part, const Tables& tablesToUse = {}) {
    return part ? LocalizeSelectionObject(part->completeCleanName, tablesToUse)
                : Names(std::max<size_t>(1, tablesToUse.size()));
  }
  std::map<std::string, Names> LocalizeSelectionObjectBatch(const Names& selobjNames,
                                                            const Tables& tablesToUse = {});
  // Nothing, with an error, if no part is selected.
  Names LocalizeCurrentSelectedSelectionObject(const Tables& tablesToUse = {});
  // The selected part's complete clean name, or an empty one. The selection plugs in here.
  inline static std::function<std::string()> singleSelection;
  void ClearLocalizationCache() { selectionObjectLocalizationCache_.clear(); }

  static std::string LocalizeIfThere(const std::string& key);  // without a manager, the key itself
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

  std::string DefaultLanguage() const;  // empty if there is none
  std::string NameOf(const std::string& part, selectionObjectLocalizationFiles kind) const;

  std::optional<TextTable> translationDictionaryCurrentLanguage_;  // nothing before the first
  NameTables selectionObjectCSVDictionary_;
  std::map<Tables, std::unordered_map<std::string, Names>> selectionObjectLocalizationCache_;
  CancellationSource cancellationTokenSource_;
};
