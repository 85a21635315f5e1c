#pragma once
#include <optional>

#include "engine/render/render_texture.h"
#include "engine/render/visible.h"
#include "engine/scene/component.h"

// Draws the scene as seen from its object, along its forward direction. Screen positions are pixels
// from the lower left; their z is the distance along the view.
class Camera : public Component {
 public:
  FIELDS(Component, isOrthographic, fieldOfView, orthographicSize, nearest, farthest, viewport,
         layers, drawOrder, background, backgroundBottom, target)
  Visible<bool> isOrthographic{false};
  Visible<float> fieldOfView{30};       // from bottom to top, in degrees
  Visible<float> orthographicSize{50};  // half the height that it shows
  Visible<float> nearest{1}, farthest{2000};
  Visible<Rect> viewport{{0, 0, 1, 1}};  // the part of the screen that it draws into
  Visible<uint32_t> layers{~0u};         // a bit for each layer that it sees
  Visible<int> drawOrder{0};             // later ones draw over earlier ones
  // A gradient from top to bottom. The first camera fills the whole screen with it, the others
  // their viewport.
  Tint background = transparent, backgroundBottom = transparent;
  Visible<Ref<RenderTexture>> target;  // nothing: the screen

  // The enabled camera that draws first on the screen, if there is one.
  static Camera* Main();

  float Aspect() const;     // width / height
  Rect PixelRect() const;   // of the viewport
  Mat4 ToView() const;      // from the world: x right, y up, z forward
  Mat4 Projection() const;  // its own, until one is set
  void SetProjection(const Mat4& projection);
  Mat4 ToPixels() const;  // from the world to pixels and a depth from 0 to 1, times w

  Vec3 WorldToScreen(Vec3 world) const;
  Vec3 WorldToViewport(Vec3 world) const;  // 0 to 1 on the screen
  Vec3 ScreenToWorld(Vec3 screen) const;
  Ray RayThrough(Vec2 screen) const;

  // Draws once into its target, or the active one, also while it is switched off.
  void Render();

  void OnEnable() override { Shown<Camera>::Add(this); }
  void OnDisable() override { Shown<Camera>::Remove(this); }

 private:
  Vec2 TargetSize() const;

  std::optional<Mat4> ownProjection_;
};
