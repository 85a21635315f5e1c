/*
 * Lets the user drag panels between a normal and an expanded size, and sets a few rectangles
 * directly. DraggableResizeUI is driven by pointer events and changes its handle and panel
 * together in Place; VerticalDragableResizer polls the input each frame and writes the panel's
 * size along one axis in SetExtent. In both, a drag beyond the threshold ends in a tween to the
 * other state, and a shorter one snaps back. DraggableResizeUI must have measured its limits in
 * Setup before it places anything.
 */
#include "interface/widgets/drag_resizers.h"

#include <algorithm>
#include <cmath>

#include "engine/core/log.h"
#include "engine/system/input.h"
#include "engine/system/screen.h"
#include "engine/ui/canvas.h"
#include "engine/ui/screen_points.h"
#include "kit/tweens/tweeners.h"
#include "utilities/text/formats.h"

namespace {

constexpr float expandedFrom = 10;  // units beyond the normal size

// The first finger, or else the mouse.
struct FirstPointer {
  // The member defaults below describe the mouse and are set before this body runs, so a touch
  // only has to replace them.
  FirstPointer() {
    if (input.touches.empty()) return;
    const Touch& touch = input.touches.front();
    position = touch.position;
    wentDown = touch.phase == TouchPhase::Began;
    isMoving = touch.phase == TouchPhase::Moved;
    wentUp = touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
  }
  Vec2 position = input.mousePosition;
  // For the mouse, wentUp holds in every frame without the button, not just at the release;
  // OnFrame asks for it only while tracking.
  bool wentDown = input.buttonDown[0], isMoving = input.buttonHeld[0], wentUp = !isMoving;
};

float ScaleOf(const Component& element) { return Canvas::Of(*element.object)->ScaleFactor(); }

std::string Pair(Vec2 value) { return Format("({0:F2}, {1:F2})", {value.x, value.y}); }

}  // namespace

void DraggableResizeUI::OnStart() {
  hasStarted_ = true;
  Setup();
  if (!referenceRectTransform) return;
  Log::Debug("reference of the resizer at " + Pair(Vec2(referenceRectTransform->Position())));
}

void DraggableResizeUI::OnEnable() {
  isExpanded = false;
  // Until OnStart has run once, the measuring is left to it; later enables measure afresh.
  if (hasStarted_) Setup();
}

// A move ends with its component, and would leave the handle half-way and deaf.
void DraggableResizeUI::OnDisable() {
  StopAllRoutines();
  if (isLerping_ && linkedRectTransform) Arrive();
}

void DraggableResizeUI::Setup() {
  const RectTransform& panel = *linkedRectTransform;
  initialY_ = Handle().AnchoredPosition().y;
  // The top limit in canvas units: a screen of 2000 pixels at a scale of 2 and a handle of 100
  // give 900.
  maxYPosition_ = static_cast<float>(screen.height) / ScaleOf(*this) - Handle().Height();
  minYPosition_ = panel.Height() + panel.OffsetMin().y;
  Log::Debug("panel of the resizer: height " + TextOf(panel.Height()) + ", offsets " +
             Pair(panel.OffsetMin()) + Pair(panel.OffsetMax()) + ", anchors " +
             Pair(panel.AnchorMin()) + Pair(panel.AnchorMax()));
}

void DraggableResizeUI::Place(float y, float reach) const {
  Handle().SetAnchoredPosition({Handle().AnchoredPosition().x, y});
  linkedRectTransform->SetSizeDelta(
      {linkedRectTransform->SizeDelta().x, std::max(reach, 0.f) - Handle().Height()});
}

void DraggableResizeUI::SetToStartPosition() {
  Log::Info("set on enable dragable in place");
  Place(minYPosition_);
}

void DraggableResizeUI::OnDrag(const PointerEvent& event) {
  if (isLerping_) return;
  const float y = Handle().AnchoredPosition().y + event.movement.y / ScaleOf(*this);
  // The lower limit is tested first and so wins when the panel leaves no room and the maximum
  // falls below the minimum, a case std::clamp does not allow.
  Place(y < minYPosition_ ? minYPosition_ : std::min(y, maxYPosition_));
}

void DraggableResizeUI::OnEndDrag(const PointerEvent&) {
  if (isLerping_) return;
  if (std::abs(Handle().AnchoredPosition().y - RestingY()) <= threshold) return Place(RestingY());
  isExpanded = !isExpanded;
  StartRoutine(MoveToRest());
}

