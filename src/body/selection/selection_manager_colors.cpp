// Colouring and showing the parts of a category.
#include <algorithm>

#include "body/selection/selection_category.h"
#include "body/selection/selection_manager.h"
#include "utilities/text/formats.h"

void SelectionManager::SetColorizationState(SelectionCategory& category, bool state) {
  Log::Debug("set colorization: " + category.category + " state: " + TextOf(state));
  // A repeated request ends here, so the events below are sent only on a real change.
  if (state == category.colorized) {
    return Log::Debug("already set to this colorization state, dont do again: " +
                      category.category);
  }
  // When colour is taken away, a part keeps it as long as another colorized category still shows
  // it. A part of level 2 keeps its colour if such a category stands at layer 3, since 3 >= 2, but
  // loses it if that one stands at layer 1.
  const auto keepsColor = [&](const SelectionObject& part) {
    return !state && std::ranges::any_of(part.selectionCategories, [&](const auto& other) {
      return other && other.Get() != &category && other->colorized &&
             other->currentVisibilityLayerActive >= part.visibilityLevel;
    });
  };
  for (const auto& part : category.associatedSelectionObjects) {
    if (!part || keepsColor(*part)) continue;
    part->isColorized = state;
    // A faded part only records the new state; its present material is left alone.
    if (!part->isFaded) part->ShowMaterial(part->GetBaseMaterial());
  }
  category.colorized = state;
  (state ? category.OnColorizationActivated : category.OnColorizationDeactivated)();
}

void SelectionManager::SetVisibilityLayerQuiz(const SelectionCategory& category, int level) {
  Log::Debug("set visiblity layer for quiz: " + category.category +
             " | level: " + std::to_string(level));
  for (const auto& part : category.associatedSelectionObjects) {
    // Shows and hides in one pass: level 2 shows parts of levels 1 and 2 and hides those of level
    // 3.
    if (part) part->object->SetActive(part->visibilityLevel <= level);
  }
}
void SelectionManager::SetVisibilityTagQuiz(const SelectionCategory& category,
                                            const std::string& tag) {
  Log::Debug("set visiblity tag for quiz: " + category.category + " | tag: " + tag);
  for (const auto& part : category.associatedSelectionObjects) {
    // Only adds to what is shown; parts with other tags stay as they are.
    if (part && part->visibilityTag == tag) part->object->SetActive(true);
  }
}
