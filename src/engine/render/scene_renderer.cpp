#include "engine/render/scene_renderer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>
#include <optional>
#include <unordered_map>

#include "engine/render/camera.h"
#include "engine/render/graphics.h"
#include "engine/render/light.h"
#include "engine/render/mesh_on_card.h"
#include "engine/render/scene_painting.h"
#include "engine/render/shaders.h"
#include "engine/scene/scene_object.h"

namespace {

constexpr float largestHalo = 22;       // units around a marker's place that it may cover
constexpr float finerFromPixels = 7.f;  // for a centimetre

RenderEffect ambientOcclusion("AmbientOcclusion");

enum OverlayKind { lines, markers, chosenMarkers, paintings };  // from the lowest to the topmost

float ToLight(float value) { return std::pow(value, 2.2f); }
Vec3 ToLight(const Color& color) { return {ToLight(color.r), ToLight(color.g), ToLight(color.b)}; }

void Set(Shader& shader, const char* name, const Mat4& value) {
  glUniformMatrix4fv(shader.Find(name), 1, GL_FALSE, &value[0][0]);
}
void Set(Shader& shader, const char* name, const Vec4& value) {
  glUniform4f(shader.Find(name), value.x, value.y, value.z, value.w);
}
void Set(Shader& shader, const char* name, const Color& value) {
  glUniform4f(shader.Find(name), value.r, value.g, value.b, value.a);
}
void Set(Shader& shader, const char* name, float value) { glUniform1f(shader.Find(name), value); }

// Light turns redder the farther it has to go through skin.
Vec3 ReachOf(float softness) { return softness * Vec3(1.6f, 1, 0.65f); }

// The lamp with the shadow comes first. A scene without lamps is lit like a plate in a book: from
// the upper left front, with a soft fill from the right and a faint rim.
std::vector<SceneRenderer::Lamp> LampsFor(Vec3 right, Vec3 up, Vec3 forward) {
  std::vector<SceneRenderer::Lamp> lamps;
  for (const Light* light : Shown<Light>::All()) {
    lamps.push_back({-light->object->GetTransform().Forward(),
                     ToLight(light->color) * light->intensity.Get(), ReachOf(light->softness),
                     light->shadowType, light->shadowResolution});
  }
  if (lamps.empty()) {
    const auto towards = [&](float x, float y, float z) {
      return glm::normalize(right * x + up * y - forward * z);
    };
    lamps = {{towards(-0.62f, 0.66f, 0.62f), Vec3(1.06f, 1, 0.93f), ReachOf(0.12f), 2, -1},
             {towards(0.9f, 0.05f, 0.5f), Vec3(0.20f, 0.185f, 0.17f), Vec3(0.3f), 0, -1},
             {towards(0.55f, 0.45f, -0.75f), Vec3(0.27f, 0.285f, 0.3f), Vec3(0), 0, -1}};
  }
  std::ranges::stable_sort(
      lamps, [](const auto& a, const auto& b) { return (a.shadowType > 0) > (b.shadowType > 0); });
  if (lamps.size() > 4) lamps.resize(4);
  return lamps;
}

constexpr size_t manyCorners = 30000;

void Send(GLenum kind, CardObject& buffer, const auto& list, GLenum use) {
  glBindBuffer(kind, buffer.Get());
  glBufferData(kind, static_cast<GLsizeiptr>(list.size() * sizeof(list[0])), list.data(), use);
}

Mesh::OnCard& Bind(const Mesh& constMesh) {
  auto& mesh = const_cast<Mesh&>(constMesh);
  if (!mesh.onCard) mesh.onCard = std::make_unique<Mesh::OnCard>();
  Mesh::OnCard& side = *mesh.onCard;
  const bool isMissing = side.vertices.IsMissing();
  glBindVertexArray(side.vertices.Get());
  if (!isMissing) return side;
  const auto attribute = [](GLuint place, int count, GLenum type, size_t stride, size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, type != GL_FLOAT, static_cast<GLsizei>(stride),
                          reinterpret_cast<const void*>(offset));
  };
  Send(GL_ARRAY_BUFFER, side.corners, mesh.Corners(), GL_STATIC_DRAW);
  attribute(0, 3, GL_FLOAT, sizeof(Mesh::Corner), offsetof(Mesh::Corner, position));
  attribute(1, 4, GL_INT_2_10_10_10_REV, sizeof(Mesh::Corner), offsetof(Mesh::Corner, normal));
  attribute(2, 4, GL_UNSIGNED_BYTE, sizeof(Mesh::Corner), offsetof(Mesh::Corner, skin));
  if (!mesh.texturePlaces.empty()) {
    Send(GL_ARRAY_BUFFER, side.texturePlaces, mesh.texturePlaces, GL_STATIC_DRAW);
    attribute(3, 2, GL_FLOAT, sizeof(Vec2), 0);
  }
  Send(GL_ELEMENT_ARRAY_BUFFER, side.triangles, mesh.Triangles(), GL_STATIC_DRAW);
  return side;
}

