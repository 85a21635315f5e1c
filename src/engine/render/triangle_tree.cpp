/*
 * Finds the nearest front-facing triangle that a ray hits, using a tree of boxes over the mesh.
 * The constructor copies the triangles as a corner and two sides, and Build reorders them in
 * place, so that each leaf is a run in triangles_. Nodes lie in one list: a first child directly
 * follows its parent, and the parent stores where the second one is. Find walks this list with a
 * small stack, nearer boxes first, and shortens the ray at each hit so that farther boxes drop
 * out.
 */
#include "engine/render/triangle_tree.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/geometric.hpp>

namespace {

constexpr uint32_t leafSize = 4;

// How far along the ray it enters a box, or nothing if it doesn't before the given distance.
std::optional<float> Enter(const Bounds& bounds, Vec3 origin, Vec3 inverse, float farthest) {
  // A negative direction swaps the near and far sides, so min and max sort them again for each
  // axis.
  const Vec3 a = (bounds.low - origin) * inverse, b = (bounds.high - origin) * inverse;
  const Vec3 in = glm::min(a, b), out = glm::max(a, b);
  // Held to at least 0, so a ray that starts inside the box enters it at once.
  const float from = std::max({in.x, in.y, in.z, 0.f});
  const float to = std::min({out.x, out.y, out.z, farthest});
  return from <= to ? std::optional(from) : std::nullopt;
}

// Never infinite, which would give no number for a ray along a side of a box.
Vec3 Inverse(Vec3 direction) {
  // The inverse stays at or below about 1e30. With a true infinity, an origin exactly on a side
  // would give 0 times infinity, which is not a number.
  constexpr float least = 1e-30f;
  for (int axis = 0; axis < 3; ++axis) {
    if (std::abs(direction[axis]) < least) direction[axis] = least;
  }
  return 1.f / direction;
}

}  // namespace

TriangleTree::TriangleTree(const Mesh& mesh) {
  const auto& corners = mesh.Corners();
  const auto& indices = mesh.Triangles();
  triangles_.reserve(indices.size() / 3);
  for (uint32_t i = 0; i + 2 < indices.size(); i += 3) {
    const Vec3 a = corners[indices[i]].position;
    // The number is the triangle's place in the mesh, kept because Build changes the order here.
    triangles_.push_back(
        {a, corners[indices[i + 1]].position - a, corners[indices[i + 2]].position - a, i / 3});
  }
  nodes_.reserve(triangles_.size());
  if (!triangles_.empty()) Build(0, static_cast<uint32_t>(triangles_.size()));
}

// Halves the triangles across the longest side of the box around their middles.
uint32_t TriangleTree::Build(uint32_t begin, uint32_t end) {
  // Nodes are named by index, not by reference, as the calls below add to the same list.
  const auto number = static_cast<uint32_t>(nodes_.size());
  // Starts as a leaf with its run of triangles; a node that is split gets other values at the end.
  nodes_.push_back({{}, begin, end - begin});
  const auto middleOf = [](const Triangle& t) { return t.corner + (t.side1 + t.side2) / 3.f; };
  // One box holds the whole triangles for the ray test, the other just their middles, which say
  // where a split parts them best.
  Bounds bounds, middles;
  for (uint32_t i = begin; i < end; ++i) {
    const Triangle& triangle = triangles_[i];
    bounds.Add(triangle.corner);
    bounds.Add(triangle.corner + triangle.side1);
    bounds.Add(triangle.corner + triangle.side2);
    middles.Add(middleOf(triangle));
  }
  nodes_[number].bounds = bounds;
  if (end - begin <= leafSize) return number;

  const Vec3 size = middles.Size();
  const int axis = size.x > size.y && size.x > size.z ? 0 : size.y > size.z ? 1 : 2;
  const uint32_t half = begin + (end - begin) / 2;
  const auto first = triangles_.begin();
  // Puts the smaller middles before half without sorting fully. The split goes by count, so both
  // sides shrink even when all middles are equal, and the recursion ends.
  std::nth_element(
      first + begin, first + half, first + end,
      [&](const Triangle& a, const Triangle& b) { return middleOf(a)[axis] < middleOf(b)[axis]; });
  // This half must be built first, as Find expects its node at number + 1. Ten triangles make the
  // root 0, its first child 1 with leaves 2 and 3, and its second child 4 with leaves 5 and 6.
  Build(begin, half);
  const uint32_t second = Build(half, end);
  nodes_[number].first = second;
  // A count of 0 marks an inner node, for which first means the second child instead of a
  // triangle.
  nodes_[number].count = 0;
  return number;
}

std::optional<TriangleTree::Hit> TriangleTree::Find(const Ray& ray, float nearest,
                                                    float farthest) const {
  if (nodes_.empty()) return std::nullopt;
  const Vec3 inverse = Inverse(ray.direction);
  std::optional<Hit> best;
  // Halving a 32-bit count gives at most about 32 levels, and each level leaves at most one box
  // waiting, so 64 places are enough.
  std::array<std::pair<uint32_t, float>, 64> waiting;
  size_t count = 0;
  if (const auto from = Enter(nodes_[0].bounds, ray.origin, inverse, farthest)) {
    waiting[count++] = {0, *from};
  }
  while (count > 0) {
    const auto [number, from] = waiting[--count];
    // The box may have been put here before a nearer hit was found.
    if (from > farthest) continue;
    const Node& node = nodes_[number];
    for (uint32_t i = node.first; i < node.first + node.count; ++i) {
      const Triangle& triangle = triangles_[i];
      const Vec3 across = glm::cross(ray.direction, triangle.side2);
      const float facing = glm::dot(triangle.side1, across);
      // Zero is a ray along the triangle's plane and below zero one from behind; both pass
      // through. From here on facing is positive.
      if (facing <= 0) continue;
      const Vec3 start = ray.origin - triangle.corner;
      const float u = glm::dot(start, across);
      // u and v are still multiplied by facing, so they are compared with it instead of 1, and the
      // division waits until a hit is likely.
      if (u < 0 || u > facing) continue;
      const Vec3 other = glm::cross(start, triangle.side1);
      const float v = glm::dot(ray.direction, other);
      if (v < 0 || u + v > facing) continue;
      const float distance = glm::dot(triangle.side2, other) / facing;
      // Distances count in lengths of ray.direction, which isn't normalized here. A hit at nearest
      // itself is left out, one at farthest counts.
      if (distance <= nearest || distance > farthest) continue;
      farthest = distance;
      best = Hit{distance, triangle.number};
    }
    if (node.count > 0) continue;
    const uint32_t children[] = {number + 1, node.first};
    const auto first = Enter(nodes_[children[0]].bounds, ray.origin, inverse, farthest);
    const auto second = Enter(nodes_[children[1]].bounds, ray.origin, inverse, farthest);
    // The nearer child is put on the stack last and so taken first; its hits may then rule out the
    // other one.
    const bool firstIsNearer = first && (!second || *first <= *second);
    if (firstIsNearer && second) waiting[count++] = {children[1], *second};
    if (first) waiting[count++] = {children[0], *first};
    if (!firstIsNearer && second) waiting[count++] = {children[1], *second};
  }
  return best;
}
