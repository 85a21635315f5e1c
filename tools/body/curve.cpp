/*
 * Lays a smooth line over the skin through given places. First the gaps are halved with bent
 * middles, each dropped on the skin, until all are shorter than the limit; then the stretch
 * between two given places is walked again in nearly even steps. The given places themselves are
 * kept exactly as they came.
 */
#include <stdexcept>

#include "atlas.h"

namespace {

constexpr double longest = 0.3, step = 0.5;

struct Node {
  Vector at;
  bool isFixed;
};

// The middle between b and c of a curve that bends with its neighbours a and d.
Vector BentMiddle(const Vector& a, const Vector& b, const Vector& c, const Vector& d) {
  double ab = std::sqrt(glm::distance(a, b)), bc = std::sqrt(glm::distance(b, c));
  double cd = std::sqrt(glm::distance(c, d));
  auto slope = [](const Vector& p, const Vector& q, const Vector& r, double pq, double qr) {
    return (q - p) / pq - (r - p) / (pq + qr) + (r - q) / qr;
  };
  // Even places on a straight line give equal slopes, so the result is then the plain middle.
  return (b + c) * 0.5 + (slope(a, b, c, ab, bc) - slope(b, c, d, bc, cd)) * (bc / 8);
}

}  // namespace

std::vector<Vector> CurveOnSkin(const Body& body, const std::vector<Vector>& through) {
  std::vector<Node> nodes;
  for (auto& point : through) nodes.push_back({point, true});
  // A line given wholly on the middle plane must not drift off it when projected.
  bool isMiddle = std::all_of(through.begin(), through.end(), [](auto& p) { return p.x == 0; });
  auto lay = [&](Vector point) {
    point = body.Project(point, 16);
    if (isMiddle) point.x = 0;
    return point;
  };

  for (bool goesOn = true; goesOn;) {
    std::vector<Node> finer;
    goesOn = false;
    for (size_t i = 0; i < nodes.size(); i++) {
      finer.push_back(nodes[i]);
      if (i + 1 == nodes.size()) continue;
      Vector b = nodes[i].at, c = nodes[i + 1].at;
      if (glm::distance(b, c) < longest) continue;
      // An end has no neighbour beyond it, so one is mirrored through it.
      Vector a = i > 0 ? nodes[i - 1].at : b + b - c;
      Vector d = i + 2 < nodes.size() ? nodes[i + 2].at : c + c - b;
      finer.push_back({lay(BentMiddle(a, b, c, d)), false});
      goesOn = true;
    }
    nodes = finer;
    if (nodes.size() > 5000) throw std::runtime_error("a line leaves the skin");
  }

  std::vector<Vector> curve{nodes[0].at};
  for (size_t first = 0, last; first + 1 < nodes.size(); first = last) {
    std::vector<double> ways{0};  // Even steps from one place to the next.
    for (last = first + 1;; last++) {
      ways.push_back(ways.back() + glm::distance(nodes[last].at, nodes[last - 1].at));
      if (nodes[last].isFixed) break;
    }
    // A stretch of 1.7 gets 3 steps of about 0.57, so that its given ends stay exactly in place.
    int steps = std::max(1, int(std::lround(ways.back() / step)));
    for (int k = 1; k < steps; k++) {
      double way = ways.back() * k / steps;
      size_t i = size_t(std::upper_bound(ways.begin(), ways.end(), way) - ways.begin()) - 1;
      double part = (way - ways[i]) / (ways[i + 1] - ways[i]);
      curve.push_back(lay(glm::mix(nodes[first + i].at, nodes[first + i + 1].at, part)));
    }
    curve.push_back(nodes[last].at);
  }
  return curve;
}
