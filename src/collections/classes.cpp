#include "collections/classes.h"

#include "collections/favourites/favorite_controls.h"
#include "collections/groups/group_displayers.h"
#include "collections/groups/point_picker.h"
#include "collections/groups/selection_groups.h"
#include "engine/scene/classes.h"

void AddCollectionsClasses() {
  AddCollectionsNotesClasses();
  AddCollectionsViewsClasses();
  CLASS(AddCurrentSelectionAsFavoriteToggle);
  CLASS(AddFavorite);
  CLASS(AddSelectionObjectPopup);
  CLASS(CreateSelectionGroup);
  CLASS(CreateSelectionObjectGroupPopup);
  CLASS(DeleteAllFavorites);
  CLASS(DisplaySearchableCustomSelectionGroupElement);
  CLASS(DisplaySearchableSelectionGroupElement);
  CLASS(EditableSelectionGroupSimpleTableDisplayer);
  CLASS(FavoriteSelectionListElement);
  CLASS(FavoriteSelectionObjectsManager);
  CLASS(SelectionObjectGroupManager);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(AddFavoritePopupManager);
  OFFERED(EditableSelectionGroupTableDisplayer);
  OFFERED(RemoveFavorite);
}
