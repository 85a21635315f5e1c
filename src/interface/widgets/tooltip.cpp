/*
 * Shows a copy of a plate next to a control on which the mouse or the keyboard focus has rested
 * for 0.6 seconds. Begin hides the tooltip that was latest and starts ShowAfterRest, which waits
 * frame by frame, gets the plate from TooltipPlace and finally takes it down through Hide.
 */
#include "interface/widgets/tooltip.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/scene/world.h"
#include "engine/system/input.h"
#include "engine/ui/label.h"
#include "engine/ui/layout.h"

SceneObject& TooltipPlace::Show(const std::string& text, const RectTransform& control) const {
  constexpr float gap = 6;
  SceneObject& shown = SceneObject::Copy(*plate, object.Get());
  Ref(shown.GetBelow<Label>())->SetText(text);
  // The plate's size depends on its text and is read below, so the layout can't wait.
  Layout::Run(shown);

  const RectTransform& window = *object->GetRect();
  const auto corners = control.WorldCorners();
  const Vec2 low(window.PointFromWorld(corners[0])), high(window.PointFromWorld(corners[2]));
  const Vec2 reach = shown.GetRect()->Size() / 2.f + gap;
  const Rect room = window.LocalRect();
  // If the plate is too wide for the window, the left edge wins.
  const float x =
      std::max(room.x + reach.x, std::min((low.x + high.x) / 2, room.Right() - reach.x));
  // A plate 20 high has a reach of 16 and needs 32 below the control, which leaves a gap on both
  // sides of it.
  const bool fitsBelow = low.y - 2 * reach.y >= room.y;
  shown.GetRect()->SetLocalPosition({x, fitsBelow ? low.y - reach.y : high.y + reach.y, 0});
  return shown;
}

// A control that appears under a resting mouse wasn't pointed at.
void Tooltip::OnPointerEnter(const PointerEvent& event) {
  if (!event.IsTouch() && event.movement != Vec2(0) && !input.buttonHeld[0]) Begin();
}

// The focus also comes back by itself, after a popup.
void Tooltip::OnSelect() {
  const auto keys = {Key::Tab, Key::Left, Key::Right, Key::Up, Key::Down};
  if (std::ranges::any_of(keys, [](Key key) { return input.IsStruck(key); })) Begin();
}

void Tooltip::Begin() {
  // If this tooltip is itself the latest, this ends its running wait, so that two never run at
  // once.
  if (latest_) latest_->Hide();
  latest_ = this;
  if (text && !object->GetBelow<Label>(false)) StartRoutine(ShowAfterRest());
}

void Tooltip::Hide() {
  StopAllRoutines();
  if (const auto shown = std::exchange(shown_, {})) shown->Destroy();
}

// It goes with the next key, and when its control moves.
Routine Tooltip::ShowAfterRest() {
  constexpr double restSeconds = 0.6;
  const double showTime = now.real + restSeconds;
  const Vec3 position = object->GetRect()->Position();
  // The key that brought the focus here is still in keysDown in this frame and would end the loop
  // at once.
  co_await NextFrame{};
  while (input.keysDown.empty() && object->GetRect()->Position() == position) {
    const auto* place = !shown_ && now.real >= showTime ? world.GetFirst<TooltipPlace>() : nullptr;
    if (place) shown_ = &place->Show(text.Value(), *object->GetRect());
    co_await NextFrame{};
  }
  Hide();
}
