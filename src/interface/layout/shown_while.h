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

// Hides what takes much room while its own rectangle is low, and shows something smaller instead.
class ShownWhileHigh : public Component {
 public:
  FIELDS(Component, leastHeight, objects, instead)
  float leastHeight = 0;
  std::vector<Ref<SceneObject>> objects, instead;

  void OnEnable() override { OnRectChanged(); }
  void OnRectChanged() override {
    const bool isHigh = object->GetRect()->Height() >= leastHeight;
    SceneObjectUtilities::SetActive(objects, isHigh);
    SceneObjectUtilities::SetActive(instead, !isHigh);
  }
};
