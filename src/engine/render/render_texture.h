#pragma once
#include <string>

#include "engine/render/texture.h"

// A texture that is drawn into, with a depth buffer: by a camera, or frame by frame from a video.
// It holds no pixels in memory unless somebody writes them there.
class RenderTexture : public Texture {
 public:
  RenderTexture(int width, int height, const std::string& name = "");
  void Release();  // its graphics memory, which comes back empty at the next use

  // What is drawn into and read from; nothing means the screen.
  static RenderTexture* Active();
  static void SetActive(RenderTexture* target);
};

// Reads a part of the active target, in pixels from the lower left, into a texture, which takes its
// size and keeps its channels. What lies outside the target is black.
void ReadPixels(Texture& into, const Rect& area);
