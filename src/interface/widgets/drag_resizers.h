#pragma once
#include "engine/scene/scene_object.h"
#include "engine/ui/pointer_events.h"
#include "kit/core/event_kit.h"
#include "kit/values/value_assets.h"

// Components that write the size of a rectangle themselves, without tweenables.

// A handle that is dragged between the edge of its panel and the top of the screen. The panel
// follows it, and both settle at an end.
class DraggableResizeUI : public Component, public virtual IDragHandler {
 public:
  FIELDS(Component, linkedRectTransform, referenceRectTransform, lerpCurve, lerpSpeed, threshold)
  OPERATIONS(Component, SetToStartPosition)
  Ref<RectTransform> linkedRectTransform;
  Ref<RectTransform> referenceRectTransform;  // only for the log
  AnimationCurveValue lerpCurve;
  FloatValue lerpSpeed{1};
  float threshold = 20;  // a shorter way from its end is taken back

  bool isExpanded = false;  // from the start of the move that leads there

  void SetToStartPosition();

  void OnBeginDrag(const PointerEvent&) override {}
  void OnDrag(const PointerEvent& event) override;
  void OnEndDrag(const PointerEvent& event) override;
  void OnStart() override;
  void OnEnable() override;
  void OnDisable() override;

 private:
  RectTransform& Handle() const { return *object->GetRect(); }
  float RestingY() const { return isExpanded ? maxYPosition_ : minYPosition_; }
  void Setup();
  void Place(float y, float reach) const;  // the reach counts from where the handle began
  void Place(float y) const { Place(y, y - initialY_); }
  void Arrive();
  Routine MoveToRest();

  float initialY_ = 0, minYPosition_ = 0, maxYPosition_ = 0;
  bool hasStarted_ = false, isLerping_ = false;
};

enum class DragableResizerOrienation { height = 0, width = 1 };
ENUMERATORS(DragableResizerOrienation, "height", "width");

// A handle that resizes a panel between two sizes. It watches the pointer itself, whatever covers
// it.
class VerticalDragableResizer : public Component {
 public:
  FIELDS(Component, orienation, linkedRectTransform, normalRectTransform, expandedRectTransform,
         lerpCurve, lerpSpeed, offset, threshold)
  DragableResizerOrienation orienation = DragableResizerOrienation::height;
  Ref<RectTransform> linkedRectTransform;
  Ref<RectTransform> normalRectTransform, expandedRectTransform;  // only their sizes count
  AnimationCurveValue lerpCurve;
  FloatValue lerpSpeed{1};
  Vec2 offset{0};  // is taken off the panel's size
  float threshold = 20;

  void OnFrame() override;
  void OnDisable() override { isTracking_ = false; }

 private:
  int Axis() const { return orienation == DragableResizerOrienation::width ? 0 : 1; }
  float SizeOf(const RectTransform& rect) const { return rect.Size()[Axis()]; }
  float FullExtent() const;
  void SetExtent(float extent) const;  // beyond the normal size
  void StartTracking(Vec2 pointer);
  void Follow(Vec2 pointer);
  void Release();
  Routine MoveTo(float extent);

  Vec2 previousInputPosition_{0};
  float beginDragNormalSize_ = 0, beginDragLinkedSize_ = 0, targetSize_ = 0;
  bool isTracking_ = false;
};

// Stretches a rectangle from the height of one other to that of a second.
class FitBetweenRects : public Component {
 public:
  FIELDS(Component, topRect, bottomRect, targetRect)
  Ref<RectTransform> topRect, bottomRect, targetRect;
  void OnFrame() override;
};

class SetWidth : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, rectTransform, width)
  OwnRef<RectTransform> rectTransform;
  float width = 0;
  void OnEventTriggered() override;
};
