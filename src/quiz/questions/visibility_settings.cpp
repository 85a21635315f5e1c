/*
 * Carries out the visibility settings that stand beside a quizable: parts are switched off or on
 * or faded, and categories are set to a level. Empty references in the authored lists are passed
 * over. Quizable applies the settings during setup after it has shown its part, so they can
 * override that.
 */
#include "quiz/questions/visibility_settings.h"

#include "body/selection/selection_manager.h"
#include "utilities/scene/scene_objects.h"

std::vector<Ref<SceneObject>> SceneObjectsOf(const SelectionObjects& parts) {
  std::vector<Ref<SceneObject>> objects;
  for (const auto& part : parts) {
    if (part) objects.push_back(part->object);
  }
  return objects;
}

void HideQuizVisibilitySetting::SetVisibilitySetting() {
  SceneObjectUtilities::SetActive(SceneObjectsOf(hide), false);
}

void ShowQuizVisibilitySetting::SetVisibilitySetting() {
  SceneObjectUtilities::SetActive(SceneObjectsOf(show), true);
}

void XrayVisibilitySetting::SetVisibilitySetting() {
  for (const auto& part : xray) {
    if (!part) continue;
    part->ShowMaterial(part->fadeMaterial.Get());
    // Set together with the material, so that the flag agrees with what is seen.
    part->isFaded = true;
  }
}

void ShowSelectionCategoriesQuizVisibilitySetting::SetVisibilitySetting() {
  for (const auto& [category, toHighest, level] : selectionCategoryVisibilitySettings) {
    if (!category) continue;
    // With toHighest a category of 4 levels is set to 4, whatever level says.
    SelectionManager::SetVisibilityLayerQuiz(*category,
                                             toHighest ? category->nrOfVisibilityLevels : level);
  }
}
