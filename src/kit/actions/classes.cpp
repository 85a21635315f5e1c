#include "engine/scene/classes.h"

#include "kit/actions/element_helpers.h"
#include "kit/actions/interface_setters.h"
#include "kit/actions/invokeables.h"
#include "kit/actions/setters.h"
#include "kit/classes.h"

void AddKitActionsClasses() {
  CLASS(AddGamestateCategory);
  CLASS(CopyImageColor);
  CLASS(DestroyUIImage);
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
  CLASS(MouseScrollElasticToggle);
  CLASS(OnDropDownValueChanged);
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
  CLASS(SetFontSizeWithSlider);
  CLASS(SetFontStyle);
  CLASS(SetForceRebuildLayout);
  CLASS(SetInitializeable);
  CLASS(SetRawImageAlpha);
  CLASS(SetScrollViewPosition);
  CLASS(SetScrollViewPosition_UISetterResetter);
  CLASS(SetSleepTimeOut);
  CLASS(SetSortOrder);
  CLASS(SetTextAlignement);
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
  CLASS(SetUIImageSizeBasedOnTexture);
  CLASS(SetableList);
  CLASS(TriggerQuillaryButtonOnClickEvent);
  CLASS(ifImageColorsMatch);
  CLASS(ifLabelIsEmpty);
  CLASS(ifPointerPositionWithinRect);
  CLASS(ifRawImageWithoutTexture);
}
