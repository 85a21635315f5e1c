/*
 * Draws the scene for the cameras in turn and the interface over it. Draw fills the background,
 * paints the scene anew only if the camera, its view or the scene's change count differ from the
 * last painting, and then blends the kept picture in plain_ over the target. Paint depends on its
 * order: Gather sorts what is seen into lists and sets covered_, the shadow map follows, and the
 * lists are drawn into a buffer with several samples, which Resolve mixes into plain_. Clearing,
 * resolving and blending all keep to covered_. Whatever sets paintedBy_ to null during a painting
 * forces another one at the next Draw.
 */
#include "engine/render/scene_renderer.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <optional>

#include "engine/render/camera.h"
#include "engine/render/card_drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/light.h"
#include "engine/render/marker_measures.h"
#include "engine/render/scene_painting.h"
#include "engine/render/shaders.h"
#include "engine/scene/scene_object.h"

using namespace render;

namespace {

constexpr float finerFromPixels = 7.f;  // for a centimetre

RenderEffect ambientOcclusion("AmbientOcclusion");

enum OverlayKind { lines, markers, chosenMarkers, paintings };  // from the lowest to the topmost

// Lamps are added up in linear light, not in stored colour values: a stored 0.5 becomes about
// 0.22.
float ToLight(float value) { return std::pow(value, 2.2f); }
Vec3 ToLight(const Color& color) { return {ToLight(color.r), ToLight(color.g), ToLight(color.b)}; }

// Light turns redder the farther it has to go through skin.
Vec3 ReachOf(float softness) { return softness * Vec3(1.6f, 1, 0.65f); }

// The lamp with the shadow comes first. A scene without lamps is lit like a plate in a book: from
// the upper left front, with a soft fill from the right and a faint rim.
std::vector<Lamp> LampsFor(Vec3 right, Vec3 up, Vec3 forward) {
  std::vector<Lamp> lamps;
  for (const Light* light : Shown<Light>::All()) {
    // Lamp directions point from the thing to the lamp, against the way the light shines, hence
    // the minus.
    lamps.push_back({-light->object->GetTransform().Forward(),
                     ToLight(light->color) * light->intensity.Get(), ReachOf(light->softness),
                     light->shadowType, light->shadowResolution});
  }
  if (lamps.empty()) {
    const auto towards = [&](float x, float y, float z) {
      // Relative to the camera, so this light follows the view. A positive z lies on the viewer's
      // side; the third lamp, with -0.75, stands behind the thing and gives the rim.
      return glm::normalize(right * x + up * y - forward * z);
    };
    lamps = {{towards(-0.62f, 0.66f, 0.62f), Vec3(1.06f, 1, 0.93f), ReachOf(0.12f), 2, -1},
             {towards(0.9f, 0.05f, 0.5f), Vec3(0.20f, 0.185f, 0.17f), Vec3(0.3f), 0, -1},
             {towards(0.55f, 0.45f, -0.75f), Vec3(0.27f, 0.285f, 0.3f), Vec3(0), 0, -1}};
  }
  // Paint gives the shadow map only the front lamp. The sort is stable, so lamps that are alike in
  // this keep their order.
  std::ranges::stable_sort(
      lamps, [](const auto& a, const auto& b) { return (a.shadowType > 0) > (b.shadowType > 0); });
  // UseLights has arrays for four lamps. Cutting after the sort keeps the lamp with the shadow.
  if (lamps.size() > 4) lamps.resize(4);
  return lamps;
}

// The part of the screen around a box, or nothing known if a part of it is beside the camera.
std::optional<Rect> OnScreen(const Mat4& toPixels, const Bounds& bounds) {
  Vec2 low(1e9f), high(-1e9f);
  for (int i = 0; i < 8; ++i) {
    const Vec3 corner(i & 1 ? bounds.high.x : bounds.low.x, i & 2 ? bounds.high.y : bounds.low.y,
                      i & 4 ? bounds.high.z : bounds.low.z);
    const Vec4 pixel = toPixels * Vec4(corner, 1);
    // At or behind the plane of the eye the division by w would flip the point or throw it far
    // away. Callers then reckon with the whole viewport.
    if (pixel.w <= 1e-3f) return std::nullopt;
    low = glm::min(low, Vec2(pixel) / pixel.w), high = glm::max(high, Vec2(pixel) / pixel.w);
  }
  return Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

Rect Around(const Rect& a, const Rect& b) {
  // An empty rectangle is the start of a union. Without this test its corner at 0, 0 would be
  // drawn in as well.
  if (a.width <= 0) return b;
  const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
  return {x, y, std::max(a.Right(), b.Right()) - x, std::max(a.Top(), b.Top()) - y};
}

// The casts cut off fractions, so callers pass rectangles that are already on whole pixels, like
// covered_ and the rounded area of the view.
void Scissor(const Rect& rect) {
  glEnable(GL_SCISSOR_TEST);
  glScissor(static_cast<int>(rect.x), static_cast<int>(rect.y), static_cast<int>(rect.width),
            static_cast<int>(rect.height));
}
void Viewport(const Rect& rect) {
  glViewport(static_cast<int>(rect.x), static_cast<int>(rect.y), static_cast<int>(rect.width),
             static_cast<int>(rect.height));
}

const std::string colorName = "_Color", highlightName = "_highlight", outlineName = "_Outline";

// Needs a material; Gather has dropped the renderers without one before it asks.
bool IsFloorShadow(const MeshRenderer& renderer) {
  return renderer.GetMaterial()->shader == "shadow";
}
bool IsSeeThrough(const MeshRenderer& renderer) {
  return renderer.opacity < 1 || renderer.GetMaterial()->IsSeeThrough();
}

}  // namespace

const std::vector<RenderEffect*>& RenderEffects() {
  static const std::vector<RenderEffect*> effects{&ambientOcclusion};
  return effects;
}

SceneRenderer& SceneRenderer::Get() {
  static SceneRenderer renderer;
  return renderer;
}

void SceneRenderer::Draw(const Camera& camera, bool isFirst) {
  TidyCard();
  RenderTexture* const former = RenderTexture::Active();
  if (camera.target->Get()) RenderTexture::SetActive(camera.target->Get());
  const Target target = ActiveTarget();

  const Transform& place = camera.object->GetTransform();
  const Mat4 projection = camera.Projection();
  View view;
  view.toClip = projection * camera.ToView();
  view.toPixels = camera.ToPixels();
  view.eye = place.Position();
  view.forward = place.Forward();
  // In a perspective projection this element carries the depth into w; in a parallel one w stays 1
  // and the element is 0.
  view.isOrthographic = projection[2][3] == 0;
  const Rect pixels = camera.PixelRect();
  // The edges are rounded, not the size, so that neighbouring viewports meet without a gap: from
  // 100.4 to 150.6 becomes 100 to 151, and the next one also starts at 151.
  view.area = {std::round(pixels.x), std::round(pixels.y), 0, 0};
  view.area.width = std::round(pixels.Right()) - view.area.x;
  view.area.height = std::round(pixels.Top()) - view.area.y;
  // Clip space is two units high, hence half the height: 1000 pixels and a factor of 2 give 1000
  // pixels for one unit at distance one.
  view.perUnit = pixels.height / 2 * projection[1][1];
  view.width = target.width, view.height = target.height;
  view.unit = pixelsPerUnit;

  glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
  FillBackground(camera, view, isFirst);
  // Only one picture is kept, so cameras that take turns paint anew each time. The view includes
  // the target's size, so a resized target counts as a change too.
  if (paintedBy_ != &camera || painted_ != view || paintedChanges_ != sceneChanges) {
    Paint(camera, view);
  }
  if (covered_.width > 0) Finish(view, target.framebuffer);
  // Clears obey the scissor, so one left on would confine those that come later.
  glDisable(GL_SCISSOR_TEST);
  RenderTexture::SetActive(former);
}

void SceneRenderer::Paint(const Camera& camera, const View& view) {
  // Noted before the painting starts, because Gather and DrawMesh may take the owner away again;
  // set afterwards, it would undo that.
  paintedBy_ = &camera, painted_ = view, paintedChanges_ = sceneChanges;
  Gather(camera, view);
  // plain_ keeps its old content here, but Draw skips Finish when nothing is covered.
  if (covered_.width <= 0) return;
  const Transform& place = camera.object->GetTransform();
  lamps_ = LampsFor(place.Right(), place.Up(), view.forward);
  // Comes before PrepareBuffers, which binds the framebuffer that the drawing below goes into.
  shadow_.Draw(lamps_.front(), casting_, view);
  PrepareBuffers(view.width, view.height);
  Viewport(view.area);
  for (const MeshRenderer* renderer : solid_) DrawMesh(*renderer, view);
  // Only after all solid things, so that the depth buffer is complete and an outline blends over
  // finished surfaces.
  for (const MeshRenderer* renderer : solid_) DrawOutline(*renderer, view);
  // Floor shadows and overlays are tested against the depth but leave none, so they can't hide
  // what is drawn after them.
  glDepthMask(GL_FALSE);
  for (const MeshRenderer* renderer : floorShadows_) DrawMesh(*renderer, view);
  // Things seen through a surface must already be there when it is blended over them. Without such
  // surfaces the pass in front is enough.
  if (!seeThrough_.empty()) DrawOverlays(view, Pass::Behind);
  for (const MeshRenderer* renderer : seeThrough_) DrawSeeThrough(*renderer, view);
  DrawOverlays(view, Pass::InFront);
  Resolve();
}

void SceneRenderer::FillBackground(const Camera& camera, const View& view, bool isFirst) {
  const Color top = camera.background;
  // A bottom colour with no alpha counts as not set, and the background is the top colour
  // throughout.
  const Color chosen = camera.backgroundBottom, bottom = chosen.a > 0 ? chosen : top;
  const Rect whole{0, 0, static_cast<float>(view.width), static_cast<float>(view.height)};
  // A later camera with a clear background leaves standing what earlier ones drew.
  if (!isFirst && top.a <= 0) return;
  const Rect area = isFirst ? whole : view.area;
  glDepthMask(GL_FALSE);
  glDisable(GL_DEPTH_TEST);
  // The background replaces what the target held, alpha included.
  glDisable(GL_BLEND);
  Viewport(area);
  Scissor(area);
  Shader& shader = SceneShaders::Get().background;
  shader.Use();
  Set(shader, "top", top);
  Set(shader, "bottom", bottom);
  // One triangle without vertex data. Core OpenGL wants a vertex array bound even so.
  glBindVertexArray(noVertices_.Get());
  glDrawArrays(GL_TRIANGLES, 0, 3);
}

void SceneRenderer::Cover(const View& view, const Bounds& bounds) {
  covered_ = Around(covered_, OnScreen(view.toPixels, bounds).value_or(view.area));
}

void SceneRenderer::Gather(const Camera& camera, const View& view) {
  solid_.clear(), floorShadows_.clear(), seeThrough_.clear(), casting_.clear(), overlays_.clear();
  covered_ = {};
  // The layers are a bit mask: layer 3 is seen if the bit worth 8 is set. The & 31 keeps the shift
  // within the mask's range, so layer 33 tests bit 1.
  const auto isSeen = [&](int layer) { return (camera.layers >> (layer & 31) & 1) != 0; };
  // The depth along the view direction, not the straight distance: things on a plane parallel to
  // the screen count as equally far.
  const auto distanceTo = [&](Vec3 place) { return glm::dot(place - view.eye, view.forward); };
  for (const Renderer* renderer : Shown<Renderer>::All()) {
    const Material* material = renderer->GetMaterial();
    if (!material || !isSeen(renderer->object->layer)) continue;
    // Comes before the test of the opacity, so even an invisible renderer of this sort keeps the
    // picture from being reused.
    if (renderer->object->GetRect()) paintedBy_ = nullptr;
    if (renderer->opacity <= 0) continue;
    if (const auto* marker = dynamic_cast<const MarkerRenderer*>(renderer)) {
      const Vec3 place = marker->object->GetTransform().Position();
      const Vec4 pixel = view.toPixels * Vec4(place, 1);
      if (pixel.w <= 0) continue;
      // A marker's size is steady on the screen, so its reach is reckoned in pixels around its
      // centre and not from its box in the world.
      const Vec2 at = Vec2(pixel) / pixel.w, reach(marker::farthestReach * view.unit);
      const Rect rect{at.x - reach.x, at.y - reach.y, reach.x * 2, reach.y * 2};
      if (rect.Intersect(view.area).width <= 0 || rect.Intersect(view.area).height <= 0) continue;
      covered_ = Around(covered_, rect);
      // With the same sorting order, a highlighted marker lies above the plain ones.
      const int kind = material->GetColor(highlightName).a > 0 ? chosenMarkers : markers;
      overlays_.push_back(
          {renderer->sortingOrder, kind, distanceTo(place), nullptr, marker, nullptr});
    } else if (const auto* line = dynamic_cast<const LineRenderer*>(renderer)) {
      if (line->points->size() < 2) continue;
      const Bounds bounds = line->WorldBounds();
      Cover(view, bounds);
      overlays_.push_back(
          {renderer->sortingOrder, lines, distanceTo(bounds.Center()), line, nullptr, nullptr});
    } else if (const auto* mesh = dynamic_cast<const MeshRenderer*>(renderer)) {
      if (!*mesh->mesh) continue;
      // Asked before the test against the viewport, since a thing outside it can still throw its
      // shadow into it. At an opacity of exactly 0.5 it casts none.
      if (mesh->shadowCasting != ShadowCasting::Off && mesh->opacity > 0.5f)
        casting_.push_back(mesh);
      if (mesh->shadowCasting == ShadowCasting::ShadowsOnly) continue;
      const Bounds bounds = mesh->WorldBounds();
      const auto rect = OnScreen(view.toPixels, bounds);
      // A missing rectangle means that the box reaches beside or behind the camera, so the mesh is
      // kept.
      if (rect && (rect->Intersect(view.area).width <= 0 || rect->Intersect(view.area).height <= 0))
        continue;
      // The floor shadow is asked first, so that a faded one doesn't land among the see-through
      // things, which write depth.
      covered_ = Around(covered_, rect.value_or(view.area));
      (IsFloorShadow(*mesh)  ? floorShadows_
       : IsSeeThrough(*mesh) ? seeThrough_
                             : solid_)
          .push_back(mesh);
    }
  }
  for (ScenePainting* painting : Shown<ScenePainting>::All()) {
    if (!isSeen(painting->Layer())) continue;
    // A painting tells only its centre, not its extent, so the whole viewport counts as covered.
    covered_ = view.area;
    paintedBy_ = nullptr;
    overlays_.push_back({painting->SortingOrder(), paintings, distanceTo(painting->Center()),
                         nullptr, nullptr, painting});
  }
  // The sorting order decides first, then the kind, then the distance. Within one order all lines
  // lie below all markers, and a marker at depth 40 is drawn before one at 30.
  std::ranges::sort(overlays_, [](const Overlay& a, const Overlay& b) {
    if (a.order != b.order) return a.order < b.order;
    return a.kind != b.kind ? a.kind < b.kind : a.distance > b.distance;
  });
  // From far to near, because they write depth: a near one drawn first would cut out those behind
  // it.
  std::ranges::sort(seeThrough_, std::greater(), [&](const MeshRenderer* renderer) {
    return distanceTo(renderer->WorldBounds().Center());
  });
  if (covered_.width > 0) {
    // The margin leaves room for the width of lines and outlines, which the boxes don't count. An
    // edge at 10.3 moves to 6 on the left, one at 20.2 to 25 on the right.
    const float x = std::floor(covered_.x - 4), y = std::floor(covered_.y - 4);
    covered_ = Rect{x, y, std::ceil(covered_.Right() + 4) - x, std::ceil(covered_.Top() + 4) - y}
                   .Intersect(view.area);
  }
  // The others test only the width, so a rectangle without height is emptied altogether.
  if (covered_.height <= 0) covered_ = {};
}

void SceneRenderer::PrepareBuffers(int width, int height) {
  GLint most = 1;
  glGetIntegerv(GL_MAX_SAMPLES, &most);
  const int samples = std::clamp(graphicsSettings.samples, 1, static_cast<int>(most));
  // Storage is made anew only if the objects are missing or the size or the number of samples has
  // changed. The number is compared after clamping, so a wish beyond the card's limit doesn't
  // count as a change each time.
  const bool isNew = framebuffer_.IsMissing() || width != width_ || height != height_;
  if (isNew || samples != samples_) {
    width_ = width, height_ = height, samples_ = samples;
    BindPlainTexture(0, plain_.Get());
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, plainFramebuffer_.Get());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, plain_.Get(), 0);
    // Zero asks for a plain buffer; OpenGL may round a request for one sample up to more.
    const int several = samples > 1 ? samples : 0;
    glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_.Get());
    glBindRenderbuffer(GL_RENDERBUFFER, color_.Get());
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, several, GL_RGBA8, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_RENDERBUFFER, color_.Get());
    glBindRenderbuffer(GL_RENDERBUFFER, depth_.Get());
    glRenderbufferStorageMultisample(GL_RENDERBUFFER, several, GL_DEPTH_COMPONENT24, width, height);
    glFramebufferRenderbuffer(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_RENDERBUFFER, depth_.Get());
  }
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_.Get());
  // Confines the clear below. Old pixels outside remain, but Resolve and Finish don't read them.
  Scissor(covered_);
  // glClear leaves the depth alone while its mask is off, and DrawOverlays turned it off at the
  // end of the last painting.
  glDepthMask(GL_TRUE);
  // Wholly transparent, so that Finish lets the background through where nothing was drawn.
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  glEnable(GL_DEPTH_TEST);
  // Equal depth has to pass: DrawSeeThrough draws the same surface twice, first its depth and then
  // its colour.
  glDepthFunc(GL_LEQUAL);
  glFrontFace(GL_CW);  // on the screen, what faces the viewer runs clockwise
  // For colours already multiplied by their alpha. Finish blends the same way, so that edges keep
  // their weight.
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

