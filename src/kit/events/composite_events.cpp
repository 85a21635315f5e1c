/*
 * Does the work of the events that are built from others. A source event calls OnEventTriggered or
 * PassOn, which fires at once, asks a conditional first, or starts a routine that fires later. The
 * two list classes work in opposite directions: EventList listens to many events,
 * EventListenerList calls many listeners.
 */
#include "kit/events/composite_events.h"

#include <algorithm>

#include "engine/core/log.h"
#include "engine/system/application.h"
#include "utilities/media/screen.h"
#include "utilities/scene/scene_objects.h"

namespace {

// The parameters are taken by value because the routine goes on after its caller has returned.
// With NextFrame and times 3 it waits three times before the call.
template <class Wait>
Routine CallAfter(Wait wait, int times, std::function<void()> call) {
  for (int i = 0; i < times; ++i) co_await wait;
  call();
}

}  // namespace

void ConditionalEvent::OnEventTriggered() {
  if (!Notify().HasSubscribers()) return;  // a conditional may change when it is asked
  // Without a conditional every trigger passes.
  if (!conditional || conditional->GetConditionalState()) Notify()();
}

void CreateConditionalEventsMono::OnEventTriggered() {
  if (!Conditional) return Log::Error("conditional was missing!");
  const auto& event = Conditional->GetConditionalState() ? OnTrue : OnFalse;
  if (event) event->NotifyNow();
}

void DelayEvent::OnEventTriggered() {
  const auto fire = [this] { NotifyNow(); };
  if (delayCheckTillEndOfFrame) StartRoutine(CallAfter(EndOfFrame{}, 1, fire));
  if (delayNrOfFrames >= 1) StartRoutine(CallAfter(NextFrame{}, delayNrOfFrames, fire));
}

void OnEvent::PassOn() {
  Log::Info("renotify");
  Notify()();
}

void DelayEventEndOfFrame::PassOn() {
  StartRoutine(CallAfter(EndOfFrame{}, 1, [this] { NotifyNow(); }));
}

void DelayEventByTabEventCheckTime::OnEventTriggered() {
  if (!Notify().HasSubscribers()) return;
  StartRoutine(CallAfter(Seconds{TabUtilities::validSingleTabTime}, 1, [this] { NotifyNow(); }));
}

void EmptyMonoEventList::NotifyNow() {
  // Loops over a copy, so an event that changes the list while it fires can't upset the loop.
  for (const auto events = this->events; const auto& event : events) {
    if (event) event->NotifyNow();
  }
}

void EventList::SubscribeToEvents() {
  // The children are only a fallback: one entry in eventList is enough to leave them out.
  if (getFromDirectChildren && eventList.empty()) {
    for (auto* event : TransformUtilities::GetDirectChildrenOfType<MonoEvent>(&*object, false)) {
      eventList.emplace_back(event);
    }
  }
  for (const auto& event : eventList) {
    if (event) Hear(event->Notify());
  }
}

void EventListenerList::OnEventTriggered() {
  auto& listeners = cachedEventListeners_;
  // Searched at the first trigger and kept once any listener is found; while there are none, each
  // trigger searches again.
  if (listeners.empty()) {
    auto objects = eventListenerObjects;
    if (autoGetOnRuntime) {
      const auto children = TransformUtilities::GetDirectChildren(&*object, true);
      // Replaces the configured objects instead of adding to them.
      objects.assign(children.begin(), children.end());
    }
    for (const auto& each : objects) {
      const IEventListenerContainer listener = each ? each->Get<IEventListener>() : nullptr;
      // A listener that is reached twice is still called once per event.
      if (listener && !std::ranges::count(listeners, listener)) listeners.push_back(listener);
    }
  }
  for (const auto called = listeners; const auto& listener : called) {
    if (listener) listener->OnEventTriggered();
  }
}

void OnApplicationBecameActive::SubscribeToEvents() {
  Hear<&OnApplicationBecameActive::OnFocus>(Application::onFocusChange);
  Hear<&OnApplicationBecameActive::OnPause>(Application::onPauseChange);
}
