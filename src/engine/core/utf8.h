#pragma once
#include <string>

// With U+FFFD for what isn't UTF-8.
std::string RepairUtf8(const std::string& text);
