#include "body/classes.h"

#include "body/selection/part_lists.h"
#include "body/selection/region.h"
#include "body/selection/selection_category.h"
#include "body/selection/selection_effects.h"
#include "body/selection/selection_manager.h"
#include "body/selection/selection_object.h"
#include "body/selection/selection_option.h"
#include "engine/scene/classes.h"

void AddBodySelectionClasses() {
  CLASS(BodypartCategoriesManager);
  CLASS(BodypartCategory);
  CLASS(BodypartCategoryReference);
  CLASS(CategorizedSelectionEffects);
  CLASS(CategorizedSelectionOptions);
  CLASS(FadeOtherSelectionObjectsCommandReference);
  CLASS(FadeSelectionObjectsCommandReference);
  CLASS(GetPathFromCurrentSelectionObjectFilePaths);
  CLASS(GetableSelectionObjectList_FromChildren);
  CLASS(HideOtherSelectionObjectsCommandReference);
  CLASS(HideSelectionObjectCommandReference);
  CLASS(InstantiateSelectionOption);
  CLASS(InstantiateTemplateSelectionEffect);
  CLASS(ListOfSelectionObjectLists);
  CLASS(RelevantIsolationSelectionObjectsCommandReference);
  CLASS(SelectionCategory);
  CLASS(SelectionCategoryManager);
  CLASS(SelectionCategoryReference);
  CLASS(SelectionCategoryReferenceList);
  CLASS(SelectionManager);
  CLASS(SelectionObject);
  CLASS(SetMaterialHighlightColorTweenedSelectionEffect);
  CLASS(SetSelectionMaterialSelectionEffect);
  CLASS(ShowHideFadeInstantiateSelectionObjectsCommand);
  CLASS(ShowHideSelectionOption);
  CLASS(TweenSelectionObjectMaterialcolor);
}
