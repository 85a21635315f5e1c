#include "utilities/system/platform.h"

#include <cmath>

#include "engine/core/log.h"
#include "engine/system/application.h"
#include "engine/system/device.h"
#include "engine/system/preferences.h"
#include "engine/system/screen.h"
#include "utilities/data/json.h"
#include "utilities/data/random.h"
#include "utilities/system/files.h"
#include "utilities/text/formats.h"
#include "utilities/text/pattern.h"
#include "utilities/text/text.h"

namespace {

const std::string installKey = "DeviceUUID";

// What a device needs for a tier. Rows are tried in order.
struct Requirements {
  DeviceHardwarePerformance tier;
  int graphicsMemory, shaderLevel, processors, processorFrequency, memory;

  bool AreMet() const {
    return device.graphicsMemory >= graphicsMemory && device.shaderLevel >= shaderLevel &&
           device.processors >= processors && device.processorFrequency >= processorFrequency &&
           device.memory >= memory;
  }
};
using enum DeviceHardwarePerformance;
constexpr Requirements desktopRows[] = {{highend, 4000, 50, 4, 2201, 8000},
                                        {medium, 3000, 40, 4, 0, 5000}};
constexpr Requirements androidRows[] = {{highend, 4000, 45, 8, 0, 8000},
                                        {medium, 2500, 40, 6, 0, 4000}};
constexpr Requirements otherRows[] = {{highend, 3000, 45, 6, 0, 6000},
                                      {medium, 2000, 40, 4, 0, 4000}};

const char* NameOf(DeviceKind kind) {
  switch (kind) {
    case DeviceKind::Handheld:
      return "Handheld";
    case DeviceKind::Console:
      return "Console";
    case DeviceKind::Desktop:
      return "Desktop";
    case DeviceKind::Unknown:
      break;
  }
  return "Unknown";
}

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

std::string DeviceMetadata::ToJson() const { return WriteJson(*this); }

DeviceMetadata DeviceMetadata::FromJson(const std::string& json) {
  return ReadJson<DeviceMetadata>(json);
}

std::string DeviceMetadata::ToString() const {
  return "Device: " + Device + ", Platform: " + Platform + ", Platform-code: " + PlatformCode +
         ", OS: " + OperatingSystem + ", Model: " + DeviceModel + ", Type: " + DeviceType + ",";
}

std::string DeviceMetadata::ToEmailString() const {
  return "<b>device: </b>" + Device + " <br><b>platform: </b>" + Platform + " <br><b>os: </b>" +
         OperatingSystem + " <br><b>platform-code: </b>" + PlatformCode + " <br><b>device: </b>" +
         DeviceModel + " (" + DeviceType + ") <br>";
}

std::string DeviceUtilities::GetInstallUUID() {
  if (!Preferences::Has(installKey)) {
    Preferences::SetText(installKey, Random::Id());
    Preferences::Save();
  }
  return Preferences::GetText(installKey);
}

DeviceTypeExtended DeviceUtilities::GetDeviceType(DeviceTypeExtended) {
  if (device.kind == DeviceKind::Desktop) return DeviceTypeExtended::Desktop;
  if (device.kind != DeviceKind::Handheld) return DeviceTypeExtended::Phone;

  const auto width = static_cast<float>(screen.width);
  const auto height = static_cast<float>(screen.height);
  const float density = screen.dotsPerInch == 0 ? 326 : screen.dotsPerInch;
  const float aspect = width / height;
  const float diagonal = std::hypot(width, height) / density;
  const auto facts =
      "Screen size in inches: " + TextOf(diagonal) + ", Aspect Ratio: " + TextOf(aspect);
  const bool isTablet = diagonal >= 9 && aspect > 1.3 && aspect < 1.7;
  Log::Debug(facts);
  Log::Debug((isTablet ? "tablet:  " : "phone:  ") + facts);
  return isTablet ? DeviceTypeExtended::Tablet : DeviceTypeExtended::Phone;
}

DeviceHardwarePerformance DeviceUtilities::GetHardwarePerformance() {
  const bool isAndroid = ToLower(device.operatingSystem).find("android") != std::string::npos;
  const auto& rows = GetDeviceType() == DeviceTypeExtended::Desktop ? desktopRows
                     : isAndroid                                    ? androidRows
                                                                    : otherRows;
  for (const auto& row : rows) {
    if (row.AreMet()) return row.tier;
  }
  return low;
}

DeviceMetadata DeviceUtilities::CreateDeviceMetadata() {
  return {device.name,  device.platform,     device.operatingSystem,
          device.model, NameOf(device.kind), PlatformUtilities::GetCurrentPlatformDatabaseCode()};
}

bool DeviceUtilities::IsSimulator() { return false; }

bool EmailUtilities::IsValidMailAdress(const std::string& adress) {
  static const Pattern valid(
      R"(\A("[^"]+"|[0-9A-Za-z](\.?[-\w!#$%&'*+/=?^`{}|~])*(?<=[0-9A-Za-z]))@)"
      R"((\[(\d{1,3}\.){3}\d{1,3}\]|([0-9A-Za-z][-\w]*[0-9A-Za-z]\.)+[A-Za-z]{2,6})\z)");
  return valid.IsIn(adress);
}

std::string EmailUtilities::GetEmailMessageWithApplicationInformation(const std::string& message) {
  auto text = "<b>app: </b>" + application.productName + "(v" + application.version + ") <br>" +
              DeviceUtilities::CreateDeviceMetadata().ToEmailString() + "<b>language: </b>" +
              SystemLanguage() + " <br>";
  if (message.empty()) return text;
  const auto escaped =
      ReplaceAll(ReplaceAll(ReplaceAll(message, "&", "&amp;"), "<", "&lt;"), ">", "&gt;");
  return text + "<br>" + ReplaceAll(escaped, "\n", "<br>");
}

std::string AssetBundleUtilities::GetAssetBundleNameFromPath(const std::string& path) {
  const auto name = IOUtilities::GetFileNameForFilePath(path, true);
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
      if (PlatformUtilities::IsWindowsStoreApp()) return windowsStoreAppAssetBundleFileSuffix;
      return device.pointerBytes == 8 ? windows64AssetBundleFileSuffix
                                      : windowsAssetBundleFileSuffix;
    default:
      return androidAssetBundleFileSuffix;
  }
}

void ThreadingUtilities::CancelAndDisposeTKS(CancellationSource source) { source.Cancel(); }

CancellationSource ThreadingUtilities::CancelDisposeAndReturnNewTKS(CancellationSource source) {
  source.Cancel();
  return {};
}
