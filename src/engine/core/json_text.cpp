#include "engine/core/json_text.h"

#include <nlohmann/json.hpp>

#include "engine/core/errors.h"

namespace {

constexpr int greatestDepth = 200;

bool IsTooDeep(std::string_view text) {
  int depth = 0;
  bool isInQuotes = false;
  for (size_t i = 0; i < text.size(); ++i) {
    const char c = text[i];
    if (c == '"') {
      isInQuotes = !isInQuotes;
    } else if (isInQuotes) {
      if (c == '\\') ++i;
    } else if (c == '[' || c == '{') {
      if (++depth > greatestDepth) return true;
    } else if (c == ']' || c == '}') {
      --depth;
    }
  }
  return false;
}

}  // namespace

nlohmann::ordered_json ParseJson(std::string_view text) {
  if (IsTooDeep(text)) throw InvalidData("this JSON is nested too deep");
  try {
    return nlohmann::ordered_json::parse(text);
  } catch (const nlohmann::json::parse_error& error) {
    throw InvalidData("this is no JSON, at byte " + std::to_string(error.byte));
  } catch (const nlohmann::json::exception&) {
    throw InvalidData("this is no JSON: a number is too large");
  }
}
