#pragma once
#include "engine/core/operations.h"
#include "engine/ui/control.h"

// Reports clicks, by pointer and by keyboard.
class Button : public Control, public virtual IClickHandler, public virtual ISubmitHandler {
 public:
  FIELDS(Control, calls)
  OPERATIONS(Control, Click)
  Callbacks calls;  // made with every click

  Event<> OnClick;

  void Click();  // nothing while it isn't interactable
  void OnPointerClick(const PointerEvent&) override { Click(); }
  void OnSubmit() override { Click(); }
};
