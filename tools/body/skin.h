#pragma once
#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "half_mesh.h"

// A corner of the skin as model files want it: in metres.
struct SkinVertex {
  std::array<float, 3> position, normal;
  std::array<uint8_t, 4> ambient, colour;
};

// The finished skin in three levels of detail. They share their vertices: the coarser ones need
// only the first of them.
struct Skin {
  std::vector<SkinVertex> vertices;
  std::vector<uint32_t> fine, coarse, collider;

  Skin() = default;
  Skin(const Body& body, const HalfMesh& half);

  void Save(const std::string& file) const;
  static Skin Load(const std::string& file);
};

// Edges with more triangles on one side than on the other. A watertight mesh has none.
size_t CountOpenEdges(const std::vector<uint32_t>& triangles);
