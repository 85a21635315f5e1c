#pragma once
#include <vector>

#include "engine/render/card.h"
#include "engine/render/flat_painter.h"
#include "engine/render/line_batch.h"
#include "engine/render/marker_batch.h"
#include "engine/render/renderers.h"
#include "engine/render/shadow_map.h"

class Camera;
class ScenePainting;

// Draws what a camera sees. Solid things, markers and lines are drawn into buffers of its own, with
// several samples for each pixel, and from there over the background of the target.
class SceneRenderer {
 public:
  static SceneRenderer& Get();

  // The first camera of a picture fills the whole target with its background.
  void Draw(const Camera& camera, bool isFirst = true);
  FlatPainter& Painter() { return painter_; }

 private:
  using View = render::View;
  // Something that lies over the body: a line, a marker or something that paints itself.
  struct Overlay {
    int order, kind;
    float distance;
    const LineRenderer* line;
    const MarkerRenderer* marker;
    ScenePainting* painting;
  };

  void Paint(const Camera& camera, const View& view);
  void Gather(const Camera& camera, const View& view);
  void FillBackground(const Camera& camera, const View& view, bool isFirst);
  void PrepareBuffers(int width, int height);
  void UseLights(Shader& shader);
  void DrawMesh(const MeshRenderer& renderer, const View& view);
  void DrawOutline(const MeshRenderer& renderer, const View& view);
  void DrawSeeThrough(const MeshRenderer& renderer, const View& view);
  void DrawOverlays(const View& view, render::Pass pass);
  void DrawPainting(ScenePainting& painting, const View& view);
  void Cover(const View& view, const Bounds& bounds);
  void Resolve();
  void Finish(const View& view, GLuint framebuffer);
  const Mesh& LevelFor(const MeshRenderer& renderer, const View& view) const;

  std::vector<const MeshRenderer*> solid_, floorShadows_, seeThrough_, casting_;
  std::vector<Overlay> overlays_;  // from the lowest to the topmost
  Rect covered_;                   // the part of the screen that any of them touches

  // What the picture at hand shows, as long as nothing in the scene changes. It has no owner if
  // something in it may change unseen.
  const Camera* paintedBy_ = nullptr;
  View painted_{};
  uint64_t paintedChanges_ = 0;

  std::vector<render::Lamp> lamps_;
  render::ShadowMap shadow_;
  render::MarkerBatch markers_;
  render::LineBatch lines_;
  FlatPainter painter_;
  CardObject framebuffer_{CardKind::Framebuffer}, color_{CardKind::Renderbuffer},
      depth_{CardKind::Renderbuffer};
  CardObject plainFramebuffer_{CardKind::Framebuffer}, plain_{CardKind::Texture};
  CardObject noVertices_{CardKind::VertexArray};
  int width_ = 0, height_ = 0, samples_ = 0;
};
