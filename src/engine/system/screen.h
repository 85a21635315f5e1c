#pragma once
#include <string>

#include "engine/core/event.h"
#include "engine/core/geometry.h"

enum class ScreenOrientation {
  Undefined = 0,
  Portrait,
  PortraitUpsideDown,
  LandscapeLeft,
  LandscapeRight,
  Automatic
};

// The window and the screen that it stands on, in pixels. The window's owner keeps it up to date;
// tests and tours write it themselves.
struct Screen {
  int width = 1180, height = 760;
  float dotsPerInch = 160;  // 0 = unknown; a desktop reports 160 times the system's display scale
  int displayWidth = 1180, displayHeight = 760;  // of all that the screen can show
  int refreshRate = 60;
  Rect safeArea{0, 0, 1180, 760};
  bool keyboardIsVisible = false;
  float keyboardHeight = 0;
  ScreenOrientation orientation = ScreenOrientation::LandscapeLeft;

  // What the app wishes, for devices that can be turned: one orientation, or automatic turning to
  // those that are allowed.
  ScreenOrientation wantedOrientation = ScreenOrientation::Automatic;
  bool mayTurnToPortrait = true, mayTurnToPortraitUpsideDown = true;
  bool mayTurnToLandscapeLeft = true, mayTurnToLandscapeRight = true;

  void Resize(int newWidth, int newHeight);  // the whole window is safe area
};
inline Screen screen;
