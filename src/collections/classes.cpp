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
  CLASS(AddFavoritePopupManager);
  CLASS(AddSelectionObjectPopup);
  CLASS(CreateSelectionGroup);
  CLASS(CreateSelectionObjectGroupPopup);
  CLASS(DeleteAllFavorites);
  CLASS(DisplaySearchableCustomSelectionGroupElement);
  CLASS(DisplaySearchableSelectionGroupElement);
  CLASS(EditableSelectionGroupSimpleTableDisplayer);
  CLASS(EditableSelectionGroupTableDisplayer);
  CLASS(FavoriteSelectionListElement);
  CLASS(FavoriteSelectionObjectsManager);
  CLASS(RemoveFavorite);
  CLASS(SelectionObjectGroupManager);
}
