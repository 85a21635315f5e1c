#pragma once
#include "body.h"

// Reads a body from its description; the head of assets/body/body.txt explains the words.
Body ReadBody(const std::string& file);
