#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <unordered_map>
#include <vector>

#include "engine/render/card.h"
#include "engine/render/painter.h"

class GlyphAtlas;

// The painter that draws. Everything flat is one kind of shape, drawn by one shader, so that only
// another picture or another plane in space begins a new batch.
class FlatPainter : public Painter {
 public:
  FlatPainter();
  ~FlatPainter() override;

  // All painting happens after one of the first two, and before End.
  void Begin();  // over the active target
  // Into a scene that is being drawn, where its depth buffer hides what lies behind the body.
  void BeginInScene(int width, int height);
  void End() { Flush(); }
  int BatchCount() const { return batchCount_; }  // since Begin

  void SetPlacement(const Mat4& toScreen) override;
  void PushAlpha(float alpha) override;
  void PopAlpha() override;
  void PushClip(const Rect& rect, Radii radii = Radii(0)) override;
  void PopClip() override;

  void Box(const Rect& rect, const BoxStyle& style) override;
  void Picture(const Rect& rect, const Texture& texture, const Rect& uv, const Color& color,
               Radii radii = Radii(0)) override;
  void Line(Vec2 from, Vec2 to, float width, const Color& color) override;
  void Text(const TextLayout& layout, Vec2 topLeft, const Color& color) override;

 private:
  // Local coordinates to those of the surface, which are pixels of the screen or, for a plane in
  // space, about as large.
  struct Plane {
    Vec2 x{1, 0}, y{0, 1}, origin{0};
    Vec2 scale{1};
    bool isUpright = true;
    Vec2 Apply(Vec2 point) const { return origin + x * point.x + y * point.y; }
  };
  // One instance, as the shader reads it. Lengths are surface units.
  struct Shape {
    Vec2 center, half;
    Vec4 axes;
    Radii radii;
    Vec4 detail;  // part of the texture; of a shadow: its offset, its softness and its radius
    uint32_t fill, fillBottom, border;
    float borderWidth;
    float kind;
    float clip;
  };
  struct Clip {
    Vec2 x{0}, y{0}, origin{0};  // surface coordinates to the clip's own, measured from its middle
    Vec2 half{1e6f};
    Radii radii{0};
  };
  // Two shapes that both have to contain a place. Others are merged into them.
  struct ClipPair {
    Clip outer, inner;
  };

  void Reset(int width, int height, bool isInScene);
  void SetSurface(const Mat4& toScreen);
  Plane PlaneOf(const Mat4& toScreen);
  Shape ShapeOf(const Rect& rect, Radii radii) const;
  void Add(Shape shape);
  void AddBars(const TextLayout& layout, Vec2 topLeft, const Color& color, bool behind);
  uint32_t Pack(const Color& color) const;
  void UsePicture(const Texture* texture);
  int ClipNumber();
  void Flush();

  Plane plane_;
  Mat4 surface_{1};  // to pixels and depth
  bool surfaceIsScreen_ = true;
  std::vector<float> alphas_{1};
  std::vector<ClipPair> clips_{{}};
  int clipNumber_ = -1;  // of the present clip among those that the batch knows

  std::vector<Shape> shapes_;
  std::vector<Vec4> batchClips_;
  const Texture* picture_ = nullptr;
  bool needsClip_ = false;  // some shape can't simply be cut
  int batchCount_ = 0;
  int width_ = 0, height_ = 0;
  bool isInScene_ = false;

  std::unique_ptr<GlyphAtlas> atlas_;
  CardObject vertices_{CardKind::VertexArray}, buffer_{CardKind::Buffer};
  std::array<Shader, 4> shaders_;  // without and with pictures, then the same with clips
};
