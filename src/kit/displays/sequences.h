#pragma once
#include "kit/displays/stepable.h"
#include "utilities/media/textures.h"

// Sequences that hand each item on to somebody else.

class StepablePaths : public StepableBase<std::string> {
 public:
  FIELDS(StepableBase<>, setPathContainer, OnSetPath)
  ISetPathContainer setPathContainer;
  Ref<MonoEvent> OnSetPath;  // not for a path that is only prepared

 protected:
  Task<> SetStepItem(std::string path, bool run) override {
    if (setPathContainer) setPathContainer->SetPath(path);
    if (run && OnSetPath) OnSetPath->NotifyNow();
    co_return;
  }
};

// Gives a list of paths to a sequence and shows the first one.
class SetupStepablePaths : public Component, public virtual ISetupable<std::vector<std::string>> {
 public:
  FIELDS(Component, stepable)
  Ref<StepableBase<std::string>> stepable;
  void Setup(std::vector<std::string> paths) override {
    if (!stepable) return;
    stepable->Setup(std::move(paths));
    stepable->SetToStep(0, true).Forget();
  }
};

class Texture2DStepable : public StepableBase<TexturePointer> {
 public:
  FIELDS(StepableBase<>, textureTypeDisplayable)
  IDisplayableContainer<TexturePointer> textureTypeDisplayable;

 protected:
  Task<> SetStepItem(TexturePointer texture, bool run) override {
    if (run && textureTypeDisplayable) textureTypeDisplayable->Display(texture);
    co_return;
  }
};

// Shows one of several panels, the first one whenever it is enabled. It listens to no events.
class StepableTweenableList : public StepableBase<Ref<TweenableBase>> {
 public:
  FIELDS(StepableBase<>, tweenables)
  std::vector<Ref<TweenableBase>> tweenables;
  void OnCreate() override { Setup(tweenables); }
  void OnEnable() override { SetToStep(0, true).Forget(); }

 protected:
  Task<> SetStepItem(Ref<TweenableBase> item, bool /*run*/) override {
    if (item) co_await item->TweenInAsync();
  }
  Task<> UnsetStepItem(Ref<TweenableBase> item, bool /*run*/) override {
    if (item) co_await item->TweenOutAsync();
  }
};
