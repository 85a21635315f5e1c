/*
 * Names the kit's event and conditional components to the engine's class macros, in two groups:
 * those under CLASS and those that are merely offered. It holds no logic of its own; the behaviour
 * is in the classes that the included headers declare.
 */
#include "engine/scene/classes.h"

#include "kit/classes.h"
#include "kit/events/composite_events.h"
#include "kit/events/conditionals.h"
#include "kit/events/input_events.h"
#include "kit/events/quillary_button.h"
#include "kit/events/state_events.h"

// The macros take the class names themselves, so a renamed class has to be renamed here too, odd
// spellings included. Both groups are sorted by character code.
void AddKitEventsClasses() {
  CLASS(DelayEvent);
  CLASS(EmptyMonoEvent);
  CLASS(EventList);
  CLASS(EventListenerList);
  CLASS(OnButtonPressedEvent);
  CLASS(OnCommandAddedEvent);
  CLASS(OnCommandRedoEvent);
  CLASS(OnCommandRemovedEvent);
  CLASS(OnDropDownChangesEvent);
  CLASS(OnEnableEvent);
  CLASS(OnQuillaryButtonClickEvent);
  CLASS(OnQuillaryButtonLongPressEvent);
  CLASS(OnStartEvent);
  CLASS(OnToggleOffEvent);
  CLASS(OnToggleOnEvent);
  CLASS(OnTweenInEndEvent);
  CLASS(OnTweenInStartEvent);
  CLASS(QuillaryButton);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(ConditionalBoolean);
  OFFERED(ConditionalEvent);
  OFFERED(ConditionalIfAnyToggleOfGroupIsOn);
  OFFERED(ConditionalList);
  OFFERED(ConditionalOnlyRunOnceEachVersion);
  OFFERED(ConditionalSeppableAtStepNr);
  OFFERED(ConditionalStepableBelowStepNr);
  OFFERED(ConditionalTweenerTweenedIn);
  OFFERED(ConditionalTweenerTweenedOut);
  OFFERED(ConnectMonoEvents);
  OFFERED(CreateConditionalEventsMono);
  OFFERED(DelayEventByTabEventCheckTime);
  // Derives from OnEvent and not from DelayEvent. Like OnEvent and OnDisableEvent it is an IEvent
  // but no MonoEvent, so a field of type Ref<MonoEvent> can't hold it.
  OFFERED(DelayEventEndOfFrame);
  OFFERED(EmptyMonoEventList);
  OFFERED(IfDeviceType);
  OFFERED(IfPlatform);
  OFFERED(InvokeMonoEvent);
  OFFERED(MouseOverAndMovingEvent);
  OFFERED(MustBeTrueConditional);
  OFFERED(OnActivateInputRichTextInputField);
  OFFERED(OnAnimationFinished);
  OFFERED(OnAnyKeyInput);
  OFFERED(OnApplicationBecameActive);
  OFFERED(OnAwakeEvent);
  OFFERED(OnClickedLinkedTextEvent);
  OFFERED(OnClickedOutsideRect);
  OFFERED(OnClickedOutsideRectEvent);
  OFFERED(OnCommandGotNoMoreUndosLeftEvent);
  OFFERED(OnCommandGotUndosEvent);
  OFFERED(OnCommandUndoEvent);
  OFFERED(OnDisableEvent);
  OFFERED(OnEndEditRichTextInputFieldEvent);
  OFFERED(OnEvent);
  OFFERED(OnFontSizeChanges);
  OFFERED(OnInitializedInitializable);
  OFFERED(OnInvokedEvent);
  OFFERED(OnNextStepSteppableEvent);
  OFFERED(OnPlatformEvent);
  OFFERED(OnPointerDownTimeEvent);
  OFFERED(OnPreviousStepSteppableEvent);
  OFFERED(OnQuillaryButtonMutliClickEvent);
  // A component class. The member of the same name in StepableBase is a plain Event.
  OFFERED(OnSetupStepable);
  OFFERED(OnSliderReleased);
  OFFERED(OnSteppableChangesEvent);
  OFFERED(OnToggleGroupAnyONEvent);
  OFFERED(OnTweenOutEndEvent);
  OFFERED(OnTweenOutStartEvent);
  OFFERED(OnUpdateEvent);
  OFFERED(OnValueChangedRichTextInputFieldEvent);
  // Stands after OnValueChangedRichTextInputFieldEvent because capitals sort before small letters;
  // the names that begin with a small letter close the list for the same reason.
  OFFERED(OnlyOnceEachRunConditional);
  OFFERED(ReverseConditional);
  OFFERED(SceneObjectInvisibleConditional);
  OFFERED(SceneObjectVisibileConditional);
  OFFERED(ToggleIsOnConditional);
  OFFERED(ToggleStateConditional);
  OFFERED(conditionalStepableAboveStepNr);
  OFFERED(ifAllTogglesInToggleGroupAreOFF);
  OFFERED(ifDropDownIsNrConditional);
  OFFERED(ifSetResetableIsSet);
}
