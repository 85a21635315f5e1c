/*
 * Sets the window size and what follows from it; a square counts as Portrait.
 */
#include "engine/system/screen.h"

void Screen::Resize(int newWidth, int newHeight) {
  width = newWidth;
  height = newHeight;
  safeArea = {0, 0, static_cast<float>(width), static_cast<float>(height)};
  orientation = width > height ? ScreenOrientation::LandscapeLeft : ScreenOrientation::Portrait;
}
