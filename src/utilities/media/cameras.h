#pragma once
#include <functional>

#include "engine/core/curve.h"
#include "engine/core/routine.h"
#include "engine/render/camera.h"
#include "utilities/media/textures.h"

namespace CameraUtilities {

// Width and height of what the camera sees at a distance.
Vec2 GetFustrumSizeAtDistance(const Camera* cam, float distance);

Mat4 MatrixLerp(const Mat4& fr, const Mat4& to, float time);
// Moves the camera's projection from one to the other; the curve's value at the elapsed time tells
// how far it is.
Routine MatrixLerpRoutine(Ref<Camera> cam, Mat4 src, Mat4 dest, float speed,
                          AnimationCurve animCurve, std::function<void()> callback);

// Draws the camera's picture at once.
TexturePointer GrabCamScreen(Camera& cam);
TexturePointer GrabCamScreen(Camera& cam, Vec2 textureSize);

}  // namespace CameraUtilities

// Pictures of the whole screen, interface included, or of what one camera sees, as they are at the
// end of the frame. A camera that draws into a texture of its own gives that one's size.
namespace Texture2DUtilities {
Task<TexturePointer> TakeScreenshotAsync();
Task<TexturePointer> TakeScreenshotAsync(Ref<Camera> camera);
Routine TakeScreenshot(std::function<void(TexturePointer)> callback);
Routine TakeScreenshotRoutine(Ref<Camera> camera, std::function<void(TexturePointer)> callback);
}  // namespace Texture2DUtilities
