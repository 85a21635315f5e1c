#include "engine/scene/classes.h"

#include "interface/classes.h"
#include "interface/widgets/animation_effects.h"
#include "interface/widgets/button_clouds.h"
#include "interface/widgets/color_picker.h"
#include "interface/widgets/dashed_border.h"
#include "interface/widgets/drag_resize_panel.h"
#include "interface/widgets/drag_resizers.h"
#include "interface/widgets/field_focus.h"
#include "interface/widgets/grid_layouts.h"
#include "interface/widgets/input_fields.h"
#include "interface/widgets/movable_rects.h"
#include "interface/widgets/object_listeners.h"
#include "interface/widgets/swipeable_element.h"
#include "interface/widgets/tooltip.h"

void AddInterfaceWidgetsClasses() {
  BASE_CLASS(ButtonCloudItemLayout);
  BASE_CLASS(ButtonCloudLayout);
  CLASS(ActivateInputfield);
  CLASS(OnInputFieldEnteredEvent);
  CLASS(CharacterCountDisplay);
  CLASS(ClampRectHeight);
  CLASS(ClampRectWidth);
  CLASS(ClearInputField);
  CLASS(ColorPicker);
  CLASS(DashedBorder);
  CLASS(DateInputValidator);
  CLASS(DestroyAllChildren);
  CLASS(DestroySceneObject);
  CLASS(DraggableUI);
  CLASS(InstantiateTextTemplate);
  CLASS(MoveToNextInputField);
  CLASS(OnFullSwipeLeft);
  CLASS(OnSwipeAllTheWay);
  CLASS(ResizableUI);
  CLASS(RichTextInputField_autoActivationDeactivationDisables);
  CLASS(ScrollToTransform);
  CLASS(ScrollableInputfield);
  CLASS(SetInputFieldManually);
  CLASS(SetRectHeightToPreferedInputfieldHeight);
  CLASS(ShowOnInputfieldSelected);
  CLASS(SwipeableElement);
  CLASS(TabInputFieldManager);
  CLASS(Tooltip);
  CLASS(TooltipPlace);

  CLASS(DynamicGridLayout);
  CLASS(GridLayout_SeHeight);
  CLASS(GridLayout_SetNrOfColumns);
  CLASS(HorizontalSetGridLayout);
  CLASS(VariableGridWithSizeGetter);

  CLASS(DraggableResizeUI);
  CLASS(FitBetweenRects);
  CLASS(SetWidth);
  CLASS(VerticalDragableResizer);

  CLASS(HardSetDragResizeUITweenValue);
  CLASS(HorizontalDragResizeUI);
  CLASS(OnCollapsedDragResizeUI);
  CLASS(OnDragResizing);
  CLASS(OnExpandedDragResizeUI);
  CLASS(VerticalDragResizeUI);
  CLASS(ifDragResizeUIExpanded);

  CLASS(ButtonPressedAnimation);
  CLASS(FallingUIElementData);
  CLASS(FallingUIElementManager);
  CLASS(HoverScale);
  CLASS(InputfieldAnimations);
  CLASS(OnHoverAnimation);
  CLASS(ScrollImageTexture);
}
