/*
 * Chooses directions from which a camera sees a place or a line on the body, and frames places for
 * it. Candidate directions are scored by how odd the view is and by how much room a ray towards
 * the eye has on its way. The body is asked only for distances and normals.
 */
#include "views.h"

#include <numbers>

#include "parallel.h"

namespace {

constexpr double farthest = 250, usualDistance = 90;

// How freely a place is seen, from 0 to 1: the narrowest gap on the way, as a part of the distance.
double Openness(const Body& body, const Vector& at, const Vector& toEye) {
  double open = 1;
  // Starts a little off the skin, as the place itself would count as an obstacle. Steps follow the
  // free distance; the least step of 0.05 keeps the ray from standing still beside a surface.
  for (double t = 0.25; t < farthest;) {
    Vector point = at + toEye * t;
    double distance = body(point);
    if (distance < 0.01) return 0;
    // A gap of 10 at 40 from the place gives 0.5. A gap of half the way or more doesn't lower the
    // result.
    open = std::min(open, distance / t * 2);
    t += std::clamp(distance * 0.7, 0.05, 6.0);
  }
  return open;
}

double Pitch(const Vector& toEye) {
  return std::asin(std::clamp(toEye.y, -1.0, 1.0)) * 180 / std::numbers::pi;
}

// How unfamiliar a view is: from below the floor, or from far above or below but not from the
// front.
double Oddness(const Vector& at, const Vector& toEye) {
  double odd = 0.03 * (1 - toEye.z);
  if (at.y + toEye.y * usualDistance < 5) odd += 0.3;
  // Rises from 0 at 45° to 1 at 80°, the steepest pitch that BestDirection lets through. That
  // limit also keeps the horizontal length below from being 0.
  double steep = std::clamp((std::abs(Pitch(toEye)) - 45) / 35, 0.0, 1.0);
  return odd + 0.25 * steep * (1 - toEye.z / std::hypot(toEye.x, toEye.z));
}

}  // namespace

bool IsOpen(const Body& body, const Vector& at, const Vector& toEye) {
  return Openness(body, at, toEye) > 0;
}

Vector BestDirection(const Body& body, const Vector& at) {
  Vector normal = body.Normal(at);
  // The helper must not be parallel to the normal, or the cross product would have no direction.
  Vector helper = std::abs(normal.y) < 0.9 ? Vector(0, 1, 0) : Vector(0, 0, 1);
  Vector side = Unit(glm::cross(helper, normal)), up = glm::cross(normal, side);
  Vector best = normal;
  double lowest = 1e9;
  // Tries rings of directions around the normal, 5° apart. The normal itself needs only one turn.
  for (double tilt = 0; tilt <= 75; tilt += 5)
    for (double turn = 0; turn < 360; turn += tilt == 0 ? 360 : 15) {
      double a = glm::radians(tilt), b = glm::radians(turn);
      Vector way = normal * std::cos(a) + (side * std::sin(b) + up * std::cos(b)) * std::sin(a);
      if (std::abs(Pitch(way)) > steepestPitch) continue;
      double cost = tilt / 60 * tilt / 60 + Oddness(at, way);
      // Openness walks through the body and can only add to the cost, so a direction that is
      // already too dear is dropped before it.
      if (cost >= lowest) continue;
      double open = Openness(body, at, way);
      if (open == 0) continue;
      cost += 0.5 * (1 - open) * (1 - open);
      if (cost >= lowest) continue;
      lowest = cost;
      best = way;
    }
  // Still the normal if every direction was too steep or blocked.
  return best;
}

View FrameView(const std::vector<Vector>& places, const Vector& toEye, double margin) {
  // The direction must not be vertical, as right would then have no length.
  Vector right = Unit(glm::cross(Vector(0, 1, 0), toEye)), up = glm::cross(toEye, right);
  Frame frame{Vector(0), right, up, toEye};
  Box box;
  for (auto& place : places) box.Add(frame.In(place), margin);
  Vector size = box.high - box.low;
  return {frame.Out((box.low + box.high) * 0.5), toEye, size.x, size.y};
}

Vector BestDirection(const Body& body, const std::vector<Vector>& line) {
  std::vector<Vector> ways;
  for (double turn = 0; turn < 360; turn += 15)
    ways.push_back({std::sin(glm::radians(turn)), 0, std::cos(glm::radians(turn))});
  std::vector<double> seen(ways.size());
  // Each call writes only its own element of seen, so the calls need no lock.
  Parallel(ways.size(), 1, [&](size_t i) {
    for (size_t k = 0; k < line.size(); k += 4) {
      double facing = glm::dot(body.Normal(line[k]), ways[i]);
      if (facing > 0.1 && IsOpen(body, line[k], ways[i])) seen[i] += 0.5 + facing;
    }
    // Up to 5% more for views from the front, which settles near ties.
    seen[i] *= 1 + 0.05 * ways[i].z;
  });
  return ways[std::max_element(seen.begin(), seen.end()) - seen.begin()];
}
