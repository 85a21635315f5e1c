#include "engine/scene/classes.h"

#include "kit/classes.h"
#include "kit/values/countables.h"
#include "kit/values/getable_values.h"
#include "kit/values/path_manager.h"
#include "kit/values/value_assets.h"

void AddKitValuesClasses() {
  CLASS(ActionAsset);
  CLASS(AddTagToGetableString);
  CLASS(AnimationCurveAsset);
  CLASS(CombineGetablesStringValues);
  CLASS(ConditionalCountable);
  CLASS(ConfiguredEvent_BasedOnActionEvent);
  CLASS(CountableIntMono);
  CLASS(CountableList);
  CLASS(CurrentStepStringGetableStringValue);
  CLASS(FloatAsset);
  CLASS(GetableStringValue_Empty);
  CLASS(GetableStringValue_FromRichTextInputFIeld);
  CLASS(GetableStringValue_FromRichTextLabel);
  CLASS(GetableToggleListValue_FromChildren);
  CLASS(IntAssetConditional);
  CLASS(MaterialAsset);
  CLASS(MaterialListAsset);
  CLASS(OnCountableValueAdded);
  CLASS(OnCountableValueSubtracted);
  CLASS(PathManager);
  CLASS(PrefixGetableStringWithManualValueMono);
  CLASS(PrefixPathDecorator);
  CLASS(SceneObjectAsset);
  CLASS(SetGetPath);
  CLASS(SetableGetableStringValue);
  CLASS(StringAsset);
  CLASS(StringListAsset);
  CLASS(SuffixGetableStringWithManualValueMono);
  CLASS(TotalStepsStringGetableStringValue);
  CLASS(intAsset);
  CLASS(intAssetCountable);
}
