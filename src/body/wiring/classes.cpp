/*
 * Registers the components and assets for body wiring, so that scene data can name them.
 * AddBodyWiringClasses is one flat list in two groups: CLASS for the types that shipped scenes
 * use, and OFFERED for those that are only made available. The types come from the wiring headers
 * included here, and a new one needs its own line in the list.
 */
#include "body/classes.h"

#include "body/wiring/camera_setters.h"
#include "body/wiring/category_events.h"
#include "body/wiring/developer_options.h"
#include "body/wiring/isolation_mode.h"
#include "body/wiring/region_events.h"
#include "body/wiring/selection_events.h"
#include "engine/scene/classes.h"

// Both groups are sorted by character code, with capitals before small letters. Keeping to that
// makes a missing or doubled line easy to see.
void AddBodyWiringClasses() {
  CLASS(EnterExitIsolationMode);
  CLASS(ExitPersistantSelectionOption);
  CLASS(IfGotSelectionConditional);
  CLASS(OnEachSelectionEvent);
  // An asset, not a component, but it is registered in the same way.
  CLASS(RenderLayers);
  CLASS(SetBodyPart);
  CLASS(SetDeselectCurrentSelection);
  CLASS(SetPersistantSelectionOption);
  CLASS(SetSelectionOption);
  // CamNavigationCommand from the same header has no line here: it is a command that code builds
  // with constructor arguments, not something a scene holds.
  CLASS(SetToCamNavData);
  CLASS(TurnCameraAround);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(ClearPreviousSelectionsList);
  OFFERED(ConditionalIfActivePersistantSelectionOptionIs);
  OFFERED(ConditionalIfActiveSelectionOptionIs);
  OFFERED(ConditionalIfAnyActivePersistantSelectionOption);
  OFFERED(ConditionalIfSelectionObjectHidden);
  OFFERED(ConditionalOnIsolationModeActive);
  // If a shipped scene starts to use one of these, its line belongs in the group above.
  OFFERED(CurrentVisibilityLayerConditional);
  OFFERED(DisableSelectionChanges);
  OFFERED(EnableSelectionChanges);
  OFFERED(ExitSelectionOption);
  OFFERED(FocusOnCurrentSelectedSelectionObject_DevOptions);
  OFFERED(GetLayerStringFromSelectionCategorySelection);
  OFFERED(GetLayerStringFromSelectionCategorySelectionList);
  OFFERED(GetSelectionCategory);
  OFFERED(GetSelectionCategoryLongNameFromSelectionCategory);
  OFFERED(GetSelectionCategorySelectionFromSelectionCategorySelectionList);
  OFFERED(GetSelectionCategoryShortNameFromCategorySelection);
  OFFERED(GetSelectionCategoryShortNameFromSelectionCategorySelectionList);
  OFFERED(GetableStringCurrentVisibilityLayer);
  OFFERED(IfAnyBodyPartCategoryDeactivated);
  OFFERED(IfCurrentActiveSelectionCategoryFromListIsColorized);
  OFFERED(IfSelectionCategoryIsColorizedConditional);
  OFFERED(IfSelectionCategoryIsResetableConditional);
  OFFERED(IfSelectionObjectListHasActiveCommand_Conditional);
  OFFERED(IfSelectionOptionExists);
  OFFERED(IfSelectionOptionSet);
  OFFERED(NotSameSelectionObject_Conditional);
  OFFERED(OnAnyBodypartActivated);
  OFFERED(OnAnyBodypartDeActivated);
  // This and the other forwarded events are aliases of a template, so the alias is the name that
  // is registered here.
  OFFERED(OnAnyColorizationChangesSelectionCategorySelectionList);
  OFFERED(OnAnyLayerDownSelectionCategorySelectionList);
  OFFERED(OnAnyLayerUpSelectionCategorySelectionList);
  OFFERED(OnAnyOptionsPanelOpenSelectionCategorySelectionList);
  // An alias too, but of SharedEventOfAll, which hears all categories together.
  OFFERED(OnAnySelectionCategoryLayerDown);
  OFFERED(OnAnySelectionCategoryLayerUp);
  OFFERED(OnBecameResetable);
  OFFERED(OnBecameUnResetable);
  OFFERED(OnColorizationActivated);
  OFFERED(OnColorizationDeactivated);
  OFFERED(OnEachDeselectionEvent);
  OFFERED(OnEnterIsolationMode);
  OFFERED(OnExitIsolationMode);
  OFFERED(OnPersistantSelectionOptionChangeEvent);
  // Its base TagEvent has no line, and neither do templates such as OfReference and LayerText,
  // since they serve only to build other classes.
  OFFERED(OnSelectionCategoryTagActivated);
  OFFERED(OnSelectionCategoryTagDeActivated);
  OFFERED(OnSelectionCategoryVisibilityChanges);
  OFFERED(OnSetSelectionOptionEvent);
  OFFERED(OnShowHideOptionsSelectionCategory);
  OFFERED(OnTotalDeselectionEvent);
  OFFERED(OnUnsetSelectionOptionEvent);
  OFFERED(OnVisibilityLayerDown);
  OFFERED(OnVisibilityLayerUp);
  OFFERED(ResetSelectionObjectListState);
  OFFERED(RotateCamara_DevOptions);
  OFFERED(SelectSelectionObjectWithEvent);
  OFFERED(SetAlphaOnMaterials);
  OFFERED(SetAssociatedSelectionObjectsWithTag);
  OFFERED(SetAutoLocateCurrentSelected);
  OFFERED(SetCameraRenderLayer);
  OFFERED(SetIconFromSelectionCategory);
  OFFERED(SetSelectionCategoryColorization);
  OFFERED(SetSelectionCategoryName);
  OFFERED(SetSelectionCategorySelectionShowOptionsState);
  OFFERED(SetVisibilityLayer);
  OFFERED(SetXrayIso_DevOptions);
  // The names that begin with a small letter come last because of the sorting, not because they
  // differ in kind.
  OFFERED(ifAllSelectionCategoriesAtBottomLayer);
  OFFERED(ifAnySelectionCategorySelectionShowOptionsON);
  OFFERED(ifAtMaxVisibilityLayerNumberConditional);
  OFFERED(ifBodyPartActivated);
  OFFERED(ifBodypartDeactivated);
  OFFERED(ifCurrentActiveBodyPartIs);
  OFFERED(ifVisibilityLayerNumberConditional);
}
