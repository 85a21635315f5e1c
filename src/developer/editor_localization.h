#pragma once
#include <string>
#include <vector>

#include "localization/type_localizers.h"

// Reads a table of interface texts for those who maintain it. Keys, categories and the names of
// columns are found without regard to case and the blanks around them. A table may lack the columns
// of categories and descriptions; their readers then give nothing.
class EditorLocalizationUtilities {
 public:
  using Texts = std::vector<std::string>;
  explicit EditorLocalizationUtilities(const std::string& path);  // throws if it can't be read

  std::string GetHeaderLine() const;
  Texts GetHeaderLineSplit() const;                                      // trimmed, in upper case
  int GetColumnIndexForColumnName(const std::string& columnName) const;  // -1 if there is none
  Texts GetValuesForColumnName(const std::string& columnName) const;
  Texts GetLanguages() const;  // the columns that are named like "German(de)"

  Texts GetAllCategories() const;
  Texts GetAllKeys() const;
  Texts GetAllKeysForCategory(const std::string& category) const;

  int GetTextFileLineNrForKey(const std::string& key) const;  // from 0; -1 if there is none
  std::vector<TranslationItem> GetAllTranslationsForKey(const std::string& key) const;
  TranslationItem GetSpecificTranslationsForKey(const std::string& key,
                                                const std::string& language) const;
  std::string GetCategoryForKey(const std::string& key) const { return CellOf(key, "category"); }
  std::string GetDescriptionForKey(const std::string& key) const {
    return CellOf(key, "description");
  }
  bool IsKeyIncludedInDefaultLocalization(const std::string& key,
                                          const std::string& defaultPath) const;

  // The key's line with these translations in the place of its own. Throws for an unknown key.
  std::string LineWith(const std::string& key, const std::vector<TranslationItem>& items) const;

  static std::string GetCountryCode(const std::string& languageName);  // "zh-CN"

 private:
  std::string CellOf(const std::string& key, const std::string& columnName) const;

  std::vector<Texts> lines_;  // their cells; there is always a first one
};

namespace LoadDefaultData {
struct LocalizationKeyValue {
  std::string category, key, value, description;
  std::string GetLocalizationFileLine() const;
};
}  // namespace LoadDefaultData
