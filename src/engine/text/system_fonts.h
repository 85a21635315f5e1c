#pragma once
#include <cstdint>
#include <optional>
#include <string>

// The fonts that are installed on this device.
struct SystemFont {
  std::string path;
  int index = 0;  // in a file with several fonts

  // One that has the character. There is none for scripts that run from right to left, which texts
  // here can't do, nor for characters that mean something else in each font.
  static std::optional<SystemFont> With(uint32_t character);
};