// Mixes the samples of each pixel. Phones needn't write the samples themselves to their memory.
void SceneRenderer::Resolve() {
  const auto x0 = static_cast<int>(covered_.x), y0 = static_cast<int>(covered_.y);
  const auto x1 = static_cast<int>(covered_.Right()), y1 = static_cast<int>(covered_.Top());
  constexpr GLenum depth = GL_DEPTH_ATTACHMENT, color = GL_COLOR_ATTACHMENT0;
  glDisable(GL_SCISSOR_TEST);
  // The depth is of no use after the painting. This must come while framebuffer_ is still bound
  // for drawing.
  glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, &depth);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, plainFramebuffer_.Get());
  // Source and target have the same rectangle and the same format, as OpenGL ES demands when
  // samples are mixed. framebuffer_ is still bound for reading.
  glBlitFramebuffer(x0, y0, x1, y1, x0, y0, x1, y1, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  // Only after the blit, which still needs the samples. From here on plain_ alone holds the
  // picture.
  glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 1, &color);
}

void SceneRenderer::Finish(const View& view, GLuint framebuffer) {
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
  // The whole target and not the camera's area, since plain_ is as large as the target and its
  // pixels must fall on the same places. The scissor cuts out the part.
  glViewport(0, 0, view.width, view.height);
  Scissor(covered_);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
  glEnable(GL_BLEND);
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
  SceneShaders::Get().finish.Use({"picture"});
  BindPlainTexture(0, plain_.Get());
  glBindVertexArray(noVertices_.Get());
  glDrawArrays(GL_TRIANGLES, 0, 3);
}

