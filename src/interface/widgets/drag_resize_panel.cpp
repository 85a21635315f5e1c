/*
 * Turns a drag on a panel's handle into progress between sizes, which two tweenables show: level
 * 01 below the normal size and level 02 above it. The base class adds up the pointer's movement
 * into a target size and hands it to the subclass, which scrubs the tweenables. When the pointer
 * goes up, StopTracking decides where the panel comes to rest; the vertical form may run a routine
 * over several frames, while the horizontal one leaves the motion to its tweenables. A press has
 * to precede a drag, since StartTracking takes the sizes and the position that OnDrag counts from.
 */
#include "interface/widgets/drag_resize_panel.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/ui/canvas.h"

namespace {

constexpr float nearStart = 0.1f, nearEnd = 0.9f;

// However far the finger goes, the panel stops at its ends.
float ShareOf(float part, float whole) { return std::clamp(part / whole, 0.f, 1.f); }

void Scrub(const Ref<TweenableBase>& tweener, float value) {
  if (tweener) tweener->SetNormalizedTweenValue(value);
}

}  // namespace

Vec2 DragResizeUI::GetExpandedSize() const {
  return expandedRectTransform->Size() - normalRectTransform->Size();
}

void DragResizeUI::StartTracking(Vec2 position) {
  beginDragNormalRectRectSize_ = normalRectTransform->Size();
  previousInputPosition_ = position;
  targetRectSize_ = linkedRectTransform->Size();
}

void DragResizeUI::OnDrag(const PointerEvent& event) {
  const Vec2 way = event.position - std::exchange(previousInputPosition_, event.position);
  // Movement on the screen is divided by the canvas scale: 30 pixels at a scale of 2 are 15 units.
  // The target itself is not clamped, so a finger that overshoots an end must come back as far
  // before the panel follows.
  targetRectSize_ += way / Canvas::Of(*object)->ScaleFactor();
  UpdateLinkedRectSizeToTarget(targetRectSize_);
  OnResizing();
}

void DragResizeUI::Share(bool isExpanded) {
  isExpanded_ = isExpanded;
  // The other panels take over the state and the matching progress, but their events and
  // tweenables are left alone.
  for (const auto& panel : sharedWith) {
    if (!panel) continue;
    panel->isExpanded_ = isExpanded;
    panel->currentTweenvalue_ = isExpanded ? 1 : 0;
  }
}

void DragResizeUI::SetTweenValue(float value) {
  Scrub(tweenerLevel02, 1 - value);
  // Exact comparison works for drags because ShareOf clamps to precisely 0 or 1 at the ends.
  if (value == 1) {
    Share(true);
    if (tweenerLevel02) tweenerLevel02->TweenOutVoid();
    OnExpanded();
  } else if (value == 0) {
    Share(false);
    OnCollapsed();
    if (tweenerLevel02) tweenerLevel02->TweenInVoid();
    camAreaRectTransform->SetOffsetMin(Vec2(0));
  }
  OnResizing();
  currentTweenvalue_ = value;
}

void DragResizeUI::SetTweenValueFullyCollapse(float value) {
  isExpanded_ = false;
  for (const auto& panel : sharedWith) {
    if (panel) panel->isExpanded_ = false;
  }
  Scrub(tweenerLevel01, 1 - value);
}

void DragResizeUI::StartLerp(bool increase) {
  StopAllRoutines();
  if (currentTweenvalue_ == (increase ? 0 : 1)) {
    return Log::Info("dont lerp, already at target size");
  }
  StartRoutine(Lerp(increase));
}

Routine DragResizeUI::Lerp(bool increase) {
  for (float value = currentTweenvalue_; increase ? value < 1 : value > 0;) {
    value += now.gameDelta * lerpSpeed.Value() * (increase ? 1.f : -1.f);
    SetTweenValue(value);
    co_await NextFrame{};
  }
  // The last step usually overshoots, say from 0.98 to 1.03, which matches neither end in
  // SetTweenValue. This call lands on the end and raises its event.
  SetTweenValue(increase ? 1 : 0);
}

float VerticalDragResizeUI::BeyondNormal() const {
  return linkedRectTransform->Height() - normalRectTransform->Height();
}

void VerticalDragResizeUI::MoveCameraArea(Vec2 lowerLeft) const {
  camAreaRectTransform->SetOffsetMin(lowerLeft);
  camera->viewport = GetNormalizedRect(*camAreaRectTransform);
}

