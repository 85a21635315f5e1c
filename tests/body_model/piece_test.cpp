/*
 * Cuts one of two octahedra at height 1 and checks by volume that CutPiece keeps the part with the
 * seed, drops the neighboring shape and closes the cut.
 */
#include "piece.h"

#include <gtest/gtest.h>

// Two eight-sided shapes side by side, each around its own point of the x axis.
static Skin TwoShapes() {
  Piece both;
  for (const double x : {0.0, 10.0}) {
    const auto first = uint32_t(both.vertices.size());
    for (const Vector way : {Vector(0, 1, 0), Vector(0, -1, 0), Vector(0, 0, 1), Vector(1, 0, 0),
                             Vector(0, 0, -1), Vector(-1, 0, 0)})
      both.Add(Vector(x, 0, 0) + way * 2.0, way, Vector(1));
    for (uint32_t side = 0; side < 4; side++) {
      const uint32_t a = first + 2 + side, b = first + 2 + (side + 1) % 4;
      both.triangles.insert(both.triangles.end(), {first, a, b, first + 1, b, a});
    }
  }
  Skin skin;
  skin.vertices = both.vertices;
  skin.fine = both.triangles;
  return skin;
}

TEST(CutPiece, KeepsOneLimbAndClosesIt) {
  // A whole shape has the volume 4/3 * 2³ = 32/3. The tip above the cut is a pyramid of base 2 and
  // height 1, so 2/3, which leaves 10 below.
  for (const auto& [seedHeight, expectedVolume] : {std::pair(2.0, 2.0 / 3), {-2.0, 10.0}}) {
    const Piece piece = CutPiece(TwoShapes(), {{10, 1, 0}}, {10, seedHeight, 0}, Vector(1));
    double volume = 0;
    for (size_t i = 0; i < piece.triangles.size(); i += 3) {
      // Moving all corners by 5 does not change the sum for a closed surface, but it does shift
      // the result when a face is missing.
      const auto at = [&](size_t corner) { return piece.At(piece.triangles[i + corner]) + 5.0; };
      volume += glm::dot(at(0), glm::cross(at(1), at(2))) / 6;
    }
    EXPECT_NEAR(volume, expectedVolume, 1e-3);
  }
}
