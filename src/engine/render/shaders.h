#pragma once
#include "engine/render/card.h"

// The programs that draw the 3D scene.
struct SceneShaders {
  Shader background, finish, depth, skin, flat, outline, ovalShadow, marker, line;
  Shader markerDepth, lineDepth;  // only what they cover, for what is drawn behind them
  SceneShaders();
  static SceneShaders& Get();
};
