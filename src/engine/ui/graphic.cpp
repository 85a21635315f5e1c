/*
 * Collects the enabled visual parts of an object and gives graphics the colour they draw with,
 * which the states of a control may change.
 */
#include "engine/ui/graphic.h"

#include "engine/core/redraw.h"
#include "engine/scene/scene_object.h"
#include "engine/ui/control.h"

VisualParts::VisualParts(const SceneObject& object) {
  // Parts join in component order, so a later graphic lies above an earlier one.
  for (const auto& component : object.Components()) {
    if (!component->IsEnabled()) continue;
    if (auto* part = dynamic_cast<VisualPart*>(component.get())) part->Join(*this);
  }
}

void Graphic::VisitFields(FieldVisitor& visit) {
  Component::VisitFields(visit);
  visit("color", color_);
  visit("raycastTarget", raycastTarget);
}

void Graphic::SetColor(const Tint& color) {
  color_ = color;
  RequestDraw();
}

Color Graphic::ShownColor() const { return states_ ? states_->Apply(color_) : color_.Get(); }

void Graphic::SetStates(const StateColors* states) {
  states_ = states;
  RequestDraw();
}

bool Graphic::IsSelected() const {
  // A share of exactly 0.5 doesn't count as selected yet.
  return states_ && states_->control && states_->control->StateShares().selected > 0.5f;
}

RectTransform& Graphic::GetRect() const { return *object->GetRect(); }
