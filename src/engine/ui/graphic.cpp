#include "engine/ui/graphic.h"

#include "engine/core/redraw.h"
#include "engine/scene/scene_object.h"

VisualParts::VisualParts(const SceneObject& object) {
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

void Graphic::ShowState(const Color& instead, float share, const Color& over) {
  instead_ = instead;
  insteadShare_ = share;
  over_ = over;
  RequestDraw();
}

Color Graphic::ShownColor() const {
  const Color under = Interpolate(color_.Get(), instead_, insteadShare_);
  if (over_.a <= 0) return under;
  const float alpha = over_.a + under.a * (1 - over_.a);
  const float share = over_.a / alpha;
  return Interpolate(under, over_, share).WithAlpha(alpha);
}

RectTransform& Graphic::GetRect() const { return *GetObject().GetRect(); }
