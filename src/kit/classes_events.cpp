/*
 * Names the event components in one CLASS line each, together with some that aren't events
 * themselves, such as lists of listeners, a button and a scene loader. The lines are in byte
 * order, so a new class has one obvious place.
 */
#include "engine/scene/classes.h"
#include "kit/app_lifecycle.h"
#include "kit/classes.h"
#include "kit/composite_events.h"
#include "kit/event_kit.h"
#include "kit/input_events.h"
#include "kit/quillary_button.h"
#include "kit/state_events.h"

void AddEventClasses() {
  CLASS(AppLifecycleEvents);
  CLASS(ConditionalEvent);
  CLASS(ConnectMonoEvents);
  CLASS(CreateConditionalEventsMono);
  CLASS(DelayEvent);
  CLASS(DelayEventByTabEventCheckTime);
  CLASS(DelayEventEndOfFrame);
  CLASS(EmptyMonoEvent);
  CLASS(EmptyMonoEventList);
  CLASS(EventList);
  CLASS(EventListenerList);
  CLASS(InvokeMonoEvent);
  CLASS(LoadScene);
  CLASS(MonoEventListenerBase);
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
  CLASS(OnDisableEvent);
  // Not to be confused with OnDropDownValueChanged among the actions, which is a class of its own
  // and isn't in this list.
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
  // Spelled as the class is. The macro takes the name of the type, so this line can change only
  // together with the class.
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
  CLASS(PlayAnimation);
  // The button itself, whose OnClick TriggerQuillaryButtonOnClickEvent raises.
  CLASS(QuillaryButton);
  CLASS(RunConfiguredEvent);
  CLASS(SetEventSystemFocus);
  CLASS(SetMaxFrameRate);
}
