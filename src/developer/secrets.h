#pragma once
#include <string>

#include "utilities/text/text.h"

namespace developer {

// For the log: a service that refuses a key may quote it.
inline std::string WithoutKey(const std::string& text, const std::string& key) {
  return key.empty() ? text : ReplaceAll(text, key, "***");
}

}  // namespace developer
