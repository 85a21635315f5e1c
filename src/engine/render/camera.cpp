/*
 * Converts between the world, the view and screen pixels by one chain of matrices: ToView,
 * Projection and then the stretch to the viewport's pixels. WorldToScreen runs the chain forwards,
 * RayThrough inverts it, and ScreenToWorld walks along that ray. Sizes are read anew at each call,
 * so a resized screen or target needs no notice.
 */
#include "engine/render/camera.h"

#include <glm/ext/matrix_clip_space.hpp>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>

#include "engine/render/scene_renderer.h"
#include "engine/scene/scene_object.h"
#include "engine/system/screen.h"

Camera* Camera::Main() {
  Camera* first = nullptr;
  for (Camera* camera : Shown<Camera>::All()) {
    // Of cameras with equal order the first in the list stays.
    if (!camera->target.Get() && (!first || camera->drawOrder < first->drawOrder)) first = camera;
  }
  return first;
}

Vec2 Camera::TargetSize() const {
  const RenderTexture* texture = target->Get();
  return texture ? Vec2(texture->Width(), texture->Height()) : Vec2(screen.width, screen.height);
}

Rect Camera::PixelRect() const {
  const Vec2 size = TargetSize();
  return {viewport->x * size.x, viewport->y * size.y, viewport->width * size.x,
          viewport->height * size.y};
}

float Camera::Aspect() const {
  const Rect rect = PixelRect();
  // An empty viewport gives 1, which spares the projection a division by zero.
  return rect.height > 0 && rect.width > 0 ? rect.width / rect.height : 1;
}

Mat4 Camera::ToView() const {
  const Transform& transform = object->GetTransform();
  // The object's scale is left out, or it would distort the view.
  return glm::inverse(Placement(transform.Position(), transform.Rotation(), Vec3(1)));
}

Mat4 Camera::Projection() const {
  if (ownProjection_) return *ownProjection_;
  const float aspect = Aspect();
  if (isOrthographic) {
    const float up = orthographicSize, right = up * aspect;
    return glm::orthoLH_NO(-right, right, -up, up, nearest.Get(), farthest.Get());
  }
  return glm::perspectiveLH_NO(glm::radians(fieldOfView.Get()), aspect, nearest.Get(),
                               farthest.Get());
}

void Camera::SetProjection(const Mat4& projection) {
  ownProjection_ = projection;
  RequestSceneDraw();
}

Mat4 Camera::ToPixels() const {
  // Moves -1 to 1 onto the viewport: in one 800 wide that starts at 0, x = 0.5 lands on 400 * 0.5
  // + 400 = 600.
  const Rect rect = PixelRect();
  const Mat4 toPixels(Vec4(rect.width / 2, 0, 0, 0), Vec4(0, rect.height / 2, 0, 0),
                      Vec4(0, 0, 0.5f, 0), Vec4(rect.Center(), 0.5f, 1));
  return toPixels * Projection() * ToView();
}

Vec3 Camera::WorldToScreen(Vec3 world) const {
  const Vec4 pixel = ToPixels() * Vec4(world, 1);
  // z is the distance along the view, not the depth; it is negative behind the camera.
  return {Vec2(pixel) / pixel.w, (ToView() * Vec4(world, 1)).z};
}

Vec3 Camera::WorldToViewport(Vec3 world) const {
  const Rect rect = PixelRect();
  const Vec3 pixel = WorldToScreen(world);
  return {(pixel.x - rect.x) / rect.width, (pixel.y - rect.y) / rect.height, pixel.z};
}

Vec3 Camera::ScreenToWorld(Vec3 at) const {
  const Ray ray = RayThrough(at);
  const Transform& transform = object->GetTransform();
  const float along = glm::dot(ray.direction, transform.Forward());
  const float start = glm::dot(ray.origin - transform.Position(), transform.Forward());
  // Slanted rays need more length for the same distance: from a start at 1 to z = 10 with along
  // 0.9 it is 9 / 0.9 = 10.
  return ray.origin + ray.direction * ((at.z - start) / along);
}

Ray Camera::RayThrough(Vec2 at) const {
  // In doubles, as inverting a matrix with a wide range from near to far loses much precision in
  // floats.
  const glm::dmat4 toWorld = glm::inverse(glm::dmat4(ToPixels()));
  const auto unproject = [&](double depth) {
    const glm::dvec4 point = toWorld * glm::dvec4(at.x, at.y, depth, 1);
    return glm::dvec3(point) / point.w;
  };
  const glm::dvec3 from = unproject(0), to = unproject(1);
  return {Vec3(from), Vec3(glm::normalize(to - from))};
}

void Camera::Render() { SceneRenderer::Get().Draw(*this); }
