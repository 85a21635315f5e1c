/*
 * Estimates physical sizes from pixels, sets the screen's orientation, tells taps from other
 * presses, waits for Escape, and passes pictures between app and device. Centimetres and inches
 * rest on the estimated density, so they are only as good as what the screen reports. The tap test
 * builds on PixelsToCm. Pictures that go out are named by PictureName, and the picture functions
 * report through callbacks.
 */
#include "utilities/media/screen.h"

#include <algorithm>
#include <cmath>

#include "engine/core/clock.h"
#include "engine/core/log.h"
#include "engine/media/gallery.h"
#include "engine/system/application.h"
#include "engine/system/input.h"
#include "utilities/data/date_time.h"
#include "utilities/system/files.h"
#include "utilities/text/rich_text.h"

namespace {

constexpr float centimetresPerInch = 2.54f;
constexpr double longestTap = 0.2;       // seconds
constexpr float farthestTap = 0.12f;     // centimetres on each axis
constexpr int longestPickedSide = 1024;  // pixels

// A density of 0 or less counts as not told.
float DensityOr(float fallback) { return screen.dotsPerInch > 0 ? screen.dotsPerInch : fallback; }

std::string PictureName() {
  return StringUtilities::SanitizeFileName(application.productName + "_" +
                                           DateTimeUtilities::GetCurrentDateTimeAsString(false));
}

}  // namespace

float ScreenUtilities::GetScreenDPI() { return DensityOr(120); }
float ScreenUtilities::GetEstimatedDPI() { return DensityOr(320); }

float ScreenUtilities::GetScreenDiagonalSizeInInch() {
  // 1920 by 1080 pixels have a diagonal of about 2203; at 320 dots per inch that is 6.9 inches, or
  // 17.5 cm.
  return std::hypot(static_cast<float>(screen.width), static_cast<float>(screen.height)) /
         GetEstimatedDPI();
}

float ScreenUtilities::GetScreenDiagonalSizeInCm() {
  return GetScreenDiagonalSizeInInch() * centimetresPerInch;
}

float ScreenUtilities::PixelsToCm(float pixelDistance) {
  return pixelDistance / GetEstimatedDPI() * centimetresPerInch;
}

ScreenOrientation ScreenUtilities::GetScreenOrientation() {
  // A square window counts as portrait.
  return screen.width > screen.height ? ScreenOrientation::LandscapeLeft
                                      : ScreenOrientation::Portrait;
}

void ScreenUtilities::ForceScreenOrientation(ScreenOrientation screenOrientation) {
  screen.wantedOrientation = screenOrientation;
  // Automatic allows all four turns. Any other orientation forbids all four, so the device can't
  // turn the screen away from the wanted one.
  const bool mayTurn = screenOrientation == ScreenOrientation::Automatic;
  screen.mayTurnToLandscapeLeft = screen.mayTurnToLandscapeRight = mayTurn;
  screen.mayTurnToPortrait = screen.mayTurnToPortraitUpsideDown = mayTurn;
}

double TabUtilities::SecondsLate() {
  constexpr double usualFrame = 1.0 / 60;
  // A frame of 0.05 s is about 0.033 s late. A frame shorter than usual gives 0, not a negative
  // time.
  return std::max(0.0, now.realDelta - usualFrame);
}

bool TabUtilities::IsValidSingleTab(double timeStarted, double timeEnded, Vec2 inputPositionStarted,
                                    Vec2 inputPositionEnded) {
  // Each axis is judged alone, so a diagonal move may be a little longer than the limit. At 320
  // dots per inch 0.12 cm are about 15.1 pixels: 15 pass and 16 don't. The limits themselves no
  // longer count as a tap.
  const Vec2 moved = glm::abs(inputPositionStarted - inputPositionEnded);
  return timeEnded - timeStarted < longestTap &&
         ScreenUtilities::PixelsToCm(moved.x) < farthestTap &&
         ScreenUtilities::PixelsToCm(moved.y) < farthestTap;
}

Task<> InputUtilities::GetEscapeKeyPressed(CancellationToken cancellationToken) {
  do {
    co_await NextFrame{};
    // The token is looked at once per frame and before the key, so a cancellation wins over Escape
    // in the same frame.
    cancellationToken.ThrowIfCancelled();
  } while (!input.WentDown(Key::Escape));
}

Task<> NativeUtilities::LoadImageFromDevice(
    std::function<void(bool success, std::shared_ptr<Texture>)> callback) {
  const auto path = co_await Gallery::PickImage("Select an Image", "image/*");
  if (path.empty()) co_return;
  const auto texture = Gallery::Load(path, longestPickedSide);
  if (!texture) Log::Info("Couldn't load texture from " + path);
  // A picture that can't be loaded is reported with false and null. The callback is called
  // untested here and in the two functions below, so it has to be set.
  callback(texture != nullptr, texture);
}

void NativeUtilities::ShareImage(const std::string&, const std::string&, const Texture& image,
                                 const std::function<void(bool)>& callback) {
  Log::Debug("share image natively");
  const auto folder = IOUtilities::GetPathFromEnum(DefaultBasePaths::PersistantDatapath);
  // The picture goes as a JPEG into the folder "sharing" below the persistent data path, and the
  // callback runs after it is saved.
  const auto path = IOUtilities::CombinePaths({folder, "sharing", PictureName() + ".jpg"});
  IOUtilities::SaveTextureToJPGFile(image, path, 100, true);
  callback(true);
}

void NativeUtilities::SaveImageLocally(
    const Texture& image,
    const std::function<void(bool success, const std::string& path)>& callback) {
  // Taken once, because the name holds the current time and a second call could give another one
  // than the log shows.
  const auto name = PictureName();
  Log::Debug("save image natively: " + name);
  const auto saved = Gallery::Save(image, application.productName, name);
  callback(saved.success, saved.path);
}
