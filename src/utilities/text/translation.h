#pragma once
#include <functional>
#include <string>

// The text of a key in the language of the interface. The localization plugs in here; without it a
// key stands for itself.
std::string Translate(const std::string& key);
void SetTranslator(std::function<std::string(const std::string& key)> translator);
