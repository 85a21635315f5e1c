#pragma once
#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/render/camera.h"
#include "engine/render/colliders.h"
#include "engine/scene/scene_object.h"

// What a camera sees of places on the skin.
struct Sight {
  static constexpr float skinDepth = 1.5f;  // centimetres that the skin's simple shape may be off

  const Camera& camera;
  Mat4 toPixels = camera.ToPixels();

  Vec3 PixelOf(Vec3 place) const {  // z: in front of the camera or not
    const Vec4 pixel = toPixels * Vec4(place, 1);
    return {Vec2(pixel) / pixel.w, pixel.w};
  }
  // Nothing of the body stands before it, and its skin is turned to the viewer.
  bool Sees(Vec3 place, Vec3 outward) const {
    const Ray ray = camera.RayThrough(Vec2(PixelOf(place)));
    const float distance = glm::dot(place - ray.origin, ray.direction);
    if (distance <= 0 || glm::dot(outward, ray.direction) >= 0.1f) return false;
    return !CastRay(ray, distance - skinDepth);
  }
};

// Calls visit for places all over what can be touched, until it returns true.
template <class Visit>
void VisitBody(const Visit& visit) {
  for (const Collider* collider : Shown<Collider>::All()) {
    const Mat4& toWorld = collider->object->GetTransform().ToWorld();
    const auto* shape = dynamic_cast<const MeshCollider*>(collider);
    if (!shape || !shape->mesh) {
      if (visit(Vec3(toWorld[3]))) return;
      continue;
    }
    for (const Mesh::Corner& corner : shape->mesh->Corners()) {
      if (visit(Vec3(toWorld * Vec4(corner.position, 1)))) return;
    }
  }
}

inline float DistanceToStretch(Vec2 point, Vec2 from, Vec2 to) {
  const Vec2 way = to - from, aside = point - from;
  const float along = glm::dot(aside, way) / std::max(glm::dot(way, way), 1e-6f);
  return glm::distance(aside, way * std::clamp(along, 0.f, 1.f));
}
