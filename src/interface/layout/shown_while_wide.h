#pragma once
#include <vector>

#include "engine/scene/scene_object.h"
#include "engine/scene/transform.h"
#include "utilities/scene/scene_objects.h"

// Hides what can be spared while its own rectangle is too narrow for everything.
class ShownWhileWide : public Component {
 public:
  FIELDS(Component, leastWidth, objects)
  float leastWidth = 0;
  std::vector<Ref<SceneObject>> objects;

  void OnEnable() override { OnRectChanged(); }
  void OnRectChanged() override {
    SceneObjectUtilities::SetActive(objects, object->GetRect()->Width() >= leastWidth);
  }
};
