#pragma once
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

class SetLanguageSetting : public Setting {
 public:
  FIELDS(Setting, languageToLoad, failedLoadAppDataMssg)
  std::string languageToLoad;
  LocalizeableStringValue failedLoadAppDataMssg;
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
