#pragma once
#include <nlohmann/json_fwd.hpp>
#include <string_view>

// The one way from a text to JSON. Throws InvalidData, with a message that never quotes the text:
// it may hold a secret. What is nested deeper than any real document is refused, since copying or
// printing it would overflow the stack.
nlohmann::ordered_json ParseJson(std::string_view text);
