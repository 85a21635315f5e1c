#pragma once
#include <string>
#include <vector>

#include "engine/core/task.h"
#include "localization/type_localizers.h"
#include "utilities/data/record.h"

// The client of the translation service. Its host ("https://...") and its key come from the
// environment, so that no key is ever shipped: TRANSLATE_HOST and TRANSLATE_API_KEY.
namespace GoogleTranslate {

// Empty, with an error in the log, if no translation comes.
Task<std::string> TranslateAsync(std::string sourceLang, std::string targetLang,
                                 std::string sourceText, std::string format);

struct TranslatedFields {
  std::vector<TranslationItem> items;
  std::vector<std::string> failedLanguages;  // their items are as they were
};
// One run at a time, since all share specialParts.
Task<TranslatedFields> TranslateFieldsAsync(std::string stringToTranslateEnglish,
                                            std::vector<TranslationItem> translationItems,
                                            bool emptyFieldsOnly, bool htmlFormat);

// Tags of markup travel as "[0]", "[1]" and so on, which the service leaves alone.
inline std::vector<std::string> specialParts;
void ConvertSpecial(std::string& stringToTranslate);
void ReturnSpecial(std::string& translationString);
std::string CleanTranslation(std::string translation);

struct TranslationRequest {
  std::string q, source, target, format, model;
  RECORD(TranslationRequest, q, source, target, format, model)
};
struct TranslateTextResponseTranslation {
  std::string detectedSourceLanguage, translatedText;
  RECORD(TranslateTextResponseTranslation, detectedSourceLanguage, translatedText)
};
struct TranslateTextResponseList {
  std::vector<TranslateTextResponseTranslation> translations;
  RECORD(TranslateTextResponseList, translations)
};
struct TranslationResponse {
  TranslateTextResponseList data;
  RECORD(TranslationResponse, data)
};

}  // namespace GoogleTranslate
