/*
 * Makes the classes of rendering known and tells Assets how to get two kinds by name: models from
 * its folder, shapes from code.
 */
#include "engine/render/classes.h"

#include "engine/core/errors.h"
#include "engine/render/animator.h"
#include "engine/render/camera.h"
#include "engine/render/colliders.h"
#include "engine/render/light.h"
#include "engine/render/material.h"
#include "engine/render/model_bundle.h"
#include "engine/render/renderers.h"
#include "engine/scene/classes.h"

void AddRenderClasses() {
  CLASS(Material);
  CLASS(Camera);
  CLASS(Light);
  CLASS(MeshRenderer);
  CLASS(MarkerRenderer);
  CLASS(LineRenderer);
  CLASS(ModelExtras);
  CLASS(MeshCollider);

  // Offered to scene data; no shipped scene uses these.
  OFFERED(SphereCollider);
  OFFERED(AnimationClip);
  OFFERED(Animator);

  Assets::AddKind("model", [](const std::string& name) {
    return ModelBundle::Load(Assets::Folder() + "/" + name);
  });
  Assets::AddKind("shape", [](const std::string& name) {
    // Other names are turned away first, so what isn't a quad below must be a sphere.
    if (name != "quad" && name != "sphere") throw InvalidData("there is no such shape");
    return name == "quad" ? Mesh::MakeQuad() : Mesh::MakeSphere();
  });
}
