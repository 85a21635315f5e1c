/*
 * Puts a date, a device and a gallery of the test's choice into the globals that the app reads.
 * The date is a function that adds the time of the frames to a starting point, and setting or
 * skipping replaces it by a new one. PickPicture draws a picture, writes it to a file and leaves
 * the rest to PickFile.
 */
#include "tests/support/surroundings.h"

#include <cmath>

#include "engine/core/clock.h"
#include "engine/media/gallery.h"
#include "engine/media/pictures.h"
#include "engine/render/texture.h"
#include "engine/system/device.h"
#include "engine/system/files.h"
#include "engine/system/folders.h"
#include "engine/system/preferences.h"
#include "utilities/data/date_time.h"

namespace {

// The clock of the frames begins anew with each start of the app; the date never goes back.
void RunDateFrom(int64_t milliseconds) {
  systemTime = [milliseconds, passed = 0.0, last = now.real]() mutable {
    // A clock that reads less than before has begun anew, so its whole value counts: from 10 s to
    // 2 s adds 2 s.
    passed += now.real >= last ? now.real - last : now.real;
    last = now.real;
    return milliseconds + static_cast<int64_t>(passed * 1000);
  };
}

// The path is taken by value because the coroutine runs on after the call that made it.
Task<std::string> Answer(std::string path) {
  co_await NextFrame{};
  co_return path;
}

}  // namespace

void Surroundings::SetDate(const std::string& text) {
  RunDateFrom(FromIsoText(text, Zone::Utc).value().milliseconds);
}

void Surroundings::SkipMinutes(double minutes) {
  // The old date is read before the new function replaces it, so skips add up.
  RunDateFrom(systemTime() + static_cast<int64_t>(minutes * 60'000));
}

void Surroundings::UseDevice(const std::string& folder, const std::string& name) {
  // With "desktop" as the default name, "desktop" gets the folder itself and "tablet" gets
  // devices/tablet below it.
  const auto own = Folders::Below(name == Device().name ? folder : folder + "/devices/" + name);
  folders.persistent = own.persistent;
  folders.preferences = own.preferences;
  // Has to follow the change of folder, else the former device's preferences would be read.
  Preferences::Reload();
  device.name = name;
}

void Surroundings::SetPlatform(const std::string& platform) {
  device.platform = platform;
  const bool isPhone = platform == "IPhonePlayer" || platform == "Android";
  device.kind = isPhone ? DeviceKind::Handheld : DeviceKind::Desktop;
}

void Surroundings::PickFile(const std::string& path) {
  Gallery::picker = [path](std::string, std::string) { return Answer(path); };
}

// A disc on a ground that changes from top to bottom, so that a stretched or turned one shows.
void Surroundings::PickPicture(int width, int height) {
  Texture picture(width, height);
  for (int y = 0; y < height; ++y) {
    const float up = static_cast<float>(y) / static_cast<float>(height);
    for (int x = 0; x < width; ++x) {
      // Whole-number halves and quarters: 400 by 200 gives a radius below 50 around (200, 100).
      const bool isInDisc = std::hypot(x - width / 2, y - height / 2) < std::min(width, height) / 4;
      picture.SetPixel(x, y, isInDisc ? Color(1, 0.8f, 0.3f, 1) : Color(0.2f, 0.5f, up, 1));
    }
  }
  const auto path = folders.pictures + "/picked.png";
  Files::Write(path, Pictures::ToPng(picture));
  PickFile(path);
}
