/*
 * Developer tools that change the look of many parts at once. One fades what doesn't belong to the
 * single selected part and can put the original materials back, the other clears the highlight on
 * a model's materials.
 */
#include "body/wiring/developer_options.h"

#include <algorithm>

#include "body/selection/selection_manager.h"
#include "engine/core/log.h"
#include "engine/scene/world.h"

namespace {

void Show(SelectionObject& part, Material* material, ShadowCasting shadows) {
  part.ShowMaterial(material);
  if (part.objRenderer) part.objRenderer->shadowCasting = shadows;
}

}  // namespace

void SetXrayIso_DevOptions::Set() {
  SelectionObject* selected = SelectionManager::Get().GetSingleSelection();
  if (!selected) return;
  const auto kept = selected->GetSharedAndThisSelectionOptionStateList();
  for (auto* part : world.GetAll<SelectionObject>()) {
    // The kept list is made of the selected part and those that share its options. Parts in it
    // aren't touched, so they keep the material they have.
    if (!std::ranges::count(kept, Ref(part))) {
      Show(*part, part->fadeMaterial.Get(), ShadowCasting::Off);
    }
  }
}

void SetXrayIso_DevOptions::ResetNow() {
  if (!SelectionManager::Get().GetSingleSelection()) return;
  for (auto* part : world.GetAll<SelectionObject>()) {
    Show(*part, part->originalMaterial.Get(), ShadowCasting::On);
  }
}

void SetAlphaOnMaterials::SetAllChildAlphasToZero() {
  if (!parentObject) return;
  for (auto* renderer : parentObject->GetAllBelow<Renderer>()) {
    // The original material goes back on first, so that the highlight is cleared on that one and
    // not on a material shown for the moment.
    if (const auto* part = renderer->object->Get<SelectionObject>()) {
      renderer->SetMaterial(part->originalMaterial.Get());
    }
    Material* material = renderer->SharedMaterial();
    if (!material || !material->Has("_highlight")) continue;
    material->SetColor("_highlight", material->GetColor("_highlight").WithAlpha(0));
    Log::Info(renderer->object->name);
  }
}
