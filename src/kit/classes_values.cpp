/*
 * Passes the kit's value holders, conditionals and text sources to the CLASS macro in a single
 * function. It has no branches and no state, so a class is either in the list or not passed from
 * here.
 */
#include "engine/scene/classes.h"
#include "kit/classes.h"
#include "kit/conditionals.h"
#include "kit/countables.h"
#include "kit/getable_values.h"
#include "kit/path_manager.h"
#include "kit/value_assets.h"

// The list is in byte order, where capitals come before small letters. SetGetPath therefore
// precedes SetableGetableStringValue, as G sorts before a.
void AddValueClasses() {
  CLASS(ActionAsset);
  CLASS(AddTagToGetableString);
  CLASS(AnimationCurveAsset);
  CLASS(CombineGetablesStringValues);
  CLASS(ConditionalBoolean);
  CLASS(ConditionalCountable);
  CLASS(ConditionalIfAnyToggleOfGroupIsOn);
  CLASS(ConditionalList);
  CLASS(ConditionalOnlyRunOnceEachVersion);
  CLASS(ConditionalSeppableAtStepNr);
  CLASS(ConditionalStepableBelowStepNr);
  CLASS(ConditionalTweenerTweenedIn);
  CLASS(ConditionalTweenerTweenedOut);
  CLASS(ConfiguredEvent_BasedOnActionEvent);
  CLASS(CountableIntMono);
  CLASS(CountableList);
  CLASS(CurrentStepStringGetableStringValue);
  CLASS(FloatAsset);
  CLASS(GetableStringValue_Empty);
  CLASS(GetableStringValue_FromRichTextInputFIeld);
  CLASS(GetableStringValue_FromRichTextLabel);
  CLASS(GetableToggleListValue_FromChildren);
  CLASS(IfDeviceType);
  CLASS(IfPlatform);
  CLASS(IntAssetConditional);
  CLASS(MaterialAsset);
  CLASS(MaterialListAsset);
  CLASS(MustBeTrueConditional);
  CLASS(OnCountableValueAdded);
  CLASS(OnCountableValueSubtracted);
  CLASS(OnlyOnceEachRunConditional);
  CLASS(PathManager);
  CLASS(PrefixGetableStringWithManualValueMono);
  CLASS(PrefixPathDecorator);
  CLASS(ReverseConditional);
  CLASS(SceneObjectAsset);
  CLASS(SceneObjectInvisibleConditional);
  CLASS(SceneObjectVisibileConditional);
  CLASS(SetGetPath);
  CLASS(SetableGetableStringValue);
  CLASS(StringAsset);
  CLASS(StringListAsset);
  CLASS(SuffixGetableStringWithManualValueMono);
  CLASS(ToggleIsOnConditional);
  CLASS(ToggleStateConditional);
  CLASS(TotalStepsStringGetableStringValue);
  // Names with a small first letter follow all those with a capital, by the same order. intAsset
  // and IntAssetConditional are different identifiers that differ early on by case alone, so take
  // care when searching or renaming.
  CLASS(conditionalStepableAboveStepNr);
  CLASS(ifAllTogglesInToggleGroupAreOFF);
  CLASS(ifDropDownIsNrConditional);
  CLASS(ifSetResetableIsSet);
  CLASS(intAsset);
  CLASS(intAssetCountable);
}
