/*
 * Makes the classes for saved views known by name through CLASS and OFFERED, in one function.
 */
#include "collections/classes.h"

#include "collections/views/game_state_events.h"
#include "collections/views/game_states_page.h"
#include "engine/scene/classes.h"

void AddCollectionsViewsClasses() {
  using views::OnGameStateDeleted, views::OnGameStateEdited, views::OnGameStateLoaded,
      views::OnGameStateSaved;
  CLASS(EditGameState);
  CLASS(GameStateManager);
  CLASS(GameStatePopup);
  CLASS(GamestatesPage);
  CLASS(SaveCurrentGameState);
  CLASS(TreeviewChildUIItem_GameStateFilePointer);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(DisplayGameStateCategory);
  OFFERED(OnGameStateDeleted);
  OFFERED(OnGameStateEdited);
  // The using-declaration above hides the global event of the same name, so this is the listener
  // class in views.
  OFFERED(OnGameStateLoaded);
  OFFERED(OnGameStateSaved);
  OFFERED(SetGameStateCategories_dropdown);
  OFFERED(SetGamestateCategories_scrollElements);
}
