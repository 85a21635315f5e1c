#pragma once
#include <vector>

#include "engine/scene/component.h"

class Painter;
class SceneObject;

// The root of a tree of interface elements. A screen canvas covers the window, and the world
// coordinates below it are screen pixels. A canvas inside another one only gives its elements an
// order of their own; one that belongs to a camera stands in the 3D scene.
class Canvas : public Component {
 public:
  FIELDS(Component, sortingOrder, inWorld)
  int sortingOrder = 0;  // the higher is on top and touched first
  bool inWorld = false;  // stands in the 3D scene with its own size, seen by the main camera

  bool IsRoot() const;
  Canvas& Root() const;
  float ScaleFactor() const;  // pixels per unit
  Rect PixelRect() const;
  void SetScaleFactor(float pixelsPerUnit);  // of a root canvas; CanvasScaler calls it

  // Draws a root canvas with all below it, in tree order.
  void Paint(Painter& painter) const;

  // The canvas that an element stands on, or nothing.
  static Canvas* Of(const SceneObject& object);
  // All active ones without a canvas above them, lowest first.
  static std::vector<Canvas*> Roots();

 private:
  float scaleFactor_ = 1;
};
