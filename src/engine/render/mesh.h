#pragma once
#include <cstdint>
#include <limits>
#include <memory>
#include <vector>

#include "engine/scene/asset.h"

class TriangleTree;

// A direction in 10 bits an axis.
uint32_t PackNormal(Vec3 normal);

// A box along the axes. A new one holds nothing.
struct Bounds {
  Vec3 low{std::numeric_limits<float>::max()};
  Vec3 high{std::numeric_limits<float>::lowest()};

  bool IsEmpty() const { return low.x > high.x; }
  Vec3 Center() const { return (low + high) / 2.f; }
  Vec3 Size() const { return high - low; }
  void Add(Vec3 point) { low = glm::min(low, point), high = glm::max(high, point); }
  Bounds Placed(const Mat4& placement) const;  // around the box that a placement turns this into
};

// Triangles in space, in centimetres. Seen from outside, their corners run clockwise, as seen in
// left-handed axes.
class Mesh : public Asset {
 public:
  // One corner, as the graphics card gets it.
  struct Corner {
    Vec3 position{0};
    uint32_t normal = 0;                     // PackNormal
    uint8_t skin[4] = {255, 255, 255, 255};  // linear colour, and the ambient light that arrives
  };
  Mesh(std::vector<Corner> corners, std::vector<uint32_t> triangles);
  ~Mesh() override;

  const std::vector<Corner>& Corners() const { return corners_; }
  const std::vector<uint32_t>& Triangles() const { return triangles_; }
  const Bounds& GetBounds() const { return bounds_; }
  const TriangleTree& Tree() const;  // for rays, made at the first use

  std::vector<Vec2> texturePlaces;  // one for each corner, or none

  struct OnCard;  // the renderer's side of it
  std::unique_ptr<OnCard> onCard;

  // Made by code, a unit in size: for tests and simple things.
  static std::shared_ptr<Mesh> MakeSphere(int rows = 24);
  static std::shared_ptr<Mesh> MakeQuad();  // seen by who looks along z

 private:
  std::vector<Corner> corners_;
  std::vector<uint32_t> triangles_;
  Bounds bounds_;
  mutable std::unique_ptr<TriangleTree> tree_;
};
