/*
 * Lets scenes react to the language and build texts from it. LanguageEvent and LocalizedUIEvent
 * supply the Source whose events are passed on, while the conditionals and text components work
 * out their answer at each call. Classes that look for a change keep the last language they saw.
 * It starts empty, so the first language counts as a change.
 */
#pragma once
#include <string>
#include <utility>

#include "kit/core/app_state.h"
#include "kit/values/categorized.h"
#include "localization/interface_localizers.h"

// Events, questions and texts that depend on the language.

// True once for each change of the language.
class ifLanguageChanged : public MonoConditional {
 public:
  // Asking changes the answer, because the call stores the present language: after a switch from
  // en to de the first call is true and the next false. Users of one instance therefore take the
  // change from each other.
  bool GetConditionalState() override {
    const std::string& language = LocalizationManager::Get().currentLanguage;
    return std::exchange(previousLanguage_, language) != language;
  }

 private:
  std::string previousLanguage_;
};
class ifLocalizationManagerInitialized : public MonoConditional {
 public:
  bool GetConditionalState() override { return LocalizationManager::Get().IsInitialized(); }
};

// On what only makes sense beside translated texts.
class HiddenInEnglish : public Component {
 public:
  void OnCreate() override;

 private:
  // Compares the whole code, so only exactly "en" hides the object.
  void Decide() { object->SetActive(appState.languageISO != "en"); }
};

class LanguageEvent : public MonoEvent {
 public:
  LocalizationManager* Source() const { return LocalizationManager::Instance(); }
};
using OnInitializedLocalizationManager =
    ForwardedEvent<LanguageEvent, &LocalizationManager::OnInitializedLocalationManager>;

// Fires on every load of a language and, if it missed one, when it is enabled.
class OnLanguageChangedEvent : public LanguageEvent {
 public:
  // OnEnable may fire at once, so this component has to be enabled after those that listen to it,
  // or they would miss that event.
  static constexpr int order = afterListeners;
  // When this is off, a change that happened while the component was disabled stays unreported
  // until the next load of a language.
  FIELDS(LanguageEvent, runOnEnableIfLanguageChanged)
  bool runOnEnableIfLanguageChanged = true;
  void OnEnable() override;

 protected:
  void SubscribeToEvents() override;

 private:
  void LanguageLoaded();
  std::string lastRunLanguageISO_;
};

// Fires once for each change, whoever reports it first.
class OnAllLocalizationDependentChangesEvent : public LanguageEvent {
 public:
  static constexpr int order = afterListeners;
  void OnEnable() override;

 protected:
  void SubscribeToEvents() override;

 private:
  void FireIfChanged();
  std::string lastTriggeredLangauge_;
};

class LocalizedUIEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, uiLocalizer)
  Ref<LocalizeUI> uiLocalizer;
  LocalizeUI* Source() const { return uiLocalizer.Get(); }
};
using OnLocalizedUI = ForwardedEvent<LocalizedUIEvent, &LocalizeUI::OnLocalized>;

class GetableStringValue_FromLocalizeableStringValue : public Component,
                                                       public virtual IGetableValue<std::string> {
 public:
  FIELDS(Component, stringValue)
  LocalizeableStringValue stringValue;
  std::string GetValue() override { return stringValue ? stringValue.Value() : ""; }
};

// Another text with a translated one before or behind it.
class PrefixGetableStringWithLocalizeableValueMono : public Component,
                                                     public virtual IGetableValue<std::string> {
 public:
  FIELDS(Component, prefixValue, value)
  LocalizeableStringValue prefixValue;
  IGetableValueContainer<std::string> value;
  // Without a value the prefix is dropped, too, so it never stands alone. "Page " and "3" give
  // "Page 3"; a missing prefix leaves "3".
  std::string GetValue() override {
    return value ? (prefixValue ? prefixValue.Value() : "") + value->GetValue() : "";
  }
};
class SuffixGetableStringWithLocalizeableValueMono : public Component,
                                                     public virtual IGetableValue<std::string> {
 public:
  FIELDS(Component, suffixValue, value)
  LocalizeableStringValue suffixValue;
  IGetableValueContainer<std::string> value;
  // Mirrors the prefix class: no value means no suffix either.
  std::string GetValue() override {
    return value ? value->GetValue() + (suffixValue ? suffixValue.Value() : "") : "";
  }
};

using LocalizedCategorizedPath = CategorizedMono<Ref<PathLocalizer>>;
using LocalizedCategorizedTextAsset = CategorizedMono<Ref<TextAssetLocalizer>>;
