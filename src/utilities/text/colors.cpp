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

namespace {

// Of light, as the eye sees it.
float Luminance(const Color& color) {
  const auto linear = [](float share) {
    return share <= 0.04045f ? share / 12.92f : std::pow((share + 0.055f) / 1.055f, 2.4f);
  };
  return 0.2126f * linear(color.r) + 0.7152f * linear(color.g) + 0.0722f * linear(color.b);
}

}  // namespace

Color TextColorOn(const Color& plate) {
  constexpr float wellReadable = 4.5f;
  constexpr Color dark{0x16 / 255.f, 0x13 / 255.f, 0x0F / 255.f, 1};
  return 1.05f / (Luminance(plate) + 0.05f) >= wellReadable ? white : dark;
}
