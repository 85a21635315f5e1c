#include "kit/classes.h"

#include "engine/scene/classes.h"
#include "kit/app_lifecycle.h"
#include "kit/audio_session.h"
#include "kit/commands.h"
#include "kit/composite_events.h"
#include "kit/conditionals.h"
#include "kit/countables.h"
#include "kit/displayables.h"
#include "kit/getable_values.h"
#include "kit/initialize_assets_catelogue.h"
#include "kit/input_events.h"
#include "kit/instantiators.h"
#include "kit/interface_setters.h"
#include "kit/invokeables.h"
#include "kit/loadables.h"
#include "kit/path_manager.h"
#include "kit/plain_components.h"
#include "kit/setters.h"
#include "kit/show_hide.h"
#include "kit/state_events.h"
#include "kit/stepables.h"
#include "kit/tweenable_list.h"
#include "kit/tweenables.h"
#include "kit/undo_redo.h"

void AddKitClasses() {
  CLASS(ActionAsset);
  CLASS(AddTagToGetableString);
  CLASS(AnimationCurveAsset);
  CLASS(AppLifecycleEvents);
  CLASS(ClearCommands);
  CLASS(CombineGetablesStringValues);
  CLASS(CommandManager);
  CLASS(CommandReferenceList);
  CLASS(ConditionalBoolean);
  CLASS(ConditionalCountable);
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
  CLASS(CountableIntMono);
  CLASS(CountableList);
  CLASS(CreateConditionalEventsMono);
  CLASS(CurrentStepStringGetableStringValue);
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
  CLASS(EmptyComponent);
  CLASS(EmptyMonoEvent);
  CLASS(EmptyMonoEventList);
  CLASS(EnableAddingCommands);
  CLASS(EventList);
  CLASS(EventListenerList);
  CLASS(FloatAsset);
  CLASS(GetableStringValue_Empty);
  CLASS(GetableStringValue_FromRichTextInputFIeld);
  CLASS(GetableStringValue_FromRichTextLabel);
  CLASS(GetableStringValue_NrRedoCommands);
  CLASS(GetableStringValue_NrUndoCommands);
  CLASS(GetableToggleListValue_FromChildren);
  CLASS(HardSetToTweenInState);
  CLASS(HardSetToTweenOutState);
  CLASS(HardSetTweenable);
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
  CLASS(OnAnyKeyInput);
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
  CLASS(OnCountableValueAdded);
  CLASS(OnCountableValueSubtracted);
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
  CLASS(OperableIf);
  CLASS(PathManager);
  CLASS(Preference_UILabel);
  CLASS(PrefixGetableStringWithManualValueMono);
  CLASS(PrefixPathDecorator);
  CLASS(PreviousStepStepableCommandReference);
  CLASS(QuillaryButton);
  CLASS(RedoCommandTweenableManager);
  CLASS(RedoLastCommand);
  CLASS(ReparentChildren_SetterResetter);
  CLASS(ReparentList_SetterResetter);
  CLASS(Reparent_SetterResetter);
  CLASS(ResetColorizationCommandReference);
  CLASS(ResetRichTextInputField);
  CLASS(ResetableList);
  CLASS(RestoreIOSAudioSessionState);
  CLASS(ReverseConditional);
  CLASS(ReverseTweenable);
  CLASS(RichTextTweenableColor);
  CLASS(RunConfiguredEvent);
  CLASS(SceneObjectAsset);
  CLASS(SceneObjectInvisibleConditional);
  CLASS(SceneObjectVisibileConditional);
  CLASS(SetAsLastSibling);
  CLASS(SetAsLastSibling_Reversable);
  CLASS(SetAspectRatio);
  CLASS(SetCanvasGroupAlpha);
  CLASS(SetCommandReference);
  CLASS(SetDeinitializeable);
  CLASS(SetDisplayableStringWithGetStringValueMono);
  CLASS(SetEventSystemFocus);
  CLASS(SetForceRebuildLayout);
  CLASS(SetGetPath);
  CLASS(SetIOSAudioSessionState);
  CLASS(SetInitializeable);
  CLASS(SetMaxFrameRate);
  CLASS(SetScrollViewPosition);
  CLASS(SetScrollViewPosition_UISetterResetter);
  CLASS(SetSetResetableCommandReference);
  CLASS(SetSetableResetableWithCommand);
  CLASS(SetSleepTimeOut);
  CLASS(SetSortOrder);
  CLASS(SetSynchornisationContextOnAppQuitInEditor);
  CLASS(SetToCurrentStep);
  CLASS(SetToFirstStep);
  CLASS(SetToLastStep);
  CLASS(SetToNextStep);
  CLASS(SetToPreviousStep);
  CLASS(SetToRect_SetterResetter);
  CLASS(SetToggleGroupAllOff);
  CLASS(SetToggleListState);
  CLASS(SetToggleState);
  CLASS(SetTriggerToggleEvent_ToggleGroup);
  CLASS(SetUndoLastCommand);
  CLASS(SetableGetableStringValue);
  CLASS(SetableList);
  CLASS(SetupStepablePaths);
  CLASS(ShowHideSceneObjects_SetableResetableReversable);
  CLASS(SingletonAssetsCatelogue);
  CLASS(StepablePaths);
  CLASS(StepableTweenableList);
  CLASS(StringAsset);
  CLASS(StringInstantiableElement);
  CLASS(StringInstantiator);
  CLASS(StringListAsset);
  CLASS(SuffixGetableStringWithManualValueMono);
  CLASS(Texture2DStepable);
  CLASS(Texture2DTypeDisplayer);
  CLASS(ToggleIsOnConditional);
  CLASS(ToggleStateConditional);
  CLASS(TotalStepsStringGetableStringValue);
  CLASS(TriggerQuillaryButtonOnClickEvent);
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
