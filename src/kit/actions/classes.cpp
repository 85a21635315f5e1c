/*
 * Registers the kit's action classes in two lists: those entered with CLASS, and those that are
 * merely offered to scene data. No class stands in both.
 */
#include "engine/scene/classes.h"

#include "kit/actions/element_helpers.h"
#include "kit/actions/interface_setters.h"
#include "kit/actions/invokeables.h"
#include "kit/actions/setters.h"
#include "kit/classes.h"

// Entries spell the class names just as they are declared, unusual spellings included, so renaming
// a class means changing its entry here as well. Both lists are sorted by character code, with
// capitals before small letters, which is why SetToRect_SetterResetter comes before
// SetToggleState.
void AddKitActionsClasses() {
  CLASS(HardSetToTweenInState);
  CLASS(HardSetToTweenOutState);
  CLASS(InvokeLoadable);
  CLASS(InvokeSetable);
  CLASS(OperableIf);
  CLASS(Reparent_SetterResetter);
  CLASS(SetToRect_SetterResetter);
  CLASS(SetToggleState);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(AddGamestateCategory);
  OFFERED(CopyImageColor);
  OFFERED(DestroyUIImage);
  OFFERED(HardSetTweenable);
  OFFERED(InvokeConditionally);
  OFFERED(InvokeDeInitializeable);
  OFFERED(InvokeDeInitializeables);
  OFFERED(InvokeDisplayer);
  OFFERED(InvokeDoCommand);
  OFFERED(InvokeInitializeable);
  OFFERED(InvokeInitializeables);
  OFFERED(InvokeInvokeableList);
  OFFERED(InvokeResetable);
  OFFERED(InvokeResetables);
  OFFERED(InvokeReversible);
  OFFERED(InvokeSaveable);
  OFFERED(InvokeSetableAtEndOfFrame);
  OFFERED(InvokeSetupableToggleList);
  OFFERED(InvokeTweenableIN);
  OFFERED(InvokeTweenableOUT);
  OFFERED(InvokeUndoCommand);
  OFFERED(MouseScrollElasticToggle);
  OFFERED(OnDropDownValueChanged);
  OFFERED(ReparentChildren_SetterResetter);
  OFFERED(ReparentList_SetterResetter);
  OFFERED(ResetRichTextInputField);
  OFFERED(ResetableList);
  OFFERED(SetAsLastSibling);
  OFFERED(SetAsLastSibling_Reversable);
  OFFERED(SetAspectRatio);
  OFFERED(SetCanvasGroupAlpha);
  OFFERED(SetDeinitializeable);
  OFFERED(SetDisplayableStringWithGetStringValueMono);
  OFFERED(SetFontSizeWithSlider);
  OFFERED(SetFontStyle);
  OFFERED(SetForceRebuildLayout);
  OFFERED(SetInitializeable);
  OFFERED(SetRawImageAlpha);
  OFFERED(SetScrollViewPosition);
  OFFERED(SetScrollViewPosition_UISetterResetter);
  OFFERED(SetSleepTimeOut);
  OFFERED(SetSortOrder);
  OFFERED(SetTextAlignement);
  OFFERED(SetToCurrentStep);
  OFFERED(SetToFirstStep);
  OFFERED(SetToLastStep);
  OFFERED(SetToNextStep);
  OFFERED(SetToPreviousStep);
  OFFERED(SetToggleGroupAllOff);
  OFFERED(SetToggleListState);
  OFFERED(SetTriggerToggleEvent_ToggleGroup);
  OFFERED(SetUIImageSizeBasedOnTexture);
  // The small letter after "Set" puts this behind SetUIImageSizeBasedOnTexture, just as
  // ResetableList follows ResetRichTextInputField.
  OFFERED(SetableList);
  OFFERED(TriggerQuillaryButtonOnClickEvent);
  // Names that begin with a small letter come after all the others.
  OFFERED(ifImageColorsMatch);
  OFFERED(ifLabelIsEmpty);
  OFFERED(ifPointerPositionWithinRect);
  OFFERED(ifRawImageWithoutTexture);
}
