#include "body/classes.h"

#include "body/body_model.h"
#include "body/bodypart_category.h"
#include "body/bodypart_events.h"
#include "body/camera_flight.h"
#include "body/camera_navigation.h"
#include "body/camera_setters.h"
#include "body/category_events.h"
#include "body/label_cloud.h"
#include "body/model_animations.h"
#include "body/part_looks.h"
#include "body/quick_navigation.h"
#include "body/quick_selection.h"
#include "body/part_labels.h"
#include "body/part_looks.h"
#include "body/quick_navigation.h"
#include "body/quick_selection.h"
#include "body/selected_name.h"
#include "body/category_events.h"
#include "body/part_looks.h"
#include "body/point_links.h"
#include "body/point_rows.h"
#include "body/selected_name.h"
#include "body/selection_category.h"
#include "body/selection_effects.h"
#include "body/selection_events.h"
#include "body/selection_manager.h"
#include "body/selection_object.h"
#include "body/selection_option.h"
#include "body/selection_values.h"
#include "body/tab_event_system.h"
#include "body/tab_events.h"
#include "engine/scene/classes.h"
#include "localization/localization_manager.h"
#include "utilities/json.h"

void AddBodyClasses() {
  CLASS(AnimationManager);
  CLASS(AnimationTriggerAnimateable);
  CLASS(AnimatorSpeedAnimateable);
  ConnectPointLinks();
  CLASS(AutoLocate_Manager);
  CLASS(AutoWrapRichText);
  CLASS(BodyModel);
  CLASS(BodypartCategoriesManager);
  CLASS(BodypartCategory);
  CLASS(BodypartCategoryReference);
  CLASS(CamNavigation);
  CLASS(CategorizedSelectionEffects);
  CLASS(CategorizedSelectionOptions);
  CLASS(ClearPreviousSelectionsList);
  CLASS(ConditionalIfActivePersistantSelectionOptionIs);
  CLASS(ConditionalIfActiveSelectionOptionIs);
  CLASS(ConditionalIfAnyActivePersistantSelectionOption);
  CLASS(ConditionalIfSelectionObjectHidden);
  CLASS(ConditionalOnIsolationModeActive);
  CLASS(CurrentVisibilityLayerConditional);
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
  CLASS(FocusOnCurrentSelectedSelectionObject_DevOptions);
  CLASS(GetLayerStringFromSelectionCategorySelection);
  CLASS(GetLayerStringFromSelectionCategorySelectionList);
  CLASS(GetSelectionCategory);
  CLASS(GetSelectionCategoryLongNameFromSelectionCategory);
  CLASS(GetSelectionCategorySelectionFromSelectionCategorySelectionList);
  CLASS(GetSelectionCategoryShortNameFromCategorySelection);
  CLASS(GetSelectionCategoryShortNameFromSelectionCategorySelectionList);
  CLASS(GetableSelectionObjectList_FromChildren);
  CLASS(GetableStringCurrentVisibilityLayer);
  CLASS(HideOtherSelectionObjectsCommandReference);
  CLASS(HideSelectionObjectCommandReference);
  CLASS(IfAnimateablesInScene);
  CLASS(IfAnyBodyPartCategoryDeactivated);
  CLASS(IfCurrentActiveSelectionCategoryFromListIsColorized);
  CLASS(IfGotSelectionConditional);
  CLASS(IfSelectionCategoryIsColorizedConditional);
  CLASS(IfSelectionCategoryIsResetableConditional);
  CLASS(IfSelectionObjectListHasActiveCommand_Conditional);
  CLASS(IfSelectionOptionExists);
  CLASS(IfSelectionOptionSet);
  CLASS(IfTagsInScene);
  CLASS(InstantiateSelectionOption);
  CLASS(InstantiateTemplateSelectionEffect);
  CLASS(MoveTextureAnimatable);
  CLASS(MeridianHeader);
  CLASS(NotSameSelectionObject_Conditional);
  CLASS(OnAnimateablesInSceneChanges);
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
  CLASS(OnLongTabbedEvent);
  CLASS(OnPersistantSelectionOptionChangeEvent);
  CLASS(OnSelectionCategoryTagActivated);
  CLASS(OnSelectionCategoryTagDeActivated);
  CLASS(OnSelectionCategoryVisibilityChanges);
  CLASS(OnSetSelectionOptionEvent);
  CLASS(OnShowHideOptionsSelectionCategory);
  CLASS(OnTabEventEvent);
  CLASS(OnTabEventSystemNothingHitEvent);
  CLASS(OnTabEventSystemSomethinHitEvent);
  CLASS(OnTagManagerTagChanges);
  CLASS(OnTotalDeselectionEvent);
  CLASS(OnUnsetSelectionOptionEvent);
  CLASS(OnVisibilityLayerDown);
  CLASS(OnVisibilityLayerUp);
  CLASS(PartCollider);
  CLASS(PartLabels);
  CLASS(PartLooks);
  CLASS(PauseAnimateable);
  CLASS(PauseAnimationManagersWithID);
  CLASS(PlayAnimateable);
  CLASS(PlayAnimationManagersWithID);
  CLASS(PointMeridianSelectionSwitcher);
  CLASS(QuickNavigationBodypartItem);
  CLASS(QuickNavigationItemSelectionCategory);
  CLASS(QuickNavigationItemSelectionObject);
  CLASS(QuickNavigationManager);
  CLASS(QuickSelectionCategoryManager);
  CLASS(QuickSelectionNavigationManager);
  CLASS(RelevantIsolationSelectionObjectsCommandReference);
  CLASS(ResetSelectionObjectListState);
  CLASS(RotateCamara_DevOptions);
  CLASS(SceneObjectCamNavigationData);
  CLASS(SelectNextPreviousSelectionObject);
  CLASS(SelectSelectionObjectWithEvent);
  CLASS(SelectionCategory);
  CLASS(SelectionCategoryManager);
  CLASS(SelectionCategoryReference);
  CLASS(SelectionCategoryReferenceList);
  CLASS(SelectionManager);
  CLASS(SelectionObject);
  CLASS(SetAssociatedSelectionObjectsWithTag);
  CLASS(SetAutoLocateCurrentSelected);
  CLASS(SetBodyPart);
  CLASS(SetCameraRenderLayer);
  CLASS(SetCurrSelectionObjectLocalizedName);
  CLASS(SetDeselectCurrentSelection);
  CLASS(SetIconFromSelectionCategory);
  CLASS(SetMaterialHighlightColorTweenedSelectionEffect);
  CLASS(SetPersistantSelectionOption);
  CLASS(SetQuickNavigationLocateMode);
  CLASS(SetSelectionCategoryColorization);
  CLASS(SetSelectionCategoryName);
  CLASS(SetSelectionCategorySelectionShowOptionsState);
  CLASS(SetSelectionMaterialSelectionEffect);
  CLASS(SetSelectionObjectLocalizedNameOnText);
  CLASS(SetSelectionOption);
  CLASS(SetToCamNavData);
  CLASS(SetVisibilityLayer);
  CLASS(ShowHideFadeInstantiateSelectionObjectsCommand);
  CLASS(ShowHideSelectionOption);
  CLASS(TabEventSystem);
  CLASS(Tag);
  CLASS(TagBehavior);
  CLASS(TagLineBehaviour);
  CLASS(TagLineSimple);
  CLASS(TagManager);
  CLASS(TreeviewParentItem_SelectionCategoryID);
  CLASS(TurnCameraAround);
  CLASS(TweenSelectionObjectMaterialcolor);
  CLASS(ifAllSelectionCategoriesAtBottomLayer);
  CLASS(ifAnySelectionCategorySelectionShowOptionsON);
  CLASS(ifAtMaxVisibilityLayerNumberConditional);
  CLASS(ifBodyPartActivated);
  CLASS(ifBodypartDeactivated);
  CLASS(ifCurrentActiveBodyPartIs);
  CLASS(ifVisibilityLayerNumberConditional);
  RegisterRecord<HideSelectionObjectsState, State>();
  RegisterRecord<FadeSelectionObjectsCommandState, State>();
  RegisterRecord<AddSelectionObjectToSelectionCategoriesResetableListCommandState, State>();
  Assets::AddKind("body", BodyTable::Load);
  Assets::AddKind("view", StoredView::Load);
  LocalizationManager::singleSelection = [] {
    const auto* manager = SelectionManager::Instance();
    const auto* selected = manager ? manager->GetSingleSelection() : nullptr;
    return selected ? selected->completeCleanName : "";
  };
}
