#pragma once
#include "engine/scene/scene_object.h"
#include "engine/ui/label.h"
#include "kit/core/event_kit.h"

// Listeners that make or destroy scene objects.

class DestroyAllChildren : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, parent, includeInactive)
  OwnRef<SceneObject> parent;
  bool includeInactive = false;
  void OnEventTriggered() override;
};

class DestroySceneObject : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, objectToDestroy)
  OPERATIONS(MonoEventListener, DeleteInstance)
  Ref<SceneObject> objectToDestroy;

  void DeleteInstance() {
    if (objectToDestroy) objectToDestroy->Destroy();
  }
  void OnEventTriggered() override { DeleteInstance(); }
};

// Puts a copy of a template on the first canvas, and hands it a label through ISetupable<Label*>.
class InstantiateTextTemplate : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, uiTemplate, parent, textToCopy)
  Ref<SceneObject> uiTemplate;
  Ref<SceneObject> parent;  // takes the copy over, which stays where it is
  Ref<Label> textToCopy;
  void OnEventTriggered() override;
};
