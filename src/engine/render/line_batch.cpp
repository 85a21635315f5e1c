/*
 * Turns lines into strips of quads that face the screen. Add works out a Look once for the whole
 * line, splits its points into pieces, thins them out, and hands what is left to AddPiece, which
 * projects the points and lays one corner on either side of each. Widths are worked out in pixels
 * and only then carried back to clip space. The corners wait in quads_ until Draw, which therefore
 * follows the last Add.
 */
#include "engine/render/line_batch.h"

#include <glm/common.hpp>

#include "engine/render/shaders.h"
#include "engine/scene/scene_object.h"

namespace render {
namespace {

// The points that a piece of a line needs, so that it strays no farther than this from its course.
std::vector<size_t> NeededPoints(const std::vector<Vec3>& points, size_t begin, size_t end,
                                 float stray) {
  // Each longer stretch tests all points in between again, so the limit of 12 steps bounds the
  // work on long straight lines.
  constexpr size_t most = 12;
  std::vector<size_t> needed{begin};
  const auto isStraight = [&](size_t from, size_t to) {
    const Vec3 way = points[to] - points[from];
    // Two ends in the same place would divide by zero; with this least value the distance is
    // measured from that place.
    const float square = std::max(glm::dot(way, way), 1e-12f);
    for (size_t i = from + 1; i < to; ++i) {
      const Vec3 aside = points[i] - points[from];
      const Vec3 off = aside - way * std::clamp(glm::dot(aside, way) / square, 0.f, 1.f);
      if (glm::dot(off, off) > stray * stray) return false;
    }
    return true;
  };
  // Goes on by at least one point each time, so the loop ends and the last point of the piece is
  // always kept.
  while (needed.back() + 1 < end) {
    size_t next = needed.back() + 1;
    while (next + 1 < end && next < needed.back() + most && isStraight(needed.back(), next + 1)) {
      ++next;
    }
    needed.push_back(next);
  }
  return needed;
}

// The way from a point of a line to its edge, for a half width of one. In a bend it is longer.
Vec2 AsideAt(const std::vector<Vec2>& pixels, size_t k) {
  const auto directionFrom = [&](size_t from) {
    const Vec2 way = pixels[from + 1] - pixels[from];
    const float length = glm::length(way);
    return length > 1e-3f ? way / length : Vec2(0);
  };
  // At the first and the last point both directions come from the same stretch, so the edge stands
  // square to it. This needs two points or more.
  const Vec2 in = directionFrom(k > 0 ? k - 1 : 0);
  const Vec2 out = directionFrom(std::min(k, pixels.size() - 2));
  const Vec2 along = glm::length(in + out) > 0.1f ? glm::normalize(in + out) : Vec2(1, 0);
  // A bend of 90 degrees gives 1 / 0.71, about 1.41, which keeps both stretches at their full
  // width. The bound of 0.5 keeps the corner of a sharp bend from shooting out farther than twice
  // the half width.
  return Vec2(-along.y, along.x) / std::max(glm::dot(along, out), 0.5f);
}

}  // namespace

struct LineBatch::Look {
  Look(const LineRenderer& itsLine, float unit, Pass itsPass) : line(itsLine), pass(itsPass) {
    const Material& material = *line.GetMaterial();
    toWorld = line.isInWorld ? Mat4(1) : line.object->GetTransform().ToWorld();
    tint = material.GetColor("_Color");
    if (line.formerShare > 0 && *line.former) {
      tint = Interpolate(tint, (*line.former)->GetColor("_Color"), line.formerShare);
    }
    tint = line.Overpainted(tint).WithAlpha(tint.a * line.opacity);
    casing = material.GetColor("_Casing");
    casingWidth = casing.a > 0 ? material.GetNumber("_CasingWidth") * unit : 0;
    smallest = material.GetNumber("_Smallest") * unit;
    largest = material.GetNumber("_Largest") * unit;
  }