void DrawTriangles(const Mesh& mesh) {
  glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, Bind(mesh).triangles.Get());
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(mesh.Triangles().size()), GL_UNSIGNED_INT,
                 nullptr);
}

// Leaves out what faces away or lies beside the picture, where that saves something.
void DrawSeenTriangles(const Mesh& mesh, const Mat4& toWorld, const Mat4& toClip, Vec4 eye) {
  if (mesh.Triangles().size() < manyCorners) return DrawTriangles(mesh);
  Mesh::OnCard& side = Bind(mesh);
  if (!side.groups) side.groups = std::make_unique<TriangleGroups>(mesh);
  const auto& seen = side.groups->Select(toClip * toWorld, glm::inverse(toWorld) * eye);
  if (seen.empty()) return;
  Send(GL_ELEMENT_ARRAY_BUFFER, side.seenTriangles, seen, GL_STREAM_DRAW);
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(seen.size()), GL_UNSIGNED_INT, nullptr);
}

// The part of the screen around a box, or nothing known if a part of it is beside the camera.
std::optional<Rect> OnScreen(const Mat4& toPixels, const Bounds& bounds) {
  Vec2 low(1e9f), high(-1e9f);
  for (int i = 0; i < 8; ++i) {
    const Vec3 corner(i & 1 ? bounds.high.x : bounds.low.x, i & 2 ? bounds.high.y : bounds.low.y,
                      i & 4 ? bounds.high.z : bounds.low.z);
    const Vec4 pixel = toPixels * Vec4(corner, 1);
    if (pixel.w <= 1e-3f) return std::nullopt;
    low = glm::min(low, Vec2(pixel) / pixel.w), high = glm::max(high, Vec2(pixel) / pixel.w);
  }
  return Rect{low.x, low.y, high.x - low.x, high.y - low.y};
}

Rect Around(const Rect& a, const Rect& b) {
  if (a.width <= 0) return b;
  const float x = std::min(a.x, b.x), y = std::min(a.y, b.y);
  return {x, y, std::max(a.Right(), b.Right()) - x, std::max(a.Top(), b.Top()) - y};
}

void Scissor(const Rect& rect) {
  glEnable(GL_SCISSOR_TEST);
  glScissor(static_cast<int>(rect.x), static_cast<int>(rect.y), static_cast<int>(rect.width),
            static_cast<int>(rect.height));
}
void Viewport(const Rect& rect) {
  glViewport(static_cast<int>(rect.x), static_cast<int>(rect.y), static_cast<int>(rect.width),
             static_cast<int>(rect.height));
}

uint32_t Pack(const Color& color) {
  const auto byte = [](float value) {
    return static_cast<uint32_t>(std::clamp(value, 0.f, 1.f) * 255 + 0.5f);
  };
  return byte(color.r) | byte(color.g) << 8 | byte(color.b) << 16 | byte(color.a) << 24;
}

const std::string colorName = "_Color", casingName = "_Casing", highlightName = "_highlight",
                  outlineName = "_Outline";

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
  view.isOrthographic = projection[2][3] == 0;
  const Rect pixels = camera.PixelRect();
  view.area = {std::round(pixels.x), std::round(pixels.y), 0, 0};
  view.area.width = std::round(pixels.Right()) - view.area.x;
  view.area.height = std::round(pixels.Top()) - view.area.y;
  view.perUnit = pixels.height / 2 * projection[1][1];
  view.width = target.width, view.height = target.height;
  view.unit = pixelsPerUnit;

  glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
  FillBackground(camera, view, isFirst);
  if (paintedBy_ != &camera || painted_ != view || paintedChanges_ != sceneChanges) {
    Paint(camera, view);
  }
  if (covered_.width > 0) Finish(view, target.framebuffer);
  glDisable(GL_SCISSOR_TEST);
  RenderTexture::SetActive(former);
}

void SceneRenderer::Paint(const Camera& camera, const View& view) {
  paintedBy_ = &camera, painted_ = view, paintedChanges_ = sceneChanges;
  Gather(camera, view);
  if (covered_.width <= 0) return;
  const Transform& place = camera.object->GetTransform();
  lamps_ = LampsFor(place.Right(), place.Up(), view.forward);
  DrawShadowMap(view);
  PrepareBuffers(view.width, view.height);
  Viewport(view.area);
  for (const MeshRenderer* renderer : solid_) DrawMesh(*renderer, view);
  for (const MeshRenderer* renderer : solid_) DrawOutline(*renderer, view);
  DrawOverlays(view, false);
  DrawSeeThrough(view);
  Resolve();
}

void SceneRenderer::FillBackground(const Camera& camera, const View& view, bool isFirst) {
  const Color top = camera.background;
  const Color chosen = camera.backgroundBottom, bottom = chosen.a > 0 ? chosen : top;
  const Rect whole{0, 0, static_cast<float>(view.width), static_cast<float>(view.height)};
  if (!isFirst && top.a <= 0) return;
  const Rect area = isFirst ? whole : view.area;
  glDepthMask(GL_FALSE);
  glDisable(GL_DEPTH_TEST);
  glDisable(GL_BLEND);
  Viewport(area);
  Scissor(area);
  Shader& shader = SceneShaders::Get().background;
  shader.Use();
  Set(shader, "top", top);
  Set(shader, "bottom", bottom);
  glBindVertexArray(noVertices_.Get());
  glDrawArrays(GL_TRIANGLES, 0, 3);
}

