#pragma once
#include <string>

struct Color;

std::string ToHex(const Color& color);           // RRGGBB
std::string ToHexWithAlpha(const Color& color);  // RRGGBBAA

Color TextColorOn(const Color& plate);  // white where it can be read well, else nearly black
