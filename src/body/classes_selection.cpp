#include "body/body_model.h"
#include "body/classes.h"
#include "body/developer_options.h"
#include "body/part_labels.h"
#include "body/part_looks.h"
#include "body/point_links.h"
#include "body/point_rows.h"
#include "body/selected_name.h"
#include "body/selection_effects.h"
#include "body/selection_events.h"
#include "body/selection_manager.h"
#include "body/selection_object.h"
#include "body/selection_option.h"
#include "body/selection_values.h"
#include "body/tab_event_system.h"
#include "body/tab_events.h"
#include "engine/scene/classes.h"

void AddSelectionClasses() {
  CLASS(BodyModel);
  CLASS(CategorizedSelectionEffects);
  CLASS(CategorizedSelectionOptions);
  CLASS(ClearPreviousSelectionsList);
  CLASS(ConditionalIfActivePersistantSelectionOptionIs);
  CLASS(ConditionalIfActiveSelectionOptionIs);
  CLASS(ConditionalIfAnyActivePersistantSelectionOption);
  CLASS(ConditionalIfSelectionObjectHidden);
  CLASS(ConditionalOnIsolationModeActive);
  CLASS(DeselectCurrentSelection_NothingHit);
  CLASS(DisableSelectionChanges);
  CLASS(DisableTabEventSystem);
  CLASS(DisplaySearchableSelectionObjectListElement);
  CLASS(DisplaySearchableSelectionObjectStringListElement);
  CLASS(DisplaySelectionObjectReferenceElement);
  CLASS(EnableSelectionChanges);
  CLASS(EnableTabEventSystem);
  CLASS(ExitPersistantSelectionOption);
  CLASS(ExitSelectionOption);
  CLASS(FadeOtherSelectionObjectsCommandReference);
  CLASS(FadeSelectionObjectsCommandReference);
  CLASS(GetPathFromCurrentSelectionObjectFilePaths);
  CLASS(GetableSelectionObjectList_FromChildren);
  CLASS(HideOtherSelectionObjectsCommandReference);
  CLASS(HideSelectionObjectCommandReference);
  CLASS(IfGotSelectionConditional);
  CLASS(IfSelectionObjectListHasActiveCommand_Conditional);
  CLASS(IfSelectionOptionExists);
  CLASS(IfSelectionOptionSet);
  CLASS(InstantiateSelectionOption);
  CLASS(InstantiateTemplateSelectionEffect);
  CLASS(ListOfSelectionObjectLists);
  CLASS(MeridianHeader);
  CLASS(NotSameSelectionObject_Conditional);
  CLASS(OnEachDeselectionEvent);
  CLASS(OnEachSelectionEvent);
  CLASS(OnEnterIsolationMode);
  CLASS(OnExitIsolationMode);
  CLASS(OnLongTabbedEvent);
  CLASS(OnPersistantSelectionOptionChangeEvent);
  CLASS(OnSetSelectionOptionEvent);
  CLASS(OnTabEventEvent);
  CLASS(OnTabEventSystemNothingHitEvent);
  CLASS(OnTabEventSystemSomethinHitEvent);
  CLASS(OnTotalDeselectionEvent);
  CLASS(OnUnsetSelectionOptionEvent);
  CLASS(PartCollider);
  CLASS(PartLabels);
  CLASS(PartLooks);
  CLASS(PointMeridianSelectionSwitcher);
  CLASS(RelevantIsolationSelectionObjectsCommandReference);
  CLASS(SelectSelectionObjectWithEvent);
  CLASS(SelectionManager);
  CLASS(SelectionObject);
  CLASS(SetAlphaOnMaterials);
  CLASS(SetAutoLocateCurrentSelected);
  CLASS(SetCurrSelectionObjectLocalizedName);
  CLASS(SetDeselectCurrentSelection);
  CLASS(SetMaterialHighlightColorTweenedSelectionEffect);
  CLASS(SetPersistantSelectionOption);
  CLASS(SetSelectionMaterialSelectionEffect);
  CLASS(SetSelectionObjectLocalizedNameOnText);
  CLASS(SetSelectionOption);
  CLASS(SetXrayIso_DevOptions);
  CLASS(ShowHideFadeInstantiateSelectionObjectsCommand);
  CLASS(ShowHideSelectionOption);
  CLASS(TabEventSystem);
  CLASS(TreeviewParentItem_SelectionCategoryID);
  CLASS(TweenSelectionObjectMaterialcolor);
}
