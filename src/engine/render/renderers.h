#pragma once
#include <memory>
#include <vector>

#include "engine/render/material.h"
#include "engine/render/mesh.h"
#include "engine/render/visible.h"
#include "engine/scene/component.h"

enum class ShadowCasting { Off = 0, On, TwoSided, ShadowsOnly };
ENUMERATORS(ShadowCasting, "off", "on", "two-sided", "shadows only");

// Something that cameras see, with the surface that its material describes.
class Renderer : public Component {
 public:
  void VisitFields(FieldVisitor& visit) override;

  virtual Bounds WorldBounds() const = 0;

  // The material that it shares with others; changes reach all of them.
  Material* SharedMaterial() const { return shared_.Get(); }
  void SetMaterial(Material* material);  // and drops its own values
  // What it is drawn with: its own copy, if there is one, else the shared one.
  const Material* GetMaterial() const { return own_ ? own_.get() : shared_.Get(); }
  // Its own copy, made at the first use, for values that only this renderer has.
  Material& OwnMaterial();

  Visible<ShadowCasting> shadowCasting{ShadowCasting::On};
  Visible<int> sortingOrder{0};  // of what is drawn over the body: the higher is on top
  Visible<float> opacity{1};     // times its material's

  void OnEnable() override { Shown<Renderer>::Add(this); }
  void OnDisable() override { Shown<Renderer>::Remove(this); }

 private:
  Ref<Material> shared_;
  std::shared_ptr<Material> own_;
};

// A solid thing. Up close it shows the mesh with finer triangles, if it has one.
class MeshRenderer : public Renderer {
 public:
  FIELDS(Renderer, mesh, fineMesh, shadowMesh)
  Visible<Ref<Mesh>> mesh, fineMesh;
  Visible<Ref<Mesh>> shadowMesh;  // casts its shadow, if there is a simpler one

  Bounds WorldBounds() const override;
};

// What lies over the body. It can pass softly from one material to another.
class OverlayRenderer : public Renderer {
 public:
  Visible<Ref<Material>> former;  // what it showed before, still mixed in by a share
  Visible<float> formerShare{0};
  Visible<Color> overpaint{transparent};  // mixed into its colour by its alpha
  Visible<float> farOpacity{0};           // on the far side of a see-through thing

  Color Overpainted(const Color& color) const {
    return Interpolate(color, overpaint->WithAlpha(color.a), overpaint->a);
  }
};

// A disc of a steady size on the screen, on a surface that its object's forward direction enters.
// Hundreds of them cost little. Its material's shader is "marker".
class MarkerRenderer : public OverlayRenderer {
 public:
  Visible<float> size{1};        // times its material's
  Visible<float> ringSize{1};    // the same while a highlight makes it a ring
  Visible<bool> isOnTop{false};  // nothing cuts or hides it
  Bounds WorldBounds() const override;
};

// A line through points, which may consist of several pieces. Its material's shader is "line".
class LineRenderer : public OverlayRenderer {
 public:
  FIELDS(Renderer, points, normals, pieces, isInWorld, startWidth, endWidth, startColor, endColor)
  Visible<std::vector<Vec3>> points;
  Visible<bool> isInWorld{false};  // the points are the world's, not its object's
  Visible<float> startWidth{0.33f}, endWidth{0.33f};
  Visible<Color> startColor{white}, endColor{white};

  // For a line on a surface: which way is out at each point, so that its far side is hidden, and
  // the indices of the points at which further pieces begin.
  Visible<std::vector<Vec3>> normals;
  Visible<std::vector<int>> pieces;

  Bounds WorldBounds() const override;
};
