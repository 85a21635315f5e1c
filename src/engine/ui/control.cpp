/*
 * Keeps the state of an operable element, fades its look from one state to the next and turns it
 * into colours. Pointer callbacks set flags, UpdateState compares the shares that follow from them
 * with those on show, and Fade moves the latter along frame by frame through ShowState.
 * StateColors reads these shares when it mixes the colour of its graphic, and listens to
 * OnStateChanged for the weight of a label.
 */
#include "engine/ui/control.h"

#include <algorithm>

#include "engine/core/clock.h"
#include "engine/core/redraw.h"
#include "engine/render/painter.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/label.h"

void Control::VisitFields(FieldVisitor& visit) {
  Component::VisitFields(visit);
  visit("interactable", interactable_);
  visit("dimmed", dimmed_);
  visit("focusOn", focusOn_);
  visit("focusColor", focusColor_);
  visit("focusGap", focusGap_);
  visit("focusRadius", focusRadius_);
}

// The walk starts at the control's own object. A canvas group that is itself disabled is passed
// over and blocks nothing.
bool Control::IsInteractable() const {
  if (!interactable_) return false;
  for (auto* node = object.Get(); node; node = node->Parent()) {
    const auto* group = node->Get<CanvasGroup>();
    if (group && group->IsEnabled() && !group->IsInteractable()) return false;
  }
  return true;
}

void Control::SetInteractable(bool interactable) {
  interactable_ = interactable;
  UpdateState();
}

Control::Shares Control::TargetShares() const {
  const bool works = IsInteractable();
  // Being selected shows even on a disabled control, hover and press do not: disabled, selected
  // and under the mouse gives {1, 1, 0, 0}.
  return {IsSelected() ? 1.f : 0.f, works ? 0.f : 1.f, works && hovered_ ? 1.f : 0.f,
          works && pressed_ ? 1.f : 0.f};
}

void Control::UpdateState() {
  OnStateChanged();
  // A running fade reads its target afresh in each frame, so it follows this change without a
  // second routine.
  if (isFading_ || TargetShares() == shares_) return;
  isFading_ = true;
  // In the frame that enables it, a control jumps to its new state, as no earlier one has been
  // seen.
  const bool wasSeen = IsActiveAndEnabled() && enabledIn_ != now.frame;
  if (wasSeen && StartRoutine(Fade())) return;
  isFading_ = false;
  ShowState(TargetShares());
}

void Control::ShowState(const Shares& shares) {
  shares_ = shares;
  if (dimmed_) dimmed_->SetAlpha(1 - shares.disabled / 2);
  OnSharesChanged();
  RequestDraw();
}

Routine Control::Fade() {
  constexpr float hoverSeconds = 0.1f, pressSeconds = 0.08f;
  // Clamping the target to one step around the share lands exactly on it, which the loop's
  // comparison needs. A frame of 0.02 s in a fade of 0.1 s gives a step of 0.2: from 0.9 towards
  // 1, clamp(1, 0.7, 1.1) is 1.
  const auto approach = [](float& share, float target, float seconds) {
    const float step = now.realDelta / seconds;
    share = std::clamp(target, share - step, share + step);
  };
  while (TargetShares() != shares_) {
    co_await NextFrame{};
    const Shares target = TargetShares();
    Shares next = shares_;
    approach(next.selected, target.selected, hoverSeconds);
    approach(next.disabled, target.disabled, hoverSeconds);
    approach(next.hovered, target.hovered, hoverSeconds);
    approach(next.pressed, target.pressed, pressSeconds);
    ShowState(next);
  }
  isFading_ = false;
}

void Control::OnPointerEnter(const PointerEvent& event) {
  hovered_ = !event.IsTouch();
  UpdateState();
}
void Control::OnPointerExit(const PointerEvent&) {
  hovered_ = false;
  UpdateState();
}
void Control::OnPointerDown(const PointerEvent&) {
  pressed_ = true;
  UpdateState();
}
void Control::OnPointerUp(const PointerEvent&) { EndPress(); }
void Control::EndPress() {
  pressed_ = false;
  UpdateState();
}
void Control::OnSelect() {
  focused_ = true;
  RequestDraw();
}
void Control::OnDeselect() {
  focused_ = false;
  RequestDraw();
}

