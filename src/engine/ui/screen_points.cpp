/*
 * Converts between an object's plane and screen pixels, in perspective too, for hit tests and
 * drags. The overloads for a rectangle build the matrix from its canvas and pass it to the one
 * that inverts it.
 */
#include "engine/ui/screen_points.h"

#include <cmath>

#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"

Mat4 WorldToScreen(const SceneObject& object) {
  const Canvas* canvas = Canvas::Of(object);
  // Without a canvas, world units count as pixels.
  return canvas ? canvas->WorldToScreen() : Mat4(1);
}

bool ScreenToLocal(const Mat4& m, Vec2 position, Vec2& local) {
  // The plane z = 0 reaches the screen through the columns of x, y and the origin alone.
  const glm::mat3 plane(m[0].x, m[0].y, m[0].w, m[1].x, m[1].y, m[1].w, m[3].x, m[3].y, m[3].w);
  if (std::abs(glm::determinant(plane)) < 1e-12f) return false;
  const Vec3 hit = glm::inverse(plane) * Vec3(position, 1);
  // hit is (x, y, 1) divided by the point's w, so a z of 0.5 means a w of 2, and a negative one
  // lies behind the viewer.
  if (hit.z <= 0) return false;
  local = Vec2(hit) / hit.z;
  return true;
}

bool ScreenToLocal(const RectTransform& rect, Vec2 position, Vec2& local) {
  return ScreenToLocal(WorldToScreen(*rect.object) * rect.ToWorld(), position, local);
}

bool ContainsScreenPoint(const RectTransform& rect, Vec2 position) {
  Vec2 local;
  return ScreenToLocal(rect, position, local) && rect.LocalRect().Contains(local);
}
