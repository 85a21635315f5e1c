#include "collections/classes.h"

#include "collections/views/game_state_events.h"
#include "collections/views/game_states_page.h"
#include "engine/scene/classes.h"

void AddCollectionsViewsClasses() {
  using views::OnGameStateDeleted, views::OnGameStateEdited, views::OnGameStateLoaded,
      views::OnGameStateSaved;
  CLASS(DisplayGameStateCategory);
  CLASS(EditGameState);
  CLASS(GameStateManager);
  CLASS(GameStatePopup);
  CLASS(GamestatesPage);
  CLASS(OnGameStateDeleted);
  CLASS(OnGameStateEdited);
  CLASS(OnGameStateLoaded);
  CLASS(OnGameStateSaved);
  CLASS(SaveCurrentGameState);
  CLASS(SetGameStateCategories_dropdown);
  CLASS(SetGamestateCategories_scrollElements);
  CLASS(TreeviewChildUIItem_GameStateFilePointer);
}
