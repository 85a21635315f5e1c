#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "kit/values/text_values.h"
#include "localization/localization_manager.h"

// What differs by language, each as an asset, and the fields that hold one. Pictures, sounds and
// text files stand in media_localizers.h.

template <class T>
class TypeLocalizerBase : public Asset {
 public:
  virtual T GetLocalizedValue() = 0;
};

// One item for each language of a list; nothing in any other language.
template <class T>
class TypeLocalizerBaseWithLanguages : public TypeLocalizerBase<T> {
 public:
  FIELDS(Asset, localizedItems, languages)
  std::vector<T> localizedItems;
  std::vector<std::string> languages;

  T GetLocalizedValue() override {
    const int index = IndexOf(LocalizationManager::Get().currentLanguage);
    return index < 0 ? T{} : localizedItems.at(index);
  }

 protected:
  int IndexOf(const std::string& language) const {  // -1 if it isn't listed
    const auto found = std::ranges::find(languages, language);
    return found == languages.end() ? -1 : static_cast<int>(found - languages.begin());
  }
};

struct TranslationItem {
  std::string language, translation;
  RECORD_FIELDS(language, translation)
};

// A text of the interface by its key. Scene data needs no asset for it: see
// LocalizeableStringValue.
class StringLocalizer : public TypeLocalizerBaseWithLanguages<std::string> {
 public:
  FIELDS(TypeLocalizerBaseWithLanguages, key, category, keyTranslations)
  std::string key;
  std::string category;  // this and the translations are for the tools that edit the tables
  std::vector<TranslationItem> keyTranslations;
  std::string GetLocalizedValue() override;
};

// Addresses and paths tell the log when the language isn't listed.
class UrlLocalizer : public TypeLocalizerBaseWithLanguages<std::string> {
 public:
  std::string GetLocalizedValue() override;
  virtual std::string GetUrl(int index) const { return localizedItems.at(index); }

 protected:
  std::string ItemFor(const std::string& language) const;
};
class UrlLocalizerWithPrefix : public UrlLocalizer {
 public:
  FIELDS(UrlLocalizer, prefix, suffix)
  StringValue prefix, suffix;
  std::string GetUrl(int index) const override;  // empty below 0
};
class DataPathLocalizer_manual : public UrlLocalizer {};
class PathLocalizer : public UrlLocalizer, public virtual IPath {
 public:
  std::string GetLocalizedValue() override;
  std::string GetLocalizedValue(const std::string& language) const { return ItemFor(language); }
  std::string GetPath() override { return GetLocalizedValue(); }
  void CopyValuesFrom(const PathLocalizer& copyFrom) { localizedItems = copyFrom.localizedItems; }
};

// A field that holds a localizer and is read for its value. In scene data it is the address of the
// asset; a LocalizeableStringValue is the key of its text.
template <class T, class U>
struct LocalizeableValueBase {
  Ref<T> typeLocalizer;

  explicit operator bool() const { return static_cast<bool>(typeLocalizer); }
  U Value() const {
    if (typeLocalizer) return typeLocalizer->GetLocalizedValue();
    Log::Warning("please assign field, missing localization value: " + ClassName(typeid(T)));
    return {};
  }
};
using LocalizeableStringValue = LocalizeableValueBase<StringLocalizer, std::string>;
using LocalizeablePathValue = LocalizeableValueBase<PathLocalizer, std::string>;

LocalizeableStringValue TextOfKey(const std::string& key);  // for fields that code sets

// Tests of scene data set it: a key that has no text in some language is then an error in the log,
// with the place where it stands.
inline bool reportMissingTexts = false;

template <class T, class U>
struct FieldOperations<LocalizeableValueBase<T, U>> {
  using Value = LocalizeableValueBase<T, U>;
  static void Read(Value& field, const Json& data, const References& references) {
    if constexpr (std::is_same_v<T, StringLocalizer>) {
      if (!NamesAsset(data)) return ReadKey(field, field_data::TextOf(data));
    }
    FieldOperations<Ref<T>>::Read(field.typeLocalizer, data, references);
  }
  static void Copy(Value& to, const Value& from, const Twins&) { to = from; }
  static void Complete(Value&, const References&) {}
  static std::string Show(const Value& field) { return field ? "set" : ""; }

 private:
  static void ReadKey(Value& field, const std::string& key) {
    field = TextOfKey(key);
    if (!reportMissingTexts) return;
    const auto missing = LocalizationManager::Get().LanguagesWithoutText(key);
    if (!missing.empty()) field_data::Fail("\"" + key + "\" has no text in " + missing.front());
  }
};
