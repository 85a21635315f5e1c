/*
 * Connects components to the events of the language manager. The event components remember the
 * language they last fired for, so being enabled again does not repeat it.
 */
#include "localization/localization_components.h"

void HiddenInEnglish::OnCreate() {
  // Must listen for life: Decide can switch the object off, and a listener that needs it enabled
  // would miss the language that brings it back.
  ListenForLife<&HiddenInEnglish::Decide>(LocalizationManager::Get().OnNewLanguageLoaded);
  Decide();
}

void OnLanguageChangedEvent::SubscribeToEvents() {
  Hear<&OnLanguageChangedEvent::LanguageLoaded>(Source()->OnNewLanguageLoaded);
}
void OnLanguageChangedEvent::OnEnable() {
  LanguageEvent::OnEnable();
  if (runOnEnableIfLanguageChanged && appState.languageISO != lastRunLanguageISO_) {
    LanguageLoaded();
  }
}
void OnLanguageChangedEvent::LanguageLoaded() {
  lastRunLanguageISO_ = appState.languageISO;
  NotifyNow();
}

void OnAllLocalizationDependentChangesEvent::SubscribeToEvents() {
  using This = OnAllLocalizationDependentChangesEvent;
  Hear<&This::FireIfChanged>(Source()->OnInitializedLocalationManager);
  Hear<&This::FireIfChanged>(Source()->OnNewLanguageLoaded);
}
void OnAllLocalizationDependentChangesEvent::OnEnable() {
  LanguageEvent::OnEnable();
  FireIfChanged();
}
void OnAllLocalizationDependentChangesEvent::FireIfChanged() {
  const std::string& language = Source()->currentLanguage;
  // Stores the new language and compares the old: en to de fires, a second report of de does not.
  if (std::exchange(lastTriggeredLangauge_, language) != language) NotifyNow();
}
