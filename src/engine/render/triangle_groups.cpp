/*
 * Sorts a mesh's triangles into small groups by place and facing, then picks the groups that a
 * view may show. The constructor gives each triangle a key, sorts by it and turns each run of
 * equal keys into a group through Add, which works out a ball around it and a cone of its normals.
 * Select tests just these per group and copies the corners of those that pass. Its tests lean
 * towards keeping: a group is dropped only when all of it is out of the picture or turned away.
 */
#include "engine/render/triangle_groups.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <glm/geometric.hpp>

namespace {

constexpr float groupSize = 6;  // centimetres

Vec3 NormalOf(const Mesh& mesh, const uint32_t* triangle) {
  const auto& corners = mesh.Corners();
  const Vec3 a = corners[triangle[0]].position;
  const Vec3 across =
      glm::cross(corners[triangle[1]].position - a, corners[triangle[2]].position - a);
  const float length = glm::length(across);
  // A triangle without area has no normal; any unit vector avoids a division by zero here.
  return length > 0 ? across / length : Vec3(0, 1, 0);
}

}  // namespace

TriangleGroups::TriangleGroups(const Mesh& mesh) {
  const auto& triangles = mesh.Triangles();
  const Vec3 low = mesh.GetBounds().low;
  std::vector<std::pair<uint64_t, uint32_t>> keys;
  for (uint32_t i = 0; i < triangles.size(); i += 3) {
    // The first corner alone decides the cell, so triangles may stick out of it. Add therefore
    // measures the real bounds.
    const Vec3 cell = (mesh.Corners()[triangles[i]].position - low) / groupSize;
    const Vec3 normal = NormalOf(mesh, &triangles[i]);
    uint64_t key = 0;
    for (int axis = 0; axis < 3; ++axis) {
      // Each axis gets 20 bits, clamped so that no cell number spills into its neighbour's. A
      // corner 13 from the low side falls into cell 2, as 13 / 6 is about 2.2.
      key =
          key << 20 | std::min(static_cast<uint64_t>(std::max(cell[axis], 0.f)), uint64_t{0xFFFFF});
    }
    // Three more bits hold the signs of the normal, which splits a cell into up to eight facings
    // and fills 63 of the 64 bits.
    for (int axis = 0; axis < 3; ++axis) key = key << 1 | (normal[axis] > 0 ? 1 : 0);
    keys.emplace_back(key, i);
  }
  std::ranges::sort(keys);
  sorted_.reserve(triangles.size());
  for (const auto& [key, i] : keys) {
    sorted_.insert(sorted_.end(), {triangles[i], triangles[i + 1], triangles[i + 2]});
  }
  // The keys count triangles while a group counts corners in sorted_, hence the factor 3.
  for (size_t begin = 0, end = 0; begin < keys.size(); begin = end) {
    while (end < keys.size() && keys[end].first == keys[begin].first) ++end;
    Add(mesh, static_cast<uint32_t>(begin * 3), static_cast<uint32_t>(end * 3));
  }
}

void TriangleGroups::Add(const Mesh& mesh, uint32_t begin, uint32_t end) {
  Bounds bounds;
  Vec3 sum(0);
  for (uint32_t i = begin; i < end; ++i) bounds.Add(mesh.Corners()[sorted_[i]].position);
  for (uint32_t i = begin; i < end; i += 3) sum += NormalOf(mesh, &sorted_[i]);
  // These starting values suit normals that cancel out: with no outward direction the facing test
  // in Select compares 0 with a positive length, so the group stays.
  Group group{begin, end, bounds.Center(), glm::length(bounds.Size()) / 2, Vec3(0), 1};
  if (glm::length(sum) > 1e-3f) {
    group.outward = glm::normalize(sum);
    float narrowest = 1;
    for (uint32_t i = begin; i < end; i += 3) {
      // The smallest cosine belongs to the triangle that is turned furthest from the group's
      // direction. A cosine of 0.8 gives a spread of 0.6. The 2 used for wider groups can't be
      // exceeded in Select, as a dot product with a unit vector is at most the length.
      narrowest = std::min(narrowest, glm::dot(NormalOf(mesh, &sorted_[i]), group.outward));
    }
    // Triangles that face nearly all ways can't be left out.
    group.spread = narrowest > 0 ? std::sqrt(1 - narrowest * narrowest) : 2;
  }
  groups_.push_back(group);
}

// The matrix has to start from the mesh's own space, and the eye has to be given in it. The result
// is reused storage that the next call overwrites.
const std::vector<uint32_t>& TriangleGroups::Select(const Mat4& toClip, Vec4 eye) {
  const auto row = [&](int i) {
    return Vec4(toClip[0][i], toClip[1][i], toClip[2][i], toClip[3][i]);
  };
  // A point is within the sides of the picture where w + x, w - x, w + y and w - y are not
  // negative. Near and far aren't tested.
  std::array planes{row(3) + row(0), row(3) - row(0), row(3) + row(1), row(3) - row(1)};
  // Scaled to unit normals, the planes give true distances that can be compared with a radius.
  for (Vec4& plane : planes) plane /= glm::length(Vec3(plane));
  selected_.clear();
  for (const Group& group : groups_) {
    const bool isInside = std::ranges::all_of(planes, [&](const Vec4& plane) {
      return glm::dot(plane, Vec4(group.middle, 1)) >= -group.radius;
    });
    if (!isInside) continue;
    const Vec3 away = eye.w > 0 ? group.middle - Vec3(eye) : -Vec3(eye);
    const float margin = eye.w > 0 ? group.radius : 0;
    // A group is wholly turned away when its direction is closer to the line of sight than a right
    // angle less the spread. With a spread of 0.6, a distance of 100 and a radius of 5, it is left
    // out above 65. The radius allows for triangles beside the middle; for a faraway eye all lines
    // of sight are parallel and need no such margin.
    if (glm::dot(away, group.outward) > group.spread * glm::length(away) + margin) continue;
    selected_.insert(selected_.end(), sorted_.begin() + group.begin, sorted_.begin() + group.end);
  }
  return selected_;
}
