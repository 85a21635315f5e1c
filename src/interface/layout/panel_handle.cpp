/*
 * Turns the movement of a finger on a handle into the size of a panel. A press records the
 * starting sizes, each drag adds to a wanted size and maps it to a value within one of two ranges,
 * and the release chooses between tap, flick and settling. Once LetGo has cleared isHeld_, drags
 * and releases are ignored until the next press.
 */
#include "interface/layout/panel_handle.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/ui/canvas.h"

namespace {

constexpr float flickSpeed = 500;
constexpr double restSeconds = 0.05;  // so long without a movement, the finger lies still

}  // namespace

void DragResizeUIWithTweenables::OnPointerDown(const PointerEvent& event) {
  pressPosition_ = previousInputPosition_ = event.position;
  isHeld_ = true;
  isDragging_ = false;
  speed_ = Vec2(0);
  lastMoveTime_ = now.real;
  beginDragNormalRectRectSize_ = informationTweeningManager->TweenerLevel01TargetRect().Size();
  targetRectSize_ = informationTweeningManager->LinkedRectTransform().Size();
}

bool DragResizeUIWithTweenables::LetGo() {
  isHeld_ = false;
  return std::exchange(isResizing, false);
}

void DragResizeUIWithTweenables::OnDrag(const PointerEvent& event) {
  if (!isHeld_) return;
  // Stays set when the finger comes back. Shorter movements resize the panel too, but still end as
  // a tap.
  if (glm::distance(event.position, pressPosition_) > clickThreshold) isDragging_ = true;
  UpdateLinkedRectSize(event.position - previousInputPosition_);
  previousInputPosition_ = event.position;
}

void DragResizeUIWithTweenables::UpdateLinkedRectSize(Vec2 movement) {
  isResizing = true;
  const Vec2 way = movement / Canvas::Of(*object)->ScaleFactor();
  if (const double seconds = now.real - std::exchange(lastMoveTime_, now.real); seconds > 0) {
    // Halves the weight of older movements: from rest, a steady 800 reads as 400, then 600, so one
    // such movement is no flick yet.
    speed_ = (speed_ + way / static_cast<float>(seconds)) / 2.f;
  }
  // Not clamped: a finger that went past the end must come back as far before the panel follows.
  targetRectSize_ += way;
  OnResizing();
  IPanelWithLevels& panel = *informationTweeningManager;
  const float size = targetRectSize_[Axis()], normal = beginDragNormalRectRectSize_[Axis()];
  if (size < normal) {
    panel.level02NormalizedValue = 0;
    panel.level01NormalizedValue = std::clamp(size / normal, 0.f, 1.f);
    return panel.SetNormalizedValueLevel01(panel.level01NormalizedValue);
  }
  const float first = panel.TweenerLevel01TargetRect().Size()[Axis()];
  const float second = panel.TweenerLevel02TargetRect().Size()[Axis()];
  panel.level01NormalizedValue = 1;
  // With first 200 and second 600, a size of 300 gives 0.25. The test also avoids dividing by zero
  // when both are equal.
  panel.level02NormalizedValue =
      second > first ? std::clamp((size - first) / (second - first), 0.f, 1.f) : 0;
  panel.SetNormalizedValueLevel02(panel.level02NormalizedValue);
}

void DragResizeUIWithTweenables::OnPointerUp(const PointerEvent& event) {
  if (!isHeld_) return;
  if (event.isCancelled) return Settle();
  LetGo();
  IPanelWithLevels& panel = *informationTweeningManager;
  if (!isDragging_) return panel.OnCLicked();
  // The speed changes only with movements, so a finger that stopped before lifting is told by the
  // time.
  const bool isFlick = speed_[Axis()] > flickSpeed && now.real - lastMoveTime_ < restSeconds;
  isFlick&& panel.level01NormalizedValue < 1 ? panel.TweenFirstLevel(true) : panel.StopTracking();
}

void DragResizeUIWithTweenables::Settle() {
  if (LetGo() && informationTweeningManager) informationTweeningManager->StopTracking();
}

void InformationAreaUIManager::OnStart() {
  ListenForLife<&InformationAreaUIManager::OnToggled>(informationToggle->OnValueChanged);
}
