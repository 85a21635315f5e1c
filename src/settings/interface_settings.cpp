/*
 * Applies and stores the choices of colour theme, interface size and language, and tells scene
 * objects when size or language changes. Theme and size each share one preference key among their
 * choices; at the start each choice reads it in Load and applies itself only if it matches. The
 * language is stored through the LocalizationManager instead, so its setting has nothing to load.
 * The setters hand over to singletons, and the theme and size ones do nothing where theirs is
 * absent.
 */
#include "settings/interface_settings.h"

#include <fmt/format.h>

#include "engine/system/preferences.h"
#include "interface/popups/popups.h"
#include "interface/popups/questions.h"
#include "interface/screen/color_themes.h"
#include "interface/screen/gui_scale.h"

namespace {
// Shared by all choices of their kind, so saving one replaces the one saved before.
constexpr const char* themeKey = "colorThemeSetting";
constexpr const char* sizeKey = "uiSizeSetting";
}  // namespace

Task<> SetColorThemeSetting::Load() {
  const std::string stored = Preferences::GetText(themeKey, "none");
  // "none" stands for nothing stored, and then the platform's default decides. Otherwise the names
  // are compared: with "dark" stored, the choice "dark" applies itself and "light" does nothing,
  // even if it is the default. No theme can therefore be called "none".
  if (stored == "none" ? IsDefault() : stored == colorThemeToLoad) co_await SetNow();
}
void SetColorThemeSetting::Save() { Preferences::SetText(themeKey, colorThemeToLoad); }
Task<> SetColorThemeSetting::SetNow() {
  Log::Debug("set color them setting: " + colorThemeToLoad);
  auto* themes = UIColorManager::Instance();
  // Setting the theme that is already in use is skipped. A manager without a current theme counts
  // as not in force, so the first theme does get through.
  if (themes && !GetCurrentState()) themes->SetTheme(colorThemeToLoad);
  co_return;
}
bool SetColorThemeSetting::GetCurrentState() {
  const auto* themes = UIColorManager::Instance();
  return themes && themes->currentTheme && themes->currentTheme->name == colorThemeToLoad;
}

Task<> SetUISizeSetting::Load() {
  const float stored = Preferences::GetFloat(sizeKey);
  // 0 stands for nothing stored, so it can't serve as a multiplier. With 1.5 stored, only a choice
  // of exactly 1.5 applies itself.
  if (stored == 0 ? IsDefault() : stored == UISizeMultiplier) co_await SetNow();
}
void SetUISizeSetting::Save() { Preferences::SetFloat(sizeKey, UISizeMultiplier); }
Task<> SetUISizeSetting::SetNow() {
  Log::Debug(fmt::format("set UI Size setting: {}", UISizeMultiplier));
  auto* scale = DynamicGUIScale::Instance();
  if (!scale) co_return;
  // Must precede UpdateUIScale, which gets no argument and so can learn the new size only from the
  // object.
  scale->multiplier = UISizeMultiplier;
  scale->UpdateUIScale();
}
bool SetUISizeSetting::GetCurrentState() {
  const auto* scale = DynamicGUIScale::Instance();
  return scale && scale->multiplier == UISizeMultiplier;
}

void OnUISizeChanges::SubscribeToEvents() {
  Hear<&OnUISizeChanges::Fire>(DynamicGUIScale::OnUIScaleChanged);
}
void OnUISizeChanges::OnEnable() {
  MonoEvent::OnEnable();
  if (!runOnEnableIfUISizeChanged) return;
  const auto* scale = DynamicGUIScale::Instance();
  // lastUIMultiplier_ starts at 0, so the first enabling fires at a multiplier of 1. Enabling it
  // again at 1 stays quiet; if the size became 1.5 without Fire running, the next enabling makes
  // up for it.
  if (scale && scale->multiplier != lastUIMultiplier_) Fire();
}
void OnUISizeChanges::Fire() {
  lastUIMultiplier_ = Ref(DynamicGUIScale::Instance())->multiplier;
  NotifyNow();
}

void SetLanguageSetting::Save() {
  LocalizationManager::Get().SetInitializationLanguage(languageToLoad);
}
Task<> SetLanguageSetting::SetNow() {
  const std::string code = LocalizationManager::GetLanguageISO(languageToLoad);
  // The catalogue comes before the language: if it can't be had, the message is shown and the
  // current language stays loaded. Where no function is plugged in, this step is skipped and the
  // language loads directly.
  if (getAllAppsData && !co_await getAllAppsData(code)) {
    Log::Debug("failed to get new language app data server, cancel loading language");
    Tell(failedLoadAppDataMssg.Value());
    co_return;
  }
  Log::Debug("succesgotten new language app data server, load app language now");
  co_await LocalizationManager::Get().LoadLanguage(languageToLoad);
}
bool SetLanguageSetting::GetCurrentState() {
  return LocalizationManager::Get().currentLanguage == languageToLoad;
}

void SetLanguage::OnCreate() {
  SetToState();
  // The call above shows the state at creation; this keeps it right after later loads, whoever
  // started them.
  ListenForLife<&SetLanguage::SetToState>(LocalizationManager::Get().OnNewLanguageLoaded);
}
void SetLanguage::SetToState() {
  if (LocalizationManager::Get().currentLanguage == languageToLoad) {
    if (SetIfOn) SetIfOn->Set();
  } else if (reverseIfOff) {
    reverseIfOff->Reverse();
  }
}
Task<> SetLanguage::Switch() {
  auto& manager = LocalizationManager::Get();
  // Both early exits come before the loading screen, so an empty or unchanged language neither
  // covers the screen nor stores anything.
  if (languageToLoad.empty()) {
    Log::Warning("could not set language, is null or empty..");
    co_return;
  }
  if (languageToLoad == manager.currentLanguage) {
    Log::Info("already set to language!");
    co_return;
  }
  const auto screen = co_await ShowLoadingScreen("loading");
  co_await manager.LoadLanguage(languageToLoad);
  if (screen) co_await screen->HideAsync();
  Preferences::SetText("languageSetting", languageToLoad);
  manager.SetInitializationLanguage(languageToLoad);  // which is what the next start reads
}
