/*
 * Measures a body as a signed distance field and answers what a mesh builder asks of it: colour,
 * ambient light, edge length and places on the skin. The call operator is the heart: it folds a
 * point to the left half, joins or cuts the groups in their order, then lays relief and hair on
 * the result. Gradient, Ambient, Project and Leave sample that operator, so a change to it moves
 * each of them. Colour and EdgeLength read the strokes and the hair directly.
 */
#include "body.h"

#include <stdexcept>

namespace {

// The order of the solids counts: a negative blend cuts its solid out of what came before it, so
// later solids are left whole.
double GroupDistance(const Body::Group& group, const Vector& point) {
  double distance = 1e9;
  for (auto& solid : group.solids)
    distance = solid->blend >= 0 ? Join(distance, solid->Distance(point), solid->blend)
                                 : Cut(distance, -solid->Distance(point), -solid->blend);
  return distance;
}

// The caller has folded the point to the left half, so a stroke shows on both sides anyway; the
// second term adds the mirror image where it reaches across the middle.
double Height(const Stroke& stroke, const Vector& left, const Vector& right) {
  return stroke.Height(left) + (stroke.bothSides ? stroke.Height(right) : 0);
}

double Rise(double part) { return glm::smoothstep(0.0, 1.0, part); }

}  // namespace

double Stroke::Height(const Vector& point) const {
  if (box.Distance(point) > 0) return 0;
  double sum = 0;
  for (auto& dab : dabs) {
    Vector way = point - dab.at;
    // Falls smoothly from 1 at the centre to 0 at the width; halfway out a dab has 0.75 cubed,
    // about 0.42 of its height.
    double near = 1 - glm::dot(way, way) / (dab.width * dab.width);
    if (near > 0) sum += dab.height * near * near * near;
  }
  return sum;
}

double Hair::Depth(const Vector& point) const {
  constexpr double farOutside = -9, headRadius = 7;
  Vector local = frame.In(point);
  if (line.empty() || local.y < line.back()[1] - 2) return farOutside;
  // The skin is unrolled: the way around the head, and up.
  double around = std::abs(std::atan2(local.x, local.z)) * headRadius;
  // Behind the last row its height holds on, since the angle stops there.
  around = std::min(around, glm::radians(line.back()[0]) * headRadius);
  double nearest = 9;
  bool isAbove = false;
  for (size_t i = 0; i + 1 < line.size(); i++) {
    Vector a{glm::radians(line[i][0]) * headRadius, line[i][1], 0};
    Vector b{glm::radians(line[i + 1][0]) * headRadius, line[i + 1][1], 0};
    Vector place{around, local.y, 0};
    nearest = std::min(nearest, glm::distance(place, glm::mix(a, b, Nearest(place, a, b))));
    if (around < a.x || around > b.x) continue;
    isAbove = local.y > glm::mix(a.y, b.y, (around - a.x) / (b.x - a.x));
  }
  double depth = isAbove ? nearest : -nearest;
  for (auto& [spot, halfAxes] : bare) {
    // The shortest half axis turns the scaled length back into a distance; the minimum then takes
    // the hair away inside the spot.
    double radius = std::min({halfAxes.x, halfAxes.y, halfAxes.z});
    depth = std::min(depth, (glm::length(spot.In(point) / halfAxes) - 1) * radius);
  }
  return depth;
}

double Body::operator()(const Vector& point) const {
  Vector left{std::abs(point.x), point.y, point.z}, right{-left.x, point.y, point.z};
  double distance = 1e9;
  for (auto& group : groups) {
    double part = GroupDistance(group, left);
    if (group.across > 0 && left.x < 6)
      part = Join(part, GroupDistance(group, right), group.across);
    distance =
        group.blend >= 0 ? Join(distance, part, group.blend) : Cut(distance, -part, -group.blend);
  }
  // Flat soles; the addend makes up for the lift of the fillet.
  distance = Cut(distance, -point.y - 0.11, 1.2);
  // Farther than 2 from the plain forms, relief and hair are left out, which spares the loops over
  // the dabs.
  if (std::abs(distance) < 2) {
    for (auto& stroke : relief) distance -= Height(stroke, left, right);
    if (hair.thickness > 0) distance -= hair.thickness * Rise(hair.Depth(left) / hair.edge);
  }
  return distance;
}

