#pragma once
#include <cstdint>

// Settings of the pictures, which may change at any time; call RequestDraw after a change.
struct GraphicsSettings {
  int samples = 4;  // per pixel at the edges of the 3D scene: 1, 2, 4 or 8
  int targetFrameRate = 60;
  int shadowMode = 2;        // 0 none, 1 hard, 2 soft
  int shadowResolution = 1;  // 0 low, 1 medium, 2 high, 3 very high
  int shadowCascades = 1;
  int skippedMipmaps = 0;  // top levels that textures leave out
};
inline GraphicsSettings graphicsSettings;

// The owner of the graphics context calls this when the system took it away. All that was on the
// card is made again at the next drawing.
void ForgetGraphicsContext();

// The framebuffer that is the screen's picture.
void SetScreenFramebuffer(uint32_t framebuffer);
