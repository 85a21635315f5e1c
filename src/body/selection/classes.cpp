/*
 * Lists the classes of body selection for the engine in a single function, which passes each name
 * to one of two macros: CLASS for the first group, OFFERED for those that no shipped scene uses.
 */
#include "body/classes.h"

#include "body/selection/part_lists.h"
#include "body/selection/region.h"
#include "body/selection/selection_category.h"
#include "body/selection/selection_effects.h"
#include "body/selection/selection_manager.h"
#include "body/selection/selection_object.h"
#include "body/selection/selection_option.h"
#include "engine/scene/classes.h"

// Both groups are in alphabetical order, which makes a missing or doubled name easy to see. A
// class that a shipped scene comes to use belongs in the first group, and its header among the
// includes above.
void AddBodySelectionClasses() {
  CLASS(BodypartCategoriesManager);
  CLASS(BodypartCategory);
  CLASS(BodypartCategoryReference);
  CLASS(CategorizedSelectionEffects);
  CLASS(CategorizedSelectionOptions);
  CLASS(FadeOtherSelectionObjectsCommandReference);
  CLASS(GetableSelectionObjectList_FromChildren);
  CLASS(HideOtherSelectionObjectsCommandReference);
  CLASS(HideSelectionObjectCommandReference);
  CLASS(SelectionCategory);
  CLASS(SelectionCategoryManager);
  CLASS(SelectionCategoryReference);
  CLASS(SelectionManager);
  CLASS(SelectionObject);
  CLASS(SetMaterialHighlightColorTweenedSelectionEffect);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(FadeSelectionObjectsCommandReference);
  OFFERED(GetPathFromCurrentSelectionObjectFilePaths);
  OFFERED(InstantiateSelectionOption);
  OFFERED(InstantiateTemplateSelectionEffect);
  OFFERED(ListOfSelectionObjectLists);
  OFFERED(RelevantIsolationSelectionObjectsCommandReference);
  OFFERED(SelectionCategoryReferenceList);
  OFFERED(SetSelectionMaterialSelectionEffect);
  OFFERED(ShowHideFadeInstantiateSelectionObjectsCommand);
  OFFERED(ShowHideSelectionOption);
  OFFERED(TweenSelectionObjectMaterialcolor);
}
