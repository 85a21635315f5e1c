#pragma once
#include <functional>
#include <vector>

#include "engine/scene/asset.h"
#include "engine/scene/component.h"
#include "kit/core/interfaces.h"

// The bases of the kit through which scene data composes behaviour: events notify, listeners react,
// conditionals answer. A notification is a direct call, in the order in which listeners came.

// The order of events that may fire while they are enabled: whoever hears them listens by then.
constexpr int afterListeners = 1000;

// Raises a notification when its source reports something. It hears its source while it is enabled
// or, on request, from its first frame until it is destroyed.
class MonoEvent : public Component, public virtual IEvent {
 public:
  FIELDS(Component, onlySubscribeOnStart)
  OPERATIONS(Component, NotifyNow)
  bool onlySubscribeOnStart = false;

  virtual void NotifyNow() { Notify()(); }

  // A class that replaces one of these calls the base's first.
  void OnEnable() override {
    if (!onlySubscribeOnStart) SubscribeToEvents();
  }
  void OnStart() override {
    if (onlySubscribeOnStart) SubscribeToEvents();
  }
  void OnDisable() override {
    if (!onlySubscribeOnStart) UnSubscribeEvents();
  }
  void OnDestroy() override { UnSubscribeEvents(); }

 protected:
  // Calls Hear for each source that there is. Nothing for a class that fires by itself.
  virtual void SubscribeToEvents() {}
  virtual void UnSubscribeEvents() {
    for (const auto& disconnect : std::exchange(sources_, {})) disconnect();
  }

  // Fires, or runs another operation of this class, whenever the source reports.
  template <auto Operation, class... Args>
  void Hear(Event<Args...>& source) {
    sources_.push_back(source.template Connect<Operation>(Receiver(Operation)));
  }
  template <class... Args>
  void Hear(Event<Args...>& source) {
    Hear<&MonoEvent::NotifyNow>(source);
  }

 private:
  std::vector<Disconnect> sources_;
};

// An event that does no more than pass on one event of its source. Base derives from MonoEvent, has
// the field that leads to the source, and returns it from Source().
template <class Base, auto SourceEvent>
class ForwardedEvent : public Base {
 protected:
  void SubscribeToEvents() override {
    if (auto* source = this->Source()) this->Hear(std::invoke(SourceEvent, *source));
  }
};

// Acts when its event fires.
class MonoEventListener : public Component, public virtual IEventListener {
 public:
  FIELDS(Component, triggerEvent)
  OPERATIONS(Component, OnEventTriggered)
  Ref<MonoEvent> triggerEvent;

  void OnEnable() override {
    if (triggerEvent) ListenWhileEnabled<&IEventListener::OnEventTriggered>(triggerEvent->Notify());
  }
};

// A listener whose action can also be called through an interface.
template <class Interface, void (Interface::*Action)()>
class ListenerAs : public MonoEventListener, public virtual Interface {
 public:
  void OnEventTriggered() final { (this->*Action)(); }
};
using InvokeableListener = ListenerAs<IInvokeable, &IInvokeable::InvokeNow>;
using SetterListener = ListenerAs<IUISetter, &IUISetter::Set>;
using ResetterListener = ListenerAs<IUIResetter, &IUIResetter::ResetNow>;
using DisplayerListener = ListenerAs<IDisplayer, &IDisplayer::Display>;

// One event for each action.
class MonoEventListenerSet : public Component,
                             public virtual IUISetter,
                             public virtual IEventListener {
 public:
  FIELDS(Component, setEvent)
  OPERATIONS(Component, Set)
  Ref<MonoEvent> setEvent;

  void OnEventTriggered() final { Set(); }
  void OnEnable() override {
    if (setEvent) ListenWhileEnabled<&IUISetter::Set>(setEvent->Notify());
  }
};

class MonoEventListenerSetReset : public MonoEventListenerSet, public virtual IUIResetter {
 public:
  FIELDS(MonoEventListenerSet, resetEvent)
  OPERATIONS(MonoEventListenerSet, ResetNow)
  Ref<MonoEvent> resetEvent;

  void OnEnable() override {
    MonoEventListenerSet::OnEnable();
    if (resetEvent) ListenWhileEnabled<&IUIResetter::ResetNow>(resetEvent->Notify());
  }
};

class MonoEventListenerSetResetReverse : public MonoEventListenerSetReset,
                                         public virtual IReversable {
 public:
  FIELDS(MonoEventListenerSetReset, reverseEvent)
  OPERATIONS(MonoEventListenerSetReset, Reverse)
  Ref<MonoEvent> reverseEvent;

  void OnEnable() override {
    MonoEventListenerSetReset::OnEnable();
    if (reverseEvent) ListenWhileEnabled<&IReversable::Reverse>(reverseEvent->Notify());
  }
};

// Answers a question at the moment when it is asked.
class MonoConditional : public Component, public virtual IConditional {};

// An asset that hears an event while it is loaded.
class AssetEventListener : public Asset {
 public:
  FIELDS(Asset, eventContainer)
  Kept<IEventContainer> eventContainer;

  void OnLoad() override {
    if (eventContainer) {
      disconnect_ = eventContainer->Notify().Connect<&AssetEventListener::OnEventTriggered>(this);
    }
  }
  void OnUnload() override {
    if (disconnect_) disconnect_();
  }

 protected:
  virtual void OnEventTriggered() = 0;

 private:
  Disconnect disconnect_;
};

class MonoEventListenerBase : public Component {};
