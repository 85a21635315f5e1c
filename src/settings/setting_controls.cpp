/*
 * Connects the controls of the settings page with the settings and fits their rows to the width.
 * User input goes from the control to Setting::Set; the way back is OnSettingsChange, after which
 * the control asks the settings what is in force. That way back uses the silent setters, so
 * showing a state doesn't set it again.
 */
#include "settings/setting_controls.h"

#include <algorithm>

#include "engine/scene/scene_object.h"

void SettingToggle::OnEnable() {
  ListenWhileEnabled<&SettingToggle::OnToggled>(toggle->OnValueChanged);
  ListenWhileEnabled<&SettingToggle::ShowState>(Setting::OnSettingsChange);
  ShowState();
}
void SettingToggle::OnToggled(bool on) {
  // Switching off with an empty settingOff sets nothing.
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
  // The position in settings is the option's index, so an empty entry is passed over but still
  // takes up its number. If no choice is in force, the option shown stays.
  if (current != settings.end()) {
    dropdown->SetIndexSilently(static_cast<int>(current - settings.begin()));
  }
}

void SettingRow::OnRectChanged() {
  constexpr float leastForName = 92, gap = 8;
  const RectTransform& rect = *object->GetRect();
  // A row of 300 with a control of 200 leaves 100 and stays a row; a control of 220 leaves 80,
  // less than 92, and moves below. The row needs at least one child for back().
  const bool isColumn = rect.Width() - object->Children().back()->GetRect()->Width() < leastForName;
  // Comes before the early return, since the width can change while the row remains a column.
  if (isColumn) names->SetWidth(rect.Width());
  // Stores the new direction and compares it with the old one, so the rest runs only when the
  // direction flips.
  if (std::exchange(stack->vertical, isColumn) == isColumn) return;
  stack->across = isColumn ? Side::Start : Side::Center;
  stack->spacing = stack->padding.w = isColumn ? 0 : gap;
}
