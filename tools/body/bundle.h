#pragma once
#include "parts.h"
#include "skin.h"

// Writes the model as binary glTF, in metres. Its nodes:
// - body, body_coarse: the skin. COLOR_0 is the ambient light that reaches a corner, COLOR_1 the
//   colour of the skin, both linear. body_coarse is for views of the whole body.
// - body_collider: fewer triangles, without normals and colours.
// - ST_36_L_, REN_4: one node without a mesh for each point and side; its z axis leaves the skin.
// - ST_L_, REN: one line for each meridian and side, a line strip with normals for each part.
void WriteBundle(const std::string& file, const Skin& skin, const std::vector<Part>& parts,
                 const Body& body);
