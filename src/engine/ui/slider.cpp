/*
 * Turns pointer and key input into a value between two limits and shows it through anchors.
 * Pointer positions go through Follow, arrow keys straight to SetValue, and both end in Change,
 * which rounds, clamps and stores. Whether a drag moves the value or a scroll view is decided
 * once, when it begins.
 */
#include "engine/ui/slider.h"

#include <algorithm>
#include <cmath>

#include "engine/scene/scene_object.h"
#include "engine/ui/screen_points.h"
#include "engine/ui/scroll_view.h"

void Slider::VisitFields(FieldVisitor& visit) {
  Control::VisitFields(visit);
  visit("minimum", minimum_);
  visit("maximum", maximum_);
  visit("value", value_);
  visit("wholeNumbers", wholeNumbers_);
  visit("fill", fill_);
  visit("knob", knob_);
}

bool Slider::Change(float value) {
  // std::clamp needs an upper bound that isn't below the lower one: limits 5 and 2 turn every
  // value into 5.
  const float next =
      std::clamp(wholeNumbers_ ? std::round(value) : value, minimum_, std::max(minimum_, maximum_));
  if (next == value_) return false;
  value_ = next;
  ShowValue();
  return true;
}

void Slider::SetValue(float value) {
  if (Change(value)) OnValueChanged(value_);
}
void Slider::SetValueSilently(float value) { Change(value); }

void Slider::SetLimits(float minimum, float maximum) {
  minimum_ = minimum;
  maximum_ = maximum;
  SetValue(value_);
  // Needed even if the value stays: 1 is the whole line at limits 0 to 1 but a quarter of it at 0
  // to 4.
  ShowValue();
}

void Slider::ShowValue() const {
  const float range = maximum_ - minimum_;
  const float share = range > 0 ? std::clamp((value_ - minimum_) / range, 0.f, 1.f) : 0;
  if (fill_) fill_->SetAnchorMax({share, fill_->AnchorMax().y});
  if (!knob_) return;
  knob_->SetAnchorMin({share, knob_->AnchorMin().y});
  knob_->SetAnchorMax({share, knob_->AnchorMax().y});
}

void Slider::OnPointerDown(const PointerEvent& event) {
  Control::OnPointerDown(event);
  // A finger may be starting a scroll, so a touch waits for the click or drag.
  if (!event.IsTouch()) Follow(event);
}

void Slider::OnBeginDrag(const PointerEvent& event) {
  const bool isUpOrDown = std::abs(event.movement.y) > std::abs(event.movement.x);
  scrolled_ = event.IsTouch() && isUpOrDown ? object->GetAbove<ScrollView>() : nullptr;
  if (scrolled_) scrolled_->OnBeginDrag(event);
}
void Slider::OnDrag(const PointerEvent& event) {
  if (scrolled_) {
    scrolled_->OnDrag(event);
  } else {
    Follow(event);
  }
}
void Slider::OnEndDrag(const PointerEvent& event) {
  if (scrolled_) scrolled_->OnEndDrag(event);
  scrolled_ = nullptr;
}

void Slider::Follow(const PointerEvent& event) {
  Vec2 local;
  const RectTransform* line = knob_ ? knob_->ParentRect() : object->GetRect();
  if (!IsInteractable() || !ScreenToLocal(*line, event.position, local)) return;
  const Rect rect = line->LocalRect();
  // With x at -100, a width of 200 and the pointer at 50, the share is 0.75; limits 0 to 10 make
  // it 7.5, or 8 in whole numbers.
  const float share = std::clamp((local.x - rect.x) / std::max(1.f, rect.width), 0.f, 1.f);
  SetValue(minimum_ + share * (maximum_ - minimum_));
}

bool Slider::OnArrowKey(Vec2 direction) {
  if (direction.x == 0) return false;
  const float step = wholeNumbers_ ? 1 : (maximum_ - minimum_) / 20;
  SetValue(value_ + direction.x * step);
  return true;
}
