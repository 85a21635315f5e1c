#pragma once
#include "body.h"

// The left half of the skin as triangles; its rim lies in the mirror plane.
struct HalfMesh {
  using Triangle = std::array<int, 3>;

  std::vector<Vector> points;
  std::vector<Triangle> triangles;

  // As long as twice the area.
  Vector Normal(const Triangle& triangle) const;
};

// Even triangles as large as Body::EdgeLength wants them, all corners exactly on the skin.
HalfMesh MakeHalfMesh(const Body& body);
