#pragma once
#include <functional>
#include <string>

#include "engine/core/task.h"

// What settings act on outside their own folder. AddSettingsClasses connects each with its owner;
// without one, nothing happens.
struct SettingHooks {
  // Covers the screen with a text, and gives what takes the cover away again.
  using Hide = std::function<Task<>()>;
  std::function<Task<Hide>(std::string text)> showLoadingScreen;
  std::function<void(const std::string& text)> showMessage;

  std::function<std::string()> currentTheme;  // its name
  std::function<void(const std::string& name)> setTheme;
  std::function<float()> interfaceSize;  // 0 if the scene has no scaler
  std::function<void(float multiplier)> setInterfaceSize;

  // Gets the catalogue of apps in a language, with the addresses of its servers. False if that
  // failed. Set only where there is a server to ask.
  std::function<Task<bool>(std::string languageISO)> getAllAppsData;
};
inline SettingHooks settingHooks;
