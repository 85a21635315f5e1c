#pragma once
#include "engine/scene/scene_object.h"
#include "kit/core/singleton_asset.h"
#include "kit/tweens/tweenable.h"

// Starts the main scene: brings the managers up behind an intro and tells when all is ready.
class InitializeAssetsCatelogue : public Component, public virtual IInitializeable {
 public:
  FIELDS(Component, singletonCatelogue, inTweener, outTweener, hideOnStartup, showOnFailure)
  Ref<SingletonAssetsCatelogue> singletonCatelogue;
  Ref<TweenableBase> inTweener, outTweener;
  std::vector<Ref<SceneObject>> hideOnStartup;
  Ref<SceneObject> showOnFailure;  // in place of a blank screen when a manager fails

  void OnCreate() override { Initialize().Forget(); }
  void OnDisable() override { Deinitialize(); }

  Task<> Initialize() override;
  void Deinitialize();
};
