/*
 * Writes the names of the single selected part onto a label when enabled, and again after each
 * selection, new language or change of theme. The theme matters because the accent colour is
 * written into the text as hex digits, which don't follow it by themselves.
 */
#include "body/widgets/selected_name.h"

#include <fmt/format.h>

#include "body/selection/selection_manager.h"
#include "interface/screen/color_themes.h"
#include "localization/localization_manager.h"
#include "utilities/text/colors.h"

void SetCurrSelectionObjectLocalizedName::OnEnable() {
  using This = SetCurrSelectionObjectLocalizedName;
  SetCurrSelectionObjectName();
  ListenWhileEnabled<&This::SetCurrSelectionObjectName>(SelectionManager::Get().OnEachSelection);
  ListenWhileEnabled<&This::SetCurrSelectionObjectName>(
      LocalizationManager::Get().OnNewLanguageLoaded);
  ListenWhileEnabled<&This::SetCurrSelectionObjectName>(UIColorManager::OnThemeChange);
}

void SetCurrSelectionObjectLocalizedName::SetCurrSelectionObjectName() {
  const auto* selected = SelectionManager::Get().GetSingleSelection();
  if (!selected) return label->SetText("");
  using enum selectionObjectLocalizationFiles;
  // The indices below rely on this order: code, pinyin, characters.
  const auto names = LocalizationManager::Get().LocalizeSelectionObject(
      selected, {acupoints_point_code, acupoints_pinyin_tone, acupoints_chinese_characters});
  const auto* accent = Assets::Find<ColorAsset>("value:Icon_toggleActive");
  // Without the colour asset the characters are written in black.
  label->SetText(
      fmt::format("<b>{}</b><size=80%> | {}<color=#{}><b><alpha=#66></size>"
                  "<size=70%> {}</b></size></color>",
                  names[0], names[1], ToHex(accent ? accent->color : black), names[2]));
}
