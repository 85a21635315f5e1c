#pragma once
#include <gtest/gtest.h>

#include "engine/core/log.h"
#include "engine/scene/asset.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/world.h"
#include "kit/core/event_kit.h"
#include "kit/core/singleton_asset.h"
#include "tests/support/frames.h"
#include "tests/support/globals.h"

// A scene and managers of a test's own.
struct KitTest : testing::Test {
  void TearDown() override {
    world.Clear();
    Assets::UnloadAll();
    ResetGlobals();
  }

  // A component on an object of its own. It is enabled already: use Enable after setting fields
  // that it reads then.
  template <class T>
  static T& Add(SceneObject* parent = nullptr) {
    return SceneObject::CreateRect("Object", parent).Add<T>();
  }
  static void Enable(Component& component) {
    component.SetEnabled(false);
    component.SetEnabled(true);
  }
  static void Step(int frames = 1, double seconds = 0.1) {
    for (int i = 0; i < frames; ++i) world.Step(seconds);
  }

  // Makes a manager and puts it into the catalogue.
  template <class T>
  T& AddManager() {
    if (!catalogue) {
      catalogue = std::make_shared<SingletonAssetsCatelogue>();
      Assets::Put(SingletonAssetsCatelogue::address, catalogue);
    }
    const auto manager = std::make_shared<T>();
    Assets::Put("manager:" + std::to_string(catalogue->singletonAssets.size()), manager);
    catalogue->singletonAssets.emplace_back(manager.get());
    return *manager;
  }
  std::shared_ptr<SingletonAssetsCatelogue> catalogue;
};

struct PlainEvent : MonoEvent {};

// Counts what it hears.
struct Counter : Object {
  explicit Counter(Event<>& event) { event.Add<&Counter::Count>(this); }
  void Count() { ++count; }
  int count = 0;
};
