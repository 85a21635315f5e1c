#pragma once
#include "engine/scene/scene_object.h"
#include "engine/ui/pointer_events.h"
#include "localization/type_localizers.h"

// Where tooltips appear, and how they look. A scene has one.
class TooltipPlace : public Component {
 public:
  FIELDS(Component, plate)
  Ref<SceneObject> plate;  // a template with a label

  // Below the control, or above it where the window ends. The caller destroys it.
  SceneObject& Show(const std::string& text, const RectTransform& control) const;
};

// Says what a control does, once the mouse or the keyboard has rested on it. It keeps quiet while
// the control shows words of its own.
class Tooltip : public Component,
                public virtual IHoverHandler,
                public virtual IPressHandler,
                public virtual ISelectHandler {
 public:
  FIELDS(Component, text)
  LocalizeableStringValue text;

  void OnPointerEnter(const PointerEvent& event) override;
  void OnPointerExit(const PointerEvent&) override { Hide(); }
  void OnPointerDown(const PointerEvent&) override { Hide(); }
  void OnPointerUp(const PointerEvent&) override {}
  void OnSelect() override;
  void OnDeselect() override { Hide(); }
  void OnDisable() override { Hide(); }

 private:
  void Begin();
  void Hide();
  Routine ShowAfterRest();

  Ref<SceneObject> shown_;
  inline static Ref<Tooltip> latest_;  // only one speaks at a time
};
