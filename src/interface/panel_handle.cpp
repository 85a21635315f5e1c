/*
 * Turns the drag of a handle into the size of a panel that opens in two levels. The press stores
 * the sizes to start from, each drag adds its movement and sets one of the two normalized values,
 * and the release ends the tracking or counts as a click.
 */
#include "interface/panel_handle.h"

#include <algorithm>

#include "engine/ui/canvas.h"

void DragResizeUIWithTweenables::OnPointerDown(const PointerEvent& event) {
  pressPosition_ = previousInputPosition_ = event.position;
  isDragging_ = false;
  beginDragNormalRectRectSize_ = informationTweeningManager->TweenerLevel01TargetRect().Size();
  targetRectSize_ = informationTweeningManager->LinkedRectTransform().Size();
}

void DragResizeUIWithTweenables::OnDrag(const PointerEvent& event) {
  // Once set, this stays until the next press, so a drag that returns to its start is no click.
  if (glm::distance(event.position, pressPosition_) > clickThreshold) isDragging_ = true;
  UpdateLinkedRectSize(event.position - previousInputPosition_);
  previousInputPosition_ = event.position;
}

void DragResizeUIWithTweenables::UpdateLinkedRectSize(Vec2 movement) {
  isResizing = true;
  // Screen movement becomes canvas units: 30 pixels at a scale of 2 add 15. The sum is not clamped
  // here, only the values made from it.
  targetRectSize_ += movement / Canvas::Of(*object)->ScaleFactor();
  OnResizing();
  IPanelWithLevels& panel = *informationTweeningManager;
  const float size = targetRectSize_[Axis()], normal = beginDragNormalRectRectSize_[Axis()];
  // With a normal size of 200, a size of 150 gives level one 0.75 and level two 0. With levels of
  // 200 and 600, a size of 300 gives 1 and 0.25.
  if (size < normal) {
    panel.level02NormalizedValue = 0;
    panel.level01NormalizedValue = std::clamp(size / normal, 0.f, 1.f);
    return panel.SetNormalizedValueLevel01(panel.level01NormalizedValue);
  }
  const float first = panel.TweenerLevel01TargetRect().Size()[Axis()];
  const float second = panel.TweenerLevel02TargetRect().Size()[Axis()];
  panel.level01NormalizedValue = 1;
  panel.level02NormalizedValue =
      second > first ? std::clamp((size - first) / (second - first), 0.f, 1.f) : 0;
  panel.SetNormalizedValueLevel02(panel.level02NormalizedValue);
}

void DragResizeUIWithTweenables::OnPointerUp(const PointerEvent&) {
  isResizing = false;
  if (isDragging_) {
    informationTweeningManager->StopTracking();
  } else {
    informationTweeningManager->OnCLicked();
  }
}

// Nobody hears the release of a handle that was hidden under the finger.
void DragResizeUIWithTweenables::OnDisable() {
  if (std::exchange(isResizing, false) && informationTweeningManager) {
    informationTweeningManager->StopTracking();
  }
}

void InformationAreaUIManager::OnStart() {
  ListenForLife<&InformationAreaUIManager::OnToggled>(informationToggle->OnValueChanged);
}
