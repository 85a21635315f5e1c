/*
 * Destroys the children of an object, leaving inactive ones unless told otherwise, or copies a
 * template onto the first canvas, where its anchored position is zeroed before another parent
 * takes it over and its label is handed on.
 */
#include "interface/widgets/object_listeners.h"

#include "engine/core/log.h"
#include "engine/scene/world.h"
#include "engine/ui/canvas.h"

void DestroyAllChildren::OnEventTriggered() {
  for (const auto children = parent->Children(); const auto& child : children) {
    if (includeInactive || child->IsActive()) child->Destroy();
  }
}

void InstantiateTextTemplate::OnEventTriggered() {
  if (!uiTemplate) return Log::Error("No interface template is assigned.");
  const Ref canvas(world.GetFirst<Canvas>());
  SceneObject& copy = SceneObject::Copy(*uiTemplate, canvas->object.Get());
  copy.GetRect()->SetAnchoredPosition(Vec2(0));
  if (parent) copy.SetParent(parent.Get());
  if (auto* setupable = copy.Get<ISetupable<Label*>>()) setupable->Setup(textToCopy.Get());
}
