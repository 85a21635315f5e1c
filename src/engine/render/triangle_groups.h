#pragma once
#include <cstdint>
#include <vector>

#include "engine/render/mesh.h"

// The triangles of a large mesh in groups that lie together and face the same way, so that those
// beside the picture and on the far side needn't be drawn.
class TriangleGroups {
 public:
  explicit TriangleGroups(const Mesh& mesh);

  // The corners of all that may be seen by this view of the mesh. An eye far away (w = 0) is the
  // direction towards it.
  const std::vector<uint32_t>& Select(const Mat4& toClip, Vec4 eye);

 private:
  struct Group {
    uint32_t begin, end;  // in the sorted list
    Vec3 middle;
    float radius;
    Vec3 outward;
    float spread;  // sine of the widest angle between a triangle's normal and this direction
  };
  void Add(const Mesh& mesh, uint32_t begin, uint32_t end);

  std::vector<uint32_t> sorted_, selected_;
  std::vector<Group> groups_;
};
