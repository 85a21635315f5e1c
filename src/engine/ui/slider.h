#pragma once
#include "engine/ui/control.h"

class ScrollView;

// A value between two limits, set by dragging, by a tap on its line or by the arrow keys. A finger
// that moves up or down over it scrolls the page.
class Slider : public Control, public virtual IClickHandler, public virtual IDragHandler {
 public:
  void VisitFields(FieldVisitor& visit) override;

  float Value() const { return value_; }
  void SetValue(float value);  // clamped; told if it changes
  void SetValueSilently(float value);
  void SetLimits(float minimum, float maximum);

  Event<float> OnValueChanged;

  void OnCreate() override { ShowValue(); }
  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerClick(const PointerEvent& event) override { Follow(event); }
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  bool OnArrowKey(Vec2 direction) override;

 private:
  bool Change(float value);
  void Follow(const PointerEvent& event);
  void ShowValue() const;

  float value_ = 0, minimum_ = 0, maximum_ = 1;
  bool wholeNumbers_ = false;
  Ref<RectTransform> fill_, knob_;  // their anchors follow the value
  Ref<ScrollView> scrolled_;
};
