#pragma once
#include <vector>

#include "engine/render/scene_painting.h"
#include "engine/ui/graphic.h"

class Camera;

// The root of a tree of interface elements. A screen canvas covers the window, and the world
// coordinates below it are screen pixels; a world canvas stands in the 3D scene. A canvas inside
// another one is drawn in its place, unless its sorting order differs from the outer one's.
class Canvas : public VisualPart, public ScenePainting {
 public:
  static constexpr int order = -2000;  // sizes are right before anybody reads them
  FIELDS(VisualPart, sortingOrder, standsInWorld)
  Visible<int> sortingOrder{0};  // the higher is on top and touched first
  bool standsInWorld = false;    // for a root canvas

  bool IsRoot() const { return !Outer(); }
  Canvas& Root() const;
  float ScaleFactor() const { return Root().scaleFactor_; }  // pixels per unit
  void SetScaleFactor(float factor);                         // of a root canvas
  Rect PixelRect() const;
  Camera* GetCamera() const;  // that sees it; none for a screen canvas
  Mat4 WorldToScreen() const;

  // The canvas that an object stands on, or nothing.
  static Canvas* Of(const SceneObject& object);
  // All that are drawn apart, lowest first: roots, and inner ones with an order of their own.
  static std::vector<Canvas*> Layers();
  static void PaintAll(Painter& painter);  // all but those in the 3D scene, which draws them

  void OnCreate() override { FitToScreen(); }
  void OnEnable() override;
  void OnFrame() override { FitToScreen(); }
  void OnDisable() override;
  void Join(VisualParts& parts) override { parts.canvas = this; }
  bool IsLayer() const;

  int SortingOrder() const override { return sortingOrder; }
  int Layer() const override;
  Vec3 Center() const override;
  void Paint(Painter& painter, const Mat4& toPixels) override;

 private:
  Canvas* Outer() const;
  void FitToScreen();

  float scaleFactor_ = 1;
};

// Fits a reference resolution to the window: a larger one makes all elements smaller.
class CanvasScaler : public Component {
 public:
  static constexpr int order = Canvas::order - 1;
  void VisitFields(FieldVisitor& visit) override;

  Vec2 ReferenceResolution() const { return referenceResolution_; }
  void SetReferenceResolution(Vec2 units);

  void OnCreate() override { Apply(); }
  void OnFrame() override { Apply(); }

 private:
  void Apply();

  Vec2 referenceResolution_{400, 800};
  float match_ = 0.5f;  // 0: the width alone counts, 1: the height
};

// A share of transparency for all below it, and whether it can be operated.
class CanvasGroup : public VisualPart {
 public:
  void VisitFields(FieldVisitor& visit) override;

  float Alpha() const { return alpha_; }
  void SetAlpha(float alpha);

  bool IsInteractable() const { return interactable_; }  // controls below it work

  bool touchable = true;  // elements below it are under a pointer at all
  void Join(VisualParts& parts) override { parts.group = this; }

 private:
  float alpha_ = 1;
  bool interactable_ = true;
};

// Cuts off what its object's children draw outside its rectangle.
class RectMask : public VisualPart {
 public:
  void VisitFields(FieldVisitor& visit) override;

  Vec4 Padding() const { return padding_; }  // left, bottom, right, top; negative values widen it
  void SetPadding(Vec4 padding);
  Rect LocalRect() const;
  Vec4 Radii() const { return radii_; }
  void Join(VisualParts& parts) override { parts.mask = this; }

 private:
  Vec4 padding_{0};
  Vec4 radii_{0};
};
