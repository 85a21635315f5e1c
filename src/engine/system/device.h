#pragma once
#include <cstdint>
#include <functional>
#include <string>

enum class DeviceKind { Unknown, Handheld, Console, Desktop };

// What the app runs on. The app reads it once at its start; tests and the command line of tours
// write it themselves, so that a phone can be played on a desktop.
struct Device {
  std::string platform = "Linux";  // or "Android", "IPhonePlayer", "OSXPlayer", "WindowsPlayer"
  DeviceKind kind = DeviceKind::Desktop;
  std::string name = "desktop";
  std::string model = "computer";
  std::string operatingSystem = "Linux";
  int processors = 8;
  int processorFrequency = 3000;  // MHz
  int memory = 16000;             // MB
  int graphicsMemory = 8000;      // MB
  int shaderLevel = 50;           // 50 means 5.0
  int pointerBytes = sizeof(void*);

  static Device OfThisMachine();
};
inline Device device;

// The language and the place of the device. Names, dates, numbers and the order of words follow.
std::string SystemLanguage();                    // its English name: "Dutch"
void SetSystemLanguage(const std::string& tag);  // "nl-NL"
void SetTimeZone(const std::string& name);       // "Europe/Amsterdam"

// The date: milliseconds since 1970 in UTC. Tests and tours put their own in its place.
int64_t SystemTime();
inline std::function<int64_t()> systemTime = SystemTime;
