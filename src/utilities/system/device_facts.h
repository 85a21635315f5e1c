#pragma once
#include <string>

#include "engine/core/fields.h"
#include "utilities/data/record.h"

enum class DeviceTypeExtended { Unknown = 0, Desktop = 1, Tablet = 2, Phone = 3 };
ENUMERATORS(DeviceTypeExtended, "Unknown", "Desktop", "Tablet", "Phone");
enum class DeviceHardwarePerformance { low = 0, medium = 1, highend = 2 };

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
