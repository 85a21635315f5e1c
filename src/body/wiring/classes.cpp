#include "body/classes.h"

#include "body/wiring/camera_setters.h"
#include "body/wiring/category_events.h"
#include "body/wiring/developer_options.h"
#include "body/wiring/isolation_mode.h"
#include "body/wiring/region_events.h"
#include "body/wiring/selection_events.h"
#include "engine/scene/classes.h"

void AddBodyWiringClasses() {
  CLASS(ClearPreviousSelectionsList);
  CLASS(ConditionalIfActivePersistantSelectionOptionIs);
  CLASS(ConditionalIfActiveSelectionOptionIs);
  CLASS(ConditionalIfAnyActivePersistantSelectionOption);
  CLASS(ConditionalIfSelectionObjectHidden);
  CLASS(ConditionalOnIsolationModeActive);
  CLASS(CurrentVisibilityLayerConditional);
  CLASS(DisableSelectionChanges);
  CLASS(EnableSelectionChanges);
  CLASS(EnterExitIsolationMode);
  CLASS(ExitPersistantSelectionOption);
  CLASS(ExitSelectionOption);
  CLASS(FocusOnCurrentSelectedSelectionObject_DevOptions);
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
  CLASS(IfGotSelectionConditional);
  CLASS(IfSelectionCategoryIsColorizedConditional);
  CLASS(IfSelectionCategoryIsResetableConditional);
  CLASS(IfSelectionObjectListHasActiveCommand_Conditional);
  CLASS(IfSelectionOptionExists);
  CLASS(IfSelectionOptionSet);
  CLASS(NotSameSelectionObject_Conditional);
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
  CLASS(OnEachDeselectionEvent);
  CLASS(OnEachSelectionEvent);
  CLASS(OnEnterIsolationMode);
  CLASS(OnExitIsolationMode);
  CLASS(OnPersistantSelectionOptionChangeEvent);
  CLASS(OnSelectionCategoryTagActivated);
  CLASS(OnSelectionCategoryTagDeActivated);
  CLASS(OnSelectionCategoryVisibilityChanges);
  CLASS(OnSetSelectionOptionEvent);
  CLASS(OnShowHideOptionsSelectionCategory);
  CLASS(OnTotalDeselectionEvent);
  CLASS(OnUnsetSelectionOptionEvent);
  CLASS(OnVisibilityLayerDown);
  CLASS(OnVisibilityLayerUp);
  CLASS(RenderLayers);
  CLASS(ResetSelectionObjectListState);
  CLASS(RotateCamara_DevOptions);
  CLASS(SelectSelectionObjectWithEvent);
  CLASS(SetAlphaOnMaterials);
  CLASS(SetAssociatedSelectionObjectsWithTag);
  CLASS(SetAutoLocateCurrentSelected);
  CLASS(SetBodyPart);
  CLASS(SetCameraRenderLayer);
  CLASS(SetDeselectCurrentSelection);
  CLASS(SetIconFromSelectionCategory);
  CLASS(SetPersistantSelectionOption);
  CLASS(SetSelectionCategoryColorization);
  CLASS(SetSelectionCategoryName);
  CLASS(SetSelectionCategorySelectionShowOptionsState);
  CLASS(SetSelectionOption);
  CLASS(SetToCamNavData);
  CLASS(SetVisibilityLayer);
  CLASS(SetXrayIso_DevOptions);
  CLASS(TurnCameraAround);
  CLASS(ifAllSelectionCategoriesAtBottomLayer);
  CLASS(ifAnySelectionCategorySelectionShowOptionsON);
  CLASS(ifAtMaxVisibilityLayerNumberConditional);
  CLASS(ifBodyPartActivated);
  CLASS(ifBodypartDeactivated);
  CLASS(ifCurrentActiveBodyPartIs);
  CLASS(ifVisibilityLayerNumberConditional);
}
