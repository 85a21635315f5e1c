#pragma once
#include "engine/ui/control.h"

// A button that tells clicks, quick runs of clicks and long presses apart.
class QuillaryButton : public Control, public virtual ISubmitHandler {
 public:
  FIELDS(Control, longTabTriggerTimeSecs)
  float longTabTriggerTimeSecs = 1.5f;  // what is held as long is no click any more

  Event<> OnClick;
  Event<> OnLongPress;      // while it is still held
  Event<int> OnMultiClick;  // the second and further clicks of a run, with their number

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnSubmit() override;

 private:
  Routine CountLongPress();
  void CheckClick(Vec2 position) const;

  RoutineRun longPress_;
  Vec2 pointerPositionStart_{0};
  double pointerTimeStart_ = 0;
  double pointerTimeEnded_ = 0;
  int clickCount_ = 1;
};
