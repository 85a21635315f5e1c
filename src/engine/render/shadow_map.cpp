/*
 * Draws the depth of shadow-casting meshes as a lamp sees them, and hands the result to the
 * shaders that ask what is lit. Draw first decides whether there is a shadow at all and how large
 * the map is, then fits a box around the casters or the part in view, prepares the depth buffer
 * and draws into it. UseIn later gives a shader the matching matrix, sample distance and texture,
 * so it has to follow the Draw of the same picture. A size of 0 is the shared sign that there is
 * no shadow.
 */
#include "engine/render/shadow_map.h"

#include <glm/matrix.hpp>

#include "engine/render/card_drawing.h"
#include "engine/render/graphics.h"
#include "engine/render/shaders.h"
#include "engine/scene/scene_object.h"

namespace render {
namespace {

// From the world into the box that the map covers.
Mat4 ToLamp(const Lamp& lamp, const std::vector<const MeshRenderer*>& casting, const View& view) {
  // Added in world units around the part in view, so that casters a little outside it are still
  // covered.
  constexpr float thickness = 20;
  Bounds bounds;
  for (const MeshRenderer* renderer : casting) {
    const Bounds part = renderer->WorldBounds();
    bounds.Add(part.low), bounds.Add(part.high);
  }
  // Half the diagonal is the radius of a ball around the box, which fits however the lamp is
  // turned.
  const float whole = glm::length(bounds.Size()) / 2;
  // At least 1, so that an eye inside or past the casters doesn't give an empty or negative size.
  const float away = std::max(glm::dot(bounds.Center() - view.eye, view.forward), 1.f);
  // Half the view's diagonal in world units, at the casters' depth. An area of 600 by 800 has a
  // half diagonal of 500; with a perUnit of 1000 and a depth of 100 that makes 50. With the
  // thickness the reach is 70, used if the casters' radius is larger.
  const float seen =
      glm::length(view.area.Size()) / 2 / view.perUnit * (view.isOrthographic ? 1 : away);
  const bool isClose = seen + thickness < whole;
  const float reach = isClose ? seen + thickness : whole;
  const Vec3 middle = isClose ? view.eye + view.forward * away : bounds.Center();
  const Quat turn = RotationTowards(-lamp.direction);
  // The box is deeper than it is wide, so that casters between the lamp and a close-up part still
  // throw their shadow into it.
  return glm::inverse(Placement(middle, turn, Vec3(reach, reach, whole * 2 + reach)));
}

}  // namespace

void ShadowMap::Draw(const Lamp& lamp, const std::vector<const MeshRenderer*>& casting,
                     const View& view) {
  // Cleared before the early return, so that a picture without shadows doesn't go on using the
  // last map.
  size_ = 0;
  // The settings can lower what a lamp asks for but not raise it: type 2 with mode 1 gives 1, a
  // hard shadow.
  const int kind = std::min(lamp.shadowType, graphicsSettings.shadowMode);
  if (kind <= 0 || casting.empty()) return;
  const int resolution =
      lamp.shadowResolution < 0 ? graphicsSettings.shadowResolution : lamp.shadowResolution;
  // The steps 0 to 3 give 256, 512, 1024 and 2048 texels a side.
  size_ = 256 << std::clamp(resolution, 0, 3);
  isSoft_ = kind > 1;

  const Mat4 toLamp = ToLamp(lamp, casting, view);
  // Takes clip places from -1..1 to the 0..1 of texture places and stored depths. The columns are
  // written one after another, so the last one is the shift.
  const Mat4 toHalf(Vec4(0.5f, 0, 0, 0), Vec4(0, 0.5f, 0, 0), Vec4(0, 0, 0.5f, 0),
                    Vec4(0.5f, 0.5f, 0.5f, 1));
  // What is a little behind still counts as lit, so that no thing stains itself.
  toMap_ = toHalf * toLamp;
  // The length of the depth row tells how much clip depth one world unit makes. As toHalf halves
  // it, a quarter of that length is a shift of half a world unit towards the lamp.
  toMap_[3].z -= 0.25f * glm::length(Vec3(toLamp[0].z, toLamp[1].z, toLamp[2].z));

  PrepareBuffer();
  Shader& shader = SceneShaders::Get().depth;
  shader.Use();
  Set(shader, "toClip", toLamp);
  // This box doesn't mirror depth as a usual projection does, so front faces come out clockwise.
  // The setting stays after Draw, as do culling, viewport and framebuffer; later drawing has to
  // set its own.
  glFrontFace(GL_CW);
  glEnable(GL_POLYGON_OFFSET_FILL);  // more where a surface lies askew to the lamp
  glPolygonOffset(3, 2);
  for (const MeshRenderer* renderer : casting) {
    const bool isTwoSided = renderer->shadowCasting == ShadowCasting::TwoSided;
    (isTwoSided ? glDisable : glEnable)(GL_CULL_FACE);
    Set(shader, "toWorld", renderer->object->GetTransform().ToWorld());
    // A simpler shape stands in if there is one; otherwise the renderer's own mesh is drawn and
    // must exist.
    const Mesh* simple = renderer->shadowMesh->Get();
    DrawTriangles(simple ? *simple : **renderer->mesh);
  }
  glDisable(GL_POLYGON_OFFSET_FILL);
}

void ShadowMap::PrepareBuffer() {
  const bool isNew = framebuffer_.IsMissing();
  glBindFramebuffer(GL_FRAMEBUFFER, framebuffer_.Get());
  // Storage is made anew only when the size changes; otherwise the last map's texture is cleared
  // and used again.
  if (isNew || bufferSize_ != size_) {
    bufferSize_ = size_;
    BindPlainTexture(0, texture_.Get());
    glTexImage2D(GL_TEXTURE_2D, 0, GL_DEPTH_COMPONENT24, size_, size_, 0, GL_DEPTH_COMPONENT,
                 GL_UNSIGNED_INT, nullptr);
    // With comparison on, a lookup gives 1 where the asked depth is at most the stored one, that
    // is, where nothing lies nearer to the lamp. Linear filtering then blends the answers of
    // neighbouring texels, not their depths.
    const auto set = [](GLenum name, int value) { glTexParameteri(GL_TEXTURE_2D, name, value); };
    set(GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    set(GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    set(GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    set(GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
    set(GL_TEXTURE_COMPARE_MODE, GL_COMPARE_REF_TO_TEXTURE);
    set(GL_TEXTURE_COMPARE_FUNC, GL_LEQUAL);
    glFramebufferTexture2D(GL_FRAMEBUFFER, GL_DEPTH_ATTACHMENT, GL_TEXTURE_2D, texture_.Get(), 0);
    // There is no colour attachment, so drawing of colours is turned off for this framebuffer.
    const GLenum none = GL_NONE;
    glDrawBuffers(1, &none);
  }
  // The scissor test and the depth mask also apply to glClear, so both are set before it;
  // otherwise old depths could remain.
  glDisable(GL_SCISSOR_TEST);
  glDisable(GL_BLEND);
  glViewport(0, 0, size_, size_);
  glDepthMask(GL_TRUE);
  glEnable(GL_DEPTH_TEST);
  glClear(GL_DEPTH_BUFFER_BIT);
}

void ShadowMap::UseIn(Shader& shader, int textureUnit) {
  if (IsEmpty()) return;
  Set(shader, "toShadow", toMap_);
  // The distance between samples is 1.5 texels for soft shadows and a quarter for hard ones. The
  // four by four samples of meshPart thus reach 2.25 texels to each side when soft.
  Set(shader, "shadowStep", (isSoft_ ? 1.5f : 0.25f) / static_cast<float>(size_));
  BindPlainTexture(textureUnit, texture_.Get());
}

}  // namespace render
