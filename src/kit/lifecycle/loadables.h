#pragma once
#include <string>
#include <vector>

#include "engine/scene/scene_object.h"
#include "kit/core/event_kit.h"

// Components that load, save and take down others.

class DEInitializeDeinitializeables
    : public ListenerAs<IDeInitializeable, &IDeInitializeable::DeInitialize> {
 public:
  FIELDS(MonoEventListener, OnBeforeDeInitialization, OnAfterDeInitialization, DeInitializeables)
  Ref<MonoEvent> OnBeforeDeInitialization, OnAfterDeInitialization;
  std::vector<IInitializeDeinitializeableContainer> DeInitializeables;
  void DeInitialize() override;
};

// Loads one after the other.
class LoadLoadables : public MonoEventListener, public virtual ILoadable {
 public:
  FIELDS(MonoEventListener, OnLoadedList, loadableContainers)
  Ref<MonoEvent> OnLoadedList;
  Kept<std::vector<ILoadableContainer>> loadableContainers;
  Task<> Load() override;
  void OnEventTriggered() override { Load().Forget(); }
};

// Keeps the text of a label, or of a field, as a preference.
class Preference_UILabel : public Component, public virtual ILoadable, public virtual ISaveable {
 public:
  FIELDS(Component, LoadOnStart, label, preferenceKey)
  OPERATIONS(Component, Load, Save)
  bool LoadOnStart = false;
  Ref<SceneObject> label;
  std::string preferenceKey;
  Task<> Load() override;
  void Save() override;
  void OnStart() override {
    if (LoadOnStart) Load().Forget();
  }
};

// Replaces the present scene by another one.
class SceneLoader : public ILoadable {
 public:
  explicit SceneLoader(int sceneIndex) : sceneIndex_(sceneIndex) {}
  Task<> Load() override;

 private:
  int sceneIndex_;
};
