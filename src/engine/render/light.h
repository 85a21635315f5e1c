#pragma once
#include "engine/render/visible.h"
#include "engine/scene/asset.h"
#include "engine/scene/component.h"

enum class ShadowType { None = 0, Hard, Soft };

// A lamp far away that shines along its object's forward direction. Lamps for the body hang on the
// camera, so that it is well lit from all sides; the first four count. A scene without any is lit
// as by these, below its camera:
//   Key: {transform: {rotation: [37, 45, 0]},
//         Light: {color: "#FFF8F0", intensity: 1.06, shadowType: 2}}
//   Fill: {transform: {rotation: [3, -61, 0]},
//          Light: {color: "#FFF6ED", intensity: 0.2, softness: 0.3}}
//   Rim: {transform: {rotation: [26, -144, 0]},
//         Light: {color: "#F3F9FF", intensity: 0.3, softness: 0}}
class Light : public Component {
 public:
  FIELDS(Component, color, intensity, softness, shadowType, shadowResolution)
  Tint color = white;
  Visible<float> intensity{1};
  Visible<float> softness{0.12f};     // how far its light reaches around an edge
  Visible<int> shadowType{0};         // ShadowType; the first light with a shadow casts it
  Visible<int> shadowResolution{-1};  // 0 to 3; -1 as GraphicsSettings says

  void OnEnable() override { Shown<Light>::Add(this); }
  void OnDisable() override { Shown<Light>::Remove(this); }
};