void SceneRenderer::UseLights(Shader& shader) {
  Vec3 directions[4]{}, colors[4]{}, reaches[4]{};
  int count = 0;
  for (const Lamp& lamp : lamps_) {
    directions[count] = lamp.direction, reaches[count] = lamp.reach;
    // Each channel is dimmed by its own reach: a softness of 0.12 gives red a reach of 0.192, so
    // red is divided by 1.192 but blue only by 1.078.
    colors[count++] = lamp.color / (1.f + lamp.reach);
  }
  // The first lamp by itself, the one that the shadow map was drawn for.
  glUniform3fv(shader.Find("shadowLamp"), 1, &directions[0][0]);
  glUniform3fv(shader.Find("lampDirections"), count, &directions[0][0]);
  glUniform3fv(shader.Find("lampColors"), count, &colors[0][0]);
  glUniform3fv(shader.Find("lampReaches"), count, &reaches[0][0]);
  Set(shader, "occlusion", ambientOcclusion.isActive ? 1.f : 0.f);
  shadow_.UseIn(shader, 1);
}

const Mesh& SceneRenderer::LevelFor(const MeshRenderer& renderer, const View& view) const {
  const Mesh* fine = renderer.fineMesh->Get();
  if (!fine) return **renderer.mesh;
  const Bounds bounds = renderer.WorldBounds();
  // The point of the box closest to the eye. If the eye is inside, that is the eye itself, and the
  // distance is raised from 0 to 1.
  const Vec3 nearest = glm::clamp(view.eye, bounds.low, bounds.high);
  const float distance = view.isOrthographic ? 1 : std::max(glm::distance(nearest, view.eye), 1.f);
  // The tones of a skin lie in its corners, so the fine mesh is to it what the top level is to a
  // texture: each level that is skipped keeps it away until one is four times as close.
  const float least = finerFromPixels * std::pow(4.f, graphicsSettings.skippedMipmaps);
  // With 1000 pixels per unit and a distance of 100, a centimetre has 10 pixels, more than 7, so
  // the fine mesh is shown. With one skipped level the limit is 28, and the distance must fall
  // below about 36.
  return view.perUnit / distance > least ? *fine : **renderer.mesh;
}

