#pragma once
#include <functional>
#include <string>

inline std::function<std::string(const std::string& key)> translator;  // the localization plugs in

// The text of a key in the language of the interface. Without a translator a key stands for itself.
inline std::string Translate(const std::string& key) { return translator ? translator(key) : key; }
