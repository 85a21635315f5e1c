/*
 * Runs the start in two halves: PrepareAndLoad readies the managers and starts loading behind the
 * panel, and the end of loading triggers OpenScene, which activates the scene.
 */
#include "shell/loading_scene_tweening_manager.h"

#include "engine/core/errors.h"
#include "engine/system/application.h"
#include "localization/localization_manager.h"

void LoadingSceneTweeningManager::OnEnable() {
  using This = LoadingSceneTweeningManager;
  ListenWhileEnabled<&This::StartLoading>(startEvent->Notify());
  ListenWhileEnabled<&This::SceneLoader_OnSceneLoadStart>(sceneLoader->OnSceneLoadStart);
  ListenWhileEnabled<&This::SceneLoader_OnSceneLoadEnd>(sceneLoader->OnSceneLoadEnd);
}

Task<> LoadingSceneTweeningManager::PrepareAndLoad() {
  try {
    beforeLoadingTweener->HardSetTweenOut();
    co_await Milliseconds(100);
    singletonAssetsCatelogue->DeInitialize();
    co_await singletonAssetsCatelogue->Initialize();
    // Caught below like any other failure, so the app stops with a message before loading begins.
    if (!LocalizationManager::Get().HasTexts()) throw InvalidData("there are no texts");
    co_await beforeLoadingTweener->TweenInAsync();
    sceneLoader->Load();
  } catch (const std::exception& error) {
    // StartLoading forgets the task, so errors have to be handled here.
    application.Fail(std::string("the app can't start: ") + error.what());
  }
}

Task<> LoadingSceneTweeningManager::OpenScene() {
  co_await Milliseconds(100);
  co_await afterLoadingTweener->TweenInAsync();
  co_await Milliseconds(100);
  sceneLoader->activateScene();
}
