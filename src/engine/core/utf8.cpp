#include "engine/core/utf8.h"

#include <unicode/utf8.h>

std::string RepairUtf8(const std::string& text) {
  std::string repaired;
  const auto size = static_cast<int32_t>(text.size());
  int32_t good = 0;  // everything before it is in the result
  for (int32_t i = 0; i < size;) {
    const int32_t begin = i;
    UChar32 character = 0;
    U8_NEXT(text.data(), i, size, character);
    if (character >= 0) continue;
    repaired.append(text, good, begin - good).append("\uFFFD");
    good = i;
  }
  return good == 0 ? text : repaired.append(text, good);
}
