/*
 * Resolves texts, addresses and paths for the current language. Addresses run from
 * GetLocalizedValue through ItemFor to the virtual GetUrl, which a subclass can override to wrap
 * the item; texts go by key to Translate instead.
 */
#include "localization/type_localizers.h"

#include "utilities/text/translation.h"

std::string StringLocalizer::GetLocalizedValue() { return Translate(key); }

std::string UrlLocalizer::GetLocalizedValue() {
  return ItemFor(LocalizationManager::Get().currentLanguage);
}

std::string UrlLocalizer::ItemFor(const std::string& language) const {
  const int index = IndexOf(language);
  if (index >= 0) return GetUrl(index);
  Log::Warning("could not find index for current language..");
  return "";
}

std::string UrlLocalizerWithPrefix::GetUrl(int index) const {
  // Prefix "a/", item "b" and suffix ".c" give "a/b.c".
  return index < 0 ? "" : prefix.Value() + UrlLocalizer::GetUrl(index) + suffix.Value();
}

std::string PathLocalizer::GetLocalizedValue() {
  if (languages.empty()) {
    Log::Error("languages was null or empty");
    return "";
  }
  if (localizedItems.empty()) {
    Log::Error("localized items was null or empty");
    return "";
  }
  return UrlLocalizer::GetLocalizedValue();
}

LocalizeableStringValue TextOfKey(const std::string& key) {
  return {Assets::Find<StringLocalizer>("key:" + key)};
}
