#pragma once
#include <string>

#include "engine/render/animator.h"
#include "engine/scene/scene_object.h"
#include "engine/scene/scenes.h"
#include "engine/ui/image.h"
#include "engine/ui/label.h"
#include "engine/ui/slider.h"
#include "kit/core/event_kit.h"

// Republishes the turns of the app's life. The first one of a run stays; others take themselves
// off.
class AppLifecycleEvents : public Component {
 public:
  FIELDS(Component, keepAcrossSceneLoads)
  bool keepAcrossSceneLoads = true;

  inline static Event<bool> OnApplicationFocusEvent, OnApplicationPauseEvent;
  inline static Event<> OnApplicationQuitEvent;
  inline static Event<const std::string&, SceneLoadMode> OnSceneLoadedEvent;
  inline static Event<const std::string&> OnSceneUnloadedEvent;
  static bool IsInitialized() { return static_cast<bool>(instance_); }

  void OnCreate() override;
  void OnDestroy() override;

 private:
  inline static Ref<AppLifecycleEvents> instance_;
};

namespace AsyncRoutineHelper {
// A task that ends when the wait does, whatever becomes of the scene.
template <class Wait>
Task<bool> AwaitWaitInstruction(Wait wait) {
  co_await wait;
  co_return true;
}
}  // namespace AsyncRoutineHelper

struct IProgressable : virtual Interface {
  virtual void UpdateProgress(float normalisedProgress) = 0;
};
using IprogressableContainer = Ref<IProgressable>;

// Loads the next scene and shows how far it is. The new scene waits until it is activated.
class LoadScene : public Component {
 public:
  FIELDS(Component, LoadSceneEvent, ActivateSceneEvent, sceneToLoad, autoActivateSceneIfLoaded,
         progressLabel, progressSlider, progressImage)
  OPERATIONS(Component, Load, activateScene)
  Ref<MonoEvent> LoadSceneEvent, ActivateSceneEvent;
  std::string sceneToLoad;
  bool autoActivateSceneIfLoaded = true;
  Ref<Label> progressLabel;
  Ref<Slider> progressSlider;
  Ref<Image> progressImage;

  Event<> OnSceneLoadStart, OnSceneLoadEnd;

  void Load() { StartRoutine(LoadAndShow()); }
  void activateScene();
  void OnEnable() override;

 private:
  Routine LoadAndShow();
  void Show(float progress, const std::string& text) const;

  std::shared_ptr<SceneLoad> load_;
};

class SetMaxFrameRate : public Component {
 public:
  FIELDS(Component, targetFrameRate)
  int targetFrameRate = 60;
  void OnCreate() override;
};

// Gives the keyboard to an element, or to nobody.
class SetEventSystemFocus : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, SetSelected)
  Ref<SceneObject> SetSelected;
  void Set();
  void OnEventTriggered() override { Set(); }
};

class PlayAnimation : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, animClip, animator)
  OPERATIONS(MonoEventListener, Play)
  Ref<AnimationClip> animClip;  // named like the state that it stands for
  Ref<Animator> animator;
  void OnEventTriggered() override { Play(); }
  void Play();
};

class RunConfiguredEvent : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, run)
  Callbacks run;
  void OnEventTriggered() override { run(); }
};
