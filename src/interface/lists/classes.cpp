/*
 * Registers the components for lists and their popups with the engine, two of them as merely
 * offered; a new component of this folder is added here.
 */
#include "engine/scene/classes.h"

#include "interface/classes.h"
#include "interface/lists/searchable_items.h"
#include "interface/lists/text_forms.h"

void AddInterfaceListsClasses() {
  CLASS(DisplaySearchableStringListElement);
  CLASS(StringInputPopup);
  CLASS(StringInputWithPredefinedValuesPopup);
  CLASS(TextInputPopup);
  CLASS(TreeviewParentItem_String);
  CLASS(UpdateRecyclingListView);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(StringInputWithPredefinedDropdownPopup);
  OFFERED(TitleDescriptionPredefinedDropdownPopup);
}
