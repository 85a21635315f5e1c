/*
 * Names the widget classes of the interface in one function, grouped by the macro that takes them.
 * Base classes of clouds come first, then the classes under CLASS, then those that are merely
 * offered. The class names are used as they stand, so each must be a complete type from one of the
 * headers above.
 */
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
  // These two are the plain bases of the templates ButtonCloudItem, ButtonCloudChoice and
  // ButtonCloudInstantiated, which are not types until they are given their data type.
  BASE_CLASS(ButtonCloudItemLayout);
  BASE_CLASS(ButtonCloudLayout);
  CLASS(ActivateInputfield);
  CLASS(OnInputFieldEnteredEvent);
  CLASS(ClearInputField);
  CLASS(DashedBorder);
  CLASS(DraggableUI);
  CLASS(LendKeyboard);
  CLASS(RichTextInputField_autoActivationDeactivationDisables);
  CLASS(SwipeableElement);
  CLASS(Tooltip);
  CLASS(TooltipPlace);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(ButtonPressedAnimation);
  OFFERED(CharacterCountDisplay);
  OFFERED(ClampRectHeight);
  OFFERED(ClampRectWidth);
  OFFERED(ColorPicker);
  OFFERED(DateInputValidator);
  OFFERED(DestroyAllChildren);
  OFFERED(DestroySceneObject);
  OFFERED(DraggableResizeUI);
  OFFERED(DynamicGridLayout);
  OFFERED(FallingUIElementData);
  OFFERED(FallingUIElementManager);
  OFFERED(FitBetweenRects);
  OFFERED(GridLayout_SeHeight);
  OFFERED(GridLayout_SetNrOfColumns);
  OFFERED(HardSetDragResizeUITweenValue);
  // DragResizeUI itself has no entry: it is abstract, and its horizontal and vertical forms supply
  // StopTracking and UpdateLinkedRectSizeToTarget.
  OFFERED(HorizontalDragResizeUI);
  OFFERED(HorizontalSetGridLayout);
  OFFERED(HoverScale);
  OFFERED(InputfieldAnimations);
  OFFERED(InstantiateTextTemplate);
  OFFERED(MoveToNextInputField);
  // This, OnDragResizing and OnExpandedDragResizeUI are aliases of one template, ForwardedEvent,
  // and differ only in the event of DragResizeUI that they pass on.
  OFFERED(OnCollapsedDragResizeUI);
  OFFERED(OnDragResizing);
  OFFERED(OnExpandedDragResizeUI);
  OFFERED(OnFullSwipeLeft);
  OFFERED(OnHoverAnimation);
  OFFERED(OnSwipeAllTheWay);
  OFFERED(ResizableUI);
  OFFERED(ScrollImageTexture);
  OFFERED(ScrollToTransform);
  OFFERED(ScrollableInputfield);
  OFFERED(SetInputFieldManually);
  OFFERED(SetRectHeightToPreferedInputfieldHeight);
  OFFERED(SetWidth);
  OFFERED(ShowOnInputfieldSelected);
  OFFERED(TabInputFieldManager);
  OFFERED(VariableGridWithSizeGetter);
  OFFERED(VerticalDragResizeUI);
  OFFERED(VerticalDragableResizer);
  // It comes last because the offered names are sorted by character code, where capitals precede
  // small letters.
  OFFERED(ifDragResizeUIExpanded);
}
