/*
 * Builds triangle meshes, checks them and derives what others ask of them. The constructor takes
 * over corners and triangles, rejects indices without a corner and measures the bounds once;
 * afterwards both lists are only readable, so the bounds and the ray tree made from them stay
 * right. MakeSphere and MakeQuad go through the same constructor.
 */
#include "engine/render/mesh.h"

#include <algorithm>
#include <cmath>
#include <glm/geometric.hpp>
#include <numbers>

#include "engine/core/errors.h"
#include "engine/render/mesh_on_card.h"
#include "engine/render/triangle_tree.h"

// Each part becomes a signed whole number from -511 to 511, cut to its low 10 bits: -1 gives
// 0x201. The clamp keeps longer vectors from wrapping round to the opposite sign.
uint32_t PackNormal(Vec3 normal) {
  const auto part = [](float value) {
    return static_cast<uint32_t>(std::lround(std::clamp(value, -1.f, 1.f) * 511)) & 0x3FF;
  };
  return part(normal.x) | part(normal.y) << 10 | part(normal.z) << 20;
}

Bounds Bounds::Placed(const Mat4& placement) const {
  // An empty box has its limits the wrong way round, and calculating with them would overflow.
  if (IsEmpty()) return *this;
  const Vec3 half = Size() / 2.f, middle = Vec3(placement * Vec4(Center(), 1));
  Vec3 reach(0);
  // Each axis of the box adds the absolute size of its turned half. A unit cube turned by 45
  // degrees about y reaches 0.354 + 0.354 = 0.707 along x.
  for (int i = 0; i < 3; ++i) reach += glm::abs(Vec3(placement[i])) * half[i];
  return {middle - reach, middle + reach};
}

Mesh::Mesh(std::vector<Corner> corners, std::vector<uint32_t> triangles)
    : corners_(std::move(corners)), triangles_(std::move(triangles)) {
  const bool isWhole = triangles_.size() % 3 == 0 &&
                       std::ranges::all_of(triangles_, [&](auto i) { return i < corners_.size(); });
  if (!isWhole) throw InvalidData("a mesh has triangles without corners");
  for (const Corner& corner : corners_) bounds_.Add(corner.position);
}
// Defined here, where OnCard and TriangleTree are complete types that their unique_ptr can delete.
Mesh::~Mesh() = default;

const TriangleTree& Mesh::Tree() const {
  if (!tree_) tree_ = std::make_unique<TriangleTree>(*this);
  return *tree_;
}

namespace {

Mesh::Corner CornerAt(Vec3 position, Vec3 normal) {
  Mesh::Corner corner;
  corner.position = position;
  corner.normal = PackNormal(normal);
  return corner;
}

}  // namespace

std::shared_ptr<Mesh> Mesh::MakeSphere(int rows) {
  std::vector<Corner> corners;
  std::vector<uint32_t> triangles;
  const int columns = rows * 2;
  for (int row = 0; row <= rows; ++row) {
    for (int column = 0; column <= columns; ++column) {
      const float down = std::numbers::pi_v<float> * static_cast<float>(row) / rows;
      const float round = 2 * std::numbers::pi_v<float> * static_cast<float>(column) / columns;
      const Vec3 normal(std::sin(down) * std::cos(round), std::cos(down),
                        std::sin(down) * std::sin(round));
      corners.push_back(CornerAt(normal / 2.f, normal));
      // The last row and column only close the grid. The last column repeats the places of the
      // first, so with 24 rows there are 25 * 49 corners.
      if (row == rows || column == columns) continue;
      const auto a = static_cast<uint32_t>(row * (columns + 1) + column), b = a + columns + 1;
      for (const uint32_t corner : {a, a + 1, b, a + 1, b + 1, b}) triangles.push_back(corner);
    }
  }
  return std::make_shared<Mesh>(std::move(corners), std::move(triangles));
}

std::shared_ptr<Mesh> Mesh::MakeQuad() {
  std::vector<Corner> corners;
  std::vector<Vec2> places;
  // The corners run clockwise for a viewer who looks along z, and double as texture places from 0
  // to 1.
  for (const Vec2 at : {Vec2(0, 0), Vec2(0, 1), Vec2(1, 1), Vec2(1, 0)}) {
    corners.push_back(CornerAt({at - 0.5f, 0}, {0, 0, -1}));
    places.push_back(at);
  }
  auto quad = std::make_shared<Mesh>(std::move(corners), std::vector<uint32_t>{0, 1, 2, 0, 2, 3});
  quad->texturePlaces = std::move(places);
  return quad;
}