void SceneRenderer::Cover(const View& view, const Bounds& bounds) {
  covered_ = Around(covered_, OnScreen(view.toPixels, bounds).value_or(view.area));
}

void SceneRenderer::Gather(const Camera& camera, const View& view) {
  solid_.clear(), seeThrough_.clear(), casting_.clear(), overlays_.clear();
  covered_ = {};
  const auto isSeen = [&](int layer) { return (camera.layers >> (layer & 31) & 1) != 0; };
  const auto distanceTo = [&](Vec3 place) { return glm::dot(place - view.eye, view.forward); };
  for (const Renderer* renderer : Shown<Renderer>::All()) {
    const Material* material = renderer->GetMaterial();
    if (!material || !isSeen(renderer->object->layer)) continue;
    if (renderer->object->GetRect()) paintedBy_ = nullptr;
    const auto* overlay = dynamic_cast<const OverlayRenderer*>(renderer);
    if (overlay && overlay->opacity <= 0) continue;
    if (const auto* marker = dynamic_cast<const MarkerRenderer*>(overlay)) {
      const Vec3 place = marker->object->GetTransform().Position();
      const Vec4 pixel = view.toPixels * Vec4(place, 1);
      if (pixel.w <= 0) continue;
      const Vec2 at = Vec2(pixel) / pixel.w, reach(largestHalo * view.unit);
      const Rect rect{at.x - reach.x, at.y - reach.y, reach.x * 2, reach.y * 2};
      if (rect.Intersect(view.area).width <= 0 || rect.Intersect(view.area).height <= 0) continue;
      covered_ = Around(covered_, rect);
      const int kind = material->GetColor(highlightName).a > 0 ? chosenMarkers : markers;
      overlays_.push_back(
          {renderer->sortingOrder, kind, distanceTo(place), nullptr, marker, nullptr});
    } else if (const auto* line = dynamic_cast<const LineRenderer*>(overlay)) {
      if (line->points->size() < 2) continue;
      const Bounds bounds = line->WorldBounds();
      Cover(view, bounds);
      overlays_.push_back(
          {renderer->sortingOrder, lines, distanceTo(bounds.Center()), line, nullptr, nullptr});
    } else if (const auto* mesh = dynamic_cast<const MeshRenderer*>(renderer)) {
      if (!*mesh->mesh) continue;
      if (mesh->shadowCasting != ShadowCasting::Off) casting_.push_back(mesh);
      if (mesh->shadowCasting == ShadowCasting::ShadowsOnly) continue;
      const Bounds bounds = mesh->WorldBounds();
      const auto rect = OnScreen(view.toPixels, bounds);
      if (rect && (rect->Intersect(view.area).width <= 0 || rect->Intersect(view.area).height <= 0))
        continue;
      covered_ = Around(covered_, rect.value_or(view.area));
      (material->IsSeeThrough() ? seeThrough_ : solid_).push_back(mesh);
    }
  }
  for (ScenePainting* painting : Shown<ScenePainting>::All()) {
    if (!isSeen(painting->Layer())) continue;
    covered_ = view.area;
    paintedBy_ = nullptr;
    overlays_.push_back({painting->SortingOrder(), paintings, distanceTo(painting->Center()),
                         nullptr, nullptr, painting});
  }
  std::ranges::sort(seeThrough_, std::greater(), [&](const MeshRenderer* renderer) {
    return distanceTo(renderer->WorldBounds().Center());
  });
  if (covered_.width > 0) {
    const float x = std::floor(covered_.x - 4), y = std::floor(covered_.y - 4);
    covered_ = Rect{x, y, std::ceil(covered_.Right() + 4) - x, std::ceil(covered_.Top() + 4) - y}
                   .Intersect(view.area);
  }
  if (covered_.height <= 0) covered_ = {};
}

void SceneRenderer::PrepareBuffers(int width, int height) {
  GLint most = 1;
  glGetIntegerv(GL_MAX_SAMPLES, &most);
  const int samples = std::clamp(graphicsSettings.samples, 1, static_cast<int>(most));
  const bool isNew = framebuffer_.IsMissing() || width != width_ || height != height_;
  if (isNew || samples != samples_) {
    width_ = width, height_ = height, samples_ = samples;
    BindPlainTexture(0, plain_.Get());
    glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA8, width, height, 0, GL_RGBA, GL_UNSIGNED_BYTE, nullptr);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_NEAREST);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_NEAREST);
    glBindFramebuffer(GL_FRAMEBUFFER, plainFramebuffer_.Get());
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_COLOR_ATTACHMENT0, GL_TEXTURE_2D, plain_.Get(), 0);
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
  Scissor(covered_);
  glDepthMask(GL_TRUE);
  glClearColor(0, 0, 0, 0);
  glClear(GL_COLOR_BUFFER_BIT | GL_DEPTH_BUFFER_BIT);
  glEnable(GL_DEPTH_TEST);
  glDepthFunc(GL_LEQUAL);
  glFrontFace(GL_CW);  // on the screen, what faces the viewer runs clockwise
  glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
}

