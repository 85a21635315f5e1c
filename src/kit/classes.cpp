#include "kit/classes.h"

#include "engine/scene/classes.h"
#include "kit/app_lifecycle.h"
#include "kit/audio_session.h"
#include "kit/commands.h"
#include "kit/composite_events.h"
#include "kit/conditionals.h"
#include "kit/displayables.h"
#include "kit/initialize_assets_catelogue.h"
#include "kit/input_events.h"
#include "kit/instantiators.h"
#include "kit/invokeables.h"
#include "kit/loadables.h"
#include "kit/path_manager.h"
#include "kit/setters.h"
#include "kit/show_hide.h"
#include "kit/state_events.h"
#include "kit/stepables.h"
#include "kit/tweenable_list.h"
#include "kit/tweenables.h"
#include "kit/undo_redo.h"

void AddKitClasses() {
  CLASS(ActionAsset);
  CLASS(AnimationCurveAsset);
  CLASS(AppLifecycleEvents);
  CLASS(ClearCommands);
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
  CLASS(Conditional_GotNrOfRedoCommands);
  CLASS(Conditional_GotNrOfUndoCommands);
  CLASS(Conditional_GotRedoCommands);
  CLASS(Conditional_GotUndoCommands);
  CLASS(ConfiguredEvent_BasedOnActionEvent);
  CLASS(ConnectMonoEvents);
  CLASS(CreateConditionalEventsMono);
  CLASS(DEInitializeDeinitializeables);
  CLASS(DelayEvent);
  CLASS(DelayEventByTabEventCheckTime);
  CLASS(DelayEventEndOfFrame);
  CLASS(DestroyTexture2D_RawImage);
  CLASS(DisableAddingCommands);
  CLASS(DisplayGetableString_RichText);
  CLASS(DisplayableStringList);
  CLASS(DisplayableString_RichText);
  CLASS(DisplayableString_RichTextInputfield);
  CLASS(DisplayableTexture2D_RawImage);
  CLASS(EmptyMonoEvent);
  CLASS(EmptyMonoEventList);
  CLASS(EnableAddingCommands);
  CLASS(EventList);
  CLASS(EventListenerList);
  CLASS(FloatAsset);
  CLASS(GetableStringValue_NrRedoCommands);
  CLASS(GetableStringValue_NrUndoCommands);
  CLASS(HardSetToTweenInState);
  CLASS(IfDeviceType);
  CLASS(IfPlatform);
  CLASS(InitializeAssetsCatelogue);
  CLASS(IntAssetConditional);
  CLASS(InvokeConditionally);
  CLASS(InvokeDeInitializeable);
  CLASS(InvokeDeInitializeables);
  CLASS(InvokeDisplayer);
  CLASS(InvokeDoCommand);
  CLASS(InvokeInitializeable);
  CLASS(InvokeInitializeables);
  CLASS(InvokeInvokeableList);
  CLASS(InvokeLoadable);
  CLASS(InvokeMonoEvent);
  CLASS(InvokeResetable);
  CLASS(InvokeResetables);
  CLASS(InvokeReversible);
  CLASS(InvokeSaveable);
  CLASS(InvokeSetable);
  CLASS(InvokeSetableAtEndOfFrame);
  CLASS(InvokeSetupableToggleList);
  CLASS(InvokeTweenableIN);
  CLASS(InvokeTweenableOUT);
  CLASS(InvokeUndoCommand);
  CLASS(InvokeableCommand);
  CLASS(LoadLoadables);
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
  CLASS(Preference_UILabel);
  CLASS(PrefixPathDecorator);
  CLASS(PreviousStepStepableCommandReference);
  CLASS(QuillaryButton);
  CLASS(RedoCommandTweenableManager);
  CLASS(RedoLastCommand);
  CLASS(ResetColorizationCommandReference);
  CLASS(RestoreIOSAudioSessionState);
  CLASS(ReverseConditional);
  CLASS(ReverseTweenable);
  CLASS(RichTextTweenableColor);
  CLASS(RunConfiguredEvent);
  CLASS(SceneObjectAsset);
  CLASS(SceneObjectInvisibleConditional);
  CLASS(SceneObjectVisibileConditional);
  CLASS(SetCommandReference);
  CLASS(SetEventSystemFocus);
  CLASS(SetGetPath);
  CLASS(SetIOSAudioSessionState);
  CLASS(SetMaxFrameRate);
  CLASS(SetSetResetableCommandReference);
  CLASS(SetSetableResetableWithCommand);
  CLASS(SetUndoLastCommand);
  CLASS(ShowHideSceneObjects_SetableResetableReversable);
  CLASS(SetupStepablePaths);
  CLASS(SingletonAssetsCatelogue);
  CLASS(StepablePaths);
  CLASS(StepableTweenableList);
  CLASS(StringAsset);
  CLASS(StringInstantiableElement);
  CLASS(StringInstantiator);
  CLASS(StringListAsset);
  CLASS(Texture2DTypeDisplayer);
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
  CLASS(UndoCommandTweenableManager);
  CLASS(UndoRedoManager);
  CLASS(conditionalStepableAboveStepNr);
  CLASS(ifAllTogglesInToggleGroupAreOFF);
  CLASS(ifDropDownIsNrConditional);
  CLASS(ifSetResetableIsSet);
  CLASS(intAsset);
  CLASS(intAssetCountable);
}
