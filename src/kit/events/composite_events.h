#pragma once
#include <vector>

#include "engine/scene/scene_object.h"
#include "kit/core/event_kit.h"

// Events made of other events: gated, delayed, passed on, gathered and spread. And those that fire
// at the turns of a component's life.

class ConditionalEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, triggerEvent, conditional)
  Ref<MonoEvent> triggerEvent;
  Ref<MonoConditional> conditional;
  void OnEventTriggered();

 protected:
  void SubscribeToEvents() override {
    if (triggerEvent) Hear<&ConditionalEvent::OnEventTriggered>(triggerEvent->Notify());
  }
};

class CreateConditionalEventsMono : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, Conditional, OnTrue, OnFalse)
  IConditionalContainer Conditional;
  Ref<MonoEvent> OnTrue, OnFalse;
  void OnEventTriggered() override;
};

// Fires at the end of the frame and, if a number of frames is set, once more after these.
class DelayEvent : public MonoEvent {
 public:
  FIELDS(MonoEvent, monoEventToDelay, delayCheckTillEndOfFrame, delayNrOfFrames)
  Ref<MonoEvent> monoEventToDelay;
  bool delayCheckTillEndOfFrame = true;
  int delayNrOfFrames = 0;
  void OnEventTriggered();

 protected:
  void SubscribeToEvents() override {
    if (monoEventToDelay) Hear<&DelayEvent::OnEventTriggered>(monoEventToDelay->Notify());
  }
};

// Passes on an event that it knows by its interface alone.
class OnEvent : public Component, public virtual IEvent {
 public:
  FIELDS(Component, eventContainer)
  Kept<IEventContainer> eventContainer;
  void OnEnable() override {
    if (eventContainer) ListenWhileEnabled<&OnEvent::PassOn>(eventContainer->Notify());
  }

 protected:
  virtual void PassOn();
};
class DelayEventEndOfFrame : public OnEvent {
 public:
  void NotifyNow() { Notify()(); }

 protected:
  void PassOn() override;
};

// Waits as long as a tap may last, so that it can still turn out to be something else.
class DelayEventByTabEventCheckTime : public MonoEventListener, public virtual IEvent {
 public:
  void NotifyNow() { Notify()(); }
  void OnEventTriggered() override;
};

class EmptyMonoEvent : public MonoEvent {};

// Fires others in its own place.
class EmptyMonoEventList : public MonoEvent {
 public:
  FIELDS(MonoEvent, events)
  std::vector<Ref<MonoEvent>> events;
  void NotifyNow() override;
};

// Fires when any of them fires.
class EventList : public MonoEvent {
 public:
  FIELDS(MonoEvent, eventList, getFromDirectChildren)
  std::vector<Ref<MonoEvent>> eventList;
  bool getFromDirectChildren = false;

 protected:
  void SubscribeToEvents() override;
};

// Hands its event on to listeners, enabled or not.
class EventListenerList : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, eventListenerObjects, autoGetOnRuntime)
  std::vector<Ref<SceneObject>> eventListenerObjects;
  bool autoGetOnRuntime = false;  // takes those of its direct children
  void OnEventTriggered() override;

 private:
  std::vector<IEventListenerContainer> cachedEventListeners_;
};

class InvokeMonoEvent : public MonoEventListener {
 public:
  FIELDS(MonoEventListener, monoEvent)
  Ref<MonoEvent> monoEvent;
  void OnEventTriggered() override {
    if (monoEvent) monoEvent->NotifyNow();
  }
};

class ConnectMonoEvents : public Component {
 public:
  FIELDS(Component, fromEvent, toEvent)
  Ref<MonoEvent> fromEvent, toEvent;
  void OnEnable() override {
    if (fromEvent) ListenWhileEnabled<&ConnectMonoEvents::Fire>(fromEvent->Notify());
  }

 private:
  void Fire() {
    if (toEvent) toEvent->NotifyNow();
  }
};

class OnAwakeEvent : public MonoEvent {
 public:
  void OnCreate() override { NotifyNow(); }
};
class OnStartEvent : public MonoEvent {
 public:
  void OnStart() override { NotifyNow(); }
};
class OnEnableEvent : public MonoEvent {
 public:
  static constexpr int order = afterListeners;
  void OnEnable() override { NotifyNow(); }
};
class OnUpdateEvent : public MonoEvent {
 public:
  void OnFrame() override { NotifyNow(); }
};
class OnDisableEvent : public Component, public virtual IEvent {
 public:
  void OnDisable() override { Notify()(); }
};
// A return to the app may bring both its focus and its resuming, and then this fires twice.
class OnApplicationBecameActive : public MonoEvent {
 protected:
  void SubscribeToEvents() override;

 private:
  void OnFocus(bool hasFocus) {
    if (hasFocus) NotifyNow();
  }
  void OnPause(bool isPaused) { OnFocus(!isPaused); }
};