Routine DraggableResizeUI::MoveToRest() {
  // While this is set, OnDrag and OnEndDrag ignore the pointer; Arrive clears it.
  isLerping_ = true;
  // A pivot of 0.5 on a handle of 100 gives 50, so at y 600 with an initial y of 100 the panel's
  // reach is 600 - 50 - 100 = 450.
  const float belowPivot = Handle().Pivot().y * Handle().SizeDelta().y;
  co_await StartRoutine(FloatTweener::Tween(
      Handle().AnchoredPosition().y, RestingY(), lerpSpeed.Value(), lerpCurve.Value(),
      [this, belowPivot](float y) { Place(y, y - belowPivot - initialY_); }));
  Arrive();
}

void DraggableResizeUI::Arrive() {
  Place(RestingY(), std::abs(RestingY() - initialY_));
  isLerping_ = false;
}

void VerticalDragableResizer::OnFrame() {
  const FirstPointer pointer;
  // Only the press has to lie on the handle; once tracking, the pointer may leave it.
  if (!isTracking_ && pointer.wentDown &&
      ContainsScreenPoint(*object->GetRect(), pointer.position)) {
    StartTracking(pointer.position);
  }
  if (isTracking_ && pointer.isMoving) Follow(pointer.position);
  if (isTracking_ && pointer.wentUp) Release();
}

float VerticalDragableResizer::FullExtent() const {
  // Expanded 600, normal 200 and a handle of 50 leave 350. The floor of 0 also keeps the bounds in
  // Follow in order for std::clamp.
  return std::max(0.f, SizeOf(*expandedRectTransform) - SizeOf(*normalRectTransform) -
                           SizeOf(*object->GetRect()));
}

void VerticalDragableResizer::SetExtent(float extent) const {
  Vec2 size = linkedRectTransform->SizeDelta();
  // The offset taken off here is added back in MoveTo, which reads the extent from the size delta.
  size[Axis()] = extent - offset[Axis()];
  linkedRectTransform->SetSizeDelta(size);
}

void VerticalDragableResizer::StartTracking(Vec2 pointer) {
  // A new press halts a move under way, which would otherwise go on setting the size against the
  // finger.
  StopAllRoutines();
  beginDragNormalSize_ = SizeOf(*normalRectTransform);
  targetSize_ = beginDragLinkedSize_ = SizeOf(*linkedRectTransform);
  previousInputPosition_ = pointer;
  isTracking_ = true;
}

void VerticalDragableResizer::Follow(Vec2 pointer) {
  targetSize_ +=
      (pointer - std::exchange(previousInputPosition_, pointer))[Axis()] / ScaleOf(*this);
  SetExtent(std::clamp(targetSize_ - beginDragNormalSize_, 0.f, FullExtent()));
}

void VerticalDragableResizer::Release() {
  isTracking_ = false;
  const float size = SizeOf(*linkedRectTransform), normal = SizeOf(*normalRectTransform);
  // Judged by the size at the press, not at the release: with a normal size of 200, a panel that
  // began at 350 was expanded and one at 205 was not. The way is then measured from the end where
  // the drag began.
  const bool wasExpanded = std::abs(beginDragLinkedSize_ - normal) >= expandedFrom;
  const float way = wasExpanded ? SizeOf(*expandedRectTransform) - size - SizeOf(*object->GetRect())
                                : size - normal;
  if (way <= threshold) return SetExtent(wasExpanded ? FullExtent() : 0);
  StartRoutine(MoveTo(wasExpanded ? 0 : FullExtent()));
}

Routine VerticalDragableResizer::MoveTo(float extent) {
  const float present = linkedRectTransform->SizeDelta()[Axis()] + offset[Axis()];
  if (std::abs(extent - std::abs(present)) < 1) {
    Log::Debug("dont lerp, already at target size");
    co_return;
  }
  co_await StartRoutine(FloatTweener::Tween(std::max(present, 0.f), extent, lerpSpeed.Value(),
                                            lerpCurve.Value(),
                                            [this](float value) { SetExtent(value); }));
  SetExtent(extent);
}

void FitBetweenRects::OnFrame() {
  if (!topRect || !bottomRect || !targetRect) return;
  // The two rectangles may have different parents, so both points are brought into the target's
  // parent first. A top of 300 and a bottom of 100 give a height delta of 200 and a y of 200.
  const Transform& space = *targetRect->Parent();
  const float top = space.PointFromWorld(topRect->Position()).y;
  const float bottom = space.PointFromWorld(bottomRect->Position()).y;
  targetRect->SetSizeDelta({targetRect->SizeDelta().x, top - bottom});
  targetRect->SetAnchoredPosition({targetRect->AnchoredPosition().x, (top + bottom) / 2});
}

void SetWidth::OnEventTriggered() {
  rectTransform->SetSizeDelta({width, rectTransform->SizeDelta().y});
  Log::Info("set rect!!!!!!:" + Pair(rectTransform->SizeDelta()));
}
