#pragma once
#include <functional>
#include <string>

#include "settings/setting.h"

// How the interface looks and speaks.

class SetColorThemeSetting : public Setting {
 public:
  FIELDS(Setting, colorThemeToLoad)
  std::string colorThemeToLoad;
  Task<> Load() override;
  void Save() override;
  Task<> SetNow() override;
  bool GetCurrentState() override;
};

class SetUISizeSetting : public Setting {
 public:
  FIELDS(Setting, UISizeMultiplier)
  float UISizeMultiplier = 1;  // a larger one makes everything smaller
  Task<> Load() override;
  void Save() override;
  Task<> SetNow() override;
  bool GetCurrentState() override;
};

// Fires when the size of the interface changes and, if it missed that, when it is enabled.
class OnUISizeChanges : public MonoEvent {
 public:
  static constexpr int order = afterListeners;
  FIELDS(MonoEvent, runOnEnableIfUISizeChanged)
  bool runOnEnableIfUISizeChanged = true;
  void OnEnable() override;

 protected:
  void SubscribeToEvents() override;

 private:
  void Fire();
  float lastUIMultiplier_ = 0;
};

class SetLanguageSetting : public Setting {
 public:
  FIELDS(Setting, languageToLoad, failedLoadAppDataMssg)
  std::string languageToLoad;
  LocalizeableStringValue failedLoadAppDataMssg;
  // Gets the catalogue of apps in a language, with the addresses of its servers; false if that
  // failed. The catalogue plugs in here.
  inline static std::function<Task<bool>(std::string languageISO)> getAllAppsData;

  Task<> Load() override { co_return; }  // the LocalizationManager starts in it by itself
  void Save() override;
  Task<> SetNow() override;
  bool GetCurrentState() override;
};

// Switches the language without the settings, and shows whether its own one is in use.
class SetLanguage : public Component, public virtual IUISetter {
 public:
  FIELDS(Component, languageIndex, languageToLoad, SetIfOn, reverseIfOff)
  OPERATIONS(Component, Set)
  int languageIndex = 0;
  std::string languageToLoad;
  IUISetterContainer SetIfOn;
  IReversableContainer reverseIfOff;

  void Set() override { Switch().Forget(); }
  void OnCreate() override;

 private:
  Task<> Switch();
  void SetToState();
};