void SceneRenderer::DrawMesh(const MeshRenderer& renderer, const View& view) {
  const Material& material = *renderer.GetMaterial();
  SceneShaders& shaders = SceneShaders::Get();
  const bool isSkin = material.shader == "skin", isOval = IsFloorShadow(renderer);
  const Mesh& mesh = LevelFor(renderer, view);
  // Depends on the mesh chosen above, so a change to the fine mesh can also change the shader.
  const auto shadow = shadow_.IsEmpty()        ? SceneShaders::Shadow::None
                      : HasManyTriangles(mesh) ? SceneShaders::Shadow::OfCorners
                                               : SceneShaders::Shadow::OfPixels;
  static const std::string pictureName = "_MainTex";
  const Texture* picture = material.GetTexture(pictureName);
  // Any other shader name ends up with the flat one.
  Shader& shader = isSkin   ? shaders.Skin(shadow, picture, lamps_.size())
                   : isOval ? shaders.ovalShadow
                            : shaders.flat;
  shader.Use({"picture", "shadow"});
  const Mat4& toWorld = renderer.object->GetTransform().ToWorld();
  Set(shader, "toWorld", toWorld);
  Set(shader, "toClip", view.toClip);
  Color tint = material.GetColor(colorName);
  tint.a *= renderer.opacity;
  if (isSkin) {
    UseLights(shader);
    // Only skin is lit, so only its tint is turned into linear light; the alpha stays as it is.
    const Vec3 linear = ToLight(tint);
    tint = {linear.r, linear.g, linear.b, tint.a};
  }
  Set(shader, "tint", tint);
  Set(shader, "highlight", material.GetColor(highlightName));
  Set(shader, "hasPicture", picture ? 1.f : 0.f);
  if (picture) BindTexture(0, *picture);
  // A camera or a video may draw into such a texture without the scene changing, so the picture
  // can't be reused. The cast gives null if there is no picture.
  if (dynamic_cast<const RenderTexture*>(picture)) paintedBy_ = nullptr;
  const Vec2 offset = material.GetTextureOffset(pictureName);
  glUniform2f(shader.Find("textureOffset"), offset.x, offset.y);
  glEnable(
      GL_CULL_FACE);  // also of the floor's shadow, which would veil all that is seen from below
  (isOval || IsSeeThrough(renderer) ? glEnable : glDisable)(GL_BLEND);
  DrawSeenTriangles(mesh, toWorld, view.toClip, view.EyeOrDirection());
}

