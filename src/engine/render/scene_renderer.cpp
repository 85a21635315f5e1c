#include "engine/render/scene_renderer.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <cstddef>
#include <glm/geometric.hpp>
#include <glm/matrix.hpp>
#include <optional>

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

struct Lamp {
  Vec3 direction, color, reach;  // towards the lamp
  int shadowType, shadowResolution;
};

// Light turns redder the farther it has to go through skin.
Vec3 ReachOf(float softness) { return softness * Vec3(1.6f, 1, 0.65f); }

// The lamp with the shadow comes first. A scene without lamps is lit like a plate in a book: from
// the upper left front, with a soft fill from the right and a faint rim.
std::vector<Lamp> LampsFor(Vec3 right, Vec3 up, Vec3 forward) {
  std::vector<Lamp> lamps;
  for (const Light* light : Shown<Light>::All()) {
    lamps.push_back({-light->object->GetTransform().Forward(),
                     ToLight(light->color) * light->intensity.Get(), ReachOf(light->softness),
                     light->shadowType, light->shadowResolution});
  }
  if (lamps.empty()) {
    const auto towards = [&](float x, float y, float z) {
      return glm::normalize(right * x + up * y - forward * z);
    };
    lamps = {{towards(-0.62f, 0.66f, 0.62f), Vec3(0.95f, 0.9f, 0.84f), ReachOf(0.12f), 2, -1},
             {towards(0.9f, 0.05f, 0.5f), Vec3(0.20f, 0.185f, 0.17f), Vec3(0.3f), 0, -1},
             {towards(0.55f, 0.45f, -0.75f), Vec3(0.27f, 0.285f, 0.3f), Vec3(0), 0, -1}};
  }
  std::ranges::stable_sort(
      lamps, [](const Lamp& a, const Lamp& b) { return (a.shadowType > 0) > (b.shadowType > 0); });
  if (lamps.size() > 4) lamps.resize(4);
  return lamps;
}

const Mesh::OnCard& Bind(const Mesh& constMesh) {
  auto& mesh = const_cast<Mesh&>(constMesh);
  if (!mesh.onCard) mesh.onCard = std::make_unique<Mesh::OnCard>();
  Mesh::OnCard& side = *mesh.onCard;
  const bool isMissing = side.vertices.IsMissing();
  glBindVertexArray(side.vertices.Get());
  if (!isMissing) return side;
  const auto send = [](GLenum kind, CardObject& buffer, const auto& list) {
    glBindBuffer(kind, buffer.Get());
    glBufferData(kind, static_cast<GLsizeiptr>(list.size() * sizeof(list[0])), list.data(),
                 GL_STATIC_DRAW);
  };
  const auto attribute = [](GLuint place, int count, GLenum type, size_t stride, size_t offset) {
    glEnableVertexAttribArray(place);
    glVertexAttribPointer(place, count, type, type != GL_FLOAT, static_cast<GLsizei>(stride),
                          reinterpret_cast<const void*>(offset));
  };
  send(GL_ARRAY_BUFFER, side.corners, mesh.Corners());
  attribute(0, 3, GL_FLOAT, sizeof(Mesh::Corner), offsetof(Mesh::Corner, position));
  attribute(1, 4, GL_INT_2_10_10_10_REV, sizeof(Mesh::Corner), offsetof(Mesh::Corner, normal));
  attribute(2, 4, GL_UNSIGNED_BYTE, sizeof(Mesh::Corner), offsetof(Mesh::Corner, skin));
  if (!mesh.texturePlaces.empty()) {
    send(GL_ARRAY_BUFFER, side.texturePlaces, mesh.texturePlaces);
    attribute(3, 2, GL_FLOAT, sizeof(Vec2), 0);
  }
  send(GL_ELEMENT_ARRAY_BUFFER, side.triangles, mesh.Triangles());
  return side;
}

