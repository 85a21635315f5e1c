#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "engine/render/mesh.h"

// Finds the triangle that a ray meets first, by boxes within boxes.
class TriangleTree {
 public:
  explicit TriangleTree(const Mesh& mesh);

  struct Hit {
    float distance;
    uint32_t triangle;
  };
  // Only what faces the ray and lies farther than this from its start counts.
  std::optional<Hit> Find(const Ray& ray, float nearest, float farthest) const;

 private:
  struct Triangle {
    Vec3 corner, side1, side2;
    uint32_t number;
  };
  struct Node {
    Bounds bounds;
    uint32_t first;  // triangle of a leaf, else the second child; the first one follows its parent
    uint32_t count;  // of triangles; 0 for a node with children
  };
  uint32_t Build(uint32_t begin, uint32_t end);

  std::vector<Triangle> triangles_;
  std::vector<Node> nodes_;
};
