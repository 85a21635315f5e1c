#pragma once
#include <string>

struct Color;

std::string ToHex(const Color& color);           // RRGGBB
std::string ToHexWithAlpha(const Color& color);  // RRGGBBAA