void DrawTriangles(const Mesh& mesh) {
  Bind(mesh);
  glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(mesh.Triangles().size()), GL_UNSIGNED_INT,
                 nullptr);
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
  view.forward = place.Forward(), view.up = place.Up(), view.right = place.Right();
  view.isOrthographic = projection[2][3] == 0;
  const Rect pixels = camera.PixelRect();
  view.area = {std::round(pixels.x), std::round(pixels.y), 0, 0};
  view.area.width = std::round(pixels.Right()) - view.area.x;
  view.area.height = std::round(pixels.Top()) - view.area.y;
  view.perUnit = pixels.height / 2 * projection[1][1];
  view.width = target.width, view.height = target.height;

  glBindFramebuffer(GL_FRAMEBUFFER, target.framebuffer);
  FillBackground(camera, view, isFirst);
  Gather(camera, view);
  if (covered_.width > 0 && covered_.height > 0) {
    DrawShadowMap(view);
    PrepareBuffers(target.width, target.height);
    Viewport(view.area);
    for (const MeshRenderer* renderer : solid_) DrawMesh(*renderer, view);
    for (const MeshRenderer* renderer : solid_) DrawOutline(*renderer, view);
    DrawOverlays(view, false);
    DrawSeeThrough(view);
    Finish(view, target.framebuffer);
  }
  glDisable(GL_SCISSOR_TEST);
  RenderTexture::SetActive(former);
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
    if (const auto* marker = dynamic_cast<const MarkerRenderer*>(renderer)) {
      const Vec3 place = marker->object->GetTransform().Position();
      const Vec4 pixel = view.toPixels * Vec4(place, 1);
      if (pixel.w <= 0) continue;
      const Vec2 at = Vec2(pixel) / pixel.w, reach(largestHalo * pixelsPerUnit);
      const Rect rect{at.x - reach.x, at.y - reach.y, reach.x * 2, reach.y * 2};
      if (rect.Intersect(view.area).width <= 0 || rect.Intersect(view.area).height <= 0) continue;
      covered_ = Around(covered_, rect);
      overlays_.push_back({renderer->sortingOrder, distanceTo(place), nullptr, marker, nullptr});
    } else if (const auto* line = dynamic_cast<const LineRenderer*>(renderer)) {
      if (line->points->size() < 2) continue;
      const Bounds bounds = line->WorldBounds();
      Cover(view, bounds);
      overlays_.push_back(
          {renderer->sortingOrder, distanceTo(bounds.Center()), line, nullptr, nullptr});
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
    overlays_.push_back(
        {painting->SortingOrder(), distanceTo(painting->Center()), nullptr, nullptr, painting});
  }
  std::ranges::sort(seeThrough_, std::greater(), [&](const MeshRenderer* renderer) {
    return distanceTo(renderer->WorldBounds().Center());
  });
  if (covered_.width > 0) {
    const float x = std::floor(covered_.x - 4), y = std::floor(covered_.y - 4);
    covered_ = Rect{x, y, std::ceil(covered_.Right() + 4) - x, std::ceil(covered_.Top() + 4) - y}
                   .Intersect(view.area);
  }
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

void SceneRenderer::Finish(const View& view, GLuint framebuffer) {
  const auto x0 = static_cast<int>(covered_.x), y0 = static_cast<int>(covered_.y);
  const auto x1 = static_cast<int>(covered_.Right()), y1 = static_cast<int>(covered_.Top());
  glDisable(GL_SCISSOR_TEST);
  glBindFramebuffer(GL_READ_FRAMEBUFFER, framebuffer_.Get());
  glBindFramebuffer(GL_DRAW_FRAMEBUFFER, plainFramebuffer_.Get());
  glBlitFramebuffer(x0, y0, x1, y1, x0, y0, x1, y1, GL_COLOR_BUFFER_BIT, GL_NEAREST);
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
  const Lamp lamp = LampsFor(view.right, view.up, view.forward).front();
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
  shadow_.size = 512 << std::clamp(resolution, 0, 3);
  shadow_.isSoft = kind > 1;
  const Quat turn = RotationTowards(-lamp.direction);
  const Mat4 toLamp = glm::inverse(Placement(middle, turn, Vec3(reach, reach, whole * 2 + reach)));
  const Mat4 toHalf(Vec4(0.5f, 0, 0, 0), Vec4(0, 0.5f, 0, 0), Vec4(0, 0, 0.5f, 0),
                    Vec4(0.5f, 0.5f, 0.5f, 1));
  shadow_.toMap = toHalf * toLamp;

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
  glCullFace(GL_FRONT);  // the far sides cast it, so that no thing stains its own near side
  glFrontFace(GL_CW);
  Shader& shader = SceneShaders::Get().depth;
  shader.Use();
  Set(shader, "toClip", toLamp);
  for (const MeshRenderer* renderer : casting_) {
    Set(shader, "toWorld", renderer->object->GetTransform().ToWorld());
    const Mesh* simple = renderer->shadowMesh->Get();
    DrawTriangles(simple ? *simple : **renderer->mesh);
  }
  glCullFace(GL_BACK);
}

