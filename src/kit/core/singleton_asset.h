#pragma once
#include <string>
#include <vector>

#include "engine/core/log.h"
#include "engine/scene/asset.h"
#include "kit/core/interfaces.h"

// A manager: a service that lives for the whole run, one asset for each class, brought up and taken
// down by the catalogue below. SingletonAsset<> is the base of all of them, and a manager derives
// from SingletonAsset<ItsOwnClass>.
template <class Manager = void>
class SingletonAsset;

template <>
class SingletonAsset<void> : public Asset, public virtual IInitializeDeinitializeable {
 public:
  FIELDS(Asset, initializeInEveryScene, initializeOnSceneName, initializeIndex)
  bool initializeInEveryScene = true;
  std::string initializeOnSceneName;  // otherwise only in scenes whose name begins so, in any case
  int initializeIndex = 0;            // smaller ones come up first
};

class SingletonAssetsCatelogue : public Asset, public virtual IInitializeDeinitializeable {
 public:
  static constexpr const char* address = "manager:singletonSoCateogue";

  FIELDS(Asset, singletonAssets)
  std::vector<Ref<SingletonAsset<>>> singletonAssets;

  // Brings up, one after the other, all that belong to the scene and are not up yet.
  Task<> Initialize() override;
  void DeInitialize() override;

  template <class T>
  T* Get() const {
    T* found = nullptr;
    for (const auto& asset : singletonAssets) {
      if (auto* manager = dynamic_cast<T*>(asset.Get())) found = manager;
    }
    return found;
  }
  void RemoveAssetFromCatelogueByName(const std::string& name);

 private:
  std::vector<Ref<SingletonAsset<>>> alreadyInitializedsingletonAssets_;
  int cycle_ = 0;  // counts the times it was taken down
};

template <class Manager>
class SingletonAsset : public SingletonAsset<> {
 public:
  // The usual way to a manager. Throws if the catalogue has none.
  static Manager& Get() {
    if (Manager* manager = Instance()) return *manager;
    throw MissingReference("there is no " + ClassName(typeid(Manager)));
  }
  // For those who can do without it: nothing, with a warning, if the catalogue has none.
  static Manager* Instance() {
    static Ref<Manager> instance;
    if (instance) return instance.Get();
    if (auto* catalogue = Assets::Find<SingletonAssetsCatelogue>(SingletonAssetsCatelogue::address))
      instance = catalogue->template Get<Manager>();
    if (!instance) {
      Log::Warning("could not find instance of singleton asset: " + ClassName(typeid(Manager)));
    }
    return instance.Get();
  }
};
