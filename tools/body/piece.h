#pragma once
#include "skin.h"

// A surface of a detail model.
struct Piece {
  std::vector<SkinVertex> vertices;
  std::vector<uint32_t> triangles;

  Vector At(uint32_t vertex) const;  // in centimetres
  uint32_t Add(const Vector& at, const Vector& normal, const Vector& colour, double ambient = 1);
  // Joins the last row of vertices to the row before it.
  void JoinRows(uint32_t rowLength);
};

// What hangs together with the skin at `seed` once the plane y = 0 of a frame has cut the body. It
// lies in that frame, and a flat lid of this colour closes it.
Piece CutPiece(const Skin& skin, const Frame& frame, const Vector& seed, const Vector& lidColour);