void SceneRenderer::UseLights(Shader& shader, const View& view) {
  Vec3 directions[4]{}, colors[4]{}, reaches[4]{};
  int count = 0;
  for (const Lamp& lamp : LampsFor(view.right, view.up, view.forward)) {
    directions[count] = lamp.direction, colors[count] = lamp.color, reaches[count] = lamp.reach;
    ++count;
  }
  glUniform3fv(shader.Find("lampDirections"), 4, &directions[0][0]);
  glUniform3fv(shader.Find("lampColors"), 4, &colors[0][0]);
  glUniform3fv(shader.Find("lampReaches"), 4, &reaches[0][0]);
  Set(shader, "occlusion", ambientOcclusion.isActive ? 1.f : 0.f);
  Set(shader, "toShadow", shadow_.toMap);
  const float softness =
      0.7f * glm::length(Vec3(shadow_.toMap[0][0], shadow_.toMap[1][0], shadow_.toMap[2][0]));
  const float texel = shadow_.size > 0 ? 0.5f / static_cast<float>(shadow_.size) : 0;
  Set(shader, "shadowStep", shadow_.isSoft ? std::max(softness, texel * 2) : texel);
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
  Shader& shader = isSkin ? shaders.skin : isOval ? shaders.ovalShadow : shaders.flat;
  shader.Use({"picture", "shadow"});
  Set(shader, "toWorld", renderer.object->GetTransform().ToWorld());
  Set(shader, "toClip", view.toClip);
  Color tint = material.GetColor(colorName);
  if (isSkin) {
    UseLights(shader, view);
    BindPlainTexture(1, shadowMap_.Get());
    const Vec3 linear = ToLight(tint);
    tint = {linear.r, linear.g, linear.b, tint.a};
  }
  Set(shader, "tint", tint);
  Set(shader, "highlight", material.GetColor(highlightName));
  static const std::string pictureName = "_MainTex";
  const Texture* picture = material.GetTexture(pictureName);
  Set(shader, "hasPicture", picture ? 1.f : 0.f);
  if (picture) BindTexture(0, *picture);
  const Vec2 offset = material.GetTextureOffset(pictureName);
  glUniform2f(shader.Find("textureOffset"), offset.x, offset.y);
  (isOval ? glDisable : glEnable)(GL_CULL_FACE);
  (material.IsSeeThrough() ? glEnable : glDisable)(GL_BLEND);
  DrawTriangles(LevelFor(renderer, view));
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
      Vec4(view.area.Size() / 2.f, material.GetNumber("_OutlineWidth") * pixelsPerUnit, 0));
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
      Set(shader, "toWorld", renderer->object->GetTransform().ToWorld());
      Set(shader, "toClip", view.toClip);
      glEnable(GL_CULL_FACE);
      DrawTriangles(LevelFor(*renderer, view));
      glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    }
    DrawMesh(*renderer, view);
    DrawOutline(*renderer, view);
  }
}

// Lines first, then markers, with the chosen ones on top, then what paints itself.
void SceneRenderer::DrawOverlays(const View& view, bool onlyDepth) {
  const auto kindOf = [](const Overlay& overlay) {
    if (overlay.painting) return 3;
    if (overlay.line) return 0;
    return overlay.marker->GetMaterial()->GetColor(highlightName).a > 0 ? 2 : 1;
  };
  std::ranges::sort(overlays_, [&](const Overlay& a, const Overlay& b) {
    if (a.order != b.order) return a.order < b.order;
    const int kindA = kindOf(a), kindB = kindOf(b);
    return kindA != kindB ? kindA < kindB : a.distance > b.distance;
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

struct MarkerOnCard {
  Vec3 position, outward;
  uint32_t fill, casing, highlight;
  Vec4 sizes;
};
struct LinePointOnCard {
  Vec3 position;
  float width;
  Vec3 outward;
  uint32_t fill, casing;
  Vec4 sizes;
};

void Attribute(GLuint place, int count, GLenum type, size_t stride, size_t offset) {
  glEnableVertexAttribArray(place);
  glVertexAttribDivisor(place, 1);
  glVertexAttribPointer(place, count, type, type != GL_FLOAT, static_cast<GLsizei>(stride),
                        reinterpret_cast<const void*>(offset));
}

template <class Item>
bool Send(CardObject& vertices, CardObject& buffer, const std::vector<Item>& items) {
  const bool isNew = vertices.IsMissing();
  glBindVertexArray(vertices.Get());
  glBindBuffer(GL_ARRAY_BUFFER, buffer.Get());
  glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(items.size() * sizeof(Item)), items.data(),
               GL_STREAM_DRAW);
  return isNew;
}

}  // namespace

void SceneRenderer::DrawMarkers(const View& view, size_t begin, size_t end, Shader& shader) {
  std::vector<MarkerOnCard> markers;
  markers.reserve(end - begin);
  for (size_t i = begin; i < end; ++i) {
    const MarkerRenderer& renderer = *overlays_[i].marker;
    const Material& material = *renderer.GetMaterial();
    const Transform& place = renderer.object->GetTransform();
    const Mat4& toWorld = place.ToWorld();
    markers.push_back({Vec3(toWorld[3]), -glm::normalize(Vec3(toWorld[2])),
                       Pack(material.GetColor(colorName)), Pack(material.GetColor(casingName)),
                       Pack(material.GetColor(highlightName)),
                       Vec4(material.GetNumber("_Diameter"), material.GetNumber("_Smallest"),
                            material.GetNumber("_Largest"), material.GetNumber("_Scale"))});
  }
  if (Send(markerVertices_, markers_, markers)) {
    constexpr size_t stride = sizeof(MarkerOnCard);
    Attribute(0, 3, GL_FLOAT, stride, offsetof(MarkerOnCard, position));
    Attribute(1, 3, GL_FLOAT, stride, offsetof(MarkerOnCard, outward));
    Attribute(2, 4, GL_UNSIGNED_BYTE, stride, offsetof(MarkerOnCard, fill));
    Attribute(3, 4, GL_UNSIGNED_BYTE, stride, offsetof(MarkerOnCard, casing));
    Attribute(4, 4, GL_UNSIGNED_BYTE, stride, offsetof(MarkerOnCard, highlight));
    Attribute(5, 4, GL_FLOAT, stride, offsetof(MarkerOnCard, sizes));
  }
  shader.Use();
  Set(shader, "toClip", view.toClip);
  Set(shader, "eye", view.isOrthographic ? Vec4(-view.forward, 0) : Vec4(view.eye, 1));
  Set(shader, "pixels", Vec4(view.area.Size() / 2.f, view.perUnit, pixelsPerUnit));
  glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, static_cast<GLsizei>(markers.size()));
}

