#include "body/widgets/point_access.h"

#include "body/selection/selection_manager.h"
#include "utilities/scene/scene_objects.h"
#include "utilities/text/text.h"

void SetSelectionObjectLocalizedNameOnText::SetName() {
  auto* language = LocalizationManager::Instance();
  if (!language || !selectionObject || !label) return;
  languageSet_ = language->currentLanguage;
  label->SetText(Join(
      language->LocalizeSelectionObject(selectionObject->completeCleanName, localizationsToUse),
      " "));
}

void SetSelectionObjectLocalizedNameOnText::OnEnable() {
  const auto* language = LocalizationManager::Instance();
  if (language && language->currentLanguage != languageSet_) SetName();
}

void PointMeridianSelectionSwitcher::OnCreate() {
  if (auto* selection = SelectionManager::Instance()) {
    ListenForLife<&PointMeridianSelectionSwitcher::Set>(selection->OnEachSelection);
  }
}

void PointMeridianSelectionSwitcher::Set() {
  const auto* selection = SelectionManager::Instance();
  const auto* part = selection ? selection->GetSingleSelection() : nullptr;
  if (!part || part->visibilityTag == lastSelectionVisibilityTag_) return;
  lastSelectionVisibilityTag_ = part->visibilityTag;
  const bool isMeridian = part->visibilityTag == "meridian";
  SceneObjectUtilities::SetActive(isMeridian ? showOnPointSelection : showOnMeridianSelection,
                                  false);
  SceneObjectUtilities::SetActive(isMeridian ? showOnMeridianSelection : showOnPointSelection,
                                  true);
  if (scrollrect) scrollrect->content = isMeridian ? meridianMenuContent : pointMenuContent;
  if (const auto& setter = isMeridian ? layoutSetterMeridians : layoutSetterPoints) setter->Set();
}
