/*
 * Turns each marker into one square that faces the screen, with the radii and colors of its
 * circles in every corner. Add blends the looks of the marker's materials, fades the marker by the
 * way it faces, lets RadiiOf work out its sizes in pixels, and moves it towards the eye. The
 * squares wait in quads_ until Draw. Looks are kept from the first Add to that Draw, so a change
 * to a material in between doesn't show.
 */
#include "engine/render/marker_batch.h"

#include <cmath>
#include <glm/common.hpp>

#include "engine/render/marker_measures.h"
#include "engine/render/shaders.h"
#include "engine/scene/scene_object.h"

namespace render {

MarkerBatch::Look::Look(const Material& material)
    : color(material.GetColor("_Color")),
      casing(material.GetColor("_Casing")),
      highlight(material.GetColor("_highlight")),
      diameter(material.GetNumber("_Diameter")),
      smallest(material.GetNumber("_Smallest")),
      largest(material.GetNumber("_Largest")),
      scale(material.GetNumber("_Scale")) {}

MarkerBatch::Look MarkerBatch::LookOf(const MarkerRenderer& marker) {
  const auto find = [this](const Material* material) -> const Look& {
    return looks_.try_emplace(material, *material).first->second;
  };
  // A copy, because the blending below must not change what other markers with this material get.
  // Only color and casing blend; sizes and highlight come from the present material at once.
  Look look = find(marker.GetMaterial());
  if (marker.formerShare > 0 && *marker.former) {
    const Look& former = find(marker.former->Get());
    look.color = Interpolate(look.color, former.color, marker.formerShare);
    look.casing = Interpolate(look.casing, former.casing, marker.formerShare);
  }
  look.color = marker.Overpainted(look.color);
  return look;
}

// Of the white middle, the disc, its casing and the halo. A highlight turns the disc into a ring.
Vec4 MarkerBatch::RadiiOf(const MarkerRenderer& marker, const Look& look, float pixels,
                          float unit) {
  const float diameter =
      look.scale * marker.size *
      std::clamp(look.diameter * pixels, look.smallest * unit, look.largest * unit);
  // A fifth of the diameter, but from 1 to 2 units: a disc of 5 units gets 1, one of 10 gets 2.
  const float edge = std::clamp(diameter * 0.2f, unit, marker::discEdge * unit);
  // The halo ends where the disc does, so a plain disc shows none.
  const Vec4 disc(0, diameter / 2, diameter / 2 + edge, diameter / 2);
  const float radius = marker::ringRadius * marker.ringSize;
  // Rings below their normal size get a thinner edge, halo and middle, larger ones don't get
  // thicker: size 1.3 gives radii of 4, 13, 15 and 22 units, size 0.5 gives 2, 5, 6 and 9.5.
  const float thin = std::min(marker.ringSize.Get(), 1.f);
  const Vec4 ring(marker::middleRadius * thin, radius, radius + marker::ringEdge * thin,
                  radius + marker::haloWidth * thin);
  return glm::mix(disc, ring * unit, look.highlight.a);
}

// Discs keep their size on the screen. They stand before their surface, the more it turns away, so
// that its curve doesn't cut them, and vanish where it faces the other way.
void MarkerBatch::Add(const MarkerRenderer& marker, const View& view, Pass pass) {
  constexpr float curve = 18;  // twice the radius of a thigh
  const Look look = LookOf(marker);
  const float chosen = look.highlight.a;
  const Mat4& toWorld = marker.object->GetTransform().ToWorld();
  const Vec3 position(toWorld[3]), outward = -glm::normalize(Vec3(toWorld[2]));
  const View::Sight sight = view.SightOf(position);
  const float turned = glm::dot(outward, sight.toEye);
  const float facing = marker.isOnTop ? 1 : glm::smoothstep(-0.12f, -0.02f, turned);
  const float alpha = Strength(pass, Interpolate(look.color.a, 1, chosen) * marker.opacity, facing,
                               marker.farOpacity);
  if (alpha <= 0) return;

  Corner corner{};
  corner.radii = RadiiOf(marker, look, sight.pixels, view.unit);
  corner.fill = Pack(Interpolate(look.color, look.highlight, chosen).WithAlpha(alpha));
  corner.casing = Pack(look.casing.WithAlpha(look.casing.a * alpha));
  corner.halo = Pack(look.highlight.WithAlpha(0.2f * chosen * alpha));

  // A large one lies over grooves, too.
  const float size = corner.radii.y / sight.pixels;
  // The root grows as the surface turns away, since a flat disc then cuts deeper into the curve. A
  // plain marker with a radius of 0.5 stands 0.6 in front when seen straight on, and 0.6 + 3 from
  // the side.
  const float before =
      0.6f + size * 0.5f * chosen + std::sqrt(curve * size * std::max(0.f, 1 - turned * turned));
  Vec4 middle = view.toClip * Vec4(position + sight.toEye * before, 1);
  // Just behind the near plane, so that it passes in front of nearly all depths without being cut
  // off itself.
  if (marker.isOnTop) middle.z = -0.999f * middle.w;
  const float reach = std::max(corner.radii.z, corner.radii.w) + 1;
  for (const Vec2 side : {Vec2(-1, -1), Vec2(1, -1), Vec2(-1, 1), Vec2(1, 1)}) {
    corner.at = side * reach;
    corner.place = middle + Vec4(corner.at / view.area.Size() * 2.f * middle.w, 0, 0);
    quads_.AddCorner(corner);
  }
  quads_.JoinCorners();
}

void MarkerBatch::Draw() {
  quads_.DrawAndForget(SceneShaders::Get().marker);
  // The keys are bare pointers, and materials may change or go away before the next picture.
  looks_.clear();
}

}  // namespace render