  float PartAt(size_t index) const {
    // Counts points of the whole line, not length and not the piece: of 5 points, the second is at
    // 0.25. A line of one point would divide by zero, but Add passes on no piece that short.
    return static_cast<float>(index) / static_cast<float>(line.points->size() - 1);
  }
  float WidthAt(size_t index, const View::Sight& sight) const {
    const float width = Interpolate(line.startWidth, line.endWidth, PartAt(index)) * sight.pixels;
    // A largest width of 0, which is what the line shader has of its own, means no limits, not
    // even the smallest.
    return largest > 0 ? std::clamp(width, smallest, largest) : width;
  }
  Color ColorAt(size_t index, const View::Sight& sight) const {
    const auto& normals = line.normals.Get();
    float facing = 1;
    // Points without a normal, or with a zero one, count as facing the eye. Others fade out as
    // they turn away: nothing is left of facing at -0.35, half at -0.225, all from -0.1.
    if (index < normals.size() && normals[index] != Vec3(0)) {
      const Vec3 outward(toWorld * Vec4(normals[index], 0));
      facing = glm::smoothstep(-0.35f, -0.1f, glm::dot(outward, sight.toEye));
    }
    const Color own = Interpolate(line.startColor, line.endColor, PartAt(index));
    return {own.r * tint.r, own.g * tint.g, own.b * tint.b,
            Strength(pass, own.a * tint.a, facing, line.farOpacity)};
  }

  const LineRenderer& line;
  Pass pass;
  Mat4 toWorld;
  Color tint, casing;
  float casingWidth, smallest, largest;
};

void LineBatch::Add(const LineRenderer& line, const View& view, Pass pass) {
  const Look look(line, view.unit, pass);
  if (Strength(pass, look.tint.a, 1, 1) <= 0) return;
  const auto& points = line.points.Get();
  // About 0.3 pixels, measured at the middle of the line: with 10 pixels to a unit it is 0.03
  // units. Far away the 0.12 takes over.
  const float stray = std::min(0.12f, 0.3f / view.SightOf(line.WorldBounds().Center()).pixels);
  std::vector<int> ends = line.pieces;
  ends.push_back(static_cast<int>(points.size()));
  size_t next = 0;
  for (const int end : ends) {
    const size_t from = next;
    // Pieces are given by the index after their last point. An end that is negative, goes
    // backwards or lies past the points is brought into range and at worst makes an empty piece.
    next = std::clamp(static_cast<size_t>(std::max(end, 0)), from, points.size());
    if (next - from >= 2) AddPiece(look, NeededPoints(points, from, next, stray), view);
  }
}

// Each stretch ends in the same two corners in which its neighbour begins.
void LineBatch::AddPiece(const Look& look, const std::vector<size_t>& indices, const View& view) {
  constexpr float before = 0.5f;
  const Vec2 half = view.area.Size() / 2.f;
  std::vector<Vec4> places;
  std::vector<Vec2> pixels;
  std::vector<View::Sight> sights;
  for (const size_t index : indices) {
    const Vec3 point(look.toWorld * Vec4(look.line.points.Get()[index], 1));
    sights.push_back(view.SightOf(point));
    places.push_back(view.toClip * Vec4(point + sights.back().toEye * before, 1));
    // Measured in pixels from the middle of the area. The least w avoids dividing by zero or by a
    // negative number for points beside or behind the eye.
    pixels.push_back(Vec2(places.back()) / std::max(places.back().w, 1e-3f) * half);
  }
  for (size_t k = 0; k < indices.size(); ++k) {
    const float width = look.WidthAt(indices[k], sights[k]);
    const float reach = width / 2 + look.casingWidth;
    const Vec2 aside = AsideAt(pixels, k);
    Corner corner{};
    corner.fill = Pack(look.ColorAt(indices[k], sights[k]));
    corner.casing = Pack(look.casing);
    for (const float side : {-1.f, 1.f}) {
      // One pixel wider than the casing: width 4 and casing 1 give a reach of 3 and corners at -4
      // and 4. In a bend the corner moves out farther, but this distance stays the same.
      corner.across = {side * (reach + 1), width / 2, reach};
      // Multiplied by w because the card divides by it later, so the offset stays a number of
      // pixels at any depth.
      corner.place = places[k] + Vec4(aside * corner.across.x / half * places[k].w, 0, 0);
      quads_.AddCorner(corner);
    }
    if (k > 0) quads_.JoinCorners();
  }
}

void LineBatch::Draw() { quads_.DrawAndForget(SceneShaders::Get().line); }

}  // namespace render
