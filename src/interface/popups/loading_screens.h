#pragma once
#include <memory>
#include <string>

#include "engine/scene/scene_object.h"
#include "engine/ui/canvas.h"
#include "engine/ui/slider.h"
#include "kit/tweens/tweenable.h"

class StringLoadingScreen;

// Where loading screens appear, and the template of the usual one. A scene has one.
class LoadingScreenManager : public Component {
 public:
  FIELDS(Component, defaultStringLoadingScreen)
  Ref<StringLoadingScreen> defaultStringLoadingScreen;

  static Ref<LoadingScreenManager> Instance() { return instance_; }  // of the latest scene
  void OnCreate() override { instance_ = this; }

  // Covers the interface for as long as the result is kept, however the work ends:
  //   const auto screen = co_await LoadingScreenManager::Cover(text);
  //   screen->Report(0.5f);
  static Task<std::shared_ptr<StringLoadingScreen>> Cover(std::string text);

 private:
  inline static Ref<LoadingScreenManager> instance_;
};

// Covers the interface while the user has to wait. The template shows a copy of itself, and that
// copy is then hidden.
template <class T>
class LoadingScreen : public Component {
 public:
  FIELDS(Component, tweener)
  Ref<TweenableBase> tweener;
  CancellationToken ct;

  virtual void Setup(const T& displayData) = 0;
  virtual Task<Ref<LoadingScreen>> ShowAsync(T displayData) {
    return ShowAsync(std::move(displayData), CancellationToken());
  }
  // Reads as nothing once its scene has gone.
  virtual Task<Ref<LoadingScreen>> ShowAsync(T displayData, CancellationToken cancellationToken) {
    LoadingScreen& screen = InstantiateLoadingScreen(cancellationToken);
    Removal removal{&*screen.object};
    screen.Setup(displayData);
    if (screen.tweener) {
      screen.tweener->HardSetTweenOut();
      co_await screen.tweener->TweenInAsync(cancellationToken);
    }
    removal.screen = nullptr;
    co_return Ref<LoadingScreen>(&screen);
  }
  virtual Task<> HideAsync() {
    if (tweener && object && object->IsActive()) co_await tweener->TweenOutAsync(ct);
    if (object) object->DestroyNow();
  }
  virtual void Report(float /*value*/) {}  // progress from 0 to 1

 protected:
  LoadingScreen& InstantiateLoadingScreen(CancellationToken cancellationToken) {
    SceneObject& copy = SceneObject::Copy(*object, &*LoadingScreenManager::Instance()->object);
    copy.MakeLast();
    auto& screen = *copy.template Get<LoadingScreen>();
    screen.ct = std::move(cancellationToken);
    return screen;
  }

 private:
  // One that can't be shown would stay in the way for ever.
  struct Removal {
    Ref<SceneObject> screen;
    ~Removal() {
      if (screen) screen->Destroy();
    }
  };
};

class StringLoadingScreen : public LoadingScreen<std::string> {
 public:
  FIELDS(LoadingScreen, loadingTextLabel, LoadingPercentageLabel, progressLine, cover)
  Ref<SceneObject> loadingTextLabel, LoadingPercentageLabel;
  Ref<Slider> progressLine;
  Ref<CanvasGroup> cover;  // all that can be seen; it comes only if the wait is long enough to read

  void Setup(const std::string& displayData) override;
  void Report(float value) override;

  void OnStart() override;
  void OnFrame() override;

 private:
  double startTime_ = 0;
  bool hasProgress_ = false;
};

// What stands in for a content that still loads grows weaker and stronger.
class Pulse : public Component {
 public:
  FIELDS(Component, group)
  OwnRef<CanvasGroup> group;
  void OnFrame() override;
};
