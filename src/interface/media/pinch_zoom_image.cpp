/*
 * Turns touches or, when there are none, the mouse into moves and size changes of one rectangle,
 * once per late frame. A start call only stores where a gesture begins; the updates measure from
 * there and store the new point, so a start has to come before its first update. Both kinds of
 * update end in MoveTo, which keeps the rectangle from leaving its parent.
 */
#include "interface/media/pinch_zoom_image.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/core/clock.h"
#include "engine/system/input.h"
#include "engine/ui/event_system.h"
#include "engine/ui/screen_points.h"

namespace {

constexpr double doubleClickSeconds = 0.25;
constexpr float smallest = 0.1f, largest = 20;  // scale
constexpr float wheelFactor = 2;                // growth for a full turn of the wheel's axis
constexpr float leastInSight = 0.4f;  // of the picture or of the view, whichever is smaller

bool Begins(const Touch& touch) { return touch.phase == TouchPhase::Began; }
bool Ends(const Touch& touch) {
  return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
}
bool Moves(const Touch& touch) { return touch.phase == TouchPhase::Moved; }

}  // namespace

void PinchZoomImage::GetResetStateNow() { StartRoutine(KeepPlace()); }

Routine PinchZoomImage::KeepPlace() {
  co_await NextFrame{};
  start_ = Place{pinchGo->AnchoredPosition(), pinchGo->LocalScale()};
}

void PinchZoomImage::ResetZoom() {
  if (!start_) return;
  pinchGo->SetAnchoredPosition(start_->position);
  pinchGo->SetLocalScale(start_->scale);
}

void PinchZoomImage::OnDisable() {
  if (pinchGo) ResetZoom();
  fingers_.clear();
  zoomed_ = zooming_ = false;
}

bool PinchZoomImage::IsDisabledAt(Vec2 position) const {
  return disableInRect && ContainsScreenPoint(*disableInRect, position);
}

void PinchZoomImage::OnLateFrame() {
  // The step comes first, since it decides whether zooming_ still holds. With the mouse it holds
  // only while the wheel turns, so the zoom ends in the first frame without that.
  input.touches.empty() ? StepMouse() : StepTouches();
  if (!zoomed_ || zooming_) return;
  zoomed_ = false;
  OnZoomEnd();
}

void PinchZoomImage::StepMouse() {
  fingers_.clear();
  const Vec2 pointer = input.mousePosition;
  if (input.buttonDown[0]) {
    tempDisabled_ = IsDisabledAt(pointer);
    if (!tempDisabled_) {
      const bool isDouble = now.real - lastClickTime_ < doubleClickSeconds;
      if (isDouble && allowMouseDoubleClickReset) ResetZoom();
      lastClickTime_ = now.real;
      clickPlace_ = pointer;
      PanStart(pointer);
    }
  }
  const bool isPressed = input.buttonHeld[0] || input.buttonUp[0];
  if (isPressed && glm::distance(pointer, clickPlace_) > EventSystem::DragDistance()) {
    lastClickTime_ = -1;  // a drag is no first click
  }
  if (!tempDisabled_ && allowMousePan && isPressed) PanUpdate(pointer);

  zooming_ = input.wheel != 0 && !std::ranges::count(input.buttonHeld, true) && allowMouseZoom;
  if (!zooming_) return;
  const Vec2 moved = glm::abs(pointer - prevMousePosition_);
  // ZoomUpdate carries the picture from zoomStartPos_ to the pointer. Without a new start, the way
  // the pointer went between two turns of the wheel would move the picture as well.
  if (std::max(moved.x, moved.y) > 1) ZoomStart_Mouse(pointer);
  ZoomUpdate(1 + wheelFactor * input.wheel, pointer);
}

