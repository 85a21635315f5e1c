/*
 * Holds the graphics card's objects for one mesh, so that mesh.h needs to know nothing of the
 * card.
 */
#pragma once
#include "engine/render/card.h"
#include "engine/render/mesh.h"
#include "engine/render/triangle_groups.h"

struct Mesh::OnCard {
  CardObject vertices{CardKind::VertexArray}, corners{CardKind::Buffer};
  CardObject triangles{CardKind::Buffer}, texturePlaces{CardKind::Buffer};
  std::unique_ptr<TriangleGroups> groups;  // of a large one
  CardObject seenTriangles{CardKind::Buffer};
};
