#include "body/camera/screenshot_camera.h"

#include <cmath>

void ScreenshotCamera::OnLateFrame() {
  const Camera& seen = *navigation->cam;
  const float share = seen.viewport->height;  // of the window, which its lens is set for
  if (share <= 0) return;
  const float halfHeight = std::tan(glm::radians(seen.fieldOfView.Get()) / 2) / share;
  fieldOfView = glm::degrees(2 * std::atan(halfHeight));
  orthographicSize = seen.orthographicSize / share;
  isOrthographic = seen.isOrthographic;
  nearest = seen.nearest;
  farthest = seen.farthest;
  layers = seen.layers;
  background = seen.background;
  backgroundBottom = seen.backgroundBottom;
  object->GetTransform().SetLocalPosition({0, 0, seen.object->GetTransform().LocalPosition().z});
}
