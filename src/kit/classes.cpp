#include "kit/classes.h"

#include "engine/scene/classes.h"
#include "kit/app_lifecycle.h"
#include "kit/audio_session.h"
#include "kit/composite_events.h"
#include "kit/conditionals.h"
#include "kit/initialize_assets_catelogue.h"
#include "kit/input_events.h"
#include "kit/invokeables.h"
#include "kit/path_manager.h"
#include "kit/setters.h"
#include "kit/state_events.h"
#include "kit/stepables.h"
#include "kit/tweenable_list.h"
#include "kit/tweenables.h"

void AddKitClasses() {
  CLASS(ActionAsset);
  CLASS(AnimationCurveAsset);
  CLASS(AppLifecycleEvents);
  CLASS(CommandManager);
  CLASS(CommandReferenceList);
  CLASS(ConditionalBoolean);
  CLASS(ConditionalEvent);
  CLASS(ConditionalIfAnyToggleOfGroupIsOn);
  CLASS(ConditionalList);
  CLASS(ConditionalOnlyRunOnceEachVersion);
  CLASS(ConditionalSeppableAtStepNr);
  CLASS(ConditionalStepableBelowStepNr);
  CLASS(ConditionalTweenerTweenedIn);
  CLASS(ConditionalTweenerTweenedOut);
  CLASS(ConfiguredEvent_BasedOnActionEvent);
  CLASS(ConnectMonoEvents);
  CLASS(CreateConditionalEventsMono);
  CLASS(DelayEvent);
  CLASS(DelayEventByTabEventCheckTime);
  CLASS(DelayEventEndOfFrame);
  CLASS(EmptyMonoEvent);
  CLASS(EmptyMonoEventList);
  CLASS(EventList);
  CLASS(EventListenerList);
  CLASS(FloatAsset);
  CLASS(HardSetToTweenInState);
  CLASS(IfDeviceType);
  CLASS(IfPlatform);
  CLASS(InitializeAssetsCatelogue);
  CLASS(IntAssetConditional);
  CLASS(InvokeDisplayer);
  CLASS(InvokeLoadable);
  CLASS(InvokeMonoEvent);
  CLASS(InvokeSetable);
  CLASS(LoadScene);
  CLASS(MaterialAsset);
  CLASS(MaterialListAsset);
  CLASS(MonoEventListenerBase);
  CLASS(MustBeTrueConditional);
  CLASS(OnActivateInputRichTextInputField);
  CLASS(OnAnimationFinished);
  CLASS(OnApplicationBecameActive);
  CLASS(OnAwakeEvent);
  CLASS(OnButtonPressedEvent);
  CLASS(OnClickedLinkedTextEvent);
  CLASS(OnClickedOutsideRectEvent);
  CLASS(OnCommandAddedEvent);
  CLASS(OnCommandGotNoMoreUndosLeftEvent);
  CLASS(OnCommandGotUndosEvent);
  CLASS(OnCommandRedoEvent);
  CLASS(OnCommandRemovedEvent);
  CLASS(OnCommandUndoEvent);
  CLASS(OnDisableEvent);
  CLASS(OnDropDownChangesEvent);
  CLASS(OnEnableEvent);
  CLASS(OnEndEditRichTextInputFieldEvent);
  CLASS(OnEvent);
  CLASS(OnInitializedInitializable);
  CLASS(OnInvokedEvent);
  CLASS(OnNextStepSteppableEvent);
  CLASS(OnPlatformEvent);
  CLASS(OnPointerDownTimeEvent);
  CLASS(OnPreviousStepSteppableEvent);
  CLASS(OnQuillaryButtonClickEvent);
  CLASS(OnQuillaryButtonLongPressEvent);
  CLASS(OnQuillaryButtonMutliClickEvent);
  CLASS(OnSetupStepable);
  CLASS(OnSliderReleased);
  CLASS(OnStartEvent);
  CLASS(OnSteppableChangesEvent);
  CLASS(OnToggleGroupAnyONEvent);
  CLASS(OnToggleOffEvent);
  CLASS(OnToggleOnEvent);
  CLASS(OnTweenInEndEvent);
  CLASS(OnTweenInStartEvent);
  CLASS(OnTweenOutEndEvent);
  CLASS(OnTweenOutStartEvent);
  CLASS(OnUpdateEvent);
  CLASS(OnValueChangedRichTextInputFieldEvent);
  CLASS(OnlyOnceEachRunConditional);
  CLASS(PathManager);
  CLASS(PrefixPathDecorator);
  CLASS(QuillaryButton);
  CLASS(RestoreIOSAudioSessionState);
  CLASS(ReverseConditional);
  CLASS(ReverseTweenable);
  CLASS(RichTextTweenableColor);
  CLASS(RunConfiguredEvent);
  CLASS(SceneObjectAsset);
  CLASS(SceneObjectInvisibleConditional);
  CLASS(SceneObjectVisibileConditional);
  CLASS(SetEventSystemFocus);
  CLASS(SetGetPath);
  CLASS(SetIOSAudioSessionState);
  CLASS(SetMaxFrameRate);
  CLASS(SetupStepablePaths);
  CLASS(SingletonAssetsCatelogue);
  CLASS(StepablePaths);
  CLASS(StepableTweenableList);
  CLASS(StringAsset);
  CLASS(StringListAsset);
  CLASS(Texture2DStepable);
  CLASS(ToggleIsOnConditional);
  CLASS(ToggleStateConditional);
  CLASS(TweenCameraRect);
  CLASS(TweenCameraRectManual);
  CLASS(TweenCanvasGroupAlpha);
  CLASS(TweenImageAlpha);
  CLASS(TweenImageColor);
  CLASS(TweenImageFillAmount);
  CLASS(TweenInOutBlurMaterial);
  CLASS(TweenInOutRectTransformPosition);
  CLASS(TweenInOutRectTransformReferenced);
  CLASS(TweenInOutRectTransformRotation);
  CLASS(TweenInOutRectTransformScale);
  CLASS(TweenInOutRectTransformScreenPercentage);
  CLASS(TweenInOutTransformReferenced);
  CLASS(TweenTweenableList);
  CLASS(conditionalStepableAboveStepNr);
  CLASS(ifAllTogglesInToggleGroupAreOFF);
  CLASS(ifDropDownIsNrConditional);
  CLASS(ifSetResetableIsSet);
  CLASS(intAsset);
  CLASS(intAssetCountable);
}
