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

// Opens an address, a file or a folder with the program that the desktop has for it. False if that
// failed within three seconds. Whatever has opened it runs on as long as it likes, also without the
// app.
Task<bool> OpenOnDesktop(std::string target);
