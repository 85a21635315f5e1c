#pragma once
#include <string>
#include <vector>

#include "engine/core/task.h"

struct ProgramResult {
  bool wasFound = false;
  int exitCode = -1;
  std::string output;
};

// Runs another program beside the app and waits for its end. Arguments reach it as they are,
// without a shell; the first is its name.
Task<ProgramResult> RunProgram(std::vector<std::string> arguments);
