#include "shell/loading_scene_tweening_manager.h"

void LoadingSceneTweeningManager::OnEnable() {
  using This = LoadingSceneTweeningManager;
  ListenWhileEnabled<&This::StartLoading>(startEvent->Notify());
  ListenWhileEnabled<&This::SceneLoader_OnSceneLoadStart>(sceneLoader->OnSceneLoadStart);
  ListenWhileEnabled<&This::SceneLoader_OnSceneLoadEnd>(sceneLoader->OnSceneLoadEnd);
}

Task<> LoadingSceneTweeningManager::PrepareAndLoad() {
  beforeLoadingTweener->HardSetTweenOut();
  co_await Milliseconds(100);
  singletonAssetsCatelogue->DeInitialize();
  co_await singletonAssetsCatelogue->Initialize();
  co_await beforeLoadingTweener->TweenInAsync();
  sceneLoader->Load();
}

Task<> LoadingSceneTweeningManager::OpenScene() {
  co_await Milliseconds(100);
  co_await afterLoadingTweener->TweenInAsync();
  co_await Milliseconds(100);
  sceneLoader->activateScene();
}
