#pragma once
#include <string>

struct StartOptions {
  std::string dataFolder;         // what the build made; empty: beside the program
  std::string scene = "Loading";  // the first one
};

void AddAppClasses();  // all that data may name, with the floors connected

// Brings the app up to its first scene; the frame loop does the rest.
void StartApp(const StartOptions& options);

// Start-up has ended: the main scene stands and its managers are up.
bool IsAppReady();
