#pragma once
#include "body/taps/tap_recognizer.h"
#include "kit/core/event_kit.h"

// What scene data does with taps.

// Deselects when nothing is hit. A second such tap can select again what was selected.
class DeselectCurrentSelection_NothingHit : public Component {
 public:
  FIELDS(Component, reselectOnNothingHitSecondTime, preventFastClicking)
  bool reselectOnNothingHitSecondTime = false, preventFastClicking = false;

  void OnEnable() override;
  void DeReselect();

 private:
  int clickCount_ = 0;
  double lastTabTime_ = 0;
};

class OnTabEventEvent : public MonoEvent {
 protected:
  void SubscribeToEvents() override;
};
class OnTabEventSystemNothingHitEvent : public MonoEvent {
 protected:
  void SubscribeToEvents() override { Hear(TabEventSystem::OnSingleTabNothingHitEvent); }
};
class OnTabEventSystemSomethinHitEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, ifHitSelectionObject)
  bool ifHitSelectionObject = true;  // or whatever it was

 protected:
  void SubscribeToEvents() override;

 private:
  void Check(SceneObject* hit);
};

class DisableTabEventSystem : public MonoEventListener {
 public:
  void OnEventTriggered() override {
    if (TabEventSystem::instance) TabEventSystem::instance->SetEnabled(false);
  }
};
class EnableTabEventSystem : public MonoEventListener {
 public:
  void OnEventTriggered() override {
    if (TabEventSystem::instance) TabEventSystem::instance->SetEnabled(true);
  }
};

// A press on its object that lasted long enough, told when the finger lifts.
class OnLongTabbedEvent : public Component, public virtual IEvent, public virtual ILongTabable {
 public:
  FIELDS(Component, validLongTabTime)
  float validLongTabTime = 3;  // seconds
  void LongTabbed(float time) override {
    if (time >= validLongTabTime) Notify()();
  }
};
