/*
 * Switches colliders and shadows, assigns and copies materials, and finds render effects by name.
 * Functions on objects go through one lookup that gives null both for a missing object and for a
 * missing part, so a single check covers both. The assignments to lists and at random all end in
 * the SetMaterial for one object and share its checks.
 */
#include "utilities/scene/rendering.h"

#include <algorithm>

#include "engine/core/redraw.h"
#include "engine/render/colliders.h"
#include "engine/render/graphics.h"
#include "utilities/data/random.h"
#include "utilities/text/text.h"

namespace {
template <class T>
T* PartOf(const SceneObject* object) {
  return object ? object->Get<T>() : nullptr;
}
}  // namespace

void SceneObjectUtilities::SetCollider(SceneObject* go, bool activeState) {
  if (auto* collider = PartOf<Collider>(go)) collider->SetEnabled(activeState);
}

void SceneObjectUtilities::SetShadows(SceneObject* go, ShadowCasting mode) {
  if (auto* renderer = PartOf<Renderer>(go)) renderer->shadowCasting = mode;
}

Material* MaterialUtilities::GetMaterial(const SceneObject* go) {
  const auto* renderer = PartOf<Renderer>(go);
  return renderer ? renderer->SharedMaterial() : nullptr;
}

void MaterialUtilities::SetMaterial(SceneObject* go, Material* materialToSet) {
  auto* renderer = PartOf<Renderer>(go);
  // A renderer that already has this material is left untouched.
  if (!renderer || !materialToSet || renderer->SharedMaterial() == materialToSet) return;
  renderer->SetMaterial(materialToSet);
}

void MaterialUtilities::SetMaterial(const PresentObjects& gos, Material* material) {
  for (SceneObject* go : gos) SetMaterial(go, material);
}

void MaterialUtilities::SetMaterial(const std::vector<SceneObject*>& gos,
                                    const std::vector<Material*>& materials) {
  // Lists of different length change nothing at all. The objects come as plain pointers and not as
  // PresentObjects, which would drop missing ones and shift the pairs; here a null on either side
  // skips just its own pair.
  if (gos.size() != materials.size()) return;
  for (size_t i = 0; i < gos.size(); ++i) SetMaterial(gos[i], materials[i]);
}

void MaterialUtilities::SetRandomMaterial(SceneObject* go,
                                          const std::vector<Material*>& materials) {
  // Without a material there is no index to draw, so this has to come before the random number.
  if (materials.empty()) return;
  const int index = Random::Below(static_cast<int>(materials.size()));
  SetMaterial(go, materials[static_cast<size_t>(index)]);
}

void MaterialUtilities::SetRandomMaterial(const PresentObjects& gos,
                                          const std::vector<Material*>& materials) {
  // Draws anew for each object, so several can get the same material.
  for (SceneObject* go : gos) SetRandomMaterial(go, materials);
}

void MaterialUtilities::CopyMaterial(Material* fromMat, const Material* toMaterial) {
  if (!fromMat || !toMaterial) return;
  // Changes the material itself and not a renderer's reference to it, so whatever shares it
  // changes too.
  fromMat->TakeOver(*toMaterial);
  RequestDraw();
}

void MaterialUtilities::CopyMaterial(const std::vector<Material*>& fromMat,
                                     const std::vector<Material*>& toMat) {
  // The shorter list sets the limit: with three and two materials, two are copied and the third
  // stays as it is.
  for (size_t i = 0; i < std::min(fromMat.size(), toMat.size()); ++i) {
    CopyMaterial(fromMat[i], toMat[i]);
  }
}

RenderEffect* RendererUtilities::GetRendererFeature(const std::string& featureName) {
  RenderEffect* found = nullptr;
  for (RenderEffect* effect : RenderEffects()) {
    // There is no early exit, so a later match replaces an earlier one. An empty name is found in
    // any text and so gives the last effect; null means that none matched.
    if (ToUpper(effect->name).find(ToUpper(featureName)) != std::string::npos) found = effect;
  }
  return found;
}
