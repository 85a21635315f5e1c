#include "settings/interface_settings.h"

#include <fmt/format.h>

#include "engine/system/preferences.h"
#include "settings/hooks.h"

namespace {
constexpr const char* themeKey = "colorThemeSetting";
constexpr const char* sizeKey = "uiSizeSetting";
}  // namespace

Task<> SetColorThemeSetting::Load() {
  const std::string stored = Preferences::GetText(themeKey, "none");
  if (stored == "none" ? IsDefault() : stored == colorThemeToLoad) co_await SetNow();
}
void SetColorThemeSetting::Save() { Preferences::SetText(themeKey, colorThemeToLoad); }
Task<> SetColorThemeSetting::SetNow() {
  Log::Debug("set color them setting: " + colorThemeToLoad);
  if (settingHooks.setTheme && !GetCurrentState()) settingHooks.setTheme(colorThemeToLoad);
  co_return;
}
bool SetColorThemeSetting::GetCurrentState() {
  return settingHooks.currentTheme && settingHooks.currentTheme() == colorThemeToLoad;
}

Task<> SetUISizeSetting::Load() {
  const float stored = Preferences::GetFloat(sizeKey);
  if (stored == 0 ? IsDefault() : stored == UISizeMultiplier) co_await SetNow();
}
void SetUISizeSetting::Save() { Preferences::SetFloat(sizeKey, UISizeMultiplier); }
Task<> SetUISizeSetting::SetNow() {
  Log::Debug(fmt::format("set UI Size setting: {}", UISizeMultiplier));
  if (settingHooks.setInterfaceSize) settingHooks.setInterfaceSize(UISizeMultiplier);
  co_return;
}
bool SetUISizeSetting::GetCurrentState() {
  return settingHooks.interfaceSize && settingHooks.interfaceSize() == UISizeMultiplier;
}

void SetLanguageSetting::Save() {
  LocalizationManager::Instance()->SetInitializationLanguage(languageToLoad);
}
Task<> SetLanguageSetting::SetNow() {
  const std::string code = LocalizationManager::GetLanguageISO(languageToLoad);
  if (settingHooks.getAllAppsData && !co_await settingHooks.getAllAppsData(code)) {
    Log::Debug("failed to get new language app data server, cancel loading language");
    if (settingHooks.showMessage) settingHooks.showMessage(failedLoadAppDataMssg.Value());
    co_return;
  }
  Log::Debug("succesgotten new language app data server, load app language now");
  co_await LocalizationManager::Instance()->LoadLanguage(languageToLoad);
}
bool SetLanguageSetting::GetCurrentState() {
  return LocalizationManager::Instance()->currentLanguage == languageToLoad;
}

void SetLanguage::OnCreate() {
  SetToState();
  ListenForLife<&SetLanguage::SetToState>(LocalizationManager::Instance()->OnNewLanguageLoaded);
}
void SetLanguage::SetToState() {
  if (LocalizationManager::Instance()->currentLanguage == languageToLoad) {
    if (SetIfOn) SetIfOn->Set();
  } else if (reverseIfOff) {
    reverseIfOff->Reverse();
  }
}
Task<> SetLanguage::Switch() {
  auto& manager = *LocalizationManager::Instance();
  if (languageToLoad.empty()) {
    Log::Warning("could not set language, is null or empty..");
    co_return;
  }
  if (languageToLoad == manager.currentLanguage) {
    Log::Info("already set to language!");
    co_return;
  }
  SettingHooks::Hide hide;
  if (settingHooks.showLoadingScreen) hide = co_await settingHooks.showLoadingScreen("loading");
  co_await manager.LoadLanguage(languageToLoad);
  if (hide) co_await hide();
  Preferences::SetText("languageSetting", languageToLoad);
  manager.SetInitializationLanguage(languageToLoad);  // which is what the next start reads
}
