#pragma once
#include <vector>

#include "engine/render/card.h"
#include "engine/render/renderers.h"
#include "engine/render/scene_view.h"

namespace render {

struct Lamp {
  Vec3 direction, color, reach;  // towards the lamp
  int shadowType, shadowResolution;
};

// How far the light of one lamp gets. It covers what can be seen of the things that cast shadows,
// so that it is sharp up close, too.
class ShadowMap {
 public:
  void Draw(const Lamp& lamp, const std::vector<const MeshRenderer*>& casting, const View& view);
  bool IsEmpty() const { return size_ == 0; }  // there are no shadows in this picture
  void UseIn(Shader& shader, int textureUnit);

 private:
  void PrepareBuffer();

  Mat4 toMap_{1};
  int size_ = 0, bufferSize_ = 0;
  bool isSoft_ = false;
  CardObject framebuffer_{CardKind::Framebuffer}, texture_{CardKind::Texture};
};

}  // namespace render
