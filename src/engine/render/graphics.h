#pragma once
#include <cstdint>
#include <functional>
#include <string>
#include <vector>

#include "engine/core/object.h"

class Painter;

// Settings of the pictures, which may change at any time; call RequestSceneDraw after a change.
struct GraphicsSettings {
  int samples = 4;           // per pixel at the edges of the 3D scene: 1, 2, 4 or 8
  int shadowMode = 2;        // 0 none, 1 hard, 2 soft
  int shadowResolution = 1;  // 0 low, 1 medium, 2 high, 3 very high
  int shadowCascades = 1;
  int skippedMipmaps = 0;  // top levels that textures leave out
};
inline GraphicsSettings graphicsSettings;

// Something that can be left out of all pictures.
class RenderEffect : public Object {
 public:
  explicit RenderEffect(std::string itsName) : name(std::move(itsName)) {}
  std::string name;
  bool isActive = true;  // call RequestSceneDraw after a change
};
const std::vector<RenderEffect*>& RenderEffects();

// How many pixels a unit of the interface has: markers and lines on the body are measured in it.
inline float pixelsPerUnit = 1;

// Draws the whole picture: what the cameras see, and the interface over it.
void DrawPicture(const std::function<void(Painter&)>& paintInterface);

// Set by whoever waits for the end of the frame to read the screen. Tests paint it only then.
inline bool isScreenWanted = false;

// The framebuffer that is the screen's picture.
void SetScreenFramebuffer(uint32_t framebuffer);
// The owner of the graphics context calls this when the system took it away. All that was on the
// card is made again at the next drawing.
void ForgetGraphicsContext();
