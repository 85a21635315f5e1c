#pragma once
#include <vector>

#include "engine/core/geometry.h"

class SceneObject;

// For a component of an element with openings: what lies below these can be touched.
struct ILetsTouchesThrough {
  virtual ~ILetsTouchesThrough() = default;
  virtual bool LetsThrough(Vec2 screenPosition) const = 0;
};

// The touchable elements under a screen position, topmost first. For a finger, controls that are
// drawn smaller than 44 x 44 units can be touched around their edges, too.
std::vector<SceneObject*> ElementsAt(Vec2 position, bool forFinger = false);
