#pragma once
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
    return glm::dot(outward, ray.direction) < 0.1f && !CastRay(ray, distance - skinDepth);
  }
};
