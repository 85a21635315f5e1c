#pragma once
#include <memory>
#include <unordered_map>

#include "engine/render/card.h"

// The programs that draw the 3D scene.
struct SceneShaders {
  Shader background, finish, depth, flat, outline, ovalShadow, marker, line;
  SceneShaders();
  // Where triangles are small, their corners know the shadow well enough, and many samples for
  // each make it soft.
  enum class Shadow { None, OfCorners, OfPixels };
  // Left out of a shader is what a picture doesn't need: each part costs time for each pixel.
  Shader& Skin(Shadow shadow, bool withPicture, size_t lamps);
  static SceneShaders& Get();

 private:
  std::unordered_map<size_t, std::unique_ptr<Shader>> skins_;
};
