#pragma once
#include "engine/render/card.h"
#include "engine/render/mesh.h"

struct Mesh::OnCard {
  CardObject vertices{CardKind::VertexArray}, corners{CardKind::Buffer};
  CardObject triangles{CardKind::Buffer}, texturePlaces{CardKind::Buffer};
};
