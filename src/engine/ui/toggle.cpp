/*
 * Keeps toggles and their groups in step. Clicks and submits pass the user's checks in OnSubmit,
 * while SetOn and SetOnSilently go directly to Change, which switches the neighbours off. A toggle
 * enters its group's list in OnCreate and leaves it in OnDestroy, both through SetGroup.
 */
#include "engine/ui/toggle.h"

void Toggle::VisitFields(FieldVisitor& visit) {
  Control::VisitFields(visit);
  visit("on", on_);
  visit("group", group_);
}

void Toggle::OnCreate() {
  const SceneObject* parent = object->Parent();
  SetGroup(group_ ? group_.Get() : parent ? parent->Get<ToggleGroup>() : nullptr);
}
void Toggle::OnDestroy() { SetGroup(nullptr); }

void Toggle::SetGroup(ToggleGroup* group) {
  const auto isThis = [this](const Ref<Toggle>& each) { return each.Get() == this; };
  // Leaving first keeps a toggle from being listed twice when the same group is set again.
  if (group_) std::erase_if(group_->toggles_, isThis);
  group_ = group;
  if (group_) group_->toggles_.push_back(this);
}

void Toggle::SetOn(bool on) { Change(on, true); }
void Toggle::SetOnSilently(bool on) { Change(on, false); }

void Toggle::Change(bool on, bool tell) {
  if (on_ == on) return;
  on_ = on;
  UpdateState();
  if (on && group_) {
    // Loops over a copy, as callbacks may change the group's list. Neighbours tell that they are
    // off before this toggle tells that it is on.
    for (const auto neighbours = group_->toggles_; const auto& neighbour : neighbours) {
      if (neighbour && neighbour.Get() != this) neighbour->Change(false, tell);
    }
  }
  if (tell) OnValueChanged(on);
}

void Toggle::OnPointerClick(const PointerEvent&) { OnSubmit(); }
void Toggle::OnSubmit() {
  if (!IsActiveAndEnabled() || !IsInteractable()) return;
  if (on_ && group_ && !group_->allowNone) return;
  SetOn(!on_);
}

void Switch::OnSharesChanged() {
  if (!knob) return;
  const float share = StateShares().selected;
  knob->SetAnchorMin({share, knob->AnchorMin().y});
  knob->SetAnchorMax({share, knob->AnchorMax().y});
}

std::vector<Toggle*> ToggleGroup::TogglesOn() const {
  std::vector<Toggle*> on;
  for (const auto& toggle : toggles_) {
    if (toggle && toggle->IsOn()) on.push_back(toggle.Get());
  }
  return on;
}

void ToggleGroup::SwitchAllOff() {
  for (Toggle* toggle : TogglesOn()) toggle->SetOn(false);
}
