#include "body/bodypart_category.h"
#include "body/bodypart_events.h"
#include "body/category_events.h"
#include "body/classes.h"
#include "body/selection_category.h"
#include "engine/scene/classes.h"

void AddCategoryClasses() {
  CLASS(BodypartCategoriesManager);
  CLASS(BodypartCategory);
  CLASS(BodypartCategoryReference);
  CLASS(CurrentVisibilityLayerConditional);
  CLASS(GetLayerStringFromSelectionCategorySelection);
  CLASS(GetLayerStringFromSelectionCategorySelectionList);
  CLASS(GetSelectionCategory);
  CLASS(GetSelectionCategoryLongNameFromSelectionCategory);
  CLASS(GetSelectionCategorySelectionFromSelectionCategorySelectionList);
  CLASS(GetSelectionCategoryShortNameFromCategorySelection);
  CLASS(GetSelectionCategoryShortNameFromSelectionCategorySelectionList);
  CLASS(GetableStringCurrentVisibilityLayer);
  CLASS(IfAnyBodyPartCategoryDeactivated);
  CLASS(IfCurrentActiveSelectionCategoryFromListIsColorized);
  CLASS(IfSelectionCategoryIsColorizedConditional);
  CLASS(IfSelectionCategoryIsResetableConditional);
  CLASS(OnAnyBodypartActivated);
  CLASS(OnAnyBodypartDeActivated);
  CLASS(OnAnyColorizationChangesSelectionCategorySelectionList);
  CLASS(OnAnyLayerDownSelectionCategorySelectionList);
  CLASS(OnAnyLayerUpSelectionCategorySelectionList);
  CLASS(OnAnyOptionsPanelOpenSelectionCategorySelectionList);
  CLASS(OnAnySelectionCategoryLayerDown);
  CLASS(OnAnySelectionCategoryLayerUp);
  CLASS(OnBecameResetable);
  CLASS(OnBecameUnResetable);
  CLASS(OnColorizationActivated);
  CLASS(OnColorizationDeactivated);
  CLASS(OnSelectionCategoryTagActivated);
  CLASS(OnSelectionCategoryTagDeActivated);
  CLASS(OnSelectionCategoryVisibilityChanges);
  CLASS(OnShowHideOptionsSelectionCategory);
  CLASS(OnVisibilityLayerDown);
  CLASS(OnVisibilityLayerUp);
  CLASS(ResetSelectionObjectListState);
  CLASS(SelectionCategory);
  CLASS(SelectionCategoryManager);
  CLASS(SelectionCategoryReference);
  CLASS(SelectionCategoryReferenceList);
  CLASS(SetAssociatedSelectionObjectsWithTag);
  CLASS(SetBodyPart);
  CLASS(SetIconFromSelectionCategory);
  CLASS(SetSelectionCategoryColorization);
  CLASS(SetSelectionCategoryName);
  CLASS(SetSelectionCategorySelectionShowOptionsState);
  CLASS(SetVisibilityLayer);
  CLASS(ifAllSelectionCategoriesAtBottomLayer);
  CLASS(ifAnySelectionCategorySelectionShowOptionsON);
  CLASS(ifAtMaxVisibilityLayerNumberConditional);
  CLASS(ifBodyPartActivated);
  CLASS(ifBodypartDeactivated);
  CLASS(ifCurrentActiveBodyPartIs);
  CLASS(ifVisibilityLayerNumberConditional);
}
