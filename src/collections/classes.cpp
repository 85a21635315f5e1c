#include "collections/classes.h"

#include "collections/groups/selection_groups.h"
#include "engine/scene/classes.h"

void AddCollectionsClasses() {
  CLASS(DisplaySearchableSelectionGroupElement);
  CLASS(SelectionObjectGroupManager);
}
