/*
 * Translates an English text into the languages of a list, one request after the other.
 * TranslateFieldsAsync swaps the tags for placeholders, sends the text through TranslateAsync and
 * Ask for each item that needs it, and puts the tags back into each answer. Ask throws on failure;
 * TranslateAsync turns that into a log entry and an empty text, so one failed language doesn't
 * stop the rest. ConvertSpecial has to run before ReturnSpecial, as it fills the list that the
 * other reads.
 */
#include "developer/google_translate.h"

#include <cstdlib>
#include <fmt/format.h>

#include "developer/editor_localization.h"
#include "developer/secrets.h"
#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "engine/system/http.h"
#include "utilities/data/json.h"

namespace GoogleTranslate {
namespace {

std::string FromEnvironment(const std::string& name) {
  const char* value = std::getenv(name.c_str());
  // A variable that is set but empty counts as missing.
  if (!value || !*value) throw Error(name + " is not set");
  return value;
}

// The address holds the key, so no message may quote it.
Task<std::string> Ask(TranslationRequest body) {
  const std::string host = FromEnvironment("TRANSLATE_HOST");
  const std::string key = EscapeForAddress(FromEnvironment("TRANSLATE_API_KEY"));
  if (!IsWebAddress(host)) throw MalformedAddress("TRANSLATE_HOST is no web address");
  auto request = HttpRequest::Post(host + "/language/translate/v2?key=" + key, WriteJson(body),
                                   "application/json; charset=utf-8");
  co_await request.Send();
  if (request.Outcome() != HttpOutcome::Success) {
    // The key is taken out in its escaped form, which is how it stands in the address.
    throw Error(developer::WithoutKey(request.ErrorText(), key));
  }
  const auto found = ReadJson<TranslationResponse>(request.Body()).data.translations;
  // The last translation is the one used, and a blank one counts as none.
  if (found.empty() || Trim(found.back().translatedText).empty()) {
    throw InvalidData("the reply holds none");
  }
  co_return found.back().translatedText;
}

// The closing bracket keeps "[1]" from matching the start of "[10]".
std::string Placeholder(size_t index) { return fmt::format("[{}]", index); }

}  // namespace

Task<std::string> TranslateAsync(std::string sourceLang, std::string targetLang,
                                 std::string sourceText, std::string format) {
  try {
    // In the order of the request's members, so the text comes first; the model stays empty.
    co_return co_await Ask({sourceText, sourceLang, targetLang, format});
  } catch (const std::exception& error) {
    Log::Error(fmt::format("No translation into {}: {}", targetLang, error.what()));
  }
  co_return "";
}

Task<TranslatedFields> TranslateFieldsAsync(std::string stringToTranslateEnglish,
                                            std::vector<TranslationItem> translationItems,
                                            bool emptyFieldsOnly, bool htmlFormat) {
  ConvertSpecial(stringToTranslateEnglish);
  TranslatedFields result{std::move(translationItems)};
  for (auto& item : result.items) {
    if (emptyFieldsOnly && !item.translation.empty()) continue;
    // English is the source and is not requested. Its item keeps its own text, with any
    // placeholders in it turned back into tags.
    if (ToUpper(item.language).find("(EN)") != std::string::npos) {
      ReturnSpecial(item.translation);
      continue;
    }
    const std::string code = EditorLocalizationUtilities::GetCountryCode(item.language);
    const std::string answer =
        co_await TranslateAsync("en", code, stringToTranslateEnglish, htmlFormat ? "html" : "text");
    // The item keeps its old text, and its language is reported to the caller.
    if (answer.empty()) {
      result.failedLanguages.push_back(item.language);
    } else {
      item.translation = CleanTranslation(answer);
    }
  }
  if (result.failedLanguages.empty()) {
    Log::Info("translations commpleted!");
  } else {
    Log::Error("Left as it was: " + Join(result.failedLanguages, ", "));
  }
  co_return result;
}

void ConvertSpecial(std::string& stringToTranslate) {
  specialParts.clear();
  std::string& text = stringToTranslate;
  for (size_t begin = text.find('<'); begin != text.npos;) {
    const size_t end = text.find('>', begin);
    // A "<" that is never closed is ordinary text and ends the search.
    if (end == text.npos) break;
    specialParts.push_back(text.substr(begin, end + 1 - begin));
    begin = text.find('<', end);
  }
  for (size_t i = 0; i < specialParts.size(); ++i) {
    // Replaced only after the search, whose positions would shift otherwise. "<b>A</b> <b>B</b>"
    // gives four parts but becomes "[0]A[1] [0]B[1]": a repeated tag takes the number of its first
    // copy, and its later numbers find nothing to replace.
    text = ReplaceAll(text, specialParts[i], Placeholder(i));
  }
}

void ReturnSpecial(std::string& translationString) {
  for (size_t i = 0; i < specialParts.size(); ++i) {
    translationString = ReplaceAll(translationString, Placeholder(i), specialParts[i]);
  }
}

std::string CleanTranslation(std::string translation) {
  // Turns a written-out backslash and n into a real line break, and an escaped quote into a plain
  // one. The tags come back afterwards, so their own text is not touched.
  translation = ReplaceAll(ReplaceAll(translation, "\\n", "\n"), "\\\"", "\"");
  ReturnSpecial(translation);
  return Trim(translation);
}

}  // namespace GoogleTranslate
