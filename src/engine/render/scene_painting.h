#pragma once
#include "engine/render/painter.h"
#include "engine/render/visible.h"

// Something flat that stands in the 3D scene and paints itself, like a canvas of the interface. It
// is drawn among the lines: by sorting order, then from far to near. Whoever implements it adds
// itself to Shown<ScenePainting> while it is to be seen.
class ScenePainting {
 public:
  virtual ~ScenePainting() = default;
  virtual int SortingOrder() const = 0;
  virtual int Layer() const = 0;
  virtual Vec3 Center() const = 0;
  // Its placements are toPixels times its elements' placements in the world.
  virtual void Paint(Painter& painter, const Mat4& toPixels) = 0;
};
