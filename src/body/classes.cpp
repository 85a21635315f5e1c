#include "body/classes.h"

#include "body/model/body_model.h"
#include "body/selection/saved_state.h"
#include "body/selection/selection_manager.h"
#include "body/selection/selection_object.h"
#include "engine/scene/asset.h"
#include "localization/localization_manager.h"
#include "utilities/data/json.h"

void AddBodyClasses() {
  AddBodyCameraClasses();
  AddBodyDetailsClasses();
  AddBodySelectionClasses();
  AddBodyModelClasses();
  AddBodyTapsClasses();
  AddBodyWiringClasses();
  AddBodyWidgetsClasses();
  RegisterRecord<HideSelectionObjectsState, State>();
  RegisterRecord<FadeSelectionObjectsCommandState, State>();
  RegisterRecord<AddSelectionObjectToSelectionCategoriesResetableListCommandState, State>();
  Assets::AddKind("body", BodyTable::Load);
  Assets::AddKind("view", StoredView::Load);
}
