#include "kit/lifecycle/app_lifecycle.h"

#include "engine/core/log.h"
#include "engine/system/application.h"
#include "engine/ui/event_system.h"
#include "utilities/text/formats.h"

void AppLifecycleEvents::OnCreate() {
  if (instance_) {
    Log::Warning("Multiple AppLifecycleEvents found! Destroying duplicate.");
    object->Destroy();
    return;
  }
  instance_ = this;
  if (keepAcrossSceneLoads) object->KeepAcrossSceneLoads();
  const auto passOn = [this](auto& from, auto& to) {
    from.Connect(this, [&to](const auto&... arguments) { to(arguments...); });
  };
  passOn(Application::onFocusChange, OnApplicationFocusEvent);
  passOn(Application::onPauseChange, OnApplicationPauseEvent);
  passOn(Application::onQuit, OnApplicationQuitEvent);
  passOn(Scenes::OnLoaded, OnSceneLoadedEvent);
  passOn(Scenes::OnUnloaded, OnSceneUnloadedEvent);
  Log::Info("✓ AppLifecycleEvents initialized");
}

void AppLifecycleEvents::OnDestroy() {
  if (instance_.Get() != this) return;
  instance_ = {};
  OnApplicationFocusEvent.Clear();
  OnApplicationPauseEvent.Clear();
  OnApplicationQuitEvent.Clear();
  OnSceneLoadedEvent.Clear();
  OnSceneUnloadedEvent.Clear();
}

void LoadScene::OnEnable() {
  if (LoadSceneEvent) ListenWhileEnabled<&LoadScene::Load>(LoadSceneEvent->Notify());
  if (ActivateSceneEvent) {
    ListenWhileEnabled<&LoadScene::activateScene>(ActivateSceneEvent->Notify());
  }
}

Routine LoadScene::LoadAndShow() {
  OnSceneLoadStart();
  // The wait is for the eye; the work is done meanwhile.
  if (!sceneToLoad.empty()) load_ = Scenes::LoadAsync(sceneToLoad, true);
  co_await GameSeconds{0.5};
  if (sceneToLoad.empty()) {
    Log::Error("trying to load null or empty string, scene name, canelled");
    co_return;
  }
  Log::Debug("start to load scene async: " + sceneToLoad);
  while (load_->Progress() < 0.9f) {
    Show(load_->Progress(), Format("{0:F1}%", {load_->Progress() * 100}));
    co_await NextFrame{};
  }
  co_await GameSeconds{0.3};
  Log::Debug("loading scene is done!: " + sceneToLoad);
  Show(1, "100%");
  co_await NextFrame{};
  OnSceneLoadEnd();
  if (autoActivateSceneIfLoaded) activateScene();
}

void LoadScene::Show(float progress, const std::string& text) const {
  if (progressLabel) progressLabel->SetText(text);
  if (progressSlider) progressSlider->SetValue(progress);
  if (progressImage) progressImage->SetFillAmount(progress);
}

void LoadScene::activateScene() {
  Log::Debug("open loaded scene");
  if (load_) load_->AllowActivation();
}

void SetMaxFrameRate::OnCreate() {
  Log::Info("set target frame rate to " + std::to_string(targetFrameRate));
  application.targetFrameRate = targetFrameRate;
}

void SetEventSystemFocus::Set() {
  if (EventSystem* events = EventSystem::Current()) events->Select(SetSelected.Get());
}

void PlayAnimation::Play() {
  if (!animator || !animClip) return;
  animator->Play(animClip->name);
  animator->SetNumber("AnimationSpeed", 1);
}
