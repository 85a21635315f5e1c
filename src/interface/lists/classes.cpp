#include "engine/scene/classes.h"

#include "interface/classes.h"
#include "interface/lists/searchable_items.h"

void AddInterfaceListsClasses() {
  CLASS(DisplaySearchableStringListElement);
  CLASS(TreeviewParentItem_String);
  CLASS(UpdateRecyclingListView);
}
