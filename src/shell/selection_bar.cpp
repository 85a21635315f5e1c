/*
 * Shows the selected part's names in the bar and keeps two toggles in step with the way in which
 * it is shown. The state lies in SelectionManager: its events lead here, and the handlers ask it
 * anew for the part, which can be null. Toggles that only have to follow are set silently, so that
 * this isn't taken for a choice of the user.
 */
#include "shell/selection_bar.h"

#include "body/selection/selection_manager.h"
#include "engine/ui/button.h"
#include "engine/ui/layout.h"
#include "interface/screen/color_themes.h"
#include "interface/texts/point_links.h"
#include "localization/localization_manager.h"
#include "utilities/text/colors.h"

void SelectionTitle::OnCreate() {
  ListenForLife<&SelectionTitle::Show>(SelectionManager::Get().OnEachSelection);
  ListenForLife<&SelectionTitle::Show>(LocalizationManager::Get().OnNewLanguageLoaded);
  ListenForLife<&SelectionTitle::Show>(UIColorManager::OnThemeChange);
  Show();
}

void SelectionTitle::Show() {
  const auto* part = SelectionManager::Get().GetSingleSelection();
  if (!part) return;  // the bar is on its way out
  using enum selectionObjectLocalizationFiles;
  // The numbers below follow the order of this list: 0 is the code, 1 the pinyin, 2 the translated
  // name, 3 the characters.
  const auto names = LocalizationManager::Get().LocalizeSelectionObject(
      part, {acupoints_point_code, acupoints_pinyin_tone, acupoints_translated_name,
             acupoints_chinese_characters});
  const bool isMeridian = part->visibilityTag == "meridian";
  const std::string& point = part->completeCleanName;
  const Tint color = MeridianColor(point);
  code->SetText(names[0]);
  code->SetColor(TextColorOn(color));
  plate->SetColor(color);
  Ref(plate->object->Get<Button>())->SetInteractable(!isMeridian);
  // The arrow has room of its own.
  Ref(plate->object->Get<Stack>())->padding.z = isMeridian ? 9 : 4;
  arrow->SetColor(TextColorOn(color));
  arrow->object->SetActive(!isMeridian);
  // A meridian leads with its translated name, a point with its pinyin.
  const std::string &first = names[isMeridian ? 2 : 1], &other = names[isMeridian ? 1 : 2];
  name->SetText(first);
  // In Chinese the translated name is the characters, which stand only once.
  characters->SetText(names[3]);
  characters->object->SetActive(first != names[3]);
  // If 2 equals 3, a point leaves this label empty, while a meridian, which has 2 in front, loses
  // the separate characters above.
  second->SetText(other == names[3] ? "" : other);
  dot->SetColor(color);
  // "ST_36" gives "ST". Without an underscore find returns npos, and the whole name stays.
  meridian->SetText(point.substr(0, point.find('_')));
  if (onlyForPoints) onlyForPoints->SetActive(!isMeridian);
}

void SelectionTitle::SelectMeridian() {
  SelectionManager& selection = SelectionManager::Get();
  const auto* part = selection.GetSingleSelection();
  if (!part) return;
  const std::string& point = part->completeCleanName;
  selection.SearchSelect(point.substr(0, point.find('_')), true);
}

void SelectionOptionState::OnCreate() {
  using This = SelectionOptionState;
  SelectionManager& selection = SelectionManager::Get();
  ListenForLife<&This::ShowSelection>(selection.OnEachSelection);
  ListenForLife<&This::OnSet>(selection.OnSetSelectionOption);
  ListenForLife<&This::OnUnset>(selection.OnUnsetSelectionOption);
}

void SelectionOptionState::ShowSelection() {
  const auto* part = SelectionManager::Get().GetOptionTarget();
  // Without a part the toggle goes off.
  toggle->SetOnSilently(part && part->currentActiveSelectionOption == option);
}

void SelectionOptionPin::OnCreate() {
  using This = SelectionOptionPin;
  SelectionManager& selection = SelectionManager::Get();
  ListenForLife<&This::OnToggled>(toggle->OnValueChanged);
  ListenForLife<&This::OnOptionSet>(selection.OnSetSelectionOption);
  ListenForLife<&This::OnOptionUnset>(selection.OnUnsetSelectionOption);
  ListenForLife<&This::ShowState>(selection.OnSetPersistantSelectionOption);
  ListenForLife<&This::ShowState>(selection.OnEachSelection);
  ShowState();
}

void SelectionOptionPin::OnToggled(bool on) {
  const auto* part = SelectionManager::Get().GetOptionTarget();
  // Switching off ends here: only switching on hands an option to the setter, the one that the
  // part has at this moment.
  if (!on || !part) return;
  setter->selectionOptionToSet = part->currentActiveSelectionOption;
  setter->Set();
}

void SelectionOptionPin::ShowState() {
  const SelectionManager& selection = SelectionManager::Get();
  const auto* part = selection.GetOptionTarget();
  const bool isOn = !selection.persistantSelectionOption.empty();
  toggle->SetOnSilently(isOn);
  // While it is on it can be switched off even if no part is selected. While it is off it needs a
  // part with an option.
  toggle->SetInteractable(isOn || (part && !part->currentActiveSelectionOption.empty()));
}