void Control::OnEnable() {
  // If an unfinished fade left this set, UpdateState would return early from then on.
  isFading_ = false;
  enabledIn_ = now.frame;
  ShowState(TargetShares());
}
void Control::OnDisable() { hovered_ = pressed_ = false; }

void Control::PaintFocus(Painter& painter) const {
  constexpr float width = 2;
  const float outside = focusGap_ + width;
  Rect rect = object->GetRect()->LocalRect();
  if (focusOn_) {
    rect = focusOn_->LocalRect();
    const Vec3 corner =
        object->GetTransform().PointFromWorld(focusOn_->PointToWorld({rect.x, rect.y, 0}));
    rect.x = corner.x;
    rect.y = corner.y;
  }
  rect = {rect.x - outside, rect.y - outside, rect.width + 2 * outside, rect.height + 2 * outside};
  painter.Box(rect, {.radii = Radii(std::max(0.f, focusRadius_ + outside)),
                     .border = focusColor_,
                     .borderWidth = width});
}

void StateColors::OnCreate() {
  if (!control) control = object->GetAbove<Control>();
}
// If no graphic stands before this component, the search runs on and gives the last one after it.
Graphic* StateColors::FindGraphic() const {
  Graphic* last = nullptr;
  for (const auto& component : object->Components()) {
    if (component.get() == this && last) break;
    if (auto* graphic = dynamic_cast<Graphic*>(component.get())) last = graphic;
  }
  return last;
}
void StateColors::OnEnable() {
  if (Graphic* graphic = FindGraphic()) graphic->SetStates(this);
  const auto* label = object->Get<AnyLabel>();
  if (selectedWeight == 0 || !label || !control) return;
  // Taken once: when this is enabled again, the label may still have the selected weight.
  if (ownWeight_ == 0) ownWeight_ = label->Style().weight;
  ListenWhileEnabled<&StateColors::SetWeight>(control->OnStateChanged);
  SetWeight();
}
void StateColors::SetWeight() {
  auto* label = object->Get<AnyLabel>();
  if (!label) return;
  TextStyle style = label->Style();
  style.weight = control && control->IsSelected() ? selectedWeight : ownWeight_;
  if (style != label->Style()) label->SetStyle(style);
}
void StateColors::OnDisable() {
  if (Graphic* graphic = FindGraphic()) graphic->SetStates(nullptr);
}

namespace {

// A transparent colour has no hue of its own: only the other one's alpha changes on the way.
Color Mix(const Color& from, const Color& to, float share) {
  if (from.a <= 0) return to.WithAlpha(to.a * share);
  if (to.a <= 0) return from;
  return Interpolate(from, to, share);
}

// At share 1, a colour of alpha 0.5 over an opaque one gives the middle of both, opaque. Over a
// fully transparent one it gives its own hue with alpha 0.5.
Color LayOver(const Color& under, const Color& over, float share) {
  const float overAlpha = over.a * share;
  const float alpha = overAlpha + under.a * (1 - overAlpha);
  if (alpha <= 0) return under;
  return Interpolate(under, over, overAlpha / alpha).WithAlpha(alpha);
}

}  // namespace

Color StateColors::Apply(const Color& own) const {
  if (!control) return own;
  const Control::Shares& shares = control->StateShares();
  // The order matters: disabled is mixed in after selected and so covers it, and hover gives way
  // as the press grows, so that the two don't add up.
  Color color = Mix(own, selected, shares.selected);
  color = Mix(color, disabled, shares.disabled);
  color = LayOver(color, hover, shares.hovered * (1 - shares.pressed));
  return LayOver(color, pressed, shares.pressed);
}
