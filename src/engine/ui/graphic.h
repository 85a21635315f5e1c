#pragma once
#include <vector>

#include "engine/scene/asset.h"
#include "engine/scene/component.h"

class Canvas;
class CanvasGroup;
class Graphic;
class Painter;
class RectMask;
class RectTransform;
class StateColors;

// What an object's components contribute to drawing and touching it.
struct VisualParts {
  explicit VisualParts(const SceneObject& object);

  std::vector<Graphic*> graphics;  // lowest first
  const Canvas* canvas = nullptr;
  const CanvasGroup* group = nullptr;
  const RectMask* mask = nullptr;
};
class VisualPart : public Component {
 public:
  virtual void Join(VisualParts& parts) = 0;
};

// Base of everything that an interface element draws into its rectangle.
class Graphic : public VisualPart {
 public:
  void VisitFields(FieldVisitor& visit) override;  // color, raycastTarget

  // Draws in the coordinates of its own rectangle: x right, y up, from the pivot (LocalRect()).
  // The placement is set already.
  virtual void Paint(Painter& painter) = 0;

  // The size that it would like to have at this width, for layouts that fit their content.
  virtual Vec2 PreferredSize(float /*width*/) const { return Vec2(0); }

  const Tint& GetColor() const { return color_; }
  void SetColor(const Tint& color);
  // The colour to draw with: its own, or what the state of its control makes of it.
  Color ShownColor() const;
  void SetStates(const StateColors* states);
  bool IsSelected() const;  // by its control

  RectTransform& GetRect() const;
  void Join(VisualParts& parts) override { parts.graphics.push_back(this); }

  bool raycastTarget = true;  // it can be touched; transparent ones too

 private:
  Tint color_ = white;
  Ref<const StateColors> states_;
};
