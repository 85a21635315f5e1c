#pragma once
#include <glm/geometric.hpp>

#include "engine/core/event.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/control.h"
#include "engine/ui/pointer_events.h"

enum class ScrollMovement { Unrestricted, Elastic, Clamped };
ENUMERATORS(ScrollMovement, "unrestricted", "elastic", "clamped");

// Moves a content that is larger than its own rectangle, by drags, by the wheel and by code. It
// takes drags that other elements hand on, the latest of several fingers', and hands those that it
// has no use for to the next one around it.
class ScrollView : public Component, public virtual IDragHandler, public virtual IScrollHandler {
 public:
  FIELDS(Component, content, horizontal, vertical, movement)
  Ref<RectTransform> content;  // its parent's rectangle is what can be seen of it
  bool horizontal = false, vertical = true;
  ScrollMovement movement = ScrollMovement::Elastic;

  // x from 0 at the left to 1 at the right, y from 0 at the bottom to 1 at the top.
  Vec2 NormalizedPosition() const;
  void SetNormalizedPosition(Vec2 position);
  void Reveal(const RectTransform& element);  // moves as little as is needed to show it
  void Reveal(const RectTransform& element, const Rect& part);  // in the element's coordinates
  void MoveBy(Vec2 units);  // the content's way; stops at its edges
  // Fast enough to be seen.
  bool IsGliding() const { return glm::length(velocity_) > 60 || wheelWay_ != Vec2(0); }
  void Stop() { velocity_ = wheelWay_ = Vec2(0); }

  Event<> OnMoved;

  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnScroll(const PointerEvent& event) override;
  void OnLateFrame() override;
  void OnDisable() override;

 private:
  Rect Window() const;  // in the coordinates of the content's parent, like the next one
  Rect ContentRect() const;
  Vec2 WayBack() const;  // from beyond an edge
  bool HasUseFor(Vec2 movement) const;
  ScrollView* Outer() const;
  void Glide(float seconds);

  Ref<ScrollView> dragsOuter_;
  bool isDragged_ = false;
  int finger_ = PointerEvent::mouse;  // that drags it, or did so last
  Vec2 pressPoint_{0}, pressPosition_{0};
  Vec2 velocity_{0}, wheelWay_{0}, lastPosition_{0};
};

// Shows which part of a scroll view's content can be seen, and can be dragged.
class ScrollBar : public Control, public virtual IDragHandler {
 public:
  FIELDS(Control, view, handle)
  Ref<ScrollView> view;
  Ref<RectTransform> handle;

  void OnLateFrame() override;
  void OnBeginDrag(const PointerEvent&) override {}
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent&) override {}
};