// The inside of a slightly larger shape, which stands out only around the thing itself.
void SceneRenderer::DrawOutline(const MeshRenderer& renderer, const View& view) {
  const Material& material = *renderer.GetMaterial();
  const Color color = material.GetColor(outlineName);
  if (color.a <= 0) return;
  Shader& shader = SceneShaders::Get().outline;
  shader.Use({"picture"});
  Set(shader, "toWorld", renderer.object->GetTransform().ToWorld());
  Set(shader, "toClip", view.toClip);
  Set(shader, "tint", color);
  Set(shader, "highlight", transparent);
  Set(shader, "hasPicture", 0.f);
  // Half the viewport turns pixels into clip units: at 800 pixels across, one pixel is 1/400. The
  // width is given in units of the interface.
  Set(shader, "outline",
      Vec4(view.area.Size() / 2.f, material.GetNumber("_OutlineWidth") * view.unit, 0));
  glEnable(GL_BLEND);
  glEnable(GL_CULL_FACE);
  glCullFace(GL_FRONT);
  // All triangles, since those turned away from the viewer are the ones that show here.
  DrawTriangles(LevelFor(renderer, view));
  // The other methods turn culling on without naming a side and count on the back being culled.
  glCullFace(GL_BACK);
}

// Each see-through thing shows only its front, over all that is behind it.
void SceneRenderer::DrawSeeThrough(const MeshRenderer& renderer, const View& view) {
  const Mat4& toWorld = renderer.object->GetTransform().ToWorld();
  Shader& shader = SceneShaders::Get().depth;
  shader.Use();
  Set(shader, "toWorld", toWorld);
  Set(shader, "toClip", view.toClip);
  // The overlays turned this off. The depth written here also hides the parts of overlays that lie
  // behind, in the pass in front.
  glDepthMask(GL_TRUE);
  glEnable(GL_CULL_FACE);
  // First the depth alone, so that DrawMesh then colours just the nearest surface and hidden folds
  // don't blend in a second time. Both must use the same mesh and matrices, or their depths won't
  // match.
  glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
  DrawSeenTriangles(LevelFor(renderer, view), toWorld, view.toClip, view.EyeOrDirection());
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  DrawMesh(renderer, view);
  DrawOutline(renderer, view);
}

