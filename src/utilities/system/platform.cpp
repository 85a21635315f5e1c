#include "utilities/system/platform.h"

#include "engine/system/device.h"
#include "utilities/text/text.h"

namespace {

bool HasAnyIn(const std::string& text, const std::string& a, const std::string& b) {
  return text.find(a) != std::string::npos || text.find(b) != std::string::npos;
}

}  // namespace

bool PlatformUtilities::IsAmazon() {
  return device.platform == "Android" && HasAnyIn(ToLower(device.model), "amazon", "aftb");
}
bool PlatformUtilities::IsOsx() {
  return device.platform == "OSXPlayer" || device.platform == "OSXEditor";
}
bool PlatformUtilities::IsWindows() {
  return device.platform == "WindowsPlayer" || device.platform == "WindowsEditor" ||
         IsWindowsStoreApp();
}
bool PlatformUtilities::IsAndroid() { return device.platform == "Android" && !IsAmazon(); }
bool PlatformUtilities::IsIos() { return device.platform == "IPhonePlayer"; }
bool PlatformUtilities::IsWebGL() { return false; }
bool PlatformUtilities::IsWindowsStoreApp() { return device.platform.starts_with("WSAPlayer"); }
bool PlatformUtilities::IsDesktop() { return !IsIos() && device.platform != "Android"; }

Platform PlatformUtilities::GetCurrentPlatform() {
  if (IsAmazon()) return Platform::amazon;
  if (IsOsx()) return Platform::osx;
  if (IsWindows()) return Platform::windows;
  if (IsAndroid()) return Platform::android;
  return IsIos() ? Platform::ios : Platform::unknown;
}

std::string PlatformUtilities::GetCurrentPlatformDatabaseCode() {
  switch (GetCurrentPlatform()) {
    case Platform::amazon:
      return "Amazon";
    case Platform::osx:
      return "macOS";
    case Platform::windows:
      return "Windows";
    case Platform::android:
      return "Android";
    case Platform::ios:
      return "iOS";
    default:
      return "Unknown";
  }
}
