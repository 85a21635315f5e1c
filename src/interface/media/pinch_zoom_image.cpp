#include "interface/media/pinch_zoom_image.h"

#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/core/clock.h"
#include "engine/system/input.h"
#include "engine/ui/screen_points.h"

namespace {

constexpr double doubleClickSeconds = 0.25;
constexpr float smallest = 0.1f, largest = 20;  // scale
constexpr float wheelFactor = 2;                // growth for a full turn of the wheel's axis

bool Begins(const Touch& touch) { return touch.phase == TouchPhase::Began; }
bool Ends(const Touch& touch) {
  return touch.phase == TouchPhase::Ended || touch.phase == TouchPhase::Cancelled;
}
bool Moves(const Touch& touch) { return touch.phase == TouchPhase::Moved; }

}  // namespace

void PinchZoomImage::GetResetStateNow() { StartRoutine(KeepPlace()); }

Routine PinchZoomImage::KeepPlace() {
  co_await NextFrame{};
  start_ = Place{pinchGo->Position(), pinchGo->LocalScale()};
}

void PinchZoomImage::ResetZoom() {
  if (!start_) return;
  pinchGo->SetPosition(start_->position);
  pinchGo->SetLocalScale(start_->scale);
}

bool PinchZoomImage::IsDisabledAt(Vec2 position) const {
  return disableInRect && ContainsScreenPoint(*disableInRect, position);
}

void PinchZoomImage::OnLateFrame() {
  input.touches.empty() ? StepMouse() : StepTouches();
  if (!zoomed_ || zooming_) return;
  zoomed_ = false;
  OnZoomEnd();
}

void PinchZoomImage::StepMouse() {
  const Vec2 pointer = input.mousePosition;
  if (input.buttonDown[0]) {
    tempDisabled_ = IsDisabledAt(pointer);
    if (!tempDisabled_) {
      const bool isDouble = now.real - lastClickTime_ < doubleClickSeconds;
      if (isDouble && allowMouseDoubleClickReset) ResetZoom();
      lastClickTime_ = now.real;
      PanStart(pointer);
    }
  }
  if (!tempDisabled_ && allowMousePan && input.buttonHeld[0]) PanUpdate(pointer);

  zooming_ = input.wheel != 0 && !std::ranges::count(input.buttonHeld, true) && allowMouseZoom;
  if (!zooming_) return;
  const Vec2 moved = glm::abs(pointer - prevMousePosition_);
  if (std::max(moved.x, moved.y) > 1) ZoomStart_Mouse(pointer);
  ZoomUpdate(1 + wheelFactor * input.wheel, pointer);
}

void PinchZoomImage::StepTouches() {
  const Touch& first = input.touches.front();
  if (Begins(first)) tempDisabled_ = IsDisabledAt(first.position);
  if (tempDisabled_) return;
  if (Begins(first) && first.tapCount > 1) ResetZoom();
  if (input.touches.size() == 1 && allowOneFingerGestures) {
    if (Begins(first)) PanStart(first.position);
    if (Moves(first)) PanUpdate(first.position);
  }
  if (input.touches.size() != 2 || !allowTwoFingerGestures) return;
  const Touch& second = input.touches.back();
  if (Begins(first) || Begins(second)) {
    ZoomStart_Touch(first.position, second.position);
  } else if (Moves(first) || Moves(second)) {
    const float distance = glm::distance(first.position, second.position);
    ZoomUpdate(distance / std::max(prevTouchDistDiff_, 1.f),
               (first.position + second.position) / 2.f);
    prevTouchDistDiff_ = distance;
  }
  if (!Ends(first) && !Ends(second)) return;
  PanStart((Ends(first) ? second : first).position);
  zooming_ = false;
}

void PinchZoomImage::PanUpdate(Vec2 position) {
  pinchGo->SetPosition(pinchGo->Position() + Vec3(position - panStartPos_, 0));
  panStartPos_ = position;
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
  const Vec2 grown = glm::clamp(Vec2(scale) * scaleFactor, Vec2(smallest), Vec2(largest));
  pinchGo->SetLocalScale({grown, scale.z});
  const Vec2 moved = position - grown / Vec2(scale) * (zoomStartPos_ - Vec2(place));
  pinchGo->SetPosition({moved, place.z});
  zoomStartPos_ = position;
}

void PinchZoomImage::OnZoomEnd() {
  const Vec3 scale = pinchGo->LocalScale();
  const bool isSmaller = start_ && (scale.x < start_->scale.x || scale.y < start_->scale.y);
  if (dontAllowSmallerThenStartSize && isSmaller) ResetZoom();
}