Vector Body::Gradient(const Vector& point) const {
  const double step = 0.01;
  auto slope = [&](const Vector& way) { return (*this)(point + way) - (*this)(point - way); };
  return Vector(slope({step, 0, 0}), slope({0, step, 0}), slope({0, 0, step})) * (0.5 / step);
}

Vector Body::Colour(const Vector& point) const {
  double red = 0, light = 1;
  Vector left{std::abs(point.x), point.y, point.z}, right{-left.x, point.y, point.z};
  for (auto& tone : tones) {
    double strength = std::clamp(Height(tone, left, right), 0.0, 1.0);
    red += strength * tone.red;
    light *= 1 + strength * tone.light;
  }
  Vector skin(0.74 * (1 + 0.4 * red), 0.55 * (1 - red), 0.44 * (1 - red));
  // The added 0.5 centres the fade on the hairline: half hair at depth 0, all hair half an edge
  // further in.
  return glm::mix(skin * light, hair.colour, Rise(hair.Depth(left) / hair.edge + 0.5));
}

double Body::Ambient(const Vector& point, const Vector& normal) const {
  Vector helper = std::abs(normal.y) < 0.8 ? Vector(0, 1, 0) : Vector(1, 0, 0);
  Vector a = Unit(glm::cross(normal, helper)), b = glm::cross(normal, a);
  double open = 0, all = 0;
  for (Vector way : {normal, normal * 0.6 + a * 0.8, normal * 0.6 - a * 0.8, normal * 0.6 + b * 0.8,
                     normal * 0.6 - b * 0.8})
    for (double reach : {0.35, 0.9, 2.2, 5.5}) {
      double facing = glm::dot(way, normal), weight = facing / std::sqrt(reach);
      // Over open flat ground the distance equals reach times facing and the share is 1; anything
      // nearer lowers it.
      open += weight * std::clamp((*this)(point + way * reach) / (reach * facing), 0.0, 1.0);
      all += weight;
    }
  return open / all;
}

double Body::EdgeLength(const Vector& point) const {
  constexpr double finest = 0.05;
  double edge = 0.72;
  for (auto& area : fineAreas) {
    double outside = std::max(glm::length(point - area.centre) - area.radius, 0.0);
    edge = std::min(edge, area.edge + 0.12 * outside);
  }
  auto refine = [&](const Stroke& stroke, bool isTone) {
    if (stroke.box.Distance(point) > 0) return;
    for (auto& dab : stroke.dabs) {  // Six edges across a furrow, more across a sharp tone.
      double wanted = std::max(0.32 * dab.width / (isTone ? stroke.sharpness : 1), finest);
      if (wanted < edge && glm::length(point - dab.at) < dab.width) edge = wanted;
    }
  };
  for (auto& stroke : relief) refine(stroke, false);
  for (auto& stroke : tones)
    if (stroke.sharpness > 1) refine(stroke, true);
  if (double border = std::abs(hair.Depth(point)); border < 1)
    edge = std::min(edge, 0.3 * (hair.edge + border));
  return edge;
}

Vector Body::Project(Vector point, int steps) const {
  while (steps-- > 0) {
    Vector slope = Gradient(point);
    // A Newton step towards distance 0; the floor of 0.05 keeps it finite where the field is
    // nearly flat, and the next line caps a move at 0.3.
    Vector way = slope * ((*this)(point) / std::max(glm::dot(slope, slope), 0.05));
    point -= way * std::min(1.0, 0.3 / std::max(glm::length(way), 1e-9));
  }
  return point;
}

Vector Body::Leave(const Vector& from, const Vector& way, const std::string& who) const {
  auto inside = [&](double t) { return (*this)(from + way * t) < 0; };
  // Seeks the nearest start at least 0.03 deep, trying both directions, then walks forwards out of
  // the body from there.
  for (double start = 0; start < 12; start += 0.1)
    for (double t : {start, -start}) {
      if ((*this)(from + way * t) > -0.03) continue;
      while (inside(t)) t += 0.05;
      // low stays inside and high outside, so the place returned lies just beneath the skin.
      double low = t - 0.05, high = t;
      for (int i = 0; i < 25; i++) {
        double middle = (low + high) / 2;
        (inside(middle) ? low : high) = middle;
      }
      return from + way * low;
    }
  throw std::runtime_error(who + " misses the body");
}
