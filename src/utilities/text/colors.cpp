#include "utilities/text/colors.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>

#include "engine/core/geometry.h"

std::string ToHexWithAlpha(const Color& color) {
  const auto byte = [](float part) {
    return static_cast<int>(std::lround(std::clamp(part, 0.0f, 1.0f) * 255));
  };
  return fmt::format("{:02X}{:02X}{:02X}{:02X}", byte(color.r), byte(color.g), byte(color.b),
                     byte(color.a));
}

std::string ToHex(const Color& color) { return ToHexWithAlpha(color).substr(0, 6); }
