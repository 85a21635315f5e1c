#pragma once
#include <string>

// What the system's own boxes say when the app can't come up. Its table of texts isn't loaded then,
// or may be what is damaged, so these stand in the code.
struct StartTexts {
  std::string runningAlready, noGraphics, damagedFiles, tryAgain, close;
};

// In the language that the user chose in the app, else in the system's.
StartTexts GetStartTexts();
