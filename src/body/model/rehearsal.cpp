/*
 * Sets up a passing stage with copies of the body and one line and with a marker, renders it once
 * for each distance, a frame apart, and then destroys it.
 */
#include "body/model/rehearsal.h"

#include "engine/core/redraw.h"
#include "engine/render/colliders.h"
#include "engine/render/model_bundle.h"
#include "engine/render/renderers.h"
#include "engine/scene/scene_object.h"

Routine Rehearsal::Rehearse() {
  co_await NextFrame{};
  const Ref bundle(Assets::Find<ModelBundle>(model));
  if (!bundle) co_return;  // the main scene tells the user
  co_await NextFrame{};
  SceneObject& stage = SceneObject::Create("Stage", object.Get());
  const SceneObject& skin = SceneObject::Copy(*Ref(bundle->FindTemplate("body")), &stage);
  const SceneObject& course = SceneObject::Copy(*Ref(bundle->FindTemplate(line)), &stage);
  Ref(course.Get<LineRenderer>())->SetMaterial(lineMaterial.Get());
  SceneObject& marker = SceneObject::Create("Marker", &stage);
  marker.Add<MarkerRenderer>().SetMaterial(markerMaterial.Get());

  Transform& eye = camera->object->GetTransform();
  const Vec3 middle = eye.Position();
  marker.GetTransform().SetPosition(middle);
  for (const float distance : distances) {
    // The eye is set back along its own view from where it began, not from its last place, so the
    // distances don't add up and the marker stays straight ahead.
    eye.SetPosition(middle - eye.Forward() * distance);
    camera->Render();
    RequestDraw();  // the frame's own picture covers it
    co_await NextFrame{};
  }
  if (const auto* collider = skin.Get<MeshCollider>()) collider->mesh->Tree();
  stage.Destroy();
}
