/*
 * Makes the types of the values headers known to the scene system. AnimationCurveAsset and
 * PathManager go through CLASS, the rest through OFFERED. The shared bases GetableStringValue and
 * CountableEvent and the template IGetableValueListMono have no entry, while the classes built on
 * the two bases do.
 */
#include "engine/scene/classes.h"

#include "kit/classes.h"
#include "kit/values/countables.h"
#include "kit/values/getable_values.h"
#include "kit/values/path_manager.h"
#include "kit/values/value_assets.h"

// The entries are the C++ type names letter for letter, so odd spelling and case, as in
// FromRichTextInputFIeld and intAsset, have to match the headers.
void AddKitValuesClasses() {
  CLASS(AnimationCurveAsset);
  CLASS(PathManager);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(ActionAsset);
  OFFERED(AddTagToGetableString);
  OFFERED(CombineGetablesStringValues);
  OFFERED(ConditionalCountable);
  OFFERED(ConfiguredEvent_BasedOnActionEvent);
  OFFERED(CountableIntMono);
  OFFERED(CountableList);
  OFFERED(CurrentStepStringGetableStringValue);
  OFFERED(FloatAsset);
  OFFERED(GetableStringValue_Empty);
  OFFERED(GetableStringValue_FromRichTextInputFIeld);
  OFFERED(GetableStringValue_FromRichTextLabel);
  OFFERED(GetableToggleListValue_FromChildren);
  OFFERED(IntAssetConditional);
  OFFERED(MaterialAsset);
  OFFERED(MaterialListAsset);
  OFFERED(OnCountableValueAdded);
  OFFERED(OnCountableValueSubtracted);
  OFFERED(PrefixGetableStringWithManualValueMono);
  OFFERED(PrefixPathDecorator);
  OFFERED(SceneObjectAsset);
  OFFERED(SetGetPath);
  OFFERED(SetableGetableStringValue);
  OFFERED(StringAsset);
  OFFERED(StringListAsset);
  OFFERED(SuffixGetableStringWithManualValueMono);
  OFFERED(TotalStepsStringGetableStringValue);
  OFFERED(intAsset);
  OFFERED(intAssetCountable);
}
