#pragma once
#include <string>

#include "content.h"

// The fact questions of the quiz in all languages, as the JSON that the app reads. It throws at a
// question that hasn't exactly one right answer among four, or whose explanation is too long.
std::string FactQuestions(const Content& content);
