/*
 * Takes pictures of the screen or of one camera, measures what a camera sees and blends
 * projections. Each picture is read from the active render target, so drawing a camera first
 * points both the camera and the active target at one texture and puts both back afterwards. The
 * screenshot coroutines wait for the end of the frame, while GrabCamScreen draws at once.
 */
#include "utilities/media/cameras.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/render/graphics.h"
#include "engine/system/screen.h"
#include "utilities/media/screen.h"

namespace {

TexturePointer ReadTarget(int width, int height, bool withMipmaps) {
  // Three channels, so these pictures carry no alpha.
  auto texture = std::make_shared<Texture>(width, height, 3, withMipmaps);
  ReadPixels(*texture, {0, 0, static_cast<float>(width), static_cast<float>(height)});
  return texture;
}

TexturePointer ReadScreen() { return ReadTarget(screen.width, screen.height, false); }

// The camera and the active target are afterwards as they were.
TexturePointer Draw(Camera& camera, RenderTexture& target, bool withMipmaps) {
  const Ref<RenderTexture> itsTarget = camera.target;
  RenderTexture* const formerTarget = RenderTexture::Active();
  camera.target = &target;
  camera.Render();
  // ReadTarget reads from the active target, so this has to come before it, and the former target
  // may return only after it.
  RenderTexture::SetActive(&target);
  auto texture = ReadTarget(target.Width(), target.Height(), withMipmaps);
  RenderTexture::SetActive(formerTarget);
  camera.target = itsTarget;
  return texture;
}

TexturePointer DrawAsItIs(const Ref<Camera>& camera) {
  if (!camera) {
    Log::Error("Camera is null. Cannot take screenshot.");
    return nullptr;
  }
  const Ref<RenderTexture> target = camera->target;
  if (target) return Draw(*camera.Get(), *target.Get(), false);
  // This target lives only until the return. Draw has given the camera its own target back by
  // then, so the camera keeps no pointer to it.
  RenderTexture screenSized(screen.width, screen.height);
  return Draw(*camera.Get(), screenSized, false);
}

}  // namespace

Vec2 CameraUtilities::GetFustrumSizeAtDistance(const Camera* cam, float distance) {
  if (!cam) return Vec2(0);
  // For an orthographic camera the distance plays no part. In perspective, a field of view of 60
  // degrees at distance 10 gives a height of 2 * 10 * tan(30°), about 11.5.
  const float height = cam->isOrthographic
                           ? 2 * cam->orthographicSize
                           : 2 * distance * std::tan(glm::radians(cam->fieldOfView * 0.5f));
  return {height * cam->Aspect(), height};
}

Mat4 CameraUtilities::MatrixLerp(const Mat4& fr, const Mat4& to, float time) {
  // Blends element by element. The clamp cuts off a curve that overshoots, so 1.2 gives the same
  // as 1.
  return fr + (to - fr) * std::clamp(time, 0.0f, 1.0f);
}

Routine CameraUtilities::MatrixLerpRoutine(Ref<Camera> cam, Mat4 src, Mat4 dest, float speed,
                                           AnimationCurve animCurve,
                                           std::function<void()> callback) {
  float elapsed = 0;
  // The first step is made before any wait, so the camera has to exist at the start. Speed has to
  // be positive for the loop to end; at 2 it takes half a second of game time. If the camera
  // vanishes, the callback isn't called.
  do {
    elapsed += now.gameDelta * speed;
    cam->SetProjection(MatrixLerp(src, dest, animCurve.Evaluate(elapsed)));
    co_await NextFrame{};
    if (!cam) co_return;
  } while (elapsed < 1);
  // Lands exactly on dest, even if the curve doesn't end at 1.
  cam->SetProjection(dest);
  if (callback) callback();
}

TexturePointer CameraUtilities::GrabCamScreen(Camera& cam) {
  return GrabCamScreen(cam, {screen.width, screen.height});
}

TexturePointer CameraUtilities::GrabCamScreen(Camera& cam, Vec2 textureSize) {
  RenderTexture target(static_cast<int>(textureSize.x), static_cast<int>(textureSize.y));
  return Draw(cam, target, true);
}

Task<TexturePointer> Texture2DUtilities::TakeScreenshotAsync() {
  isScreenWanted = true;
  co_await EndOfFrame{};
  co_return ReadScreen();
}

Task<TexturePointer> Texture2DUtilities::TakeScreenshotAsync(Ref<Camera> camera) {
  // Without a camera there is nothing to wait for. DrawAsItIs tests it again, since it may vanish
  // during the wait.
  if (camera) co_await EndOfFrame{};
  co_return DrawAsItIs(camera);
}

Routine Texture2DUtilities::TakeScreenshot(std::function<void(TexturePointer)> callback) {
  isScreenWanted = true;
  co_await EndOfFrame{};
  if (callback) callback(ReadScreen());
}

Routine Texture2DUtilities::TakeScreenshotRoutine(Ref<Camera> camera,
                                                  std::function<void(TexturePointer)> callback) {
  if (camera) co_await EndOfFrame{};
  // Without a camera the callback gets null. It is called untested, so it has to be set.
  callback(DrawAsItIs(camera));
}

Rect ScreenUtilities::GetMainCameraRect() {
  const auto* camera = Camera::Main();
  // Without a main camera the whole screen counts, so IsMainCameraRectScreensize is then true.
  return camera ? camera->viewport.Get() : Rect{0, 0, 1, 1};
}

bool ScreenUtilities::IsMainCameraRectScreensize() {
  return GetMainCameraRect() == Rect{0, 0, 1, 1};
}
