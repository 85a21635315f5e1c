#pragma once
#include <vector>

#include "engine/ui/dropdown.h"
#include "engine/ui/layout.h"
#include "engine/ui/toggle.h"
#include "settings/setting.h"

// Controls of the settings page. They show what is in force, whoever has set it.

class SettingToggle : public Component {
 public:
  FIELDS(Component, toggle, setting, settingOff)
  OwnRef<Toggle> toggle;
  Ref<Setting> setting;     // in force while it is on
  Ref<Setting> settingOff;  // what switching it off sets, if it can be switched off

  void OnEnable() override;

 private:
  void OnToggled(bool on);
  void ShowState() { toggle->SetOnSilently(setting->GetCurrentState()); }
};

class SettingDropdown : public Component {
 public:
  FIELDS(Component, dropdown, settings)
  OwnRef<Dropdown> dropdown;
  std::vector<Ref<Setting>> settings;  // one for each option

  void OnEnable() override;

 private:
  void OnChosen(int index) { settings.at(static_cast<size_t>(index))->Set(); }
  void ShowState();
};

// Names and, as the last child, a control. Where that would leave too little room for a word, it
// stands below the names.
class SettingRow : public Component {
 public:
  FIELDS(Component, stack, names)
  OwnRef<Stack> stack;
  Ref<RectTransform> names;
  void OnRectChanged() override;
};
