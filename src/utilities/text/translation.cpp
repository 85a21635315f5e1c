/*
 * Keeps one function that turns keys into texts, and returns the key itself while none is set.
 */
#include "utilities/text/translation.h"

namespace {
std::function<std::string(const std::string&)> translate;
}

std::string Translate(const std::string& key) { return translate ? translate(key) : key; }
void SetTranslator(std::function<std::string(const std::string& key)> translator) {
  translate = std::move(translator);
}