void SceneRenderer::DrawOverlays(const View& view, Pass pass) {
  glEnable(GL_BLEND);
  glDisable(GL_CULL_FACE);
  glDepthMask(GL_FALSE);
  // What paints itself is drawn once, in the first pass that there is.
  const bool paints = pass == Pass::Behind || seeThrough_.empty();
  for (const Overlay& overlay : overlays_) {
    // Overlays in a row of the same kind are gathered and drawn together. Before another kind
    // comes, the gathered ones must be drawn, or they would land above it: line, line, marker,
    // line makes three batches. A painting ends both.
    if (!overlay.line) lines_.Draw();
    if (!overlay.marker) markers_.Draw();
    if (overlay.line) lines_.Add(*overlay.line, view, pass);
    if (overlay.marker) markers_.Add(*overlay.marker, view, pass);
    if (overlay.painting && paints) DrawPainting(*overlay.painting, view);
  }
  // The last batch has no successor that would cause it to be drawn.
  lines_.Draw();
  markers_.Draw();
}

void SceneRenderer::DrawPainting(ScenePainting& painting, const View& view) {
  // The painting's placements lead to pixels of the whole target, not of the camera's area. The
  // area is set again below for the lines and markers that follow.
  glViewport(0, 0, view.width, view.height);
  painter_.BeginInScene(view.width, view.height);
  painting.Paint(painter_, view.toPixels);
  painter_.End();
  Viewport(view.area);
}

void DrawPicture(const std::function<void(Painter&)>& paintInterface) {
  SceneRenderer& renderer = SceneRenderer::Get();
  // A copy, so that sorting leaves the list of shown cameras as it is.
  std::vector<Camera*> cameras = Shown<Camera>::All();
  // Those that draw into textures come first: the others may show these.
  std::ranges::stable_sort(cameras, [](const Camera* a, const Camera* b) {
    const bool aIsApart = a->target->Get(), bIsApart = b->target->Get();
    return aIsApart != bIsApart ? aIsApart : a->drawOrder < b->drawOrder;
  });
  bool isFirst = true;
  for (const Camera* camera : cameras) {
    const bool isApart = camera->target->Get();
    // A camera with its own texture always fills all of it and doesn't use up the first turn on
    // the screen: for one texture and two screen cameras the values are true, true, false.
    renderer.Draw(*camera, isApart || isFirst);
    if (!isApart) isFirst = false;
  }
  TidyCard();
  renderer.Painter().Begin();
  // No camera drew to the screen, so nothing has covered the last picture yet.
  if (isFirst) {
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  paintInterface(renderer.Painter());
  renderer.Painter().End();
}