void PinchZoomImage::StepTouches() {
  // With other fingers than before, a new move begins where they are.
  std::vector<int> fingers;
  for (const Touch& touch : input.touches) fingers.push_back(touch.id);
  const bool areOthers = std::exchange(fingers_, fingers) != fingers;
  const Touch& first = input.touches.front();
  if (Begins(first)) tempDisabled_ = IsDisabledAt(first.position);
  if (tempDisabled_) return;
  if (Begins(first) && first.tapCount > 1) ResetZoom();
  if (input.touches.size() == 1 && allowOneFingerGestures) {
    if (Begins(first) || areOthers) PanStart(first.position);
    if (Moves(first)) PanUpdate(first.position);
  }
  if (input.touches.size() != 2 || !allowTwoFingerGestures) return;
  const Touch& second = input.touches.back();
  if (Begins(first) || Begins(second) || areOthers) {
    ZoomStart_Touch(first.position, second.position);
  } else if (Moves(first) || Moves(second)) {
    // Fingers that were 200 pixels apart and are now 220 give 1.1. The lower bound of 1 keeps
    // fingers at the same spot from causing a division by zero.
    const float distance = glm::distance(first.position, second.position);
    ZoomUpdate(distance / std::max(prevTouchDistDiff_, 1.f),
               (first.position + second.position) / 2.f);
    prevTouchDistDiff_ = distance;
  }
  if (!Ends(first) && !Ends(second)) return;
  // The finger that stays goes on panning from where it is, and clearing zooming_ lets OnLateFrame
  // end the zoom in this same frame.
  PanStart((Ends(first) ? second : first).position);
  zooming_ = false;
}

void PinchZoomImage::PanUpdate(Vec2 position) {
  MoveTo(Vec2(pinchGo->Position()) + position - panStartPos_);
  // Follows the finger even when MoveTo holds the picture back, so the picture moves again as soon
  // as the finger turns round.
  panStartPos_ = position;
}

void PinchZoomImage::MoveTo(Vec2 position) {
  pinchGo->SetPosition({position, pinchGo->Position().z});
  const RectTransform* parent = pinchGo->ParentRect();
  if (!parent) return;
  const auto corners = pinchGo->WorldCorners();
  const Rect view = parent->LocalRect();
  const Vec2 low = Vec2(parent->PointFromWorld(corners[0])) - Vec2(view.x, view.y);
  const Vec2 high = Vec2(parent->PointFromWorld(corners[2])) - Vec2(view.x, view.y);
  // In a parent 1000 wide, a picture 500 wide has to show 200. With its left edge at 900, back is
  // 1000 - 200 - 900 = -100; with its right edge at 150, it is 200 - 150 = 50. As least is at most
  // 0.4 of the parent, the two never apply at once.
  const Vec2 least = glm::min(high - low, parent->Size()) * leastInSight;
  const Vec2 back = glm::max(least - high, 0.f) + glm::min(parent->Size() - least - low, 0.f);
  pinchGo->SetAnchoredPosition(pinchGo->AnchoredPosition() + back);
}

void PinchZoomImage::ZoomStart_Touch(Vec2 position01, Vec2 position02) {
  zoomStartPos_ = (position01 + position02) / 2.f;
  prevTouchDistDiff_ = glm::distance(position01, position02);
}

// What is under the fingers or the pointer stays there; beyond the smallest and the largest size
// the picture only moves.
void PinchZoomImage::ZoomUpdate(float scaleFactor, Vec2 position) {
  zoomed_ = zooming_ = true;
  const Vec3 scale = pinchGo->LocalScale(), place = pinchGo->Position();
  // The move below uses grown / scale, not scaleFactor, as the limits may cut it: 16 times 1.5 is
  // held at 20, which is a growth of 1.25. A point 60 from the picture's place is then 75 from it,
  // and the place shifts by 15 to make up for that.
  const Vec2 grown = glm::clamp(Vec2(scale) * scaleFactor, Vec2(smallest), Vec2(largest));
  pinchGo->SetLocalScale({grown, scale.z});
  MoveTo(position - grown / Vec2(scale) * (zoomStartPos_ - Vec2(place)));
  zoomStartPos_ = position;
}

void PinchZoomImage::OnZoomEnd() {
  const Vec3 scale = pinchGo->LocalScale();
  // One axis below its start is enough, and the position goes back along with the scale.
  const bool isSmaller = start_ && (scale.x < start_->scale.x || scale.y < start_->scale.y);
  if (dontAllowSmallerThenStartSize && isSmaller) ResetZoom();
}
