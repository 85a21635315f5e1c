/*
 * Cuts the bundle name out of a path and picks the file suffix that belongs to the running
 * platform.
 */
#include "utilities/system/bundle_names.h"

#include "engine/system/device.h"
#include "utilities/system/files.h"
#include "utilities/system/platform.h"

std::string AssetBundleUtilities::GetAssetBundleNameFromPath(const std::string& path) {
  const auto name = IOUtilities::GetFileNameForFilePath(path, true);
  // Without an underscore find gives npos and the whole name stays; "heart_v2" becomes "heart".
  return name.substr(0, name.find('_'));
}

std::string AssetBundleUtilities::GetCurrentPlatformSpecificFileNameSuffix() {
  switch (PlatformUtilities::GetCurrentPlatform()) {
    case Platform::ios:
      return iosAssetBundleFileSuffix;
    case Platform::osx:
      return osxAssetBundleFileSuffix;
    case Platform::webgl:
      return webGLAssetBundleFileSuffix;
    case Platform::windows:
      // Asked before the pointer size, so store apps get one suffix for 32 and 64 bits.
      if (PlatformUtilities::IsWindowsStoreApp()) return windowsStoreAppAssetBundleFileSuffix;
      return device.pointerBytes == 8 ? windows64AssetBundleFileSuffix
                                      : windowsAssetBundleFileSuffix;
    default:
      return androidAssetBundleFileSuffix;
  }
}
