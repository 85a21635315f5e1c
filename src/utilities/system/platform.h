#pragma once
#include <string>

#include "engine/core/cancellation.h"
#include "utilities/data/record.h"

enum class Platform {
  android = 0,
  ios = 1,
  osx = 2,
  windows = 3,
  amazon = 4,
  unknown = 5,
  webgl = 6
};
enum class DeviceTypeExtended { Unknown = 0, Desktop = 1, Tablet = 2, Phone = 3 };
enum class DeviceHardwarePerformance { low = 0, medium = 1, highend = 2 };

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

// What servers and support mails are told about the device.
struct DeviceMetadata {
  std::string Device;
  std::string Platform;
  std::string OperatingSystem;
  std::string DeviceModel;
  std::string DeviceType;
  std::string PlatformCode;
  RECORD(DeviceMetadata, Device, Platform, OperatingSystem, DeviceModel, DeviceType, PlatformCode)

  std::string ToJson() const;
  static DeviceMetadata FromJson(const std::string& json);
  std::string ToString() const;
  std::string ToEmailString() const;
};

namespace DeviceUtilities {
std::string GetInstallUUID();  // made once, and kept until the preferences are cleared
DeviceTypeExtended GetDeviceType(DeviceTypeExtended defaultDeviceType = {});
DeviceHardwarePerformance GetHardwarePerformance();
DeviceMetadata CreateDeviceMetadata();
bool IsSimulator();
}  // namespace DeviceUtilities

namespace EmailUtilities {
bool IsValidMailAdress(const std::string& adress);
// The user's plain text as HTML, below what is known of app and device.
std::string GetEmailMessageWithApplicationInformation(const std::string& message);
}  // namespace EmailUtilities

// Names of 3D model bundles, which differ by platform.
namespace AssetBundleUtilities {
inline const std::string editorAssetBundleDirectory = "Assets/_Data/AssetBundles/";
inline const std::string assetBundleFolderNameSuffix = "_bundles";
inline const std::string universalAssetBundleFileSuffix = "-_universal";
inline const std::string iosAssetBundleFileSuffix = "-_ios";
inline const std::string androidAssetBundleFileSuffix = "-_android";
inline const std::string windowsAssetBundleFileSuffix = "-_win";
inline const std::string windows64AssetBundleFileSuffix = "-_win64";
inline const std::string windowsStoreAppAssetBundleFileSuffix = "-_wsa";
inline const std::string osxAssetBundleFileSuffix = "-_osx";
inline const std::string webGLAssetBundleFileSuffix = "-_webgl";

std::string GetAssetBundleNameFromPath(const std::string& path);
std::string GetCurrentPlatformSpecificFileNameSuffix();
}  // namespace AssetBundleUtilities

// Whoever starts a long operation anew cancels the former one with its source.
namespace ThreadingUtilities {
void CancelAndDisposeTKS(CancellationSource source);
CancellationSource CancelDisposeAndReturnNewTKS(CancellationSource source);
}  // namespace ThreadingUtilities

namespace Logging {
inline bool all = true;  // some components write their informational lines only while this is set
}
