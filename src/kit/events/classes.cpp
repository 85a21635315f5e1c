#include "engine/scene/classes.h"

#include "kit/classes.h"
#include "kit/events/composite_events.h"
#include "kit/events/conditionals.h"
#include "kit/events/input_events.h"
#include "kit/events/quillary_button.h"
#include "kit/events/state_events.h"

void AddKitEventsClasses() {
  CLASS(ConditionalBoolean);
  CLASS(ConditionalEvent);
  CLASS(ConditionalIfAnyToggleOfGroupIsOn);
  CLASS(ConditionalList);
  CLASS(ConditionalOnlyRunOnceEachVersion);
  CLASS(ConditionalSeppableAtStepNr);
  CLASS(ConditionalStepableBelowStepNr);
  CLASS(ConditionalTweenerTweenedIn);
  CLASS(ConditionalTweenerTweenedOut);
  CLASS(ConnectMonoEvents);
  CLASS(CreateConditionalEventsMono);
  CLASS(DelayEvent);
  CLASS(DelayEventByTabEventCheckTime);
  CLASS(DelayEventEndOfFrame);
  CLASS(EmptyMonoEvent);
  CLASS(EmptyMonoEventList);
  CLASS(EventList);
  CLASS(EventListenerList);
  CLASS(IfDeviceType);
  CLASS(IfPlatform);
  CLASS(InvokeMonoEvent);
  CLASS(MouseOverAndMovingEvent);
  CLASS(MustBeTrueConditional);
  CLASS(OnActivateInputRichTextInputField);
  CLASS(OnAnimationFinished);
  CLASS(OnAnyKeyInput);
  CLASS(OnApplicationBecameActive);
  CLASS(OnAwakeEvent);
  CLASS(OnButtonPressedEvent);
  CLASS(OnClickedLinkedTextEvent);
  CLASS(OnClickedOutsideRect);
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
  CLASS(OnFontSizeChanges);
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
  CLASS(QuillaryButton);
  CLASS(ReverseConditional);
  CLASS(SceneObjectInvisibleConditional);
  CLASS(SceneObjectVisibileConditional);
  CLASS(ToggleIsOnConditional);
  CLASS(ToggleStateConditional);
  CLASS(conditionalStepableAboveStepNr);
  CLASS(ifAllTogglesInToggleGroupAreOFF);
  CLASS(ifDropDownIsNrConditional);
  CLASS(ifSetResetableIsSet);
}
