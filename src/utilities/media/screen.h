#pragma once
#include <functional>
#include <memory>
#include <string>

#include "engine/core/task.h"
#include "engine/system/screen.h"

class Texture;

namespace ScreenUtilities {
bool IsMainCameraRectScreensize();
Rect GetMainCameraRect();  // in 0..1 of the screen

// Dots per inch; of a screen that doesn't tell them 120, and 320 for all the rest here.
float GetScreenDPI();
float GetEstimatedDPI();
float GetScreenDiagonalSizeInInch();
float GetScreenDiagonalSizeInCm();
float PixelsToCm(float pixelDistance);

ScreenOrientation GetScreenOrientation();  // landscape left or portrait, by the window's shape
void ForceScreenOrientation(ScreenOrientation screenOrientation);
}  // namespace ScreenUtilities

namespace TabUtilities {
inline float validSingleTabTime = 0.2f;  // seconds

// How much longer than usual the last frame took, in seconds. The hand that is seen to let go now
// may have done so that much earlier.
double SecondsLate();

// Whether a press was short and still enough to be a tap. Positions are pixels.
bool IsValidSingleTab(double timeStarted, double timeEnded, Vec2 inputPositionStarted,
                      Vec2 inputPositionEnded);
}  // namespace TabUtilities

namespace InputUtilities {
// Ends in the frame in which Escape goes down, the present one aside.
Task<> GetEscapeKeyPressed(CancellationToken cancellationToken);
}  // namespace InputUtilities

// Pictures between the app and the device. Callbacks run on the main thread.
namespace NativeUtilities {
// Nothing is called if the user picks none. The task throws NotSupported without a gallery.
Task<> LoadImageFromDevice(std::function<void(bool success, std::shared_ptr<Texture>)> callback);
void ShareImage(const std::string& title, const std::string& message, const Texture& image,
                const std::function<void(bool)>& callback);
void SaveImageLocally(const Texture& image,
                      const std::function<void(bool success, const std::string& path)>& callback);
}  // namespace NativeUtilities
