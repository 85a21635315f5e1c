/*
 * Passes one family of the kit's classes to the CLASS macro, a line for each. AddSetterClasses
 * takes no arguments, returns nothing and keeps no state, so its whole effect is what CLASS does
 * with each name.
 */
#include "engine/scene/classes.h"
#include "kit/audio_session.h"
#include "kit/classes.h"
#include "kit/interface_setters.h"
#include "kit/plain_components.h"
#include "kit/setters.h"
#include "kit/show_hide.h"

// The names stand as the code spells them, SetSynchornisationContextOnAppQuitInEditor among them.
// They are identifiers and not display text, so a spelling can only change here together with the
// class itself.
void AddSetterClasses() {
  CLASS(EmptyComponent);
  CLASS(HardSetToTweenInState);
  CLASS(HardSetToTweenOutState);
  CLASS(HardSetTweenable);
  CLASS(OperableIf);
  CLASS(ReparentChildren_SetterResetter);
  CLASS(ReparentList_SetterResetter);
  CLASS(Reparent_SetterResetter);
  CLASS(ResetRichTextInputField);
  CLASS(ResetableList);
  CLASS(RestoreIOSAudioSessionState);
  CLASS(OperableIf);
  CLASS(SetAsLastSibling);
  CLASS(SetAsLastSibling_Reversable);
  CLASS(SetAspectRatio);
  CLASS(SetCanvasGroupAlpha);
  CLASS(SetDeinitializeable);
  CLASS(SetDisplayableStringWithGetStringValueMono);
  CLASS(SetForceRebuildLayout);
  CLASS(SetIOSAudioSessionState);
  CLASS(SetInitializeable);
  CLASS(SetScrollViewPosition);
  CLASS(SetScrollViewPosition_UISetterResetter);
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
  CLASS(SetableList);
  CLASS(ShowHideSceneObjects_SetableResetableReversable);
  CLASS(TriggerQuillaryButtonOnClickEvent);
}
