/*
 * Puts the skin and the parts into one glTF file: the three triangle levels share a single set of
 * corners, a part that is a point becomes a bare node, and a line becomes one mesh with a strip
 * for each piece of its course.
 */
#include "bundle.h"

#include "gltf.h"

void WriteBundle(const std::string& file, const Skin& skin, const std::vector<Part>& parts,
                 const Body& body) {
  Gltf gltf;
  const int corners = gltf.AddCorners(skin.vertices);
  const auto addLevel = [&](const char* name, const std::vector<uint32_t>& triangles, bool isSeen) {
    const auto surface = gltf.Surface(skin.vertices, corners, triangles, isSeen);
    gltf.AddRoot({{"name", name}, {"mesh", gltf.AddMesh(Gltf::Json::array({surface}))}});
  };
  addLevel("body", skin.fine, true);
  addLevel("body_coarse", skin.coarse, true);
  addLevel("body_collider", skin.collider, false);

  for (auto& part : parts) {
    if (!part.IsLine()) {
      gltf.AddRoot(Gltf::Place(part.name, part.at, part.normal));
      continue;
    }
    Gltf::Json strips;
    for (auto& piece : part.course) strips.push_back(gltf.LineStrip(piece, body));
    gltf.AddRoot({{"name", part.name}, {"mesh", gltf.AddMesh(strips)}});
  }
  gltf.Save(file);
}
