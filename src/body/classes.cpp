#include "body/classes.h"

#include "body/body_model.h"
#include "body/point_links.h"
#include "body/selection_manager.h"
#include "body/selection_object.h"
#include "body/states.h"
#include "engine/scene/asset.h"
#include "localization/localization_manager.h"
#include "utilities/json.h"

void AddBodyClasses() {
  AddSelectionClasses();
  AddCategoryClasses();
  AddCameraClasses();
  RegisterRecord<HideSelectionObjectsState, State>();
  RegisterRecord<FadeSelectionObjectsCommandState, State>();
  RegisterRecord<AddSelectionObjectToSelectionCategoriesResetableListCommandState, State>();
  Assets::AddKind("body", BodyTable::Load);
  Assets::AddKind("view", StoredView::Load);
  ConnectPointLinks();
}
