#pragma once
#include "kit/core/singleton_asset.h"
#include "kit/lifecycle/app_lifecycle.h"
#include "kit/tweens/tweenable.h"

// Starts the app: brings the managers up, loads the main scene behind a panel and opens it when the
// panel has said goodbye.
class LoadingSceneTweeningManager : public Component {
 public:
  FIELDS(Component, startEvent, sceneLoader, singletonAssetsCatelogue, beforeLoadingTweener,
         afterLoadingTweener)
  Ref<MonoEvent> startEvent;
  Ref<LoadScene> sceneLoader;  // that doesn't activate the scene by itself
  Ref<SingletonAssetsCatelogue> singletonAssetsCatelogue;
  Ref<TweenableBase> beforeLoadingTweener, afterLoadingTweener;

  void StartLoading() { PrepareAndLoad().Forget(); }
  void SceneLoader_OnSceneLoadStart() {}
  void SceneLoader_OnSceneLoadEnd() { OpenScene().Forget(); }

  void OnEnable() override;

 private:
  Task<> PrepareAndLoad();
  Task<> OpenScene();
};
