/*
 * Collects facts about a Linux machine from system files, SDL and the host name, and sets the
 * language and time zone that ICU uses for the whole process. A text that can't be read comes back
 * empty, and OfThisMachine then keeps the default of Device.
 */
#include "engine/system/device.h"

#include <SDL2/SDL.h>
#include <chrono>
#include <fstream>
#include <memory>
#include <unicode/locid.h>
#include <unicode/timezone.h>
#include <unistd.h>

namespace {

std::string FirstLine(const std::string& path) {
  std::string line;
  std::getline(std::ifstream(path), line);
  return line;
}

// Reads up to the first character that isn't a digit: "2400.12" gives 2400, and an empty text
// gives 0.
int Number(const std::string& text, int divisor) {
  return static_cast<int>(std::strtoll(text.c_str(), nullptr, 10) / divisor);
}

// What follows the key in a file of lines such as "cpu MHz : 2400".
std::string ValueIn(const std::string& path, const std::string& key) {
  std::ifstream file(path);
  for (std::string line; std::getline(file, line);) {
    if (!line.starts_with(key)) continue;
    // Skips what stands between key and value, then cuts closing quotes and blanks:
    // PRETTY_NAME="Some Linux" gives Some Linux.
    const auto start = line.find_first_not_of(" \t:=\"", key.size());
    if (start == std::string::npos) return "";
    return line.substr(start, line.find_last_not_of("\" ") + 1 - start);
  }
  return "";
}

int GraphicsMemory(int memory) {
  for (const char* card : {"card0", "card1"}) {
    const auto own =
        FirstLine(std::string("/sys/class/drm/") + card + "/device/mem_info_vram_total");
    // The file counts bytes: 8589934592 / 2^20 = 8192 MB.
    if (!own.empty()) return Number(own, 1 << 20);
  }
  return memory / 2;  // graphics that share the memory may use about half of it
}

void Replace(std::string& field, const std::string& found) {
  if (!found.empty()) field = found;
}

}  // namespace

Device Device::OfThisMachine() {
  Device found;
  char host[256] = "";
  // One byte less than the array, so that a name that is cut off still ends in a zero.
  if (gethostname(host, sizeof host - 1) == 0) Replace(found.name, host);
  Replace(found.model, FirstLine("/sys/devices/virtual/dmi/id/product_name"));
  Replace(found.operatingSystem, ValueIn("/etc/os-release", "PRETTY_NAME"));
  found.processors = SDL_GetCPUCount();
  const auto highest = FirstLine("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq");
  // The first source is in kHz, so 3600000 becomes 3600 MHz; /proc/cpuinfo has MHz already.
  found.processorFrequency =
      highest.empty() ? Number(ValueIn("/proc/cpuinfo", "cpu MHz"), 1) : Number(highest, 1000);
  found.memory = SDL_GetSystemRAM();
  found.graphicsMemory = GraphicsMemory(found.memory);
  return found;
}

std::string SystemLanguage() {
  icu::UnicodeString name;
  icu::Locale().getDisplayLanguage(icu::Locale::getEnglish(), name);
  std::string text;
  return name.toUTF8String(text);
}

void SetSystemLanguage(const std::string& tag) {
  UErrorCode error = U_ZERO_ERROR;
  // setDefault does nothing if error already holds a failure, so the former language then stays.
  icu::Locale::setDefault(icu::Locale::forLanguageTag(tag, error), error);
}

void SetTimeZone(const std::string& name) {
  // adoptDefault takes ownership of the new zone. For a name that ICU doesn't know, createTimeZone
  // returns GMT, not null.
  icu::TimeZone::adoptDefault(icu::TimeZone::createTimeZone(icu::UnicodeString::fromUTF8(name)));
}

int64_t SystemTime() {
  const auto now = std::chrono::system_clock::now().time_since_epoch();
  return std::chrono::duration_cast<std::chrono::milliseconds>(now).count();
}
