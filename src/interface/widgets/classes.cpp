#include "engine/scene/classes.h"

#include "interface/classes.h"
#include "interface/widgets/button_clouds.h"
#include "interface/widgets/dashed_border.h"
#include "interface/widgets/field_focus.h"
#include "interface/widgets/input_fields.h"
#include "interface/widgets/swipeable_element.h"

void AddInterfaceWidgetsClasses() {
  BASE_CLASS(ButtonCloudItemLayout);
  BASE_CLASS(ButtonCloudLayout);
  CLASS(ActivateInputfield);
  CLASS(CharacterCountDisplay);
  CLASS(ClearInputField);
  CLASS(DashedBorder);
  CLASS(DateInputValidator);
  CLASS(MoveToNextInputField);
  CLASS(OnFullSwipeLeft);
  CLASS(OnSwipeAllTheWay);
  CLASS(RichTextInputField_autoActivationDeactivationDisables);
  CLASS(ScrollToTransform);
  CLASS(ScrollableInputfield);
  CLASS(SetInputFieldManually);
  CLASS(SetRectHeightToPreferedInputfieldHeight);
  CLASS(ShowOnInputfieldSelected);
  CLASS(SwipeableElement);
  CLASS(TabInputFieldManager);
}
