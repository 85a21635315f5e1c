/*
 * Fills a drop-down with the categories of the saved views, and puts a category's name on labels.
 */
#include "collections/views/game_state_events.h"

#include "engine/scene/scene_object.h"
#include "utilities/scene/interface_elements.h"

void SetGameStateCategories_dropdown::OnEventTriggered() {
  if (!dropdown) return;
  auto names = GameStateManager::Get().categorizedGameStatePointers->GetAllCategories();
  // Keeps at least one option in the drop-down, for the choice of index 0 below.
  if (names.empty()) names = {defaultCategoryIfNoneExist.Value()};
  UIDropDownUtilities::SetDropDownOptions(*dropdown, names);
  UIDropDownUtilities::SetToDropDownValue(*dropdown, 0);
}

void DisplayGameStateCategory::Setup(const std::string& category) {
  for (const auto& label : setCategoryOnLabel)
    UILabelUtilities::SetLabelText(label.Get(), category);
  if (OnSetupCompleted) OnSetupCompleted->NotifyNow();
}
