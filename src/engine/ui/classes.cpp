/*
 * Hands the interface's component types one by one to the CLASS macro, from a single function that
 * outside code can call. They come in three groups: canvases and layout, graphics, then events and
 * controls. AnyDropdown has no line of its own here; Dropdown and PlainDropdown, which derive from
 * it, have one.
 */
#include "engine/ui/classes.h"

#include "engine/scene/classes.h"
#include "engine/ui/canvas.h"
#include "engine/ui/dropdown.h"
#include "engine/ui/event_system.h"
#include "engine/ui/event_trigger.h"
#include "engine/ui/icon.h"
#include "engine/ui/image.h"
#include "engine/ui/input_field.h"
#include "engine/ui/layout.h"
#include "engine/ui/list_view.h"
#include "engine/ui/slider.h"
#include "engine/ui/toggle.h"

void AddInterfaceElementClasses() {
  CLASS(ColorAsset);
  CLASS(Canvas);
  CLASS(CanvasScaler);
  CLASS(CanvasGroup);
  CLASS(RectMask);
  CLASS(Stack);
  CLASS(GridLayout);
  CLASS(AspectFitter);

  CLASS(Image);
  CLASS(Border);
  CLASS(RawImage);
  CLASS(Icon);
  CLASS(Label);
  CLASS(PlainLabel);

  CLASS(EventSystem);
  CLASS(EventTrigger);
  CLASS(StateColors);
  CLASS(Control);
  CLASS(Button);
  CLASS(Toggle);
  CLASS(Switch);
  CLASS(ToggleGroup);
  CLASS(Slider);
  CLASS(Dropdown);
  CLASS(PlainDropdown);
  CLASS(DropdownMenu);
  CLASS(DropdownRow);
  CLASS(InputField);
  CLASS(PlainInputField);
  CLASS(ScrollView);
  CLASS(ScrollBar);
  CLASS(ListView);
}
