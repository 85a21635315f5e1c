#include "kit/classes.h"

#include "engine/scene/classes.h"
#include "kit/conditionals.h"
#include "kit/initialize_assets_catelogue.h"
#include "kit/invokeables.h"
#include "kit/setters.h"
#include "kit/state_events.h"
#include "kit/tweenable_list.h"

void AddKitClasses() {
  CLASS(ActionAsset);
  CLASS(AnimationCurveAsset);
  CLASS(CommandManager);
  CLASS(CommandReferenceList);
  CLASS(ConditionalTweenerTweenedIn);
  CLASS(ConfiguredEvent_BasedOnActionEvent);
  CLASS(FloatAsset);
  CLASS(HardSetToTweenInState);
  CLASS(InitializeAssetsCatelogue);
  CLASS(IntAssetConditional);
  CLASS(InvokeDisplayer);
  CLASS(InvokeLoadable);
  CLASS(InvokeSetable);
  CLASS(MonoEventListenerBase);
  CLASS(OnCommandAddedEvent);
  CLASS(OnCommandGotNoMoreUndosLeftEvent);
  CLASS(OnCommandGotUndosEvent);
  CLASS(OnCommandRedoEvent);
  CLASS(OnCommandRemovedEvent);
  CLASS(OnCommandUndoEvent);
  CLASS(OnTweenInEndEvent);
  CLASS(OnTweenInStartEvent);
  CLASS(OnTweenOutEndEvent);
  CLASS(OnTweenOutStartEvent);
  CLASS(ReverseConditional);
  CLASS(ReverseTweenable);
  CLASS(SceneObjectAsset);
  CLASS(SingletonAssetsCatelogue);
  CLASS(StringAsset);
  CLASS(StringListAsset);
  CLASS(TweenTweenableList);
  CLASS(intAsset);
  CLASS(intAssetCountable);
}
