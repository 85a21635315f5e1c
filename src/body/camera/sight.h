#pragma once
#include <algorithm>
#include <glm/geometric.hpp>

#include "engine/render/camera.h"
#include "engine/render/colliders.h"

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

inline float DistanceToStretch(Vec2 point, Vec2 from, Vec2 to) {
  const Vec2 way = to - from, aside = point - from;
  const float along = glm::dot(aside, way) / std::max(glm::dot(way, way), 1e-6f);
  return glm::distance(aside, way * std::clamp(along, 0.f, 1.f));
}
