#pragma once
#include "engine/core/geometry.h"
#include "engine/core/object.h"

class Camera;
class SceneObject;

// What a pointer does to an interface element. Positions are screen pixels from the lower left.
struct PointerEvent {
  static constexpr int mouse = -1;
  int pointer = mouse;  // else the id of a touch
  Vec2 position{0};
  Vec2 pressPosition{0};
  Vec2 movement{0};  // since the last event; never zero when a drag begins
  float wheel = 0;
  bool isCancelled = false;       // the press was taken away instead of let go: it clicks nothing
  Camera* pressCamera = nullptr;  // none for elements of a screen canvas
  Ref<SceneObject> hit;           // the topmost element under it

  bool IsTouch() const { return pointer != mouse; }
};

// Components implement what they want to hear (always inherited virtually). An event goes to the
// topmost element under the pointer, or else to the nearest one above it with such a component, and
// there to all of them. Up goes to whoever took down.
struct IHoverHandler {
  virtual ~IHoverHandler() = default;
  virtual void OnPointerEnter(const PointerEvent& event) = 0;
  virtual void OnPointerExit(const PointerEvent& event) = 0;
};
struct IPressHandler {
  virtual ~IPressHandler() = default;
  virtual void OnPointerDown(const PointerEvent& event) = 0;
  virtual void OnPointerUp(const PointerEvent& event) = 0;
};
struct IClickHandler {
  virtual ~IClickHandler() = default;
  virtual void OnPointerClick(const PointerEvent& event) = 0;
};
struct IDragHandler {
  virtual ~IDragHandler() = default;
  virtual void OnBeginDrag(const PointerEvent& event) = 0;
  virtual void OnDrag(const PointerEvent& event) = 0;
  virtual void OnEndDrag(const PointerEvent& event) = 0;
};
struct IScrollHandler {
  virtual ~IScrollHandler() = default;
  virtual void OnScroll(const PointerEvent& event) = 0;
};
// The event system's selected object is the one that has the keyboard.
struct ISelectHandler {
  virtual ~ISelectHandler() = default;
  virtual void OnSelect() = 0;
  virtual void OnDeselect() = 0;
};
// Return or Space on the selected object; only Return while it is typed into.
struct ISubmitHandler {
  virtual ~ISubmitHandler() = default;
  virtual void OnSubmit() = 0;
};