// Mixes the samples of each pixel. Phones needn't write the samples themselves to their memory.
void SceneRenderer::Resolve() {
  const auto x0 = static_cast<int>(covered_.x), y0 = static_cast<int>(covered_.y);
  const auto x1 = static_cast<int>(covered_.Right()), y1 = static_cast<int>(covered_.Top());
  constexpr GLenum depth = GL_DEPTH_ATTACHMENT, color = GL_COLOR_ATTACHMENT0;
  glDisable(GL_SCISSOR_TEST);
  glInvalidateFramebuffer(GL_FRAMEBUFFER, 1, &depth);
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, plainFramebuffer_.Get());
  glBlitFramebuffer(x0, y0, x1, y1, x0, y0, x1, y1, GL_COLOR_BUFFER_BIT, GL_NEAREST);
  glInvalidateFramebuffer(GL_READ_FRAMEBUFFER, 1, &color);
}

void SceneRenderer::Finish(const View& view, GLuint framebuffer) {
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer);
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

// The map covers what can be seen of the casting things, so that it is sharp up close, too.
void SceneRenderer::DrawShadowMap(const View& view) {
  shadow_ = {};
  const Lamp& lamp = lamps_.front();
  const int kind = std::min(lamp.shadowType, graphicsSettings.shadowMode);
  if (kind <= 0 || casting_.empty()) return;
  Bounds bounds;
  for (const MeshRenderer* renderer : casting_) {
    const Bounds part = renderer->WorldBounds();
    bounds.Add(part.low), bounds.Add(part.high);
  }
  const float whole = glm::length(bounds.Size()) / 2;
  const float away = std::max(glm::dot(bounds.Center() - view.eye, view.forward), 1.f);
  const float seen =
      glm::length(view.area.Size()) / 2 / view.perUnit * (view.isOrthographic ? 1 : away);
  const float thickness = 20;
  const bool isClose = seen + thickness < whole;
  const float reach = isClose ? seen + thickness : whole;
  const Vec3 middle = isClose ? view.eye + view.forward * away : bounds.Center();

  const int resolution =
      lamp.shadowResolution < 0 ? graphicsSettings.shadowResolution : lamp.shadowResolution;
  shadow_.size = 256 << std::clamp(resolution, 0, 3);
  shadow_.isSoft = kind > 1;
  const Quat turn = RotationTowards(-lamp.direction);
  const Mat4 toLamp = glm::inverse(Placement(middle, turn, Vec3(reach, reach, whole * 2 + reach)));
  const Mat4 toHalf(Vec4(0.5f, 0, 0, 0), Vec4(0, 0.5f, 0, 0), Vec4(0, 0, 0.5f, 0),
                    Vec4(0.5f, 0.5f, 0.5f, 1));
  // What is a little behind still counts as lit, so that no thing stains itself.
  shadow_.toMap = toHalf * toLamp;
  shadow_.toMap[3].z -= 0.25f * glm::length(Vec3(toLamp[0].z, toLamp[1].z, toLamp[2].z));

  const bool isNew = shadowFramebuffer_.IsMissing();
  glBindFramebuffer(GL_FRAMEBUFFER, shadowFramebuffer_.Get());
  if (isNew || shadowSize_ != shadow_.size) {
    shadowSize_ = shadow_.size;
    BindPlainTexture(0, shadowMap_.Get());
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, shadowSize_, shadowSize_, 0,
                 GL_DEPTH_COMPONENT, GL_UNSIGNED_INT, nullptr);
    const auto set = [](GLenum name, int value) { glTexParameteri(GL_TEXTURE_2D, name, value); };
    set(GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    set(GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    set(GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    set(GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    set(GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    set(GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, shadowMap_.Get(), 0);
    const GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
  }
  glDisable(GL_SCISSOR_TEST);
  glDisable(GL_BLEND);
  glViewport(0, 0, shadowSize_, shadowSize_);
  glDepthMask(GL_TRUE);
  glEnable(GL_DEPTH_TEST);
  glClear(GL_DEPTH_BUFFER_BIT);
  glEnable(GL_CULL_FACE);
  glFrontFace(GL_CW);
  Shader& shader = SceneShaders::Get().depth;
  shader.Use();
  Set(shader, "toClip", toLamp);
  glEnable(GL_POLYGON_OFFSET_FILL);  // more where a surface lies askew to the lamp
  glPolygonOffset(3, 2);
  for (const MeshRenderer* renderer : casting_) {
    const bool isTwoSided = renderer->shadowCasting == ShadowCasting::TwoSided;
    (isTwoSided ? glDisable : glEnable)(GL_CULL_FACE);
    Set(shader, "toWorld", renderer->object->GetTransform().ToWorld());
    const Mesh* simple = renderer->shadowMesh->Get();
    DrawTriangles(simple ? *simple : **renderer->mesh);
  }
  glCullFace(GL_BACK);
}

void SceneRenderer::UseLights(Shader& shader) {
  Vec3 directions[4]{}, colors[4]{}, reaches[4]{};
  int count = 0;
  for (const Lamp& lamp : lamps_) {
    directions[count] = lamp.direction, reaches[count] = lamp.reach;
    colors[count++] = lamp.color / (1.f + lamp.reach);
  }
  glUniform3fv(shader.Find("shadowLamp"), 1, &directions[0][0]);
  glUniform3fv(shader.Find("lampDirections"), count, &directions[0][0]);
  glUniform3fv(shader.Find("lampColors"), count, &colors[0][0]);
  glUniform3fv(shader.Find("lampReaches"), count, &reaches[0][0]);
  Set(shader, "occlusion", ambientOcclusion.isActive ? 1.f : 0.f);
  Set(shader, "toShadow", shadow_.toMap);
  const float texel = shadow_.size > 0 ? 1 / static_cast<float>(shadow_.size) : 0;
  Set(shader, "shadowStep", texel * (shadow_.isSoft ? 1.5f : 0.25f));
}

const Mesh& SceneRenderer::LevelFor(const MeshRenderer& renderer, const View& view) const {
  const Mesh* fine = renderer.fineMesh->Get();
  if (!fine) return **renderer.mesh;
  const Bounds bounds = renderer.WorldBounds();
  const Vec3 nearest = glm::clamp(view.eye, bounds.low, bounds.high);
  const float distance = view.isOrthographic ? 1 : std::max(glm::distance(nearest, view.eye), 1.f);
  return view.perUnit / distance > finerFromPixels ? *fine : **renderer.mesh;
}

void SceneRenderer::DrawMesh(const MeshRenderer& renderer, const View& view) {
  const Material& material = *renderer.GetMaterial();
  SceneShaders& shaders = SceneShaders::Get();
  const bool isSkin = material.shader == "skin", isOval = material.shader == "shadow";
  const Mesh& mesh = LevelFor(renderer, view);
  const auto shadow = shadow_.size == 0                        ? SceneShaders::Shadow::None
                      : mesh.Triangles().size() >= manyCorners ? SceneShaders::Shadow::OfCorners
                                                               : SceneShaders::Shadow::OfPixels;
  static const std::string pictureName = "_MainTex";
  const Texture* picture = material.GetTexture(pictureName);
  Shader& shader = isSkin   ? shaders.Skin(shadow, picture, lamps_.size())
                   : isOval ? shaders.ovalShadow
                            : shaders.flat;
  shader.Use({"picture", "shadow"});
  const Mat4& toWorld = renderer.object->GetTransform().ToWorld();
  Set(shader, "toWorld", toWorld);
  Set(shader, "toClip", view.toClip);
  Color tint = material.GetColor(colorName);
  if (isSkin) {
    UseLights(shader);
    BindPlainTexture(1, shadowMap_.Get());
    const Vec3 linear = ToLight(tint);
    tint = {linear.r, linear.g, linear.b, tint.a};
  }
  Set(shader, "tint", tint);
  Set(shader, "highlight", material.GetColor(highlightName));
  Set(shader, "hasPicture", picture ? 1.f : 0.f);
  if (picture) BindTexture(0, *picture);
  if (dynamic_cast<const RenderTexture*>(picture)) paintedBy_ = nullptr;
  const Vec2 offset = material.GetTextureOffset(pictureName);
  glUniform2f(shader.Find("textureOffset"), offset.x, offset.y);
  (isOval ? glDisable : glEnable)(GL_CULL_FACE);
  (material.IsSeeThrough() ? glEnable : glDisable)(GL_BLEND);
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
  Set(shader, "outline",
      Vec4(view.area.Size() / 2.f, material.GetNumber("_OutlineWidth") * view.unit, 0));
  glEnable(GL_BLEND);
  glEnable(GL_CULL_FACE);
  glCullFace(GL_FRONT);
  DrawTriangles(LevelFor(renderer, view));
  glCullFace(GL_BACK);
}

// Each see-through thing shows only its front, over all that is behind it. What lies over the body
// first leaves its depth, so that they don't cover it.
void SceneRenderer::DrawSeeThrough(const View& view) {
  if (seeThrough_.empty()) return;
  glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
  DrawOverlays(view, true);
  glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
  for (const MeshRenderer* renderer : seeThrough_) {
    const bool isOval = renderer->GetMaterial()->shader == "shadow";
    glDepthMask(isOval ? GL_FALSE : GL_TRUE);
    if (!isOval) {
      glColorMask(GL_FALSE, GL_FALSE, GL_FALSE, GL_FALSE);
      Shader& shader = SceneShaders::Get().depth;
      shader.Use();
      const Mat4& toWorld = renderer->object->GetTransform().ToWorld();
      Set(shader, "toWorld", toWorld);
      Set(shader, "toClip", view.toClip);
      glEnable(GL_CULL_FACE);
      DrawSeenTriangles(LevelFor(*renderer, view), toWorld, view.toClip, view.EyeOrDirection());
      glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    }
    DrawMesh(*renderer, view);
    DrawOutline(*renderer, view);
  }
  glDisable(GL_POLYGON_OFFSET_FILL);
}

// Lines first, then markers, with the chosen ones on top, then what paints itself.
void SceneRenderer::DrawOverlays(const View& view, bool onlyDepth) {
  std::ranges::sort(overlays_, [](const Overlay& a, const Overlay& b) {
    if (a.order != b.order) return a.order < b.order;
    return a.kind != b.kind ? a.kind < b.kind : a.distance > b.distance;
  });
  glEnable(GL_BLEND);
  glDisable(GL_CULL_FACE);
  glDepthMask(onlyDepth ? GL_TRUE : GL_FALSE);
  SceneShaders& shaders = SceneShaders::Get();
  for (size_t begin = 0, end = 0; begin < overlays_.size(); begin = end) {
    const Overlay& first = overlays_[begin];
    end = begin + 1;
    if (first.painting) {
      if (onlyDepth) continue;
      glViewport(0, 0, view.width, view.height);
      painter_.BeginInScene(view.width, view.height);
      first.painting->Paint(painter_, view.toPixels);
      painter_.End();
      Viewport(view.area);
      continue;
    }
    while (end < overlays_.size() && !overlays_[end].painting &&
           !overlays_[end].line == !first.line) {
      ++end;
    }
    if (first.line) {
      DrawLines(view, begin, end, onlyDepth ? shaders.lineDepth : shaders.line);
    } else {
      DrawMarkers(view, begin, end, onlyDepth ? shaders.markerDepth : shaders.marker);
    }
  }
}

namespace {

// Corners of quads, two triangles each, that are made anew for each picture.
template <class Corner>
void DrawQuads(CardObject& vertices, CardObject& corners, CardObject& triangles,
               const std::vector<Corner>& list, const std::vector<uint32_t>& indices) {
  const bool isNew = vertices.IsMissing();
  glBindVertexArray(vertices.Get());
  Send(GL_ARRAY_BUFFER, corners, list, GL_STREAM_DRAW);
  Send(GL_ELEMENT_ARRAY_BUFFER, triangles, indices, GL_STREAM_DRAW);
  if (isNew) {
    GLuint place = 0;
    Corner::Describe([&](int count, GLenum type, size_t offset) {
      glEnableVertexAttribArray(place);
      glVertexAttribPointer(place++, count, type, type != GL_FLOAT, sizeof(Corner),
                            reinterpret_cast<const void*>(offset));
    });
  }
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(indices.size()), GL_UNSIGNED_INT, nullptr);
}

struct MarkerCorner {
  Vec4 place;
  Vec2 at;
  Vec4 radii;
  uint32_t fill, casing, halo;
  static void Describe(const auto& attribute) {
    attribute(4, GL_FLOAT, offsetof(MarkerCorner, place));
    attribute(2, GL_FLOAT, offsetof(MarkerCorner, at));
    attribute(4, GL_FLOAT, offsetof(MarkerCorner, radii));
    attribute(4, GL_UNSIGNED_BYTE, offsetof(MarkerCorner, fill));
    attribute(4, GL_UNSIGNED_BYTE, offsetof(MarkerCorner, casing));
    attribute(4, GL_UNSIGNED_BYTE, offsetof(MarkerCorner, halo));
  }
};

struct LineCorner {
  Vec4 place;
  Vec3 across;
  uint32_t fill, casing;
  static void Describe(const auto& attribute) {
    attribute(4, GL_FLOAT, offsetof(LineCorner, place));
    attribute(3, GL_FLOAT, offsetof(LineCorner, across));
    attribute(4, GL_UNSIGNED_BYTE, offsetof(LineCorner, fill));
    attribute(4, GL_UNSIGNED_BYTE, offsetof(LineCorner, casing));
  }
};

float Smoothstep(float from, float to, float value) {
  const float part = std::clamp((value - from) / (to - from), 0.f, 1.f);
  return part * part * (3 - 2 * part);
}

// What many markers have in common.
struct MarkerLook {
  Color color, casing, highlight;
  float diameter, smallest, largest, scale;
  explicit MarkerLook(const Material& material)
      : color(material.GetColor(colorName)),
        casing(material.GetColor(casingName)),
        highlight(material.GetColor(highlightName)),
        diameter(material.GetNumber("_Diameter")),
        smallest(material.GetNumber("_Smallest")),
        largest(material.GetNumber("_Largest")),
        scale(material.GetNumber("_Scale")) {}

  void MixIn(const MarkerLook& other, float share) {
    color = Interpolate(color, other.color, share);
    casing = Interpolate(casing, other.casing, share);
  }
};

}  // namespace

// The way to the eye, and how many pixels a centimetre has there.
SceneRenderer::Sight SceneRenderer::SightOf(const View& view, Vec3 place) {
  if (view.isOrthographic) return {-view.forward, view.perUnit};
  const Vec3 way = view.eye - place;
  const float distance = std::max(glm::length(way), 1e-3f);
  return {way / distance, view.perUnit / distance};
}

// Discs keep their size on the screen. They stand before their surface, the more it turns away, so
// that its curve doesn't cut them, and vanish where it faces the other way.
void SceneRenderer::DrawMarkers(const View& view, size_t begin, size_t end, Shader& shader) {
  constexpr float curve = 18;  // twice the radius of a thigh
  const float unit = view.unit;
  std::unordered_map<const Material*, MarkerLook> looks;
  const auto lookOf = [&](const Material* material) -> const MarkerLook& {
    return looks.try_emplace(material, *material).first->second;
  };
  std::vector<MarkerCorner> corners;
  std::vector<uint32_t> triangles;
  for (size_t i = begin; i < end; ++i) {
    const MarkerRenderer& renderer = *overlays_[i].marker;
    MarkerLook look = lookOf(renderer.GetMaterial());
    if (renderer.formerShare > 0 && *renderer.former) {
      look.MixIn(lookOf(renderer.former->Get()), renderer.formerShare);
    }
    const Mat4& toWorld = renderer.object->GetTransform().ToWorld();
    const Vec3 position(toWorld[3]), outward = -glm::normalize(Vec3(toWorld[2]));
    const Sight sight = SightOf(view, position);
    const float turned = glm::dot(outward, sight.toEye);
    const float opacity = renderer.opacity * Smoothstep(-0.12f, -0.02f, turned);
    if (opacity <= 0) continue;

    const float chosen = look.highlight.a;
    const float diameter =
        look.scale * renderer.size *
        std::clamp(look.diameter * sight.pixels, look.smallest * unit, look.largest * unit);
    const float radius = Interpolate(diameter, 20 * unit, chosen) / 2;
    const float edge = std::clamp(diameter * 0.2f, unit, 2 * unit);
    MarkerCorner corner{};
    corner.radii = {4 * unit * chosen, radius, radius + Interpolate(edge, 2 * unit, chosen),
                    Interpolate(radius, 19 * unit, chosen)};
    const float alpha = Interpolate(look.color.a, 1, chosen) * opacity;
    corner.fill = Pack(Interpolate(look.color, look.highlight, chosen).WithAlpha(alpha));
    corner.casing = Pack(look.casing.WithAlpha(look.casing.a * alpha));
    corner.halo = Pack(look.highlight.WithAlpha(0.2f * chosen * opacity));

    // A large one lies over grooves, too.
    const float size = radius / sight.pixels;
    const float before =
        0.6f + size * 0.5f * chosen + std::sqrt(curve * size * std::max(0.f, 1 - turned * turned));
    const Vec4 middle = view.toClip * Vec4(position + sight.toEye * before, 1);
    const float reach = std::max(corner.radii.z, corner.radii.w) + 1;
    const auto first = static_cast<uint32_t>(corners.size());
    for (const Vec2 side : {Vec2(-1, -1), Vec2(1, -1), Vec2(-1, 1), Vec2(1, 1)}) {
      corner.at = side * reach;
      corner.place = middle + Vec4(corner.at / view.area.Size() * 2.f * middle.w, 0, 0);
      corners.push_back(corner);
    }
    for (const uint32_t k : {0, 1, 2, 2, 1, 3}) triangles.push_back(first + k);
  }
  if (corners.empty()) return;
  shader.Use();
  DrawQuads(markerVertices_, markers_, markerTriangles_, corners, triangles);
}

namespace {

// The points that a piece of a line needs, so that it strays no farther than this from its course.
std::vector<size_t> NeededPoints(const std::vector<Vec3>& points, size_t begin, size_t end,
                                 float stray) {
  constexpr size_t most = 12;
  std::vector<size_t> needed{begin};
  const auto isStraight = [&](size_t from, size_t to) {
    const Vec3 way = points[to] - points[from];
    const float square = std::max(glm::dot(way, way), 1e-12f);
    for (size_t i = from + 1; i < to; ++i) {
      const Vec3 aside = points[i] - points[from];
      const Vec3 off = aside - way * std::clamp(glm::dot(aside, way) / square, 0.f, 1.f);
      if (glm::dot(off, off) > stray * stray) return false;
    }
    return true;
  };
  while (needed.back() + 1 < end) {
    size_t next = needed.back() + 1;
    while (next + 1 < end && next < needed.back() + most && isStraight(needed.back(), next + 1)) {
      ++next;
    }
    needed.push_back(next);
  }
  return needed;
}

}  // namespace

// Each stretch ends in the same two corners in which its neighbour begins.
void SceneRenderer::DrawLines(const View& view, size_t begin, size_t end, Shader& shader) {
  constexpr float before = 0.5f;
  const float unit = view.unit;
  std::vector<LineCorner> corners;
  std::vector<uint32_t> triangles;
  for (size_t i = begin; i < end; ++i) {
    const LineRenderer& line = *overlays_[i].line;
    const Material& material = *line.GetMaterial();
    const Mat4 toWorld = line.isInWorld ? Mat4(1) : line.object->GetTransform().ToWorld();
    Color tint = material.GetColor(colorName);
    if (line.formerShare > 0 && *line.former) {
      tint = Interpolate(tint, (*line.former)->GetColor(colorName), line.formerShare);
    }
    tint.a *= line.opacity;
    const Color casing = material.GetColor(casingName);
    const float smallest = material.GetNumber("_Smallest") * unit;
    const float largest = material.GetNumber("_Largest") * unit;
    const float casingWidth = casing.a > 0 ? material.GetNumber("_CasingWidth") * unit : 0;
    const auto& points = line.points.Get();
    const auto& normals = line.normals.Get();
    const Vec3 middle = line.WorldBounds().Center();
    const float stray = std::min(0.12f, 0.3f / SightOf(view, middle).pixels);

    size_t next = 0;
    std::vector<int> ends = line.pieces;
    ends.push_back(static_cast<int>(points.size()));
    for (const int pieceEnd : ends) {
      const size_t from = next;
      next = std::clamp(static_cast<size_t>(std::max(pieceEnd, 0)), from, points.size());
      if (next - from < 2) continue;
      const auto needed = NeededPoints(points, from, next, stray);
      std::vector<Vec4> places;
      std::vector<Vec2> pixels;
      std::vector<Sight> sights;
      for (const size_t index : needed) {
        const Vec3 point(toWorld * Vec4(points[index], 1));
        sights.push_back(SightOf(view, point));
        places.push_back(view.toClip * Vec4(point + sights.back().toEye * before, 1));
        pixels.push_back(Vec2(places.back()) / std::max(places.back().w, 1e-3f) * view.area.Size() /
                         2.f);
      }
      const auto directionFrom = [&](size_t k) {
        const Vec2 way = pixels[k + 1] - pixels[k];
        const float length = glm::length(way);
        return length > 1e-3f ? way / length : Vec2(0);
      };
      for (size_t k = 0; k < needed.size(); ++k) {
        const Vec2 in = directionFrom(k > 0 ? k - 1 : 0);
        const Vec2 out = directionFrom(std::min(k, needed.size() - 2));
        const Vec2 along = glm::length(in + out) > 0.1f ? glm::normalize(in + out) : Vec2(1, 0);
        const Vec2 aside = Vec2(-along.y, along.x) / std::max(glm::dot(along, out), 0.5f);

        const size_t index = needed[k];
        const float part = static_cast<float>(index) / static_cast<float>(points.size() - 1);
        float width = Interpolate(line.startWidth, line.endWidth, part) * sights[k].pixels;
        if (largest > 0) width = std::clamp(width, smallest, largest);
        const float reach = width / 2 + casingWidth;
        float alpha = 1;
        if (index < normals.size() && normals[index] != Vec3(0)) {
          const Vec3 outward(toWorld * Vec4(normals[index], 0));
          alpha = Smoothstep(-0.35f, -0.1f, glm::dot(outward, sights[k].toEye));
        }
        const Color own = Interpolate(line.startColor, line.endColor, part);
        alpha *= own.a * tint.a;
        LineCorner corner{};
        corner.fill = Pack({own.r * tint.r, own.g * tint.g, own.b * tint.b, alpha});
        corner.casing = Pack(casing);
        for (const float side : {-1.f, 1.f}) {
          corner.across = {side * (reach + 1), width / 2, reach};
          const Vec2 away = aside * corner.across.x / view.area.Size() * 2.f;
          corner.place = places[k] + Vec4(away * places[k].w, 0, 0);
          corners.push_back(corner);
        }
        if (k == 0) continue;
        const auto first = static_cast<uint32_t>(corners.size()) - 4;
        for (const uint32_t index : {0, 1, 2, 2, 1, 3}) triangles.push_back(first + index);
      }
    }
  }
  if (triangles.empty()) return;
  shader.Use();
  DrawQuads(lineVertices_, lines_, lineTriangles_, corners, triangles);
}

void DrawPicture(const std::function<void(Painter&)>& paintInterface) {
  SceneRenderer& renderer = SceneRenderer::Get();
  std::vector<Camera*> cameras = Shown<Camera>::All();
  // Those that draw into textures come first: the others may show these.
  std::ranges::stable_sort(cameras, [](const Camera* a, const Camera* b) {
    const bool aIsApart = a->target->Get(), bIsApart = b->target->Get();
    return aIsApart != bIsApart ? aIsApart : a->drawOrder < b->drawOrder;
  });
  bool isFirst = true;
  for (const Camera* camera : cameras) {
    const bool isApart = camera->target->Get();
    renderer.Draw(*camera, isApart || isFirst);
    if (!isApart) isFirst = false;
  }
  TidyCard();
  renderer.Painter().Begin();
  if (isFirst) {
    glClearColor(0, 0, 0, 1);
    glClear(GL_COLOR_BUFFER_BIT);
  }
  paintInterface(renderer.Painter());
  renderer.Painter().End();
}
