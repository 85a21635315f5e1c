#pragma once
#include <algorithm>
#include <string>
#include <vector>

#include "kit/tweens/tweenable.h"
#include "utilities/data/lists.h"

// Steps through a list of items and shows one of them at a time. What showing an item means is up
// to the class that derives from StepableBase<Item>; StepableBase<> is the base of all of them and
// does what doesn't depend on the items.
template <class Item = void>
class StepableBase;

template <>
class StepableBase<void> : public Component, public virtual ISteppable {
 public:
  FIELDS(Component, loopSteps, currentStep, RunCurrentStepEvent, RunAndSetToNextStepEvent,
         RunAndSetToPreviousStepEvent, cancelCurrentStep, ExitEvent, tweener, showOnLoading,
         showOnLoaded)
  OPERATIONS(Component, Display, Exit, RunCurrentStepVoid, NextStepVoid, PreviousStepVoid,
             CancelLoadingCurrentStep)
  bool loopSteps = true;  // the first step follows on the last one
  int currentStep = 0;    // from 0; outside of the list no item is shown
  Ref<MonoEvent> RunCurrentStepEvent, RunAndSetToNextStepEvent, RunAndSetToPreviousStepEvent;
  Ref<MonoEvent> cancelCurrentStep, ExitEvent;
  Ref<TweenableBase> tweener;  // brings the viewer in and out
  Ref<SceneObject> showOnLoading, showOnLoaded;

  Event<> OnSetupStepable;  // it got another list

  void Display();  // shows the viewer and runs the current step
  void Exit();     // the item stays as it is
  Task<> RunCurrentStep() { return SetToStep(currentStep, true); }
  void RunCurrentStepVoid() { RunCurrentStep().Forget(); }
  void NextStepVoid() { NextStep().Forget(); }
  void PreviousStepVoid() { PreviousStep().Forget(); }

  bool GotNextStep() override { return loopSteps || currentStep < GetTotalNrOfSteps() - 1; }
  bool GotPrevStep() override { return loopSteps || currentStep > 0; }
  Task<> NextStep() override;
  Task<> PreviousStep() override;
  Task<> SetToStep(int setToStepNr, bool run) override;
  int GetCurrentStepNr() override { return currentStep; }

  virtual void CancelLoadingCurrentStep() {}  // for items that take long
  void OnCreate() override;

 protected:
  virtual void SetLoadingState() { ShowLoading(true); }
  virtual void SetLoadedState() { ShowLoading(false); }
  std::string CountText();  // "3/7" at the third of seven steps

 private:
  virtual Task<> SetStep(int step, bool run) = 0;
  virtual Task<> UnsetStep(int step, bool run) = 0;
  virtual void RememberItems() = 0;
  template <auto Operation>
  void Hear(const Ref<MonoEvent>& event) {
    if (event) ListenForLife<Operation>(event->Notify());
  }
  Task<> DisplayWithTweener();
  void ShowLoading(bool isLoading) const;
};

template <class Item>
class StepableBase : public StepableBase<>,
                     public virtual ISpecificStepable<Item>,
                     public virtual ISetupable<std::vector<Item>> {
 public:
  // Takes a list without showing any of it.
  void Setup(std::vector<Item> items) override {
    stepableItems = std::move(items);
    OnSetupStepable();
  }
  virtual void Setup(std::vector<Item> items, int startAtStep) {
    Setup(std::move(items));
    currentStep = startAtStep;
  }

  using StepableBase<>::SetToStep;
  Task<> SetToStep(Item item, bool run) override {
    const auto found = std::ranges::find(stepableItems, item);
    if (found == stepableItems.end()) {
      Log::Warning("inex not found for steppable list");
      co_return;
    }
    co_await SetToStep(static_cast<int>(found - stepableItems.begin()), run);
  }
  int GetTotalNrOfSteps() override { return static_cast<int>(stepableItems.size()); }

 protected:
  // Without run the item is only prepared.
  virtual Task<> SetStepItem(Item item, bool run) = 0;
  virtual Task<> UnsetStepItem(Item /*item*/, bool /*run*/) { co_return; }

  std::vector<Item> stepableItems;

 private:
  Task<> SetStep(int step, bool run) final {
    if (!ListExtensions::IsIndexWithinBounds(stepableItems, step)) co_return;
    co_await SetStepItem(stepableItems[static_cast<size_t>(step)], run);
  }
  Task<> UnsetStep(int step, bool run) final {
    if (!ListExtensions::IsIndexWithinBounds(unsetStepableItems_, step)) co_return;
    co_await UnsetStepItem(unsetStepableItems_[static_cast<size_t>(step)], run);
  }
  void RememberItems() final { unsetStepableItems_ = stepableItems; }

  // The list of the last completed move: what is on screen comes from it, even after a Setup.
  std::vector<Item> unsetStepableItems_;
};