void SceneRenderer::DrawLines(const View& view, size_t begin, size_t end, Shader& shader) {
  std::vector<LinePointOnCard> all;
  for (size_t i = begin; i < end; ++i) {
    const LineRenderer& line = *overlays_[i].line;
    const Material& material = *line.GetMaterial();
    const Mat4 toWorld = line.isInWorld ? Mat4(1) : line.object->GetTransform().ToWorld();
    const Color tint = material.GetColor(colorName);
    LinePointOnCard point{};
    point.casing = Pack(material.GetColor(casingName));
    const auto& points = line.points.Get();
    const auto& normals = line.normals.Get();
    std::vector<int> ends = line.pieces;
    ends.push_back(static_cast<int>(points.size()));
    int next = 0;
    for (const int pieceEnd : ends) {
      const int from = next;
      next = std::clamp(pieceEnd, from, static_cast<int>(points.size()));
      // The first and the last point come twice: they are their own neighbours.
      for (int k = from - 1; k <= next && next - from > 1; ++k) {
        const auto index = static_cast<size_t>(std::clamp(k, from, next - 1));
        const float part = static_cast<float>(index) / static_cast<float>(points.size() - 1);
        const Color own = Interpolate(line.startColor, line.endColor, part);
        point.position = Vec3(toWorld * Vec4(points[index], 1));
        point.width = Interpolate(line.startWidth, line.endWidth, part);
        point.outward = index < normals.size() ? Vec3(toWorld * Vec4(normals[index], 0)) : Vec3(0);
        point.fill = Pack({own.r * tint.r, own.g * tint.g, own.b * tint.b, own.a * tint.a});
        point.sizes = Vec4(material.GetNumber("_Smallest"), material.GetNumber("_Largest"),
                           material.GetNumber("_CasingWidth"), k >= from && k < next - 1 ? 1 : 0);
        all.push_back(point);
      }
    }
  }
  if (all.size() < 4) return;
  if (Send(lineVertices_, lines_, all)) {
    constexpr size_t stride = sizeof(LinePointOnCard);
    for (GLuint i = 0; i < 4; ++i) Attribute(i, 4, GL_FLOAT, stride, i * stride);
    Attribute(4, 3, GL_FLOAT, stride, stride + offsetof(LinePointOnCard, outward));
    Attribute(5, 3, GL_FLOAT, stride, 2 * stride + offsetof(LinePointOnCard, outward));
    Attribute(6, 4, GL_UNSIGNED_BYTE, stride, stride + offsetof(LinePointOnCard, fill));
    Attribute(7, 4, GL_UNSIGNED_BYTE, stride, 2 * stride + offsetof(LinePointOnCard, fill));
    Attribute(8, 4, GL_UNSIGNED_BYTE, stride, stride + offsetof(LinePointOnCard, casing));
    Attribute(9, 4, GL_FLOAT, stride, stride + offsetof(LinePointOnCard, sizes));
  }
  shader.Use();
  Set(shader, "toClip", view.toClip);
  Set(shader, "eye", view.isOrthographic ? Vec4(-view.forward, 0) : Vec4(view.eye, 1));
  Set(shader, "pixels", Vec4(view.area.Size() / 2.f, view.perUnit, pixelsPerUnit));
  glDrawArraysInstanced(GL_TRIANGLE_STRIP, 0, 4, static_cast<GLsizei>(all.size() - 3));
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
