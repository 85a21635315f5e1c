#pragma once
#include <string>

#include "engine/core/fields.h"

enum class Platform {
  android = 0,
  ios = 1,
  osx = 2,
  windows = 3,
  amazon = 4,
  unknown = 5,
  webgl = 6
};
ENUMERATORS(Platform, "android", "ios", "osx", "windows", "amazon", "unknown", "webgl");

namespace PlatformUtilities {
bool IsAmazon();
bool IsOsx();
bool IsWindows();
bool IsAndroid();
bool IsIos();
bool IsWebGL();
bool IsWindowsStoreApp();
bool IsDesktop();  // whatever is no phone or tablet, also an unknown platform
Platform GetCurrentPlatform();
std::string GetCurrentPlatformDatabaseCode();  // as the web API stores it
}  // namespace PlatformUtilities
