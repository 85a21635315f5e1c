#include "engine/scene/classes.h"

#include "kit/actions/interface_setters.h"
#include "kit/actions/invokeables.h"
#include "kit/actions/setters.h"
#include "kit/classes.h"

void AddKitActionsClasses() {
  CLASS(HardSetToTweenInState);
  CLASS(HardSetToTweenOutState);
  CLASS(HardSetTweenable);
  CLASS(InvokeConditionally);
  CLASS(InvokeDeInitializeable);
  CLASS(InvokeDeInitializeables);
  CLASS(InvokeDisplayer);
  CLASS(InvokeDoCommand);
  CLASS(InvokeInitializeable);
  CLASS(InvokeInitializeables);
  CLASS(InvokeInvokeableList);
  CLASS(InvokeLoadable);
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
  CLASS(OperableIf);
  CLASS(ReparentChildren_SetterResetter);
  CLASS(ReparentList_SetterResetter);
  CLASS(Reparent_SetterResetter);
  CLASS(ResetRichTextInputField);
  CLASS(ResetableList);
  CLASS(SetAsLastSibling);
  CLASS(SetAsLastSibling_Reversable);
  CLASS(SetAspectRatio);
  CLASS(SetCanvasGroupAlpha);
  CLASS(SetDeinitializeable);
  CLASS(SetDisplayableStringWithGetStringValueMono);
  CLASS(SetForceRebuildLayout);
  CLASS(SetInitializeable);
  CLASS(SetScrollViewPosition);
  CLASS(SetScrollViewPosition_UISetterResetter);
  CLASS(SetSleepTimeOut);
  CLASS(SetSortOrder);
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
  CLASS(TriggerQuillaryButtonOnClickEvent);
}
