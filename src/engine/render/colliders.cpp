/*
 * Answers what a ray or a screen position hits. CastRay and CollidersAt go through the shown
 * colliders and ask each for its distance with Find; the first keeps the nearest, the second sorts
 * all hits. CastRay takes colliders of every layer, CollidersAt those of the main camera's layers.
 */
#include "engine/render/colliders.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

#include "engine/render/camera.h"
#include "engine/render/triangle_tree.h"
#include "engine/scene/scene_object.h"

namespace {

constexpr float onSurface = 1e-3f;  // what is nearer than this is where the ray starts

}  // namespace

std::optional<float> MeshCollider::Find(const Ray& ray, float farthest) const {
  if (!mesh) return std::nullopt;
  const Mat4 toLocal = glm::inverse(object->GetTransform().ToWorld());
  // The direction has w = 0, so the object's position doesn't shift it. It isn't normalized again,
  // so distances along the local ray equal those along the ray in the world.
  const Ray local{Vec3(toLocal * Vec4(ray.origin, 1)), Vec3(toLocal * Vec4(ray.direction, 0))};
  const auto hit = mesh->Tree().Find(local, onSurface, farthest);
  return hit ? std::optional(hit->distance) : std::nullopt;
}

std::optional<float> SphereCollider::Find(const Ray& ray, float farthest) const {
  const Mat4& toWorld = object->GetTransform().ToWorld();
  const float scale = std::max({glm::length(Vec3(toWorld[0])), glm::length(Vec3(toWorld[1])),
                                glm::length(Vec3(toWorld[2]))});
  const Vec3 toCenter = Vec3(toWorld * Vec4(center, 1)) - ray.origin;
  // This needs a direction of length 1. With the center 5 ahead and a scaled radius of 1, the ray
  // enters at 5 - 1 = 4.
  const float along = glm::dot(toCenter, ray.direction);
  const Vec3 aside = toCenter - ray.direction * along;
  const float inside = radius * radius * scale * scale - glm::dot(aside, aside);
  if (inside < 0) return std::nullopt;
  const float distance = along - std::sqrt(inside);
  return distance > onSurface && distance <= farthest ? std::optional(distance) : std::nullopt;
}

std::optional<RayHit> CastRay(const Ray& ray, float farthest) {
  std::optional<RayHit> nearest;
  for (Collider* collider : Shown<Collider>::All()) {
    const auto distance = collider->Find(ray, nearest ? nearest->distance : farthest);
    // Of two equal distances the earlier collider wins.
    if (!distance || (nearest && *distance >= nearest->distance)) continue;
    nearest = RayHit{collider, *distance, ray.origin + ray.direction * *distance};
  }
  return nearest;
}

std::vector<RayHit> CollidersAt(Vec2 screenPosition) {
  std::vector<RayHit> hits;
  const Camera* camera = Camera::Main();
  if (!camera || !camera->PixelRect().Contains(screenPosition)) return hits;
  const Ray ray = camera->RayThrough(screenPosition);
  for (Collider* collider : Shown<Collider>::All()) {
    // The mask keeps the shift within the 32 bits of an int.
    if (!(camera->layers >> (collider->object->layer & 31) & 1)) continue;
    const auto distance = collider->Find(ray, std::numeric_limits<float>::infinity());
    if (distance) hits.push_back({collider, *distance, ray.origin + ray.direction * *distance});
  }
  std::ranges::stable_sort(hits, {}, &RayHit::distance);
  return hits;
}