void VerticalDragResizeUI::UpdateLinkedRectSizeToTarget(Vec2 target) {
  const float normal = beginDragNormalRectRectSize_.y, extent = GetExpandedSize().y;
  // With a normal height of 200 and an extent of 300, a target of 350 gives 150 / 300 = 0.5 of the
  // way to expanded. A target of 50 gives a collapse of 1 - 0.25 = 0.75.
  if (target.y >= normal) {
    if (extent > 0) SetTweenValue(ShareOf(target.y - normal, extent));
  } else if (normal > 0) {
    SetTweenValueFullyCollapse(1 - ShareOf(target.y, normal));
    // This follows the scrub because BeyondNormal reads the panel's height, which level 01
    // resizes. The value is negative below the normal size, so the area's lower edge goes down.
    MoveCameraArea({verticalCamRectReference->OffsetMin().x, BeyondNormal()});
  }
}

void VerticalDragResizeUI::ReturnToNormal() {
  // A lerp still under way would write over the values set next.
  StopAllRoutines();
  SetTweenValue(0);
  SetTweenValueFullyCollapse(0);
  MoveCameraArea(verticalCamRectReference->OffsetMin());
}

void VerticalDragResizeUI::StopTracking() {
  const float beyond = BeyondNormal();
  if (beyond < -threshold) return;  // it stays as small as the user has made it
  // With an extent of 300 and a threshold of 20, an expanded panel let go at 270 beyond normal
  // lerps back, and one at 290 returns to expanded. One that was not expanded goes on to expanded
  // from 30 and back to normal from 10.
  if (beyond >= 0 && IsExpanded()) {
    GetExpandedSize().y - beyond > threshold ? StartLerp(false) : SetTweenValue(1);
  } else {
    beyond > threshold ? StartLerp(true) : ReturnToNormal();
  }
}

void HorizontalDragResizeUI::UpdateLinkedRectSizeToTarget(Vec2 target) {
  // Both start from 0, so on release the level that was not dragged counts as unmoved.
  level01NormalizedValue_ = level02NormalizedValue_ = 0;
  if (const float normal = beginDragNormalRectRectSize_.x; target.x < normal) {
    isBelowNormal_ = true;
    Scrub(tweenerLevel02, 0);
    if (normal > 0) Scrub(tweenerLevel01, level01NormalizedValue_ = ShareOf(target.x, normal));
    return;
  }
  Scrub(tweenerLevel01, 1);
  if (std::exchange(isBelowNormal_, false)) Log::Info("reset level 01 once");
  if (const float extent = GetExpandedSize().x; extent > 0) {
    level02NormalizedValue_ = ShareOf(target.x - normalRectTransform->Width(), extent);
    Scrub(tweenerLevel02, level02NormalizedValue_);
  }
}

void HorizontalDragResizeUI::StopTracking() {
  if (tweenerLevel02) SettleLevel02(*tweenerLevel02);
  if (tweenerLevel01) SettleLevel01(*tweenerLevel01);
}

void HorizontalDragResizeUI::SettleLevel02(TweenableBase& tweener) const {
  const float value = level02NormalizedValue_;
  // The same share settles differently by where the tweenable was: at 0.5 one that is in goes out,
  // and one that is out goes in. Near an end it snaps, though one that is in and let go at 0.1 or
  // less is left as it is.
  if (tweener.IsTweenedIn() || tweener.IsCurrentlyTweeningIn()) {
    if (value > nearEnd) {
      Log::Info("tweenerLevel02.HardSetTweenIn()");
      tweener.HardSetTweenIn();
    } else if (value > nearStart) {
      Log::Info("tweenerLevel02.TweenOutVoid()");
      tweener.TweenOutVoid();
    }
  } else if (value > nearStart) {
    Log::Info("tweenerLevel02.TweenInVoid()");
    tweener.TweenInVoid();
  } else if (!isBelowNormal_) {
    Log::Info("tweenerLevel02.HardSetTweenOut()");
    tweener.HardSetTweenOut();
  }
}

void HorizontalDragResizeUI::SettleLevel01(TweenableBase& tweener) const {
  const float value = level01NormalizedValue_;
  if (value > nearEnd) {
    Log::Info(" tweenerLevel01.HardSetTweenIn()");
    tweener.HardSetTweenIn();
  } else if (value > nearStart) {
    Log::Info("tweenerLevel01.TweenOutVoid()!");
    tweener.TweenOutVoid();
  }
}
