#pragma once
#include "engine/render/card.h"
#include "engine/render/texture.h"

struct Texture::OnCard {
  CardObject texture{CardKind::Texture};
  uint32_t version = 0;  // of the pixels that it holds
  // Corners of the block that has changed since then; they are equal if there is none.
  glm::ivec2 changedFrom{0}, changedTo{0};

  // Of a texture that is drawn into.
  CardObject framebuffer{CardKind::Framebuffer};
  CardObject depth{CardKind::Renderbuffer};
  int targetWidth = 0, targetHeight = 0;
};
