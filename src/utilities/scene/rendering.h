#pragma once
#include <string>
#include <vector>

#include "engine/render/renderers.h"
#include "utilities/scene/scene_objects.h"

class RenderEffect;

// Operations on objects do nothing for a missing one and for one without the part in question.
namespace SceneObjectUtilities {
void SetCollider(SceneObject* go, bool activeState);
void SetShadows(SceneObject* go, ShadowCasting mode);
}  // namespace SceneObjectUtilities

// Materials that renderers share with others.
namespace MaterialUtilities {

Material* GetMaterial(const SceneObject* go);
void SetMaterial(SceneObject* go, Material* materialToSet);
void SetMaterial(const PresentObjects& gos, Material* material);
// One each, if there are as many as objects.
void SetMaterial(const std::vector<SceneObject*>& gos, const std::vector<Material*>& materials);
void SetRandomMaterial(SceneObject* go, const std::vector<Material*>& materials);
void SetRandomMaterial(const PresentObjects& gos, const std::vector<Material*>& materials);

// The first argument receives the shader and all properties of the second.
void CopyMaterial(Material* fromMat, const Material* toMaterial);
void CopyMaterial(const std::vector<Material*>& fromMat, const std::vector<Material*>& toMat);

}  // namespace MaterialUtilities

namespace RendererUtilities {
// The last effect with this in its name, in any letter case.
RenderEffect* GetRendererFeature(const std::string& featureName);
}  // namespace RendererUtilities
