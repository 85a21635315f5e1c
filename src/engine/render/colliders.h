#pragma once
#include <limits>
#include <optional>
#include <vector>

#include "engine/render/mesh.h"
#include "engine/render/visible.h"
#include "engine/scene/component.h"

// The shape of an object for fingers and rays.
class Collider : public Component {
 public:
  // The distance at which a ray enters it from outside. A ray that starts on it doesn't hit it
  // there.
  virtual std::optional<float> Find(const Ray& ray, float farthest) const = 0;

  void OnEnable() override { Shown<Collider>::Add(this); }
  void OnDisable() override { Shown<Collider>::Remove(this); }
};

class MeshCollider : public Collider {
 public:
  FIELDS(Collider, mesh)
  Ref<Mesh> mesh;
  std::optional<float> Find(const Ray& ray, float farthest) const override;
};

class SphereCollider : public Collider {
 public:
  FIELDS(Collider, center, radius)
  Vec3 center{0};  // measured from its object
  float radius = 0.5f;
  std::optional<float> Find(const Ray& ray, float farthest) const override;
};

struct RayHit {
  Collider* collider;
  float distance;
  Vec3 point;
};
// The nearest hit on the enabled colliders of active objects.
std::optional<RayHit> CastRay(const Ray& ray,
                              float farthest = std::numeric_limits<float>::infinity());
// All colliders under a screen position as the main camera sees it, nearest first.
std::vector<RayHit> CollidersAt(Vec2 screenPosition);
