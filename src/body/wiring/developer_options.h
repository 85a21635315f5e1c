#pragma once
#include "engine/scene/scene_object.h"
#include "kit/core/event_kit.h"

// For developers.

// Fades all parts but the selected one and those that share its options.
class SetXrayIso_DevOptions : public MonoEventListenerSetReset {
 public:
  void Set() override;
  void ResetNow() override;
};

// Takes the highlight off the materials of a model, for all who share them.
class SetAlphaOnMaterials : public Component {
 public:
  FIELDS(Component, parentObject)
  OPERATIONS(Component, SetAllChildAlphasToZero)
  Ref<SceneObject> parentObject;
  void SetAllChildAlphasToZero();
};
