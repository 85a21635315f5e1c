#pragma once
#include <vector>

#include "engine/render/card.h"
#include "engine/render/flat_painter.h"
#include "engine/render/renderers.h"

class Camera;
class Light;
class ScenePainting;

// Draws what a camera sees. Solid things, markers and lines are drawn into buffers of its own, with
// several samples for each pixel, and from there over the background of the target.
class SceneRenderer {
 public:
  static SceneRenderer& Get();

  // The first camera of a picture fills the whole target with its background.
  void Draw(const Camera& camera, bool isFirst = true);
  FlatPainter& Painter() { return painter_; }

  struct Lamp {
    Vec3 direction, color, reach;  // towards the lamp
    int shadowType, shadowResolution;
  };

 private:
  struct View {
    Mat4 toClip, toPixels;
    Vec3 eye, forward;
    bool isOrthographic;
    Rect area;      // of the viewport, in pixels
    float perUnit;  // pixels that a centimetre at a distance of one has, or any in a parallel view
    int width, height;
    float unit;  // pixels that one of the interface has
    bool operator==(const View&) const = default;
    Vec4 EyeOrDirection() const { return isOrthographic ? Vec4(-forward, 0) : Vec4(eye, 1); }
  };
  struct Shadow {
    Mat4 toMap{1};
    int size = 0;
    bool isSoft = false;
  };
  // Something that lies over the body: a line, a marker or something that paints itself.
  struct Overlay {
    int order, kind;
    float distance;
    const LineRenderer* line;
    const MarkerRenderer* marker;
    ScenePainting* painting;
  };

  struct Sight {
    Vec3 toEye;
    float pixels;
  };
  static Sight SightOf(const View& view, Vec3 place);

  void Paint(const Camera& camera, const View& view);
  void Gather(const Camera& camera, const View& view);
  void FillBackground(const Camera& camera, const View& view, bool isFirst);
  void DrawShadowMap(const View& view);
  void PrepareBuffers(int width, int height);
  void UseLights(Shader& shader);
  void DrawMesh(const MeshRenderer& renderer, const View& view);
  void DrawOutline(const MeshRenderer& renderer, const View& view);
  void DrawSeeThrough(const View& view);
  void DrawOverlays(const View& view, bool onlyDepth);
  void DrawMarkers(const View& view, size_t begin, size_t end, Shader& shader);
  void DrawLines(const View& view, size_t begin, size_t end, Shader& shader);
  void Cover(const View& view, const Bounds& bounds);
  void Resolve();
  void Finish(const View& view, GLuint framebuffer);
  const Mesh& LevelFor(const MeshRenderer& renderer, const View& view) const;

  std::vector<const MeshRenderer*> solid_, seeThrough_, casting_;
  std::vector<Overlay> overlays_;
  Rect covered_;  // the part of the screen that any of them touches

  // What the picture at hand shows, as long as nothing in the scene changes. It has no owner if
  // something in it may change unseen.
  const Camera* paintedBy_ = nullptr;
  View painted_{};
  uint64_t paintedChanges_ = 0;
  std::vector<Lamp> lamps_;
  Shadow shadow_;

  FlatPainter painter_;
  CardObject framebuffer_{CardKind::Framebuffer}, color_{CardKind::Renderbuffer},
      depth_{CardKind::Renderbuffer};
  CardObject plainFramebuffer_{CardKind::Framebuffer}, plain_{CardKind::Texture};
  CardObject shadowFramebuffer_{CardKind::Framebuffer}, shadowMap_{CardKind::Texture};
  CardObject markerVertices_{CardKind::VertexArray}, markers_{CardKind::Buffer},
      markerTriangles_{CardKind::Buffer};
  CardObject lineVertices_{CardKind::VertexArray}, lines_{CardKind::Buffer},
      lineTriangles_{CardKind::Buffer};
  CardObject noVertices_{CardKind::VertexArray};
  int width_ = 0, height_ = 0, samples_ = 0, shadowSize_ = 0;
};
