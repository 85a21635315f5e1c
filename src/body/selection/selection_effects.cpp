/*
 * Applies the look of a selected part and takes it back when the part is deselected: by fading a
 * colour of its material, by swapping the material, or by placing marker copies. Both fading
 * classes go through MaterialHighlight::Tween, which ends any running fade, stores the final
 * colour as a closure in arrive_, and then either jumps there or starts a routine whose last step
 * calls Arrive. The colour to return to is read from the base material on the way in and kept in
 * originalColor_, so selection has to come before deselection for the return to be right.
 */
#include "body/selection/selection_effects.h"

#include "kit/tweens/tweeners.h"

void MaterialHighlight::Tween(Component& component, SelectionObject& part,
                              const std::string& property, bool in, bool atOnce) {
  // A former fade must stop first, or two routines would write the same property in turn.
  component.StopRoutine(std::exchange(running_, nullptr));
  if (!part.objRenderer) return;
  const Tint to =
      in ? part.selectionColor : Tint(originalColor_);  // it goes on following the theme
  const auto show = [renderer = part.objRenderer, property](const Tint& color) {
    if (renderer) renderer->OwnMaterial().SetColor(property, color);
  };
  // Set before the fade starts, so that Arrive can finish it at once if the component is disabled
  // on the way.
  arrive_ = [show, to] { show(to); };
  const bool fades = (in ? tweenIn : tweenOut) && !atOnce && component.object->IsActive();
  if (!fades) return Arrive();
  // Starts from the colour shown now rather than from an end point, so a fade that is turned round
  // halfway doesn't jump.
  const Color from = part.objRenderer->GetMaterial()->GetColor(property);
  const auto step = [this, show, from, to](const float& share) {
    // The last step goes through Arrive, which writes the exact target and empties arrive_; a
    // later OnDisable then changes nothing.
    if (share >= 1) return Arrive();
    show(Interpolate(from, to.Get(), share));
  };
  running_ =
      component.StartRoutine(Tweener<float>::Tween(0, 1, speed.Value(), curve.Value(), step));
}

void SetMaterialHighlightColorTweenedSelectionEffect::OnSelection() {
  const std::string& property = selectionObject->selectionColorPropertyName;
  if (const Material* base = selectionObject->GetBaseMaterial()) {
    // Alpha 0 makes deselection fade the highlight out to nothing while its hue stays that of the
    // base material. Without a base material the value from before is kept, which is transparent
    // at first.
    originalColor_ = base->GetColor(property).WithAlpha(0);
  }
  Tween(*this, *selectionObject, property, true);
}
void SetMaterialHighlightColorTweenedSelectionEffect::OnDeselection() {
  Tween(*this, *selectionObject, selectionObject->selectionColorPropertyName, false);
}

void TweenSelectionObjectMaterialcolor::Show(bool state, bool atOnce) {
  const Material* base = selectionObject->GetBaseMaterial();
  // Read only when switching on; switching off returns to what was stored then.
  if (state && base) originalColor_ = base->GetColor(colorPropertyName);
  Tween(*this, *selectionObject, colorPropertyName, state, atOnce);
}

void SetSelectionMaterialSelectionEffect::OnSelection() {
  if (selectionObject->objRenderer) {
    selectionObject->objRenderer->SetMaterial(selectionObject->selectionMaterial.Get());
  }
}
void SetSelectionMaterialSelectionEffect::OnDeselection() {
  if (selectionObject->objRenderer) {
    selectionObject->objRenderer->SetMaterial(selectionObject->GetBaseMaterial());
  }
}

void InstantiateTemplateSelectionEffect::OnSelection() {
  const SelectionObject& part = *selectionObject;
  if (!instantiateOnAllSphereColliders) {
    if (part.objRenderer) Mark(part.objRenderer->WorldBounds().Center());
    return;
  }
  for (const auto* sphere : part.object->GetAll<SphereCollider>()) {
    // Sphere centres are given in the part's own space, while markers are placed in world space.
    Mark(part.object->GetTransform().PointToWorld(sphere->center));
  }
}
void InstantiateTemplateSelectionEffect::Mark(Vec3 place) {
  SceneObject& marker = SceneObject::Copy(*templateToUse, object.Get());
  marker.GetTransform().SetPosition(place);
  markers_.emplace_back(&marker);
}
void InstantiateTemplateSelectionEffect::OnDeselection() {
  // The list is emptied by the exchange, so a second deselection finds no markers. Those that are
  // already gone are skipped.
  for (const auto& marker : std::exchange(markers_, {})) {
    if (marker) marker->Destroy();
  }
}
