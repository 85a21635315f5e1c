/*
 * Describes the device for servers and mails, and sorts it by form and by strength. The facts come
 * from the engine's device and screen objects. GetHardwarePerformance first asks GetDeviceType
 * which table of requirements fits and then takes the first row that the device meets. The install
 * id is the one thing kept between runs, in the preferences.
 */
#include "utilities/system/device_facts.h"

#include <cmath>

#include "engine/core/log.h"
#include "engine/system/device.h"
#include "engine/system/preferences.h"
#include "engine/system/screen.h"
#include "utilities/data/json.h"
#include "utilities/data/random.h"
#include "utilities/system/platform.h"
#include "utilities/text/formats.h"
#include "utilities/text/text.h"

namespace {

const std::string installKey = "DeviceUUID";

// What a device needs for a tier. Rows are tried in order.
struct Requirements {
  DeviceHardwarePerformance tier;
  int graphicsMemory, shaderLevel, processors, processorFrequency, memory;

  // Each number is a minimum that may be met exactly, and one that is too low fails the row. A 0
  // in a table asks for nothing.
  bool AreMet() const {
    return device.graphicsMemory >= graphicsMemory && device.shaderLevel >= shaderLevel &&
           device.processors >= processors && device.processorFrequency >= processorFrequency &&
           device.memory >= memory;
  }
};
using enum DeviceHardwarePerformance;
// The numbers follow the order of the members above, and the stronger tier has to come first,
// because a strong device meets both rows. A desktop with a processor frequency of 2200 misses the
// first row by 1 and can at best be medium.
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
    // Named instead of covered by a default, so that compilers can warn when a new kind is missing
    // here.
    case DeviceKind::Unknown:
      break;
  }
  return "Unknown";
}

}  // namespace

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
    // Saved at once, so that the next start finds the same id even if nothing else saves the
    // preferences.
    Preferences::SetText(installKey, Random::Id());
    Preferences::Save();
  }
  return Preferences::GetText(installKey);
}

DeviceTypeExtended DeviceUtilities::GetDeviceType(DeviceTypeExtended) {
  if (device.kind == DeviceKind::Desktop) return DeviceTypeExtended::Desktop;
  // Consoles and unknown devices count as phones without a look at the screen.
  if (device.kind != DeviceKind::Handheld) return DeviceTypeExtended::Phone;

  const auto width = static_cast<float>(screen.width);
  const auto height = static_cast<float>(screen.height);
  // Some density is needed to divide by when the screen reports 0.
  const float density = screen.dotsPerInch == 0 ? 326 : screen.dotsPerInch;
  const float aspect = width / height;
  const float diagonal = std::hypot(width, height) / density;
  const auto facts =
      "Screen size in inches: " + TextOf(diagonal) + ", Aspect Ratio: " + TextOf(aspect);
  // Both tests must hold. 2732 x 2048 pixels at 264 dots per inch give about 12.9 inches and an
  // aspect of 1.33, a tablet. 2400 x 1080 at 400 give 6.6 inches and 2.22, a phone.
  const bool isTablet = diagonal >= 9 && aspect > 1.3 && aspect < 1.7;
  Log::Debug(facts);
  Log::Debug((isTablet ? "tablet:  " : "phone:  ") + facts);
  return isTablet ? DeviceTypeExtended::Tablet : DeviceTypeExtended::Phone;
}

DeviceHardwarePerformance DeviceUtilities::GetHardwarePerformance() {
  const bool isAndroid = ToLower(device.operatingSystem).find("android") != std::string::npos;
  // A reference can be bound to one of the three only because they have the same type, length
  // included. A row added to one table has to be matched in the others.
  const auto& rows = GetDeviceType() == DeviceTypeExtended::Desktop ? desktopRows
                     : isAndroid                                    ? androidRows
                                                                    : otherRows;
  for (const auto& row : rows) {
    if (row.AreMet()) return row.tier;
  }
  return low;
}

DeviceMetadata DeviceUtilities::CreateDeviceMetadata() {
  // Filled by position, so the order has to stay that of the members of DeviceMetadata.
  return {device.name,  device.platform,     device.operatingSystem,
          device.model, NameOf(device.kind), PlatformUtilities::GetCurrentPlatformDatabaseCode()};
}

bool DeviceUtilities::IsSimulator() { return false; }
