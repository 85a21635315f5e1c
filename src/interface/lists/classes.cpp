#include "engine/scene/classes.h"

#include "interface/classes.h"
#include "interface/lists/searchable_items.h"
#include "interface/lists/text_forms.h"

void AddInterfaceListsClasses() {
  CLASS(DisplaySearchableStringListElement);
  CLASS(StringInputPopup);
  CLASS(StringInputWithPredefinedDropdownPopup);
  CLASS(StringInputWithPredefinedValuesPopup);
  CLASS(TextInputPopup);
  CLASS(TitleDescriptionPredefinedDropdownPopup);
  CLASS(TreeviewParentItem_String);
  CLASS(UpdateRecyclingListView);
}
