#include "settings/setting_controls.h"

#include <algorithm>

void SettingToggle::OnEnable() {
  ListenWhileEnabled<&SettingToggle::OnToggled>(toggle->OnValueChanged);
  ListenWhileEnabled<&SettingToggle::ShowState>(Setting::OnSettingsChange);
  ShowState();
}
void SettingToggle::OnToggled(bool on) {
  if (const auto& chosen = on ? setting : settingOff) chosen->Set();
}

void SettingDropdown::OnEnable() {
  ListenWhileEnabled<&SettingDropdown::OnChosen>(dropdown->OnValueChanged);
  ListenWhileEnabled<&SettingDropdown::ShowState>(Setting::OnSettingsChange);
  ShowState();
}
void SettingDropdown::ShowState() {
  const auto current = std::ranges::find_if(
      settings, [](const auto& setting) { return setting && setting->GetCurrentState(); });
  if (current != settings.end()) {
    dropdown->SetIndexSilently(static_cast<int>(current - settings.begin()));
  }
}
