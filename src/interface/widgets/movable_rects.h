#pragma once
#include <string>

#include "engine/scene/scene_object.h"
#include "engine/ui/button.h"
#include "kit/core/event_kit.h"

// Rectangles that follow the user's hand, or another rectangle.

// Lets the user drag a rectangle around.
class DraggableUI : public Component, public virtual IPressHandler, public virtual IDragHandler {
 public:
  FIELDS(Component, rectTransformToDrag, conditional, addAsCommands, context)
  OwnRef<RectTransform> rectTransformToDrag;
  Ref<MonoConditional> conditional;  // nothing happens while it says no
  bool addAsCommands = false;        // each move can be undone
  std::string context;

  Event<> OnPointerDownAction, OnPointerUpAction;
  Event<> OnBeginDragAction, OnDraggingAction;
  Event<> OnEndDraggingAction, OnEndDragAction;  // before and after the move is recorded

  void OnPointerDown(const PointerEvent& event) override;
  void OnPointerUp(const PointerEvent& event) override;
  void OnBeginDrag(const PointerEvent& event) override;
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;

 private:
  bool IsAllowed() const { return !conditional || conditional->GetConditionalState(); }
  bool ToParent(const PointerEvent& event, Vec2& point) const;

  Vec2 offset_{0}, startAnchoredPosition_{0};
};

enum class PivotCorner { bottomleft, bottomright, topright, topleft };

// Lets the user resize the rectangle of its object by four handles. The opposite corner stays.
class ResizableUI : public Component {
 public:
  FIELDS(Component, topLeftButton, topRightButton, bottomLeftButton, bottomRightButton)
  Ref<Button> topLeftButton, topRightButton, bottomLeftButton, bottomRightButton;

  void OnStart() override;

 private:
  Vec2 LocalPointer(const PointerEvent& event) const;
  void Begin(const PointerEvent& event);
  void Resize(PivotCorner corner, const PointerEvent& event);
  void MovePivotOpposite(PivotCorner corner);

  Vec2 originalLocalPointerPosition_{0}, originalSizeDelta_{0};
  PivotCorner currentPivotCornerSet_ = PivotCorner::bottomleft;
};

// These copy the height or the width of another rectangle, within limits.
class ClampRectHeight : public Component {
 public:
  FIELDS(Component, getHeightFromRect, minHeight, maxHeight)
  Ref<RectTransform> getHeightFromRect;
  float minHeight = 250, maxHeight = 500;
  void OnFrame() override;
};
class ClampRectWidth : public Component {
 public:
  FIELDS(Component, getHeightFromRect, minWidth, maxWidth)
  Ref<RectTransform> getHeightFromRect;
  float minWidth = 250, maxWidth = 500;
  void OnFrame() override;
};
