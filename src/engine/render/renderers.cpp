/*
 * Keeps the material that a renderer shares apart from its own copy, and works out the boxes in
 * the world that meshes, markers and lines take up.
 */
#include "engine/render/renderers.h"

#include "engine/scene/scene_object.h"

void Renderer::VisitFields(FieldVisitor& visit) {
  Component::VisitFields(visit);
  visit("material", shared_);
  visit("shadowCasting", shadowCasting);
  visit("sortingOrder", sortingOrder);
}

void Renderer::SetMaterial(Material* material) {
  shared_ = material;
  // GetMaterial prefers the own copy, so one left here would hide the new material.
  own_.reset();
  RequestSceneDraw();
}

Material& Renderer::OwnMaterial() {
  if (!own_) {
    own_ = std::make_shared<Material>();
    if (shared_) own_->name = shared_->name, own_->TakeOver(*shared_);
  }
  return *own_;
}

Bounds MeshRenderer::WorldBounds() const {
  const Vec3 place = object->GetTransform().Position();
  return *mesh ? (*mesh)->GetBounds().Placed(object->GetTransform().ToWorld())
               : Bounds{place, place};
}

Bounds MarkerRenderer::WorldBounds() const {
  const Material* material = GetMaterial();
  const Vec3 place = object->GetTransform().Position();
  const Vec3 reach(material ? material->GetNumber("_Diameter") / 2 : 0);
  return {place - reach, place + reach};
}

Bounds LineRenderer::WorldBounds() const {
  Bounds bounds;
  for (const Vec3 point : points.Get()) bounds.Add(point);
  // A line without points becomes a single point at zero, so that Placed isn't given an empty box.
  if (bounds.IsEmpty()) bounds.Add(Vec3(0));
  return isInWorld ? bounds : bounds.Placed(object->GetTransform().ToWorld());
}
