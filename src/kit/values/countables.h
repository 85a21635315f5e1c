/*
 * Keeps integer counts in a scene, passes their changes on as events and answers conditions about
 * them. CountableIntMono holds the number and raises an event after an Add or a Subtract. The two
 * event components listen to a countable while they are enabled and raise their own event in turn,
 * while ConditionalCountable reads the count when it is asked.
 */
#pragma once
#include "engine/core/errors.h"
#include "engine/core/log.h"
#include "kit/core/event_kit.h"

// Counters of a scene, and what hears and asks them.

class CountableIntMono : public Component, public virtual ICountable {
 public:
  FIELDS(Component, value)
  OPERATIONS(Component, Add, Subtract, ResetNow)
  int value = 0;
  int GetCurrentCount() override { return value; }
  void Add(int amount) override {
    // The value changes before the event goes out, so a listener that reads the count after Add(3)
    // on 2 gets 5.
    value += amount;
    OnValueAdded()();
  }
  void Subtract(int amount) override {
    value -= amount;
    OnValueSubtracted()();
  }
  // Raises neither event, so listeners don't hear of a reset.
  void ResetNow() override { value = 0; }
};

// Holds countables and offers the events of one. It has no count of its own: asking for one, or
// changing it, throws.
class CountableList : public Component, public virtual ICountable {
 public:
  FIELDS(Component, list)
  std::vector<ICountableContainer> list;
  int GetCurrentCount() override { Fail(); }
  void Add(int /*amount*/) override { Fail(); }
  void Subtract(int /*amount*/) override { Fail(); }
  void ResetNow() override { Fail(); }

 private:
  [[noreturn]] static void Fail() { throw NotSupported("a list of countables doesn't count"); }
};

class CountableEvent : public Component, public virtual IEvent {
 public:
  FIELDS(Component, countableContainer)
  Kept<ICountableContainer> countableContainer;
};
class OnCountableValueAdded : public CountableEvent {
 public:
  void OnEnable() override {
    // The container is looked at only on enabling, so one filled in later is heard from the next
    // enabling on.
    if (!countableContainer) return;
    ListenWhileEnabled<&OnCountableValueAdded::PassOn>(countableContainer->OnValueAdded());
  }

 private:
  void PassOn() {
    Log::Info("on value added");
    Notify()();
  }
};
class OnCountableValueSubtracted : public CountableEvent {
 public:
  void OnEnable() override {
    if (!countableContainer) return;
    ListenWhileEnabled<&OnCountableValueSubtracted::PassOn>(
        countableContainer->OnValueSubtracted());
  }

 private:
  void PassOn() { Notify()(); }
};

class ConditionalCountable : public MonoConditional {
 public:
  FIELDS(MonoConditional, countable, validAboveCount)
  Kept<ICountableContainer> countable;
  int validAboveCount = 0;
  bool GetConditionalState() override {
    // A missing countable lets the condition hold. The limit itself doesn't pass: with
    // validAboveCount 3, a count of 3 fails and 4 passes.
    return !countable || countable->GetCurrentCount() > validAboveCount;
  }
};
