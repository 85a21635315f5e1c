/*
 * Checks how listeners and relays connect to events as they are enabled, disabled or destroyed,
 * and how an invoker holds on to its target. Events are notified by hand and the calls are written
 * down or counted, so a doubled or leftover connection shows as an extra entry.
 */
#include "kit/core/event_kit.h"

#include "kit/actions/invokeables.h"
#include "tests/support/kit_test.h"

namespace {

struct Listener : MonoEventListenerSetReset {
  std::string calls;
  void Set() override { calls += "set "; }
  void ResetNow() override { calls += "reset "; }
};
struct Relay : MonoEvent {
  Ref<MonoEvent> source;
  void SubscribeToEvents() override {
    // Passes the source's notifications on as its own.
    if (source) Hear(source->Notify());
  }
};

}  // namespace

TEST_F(KitTest, ListenersReactWhileEnabledOnceForEachAction) {
  auto& event = Add<PlainEvent>();
  auto& listener = Add<Listener>();
  listener.setEvent = listener.resetEvent = &event;
  Enable(listener);
  // Enabling twice must not connect twice, or the trace would hold two pairs.
  Enable(listener);
  event.NotifyNow();
  EXPECT_EQ(listener.calls, "set reset ");
  listener.SetEnabled(false);
  event.NotifyNow();
  EXPECT_EQ(listener.calls, "set reset ");
}

// Its field may lead elsewhere by then.
TEST_F(KitTest, ADisabledListenerLeavesTheEventThatItHeard) {
  auto& first = Add<PlainEvent>();
  auto& listener = Add<Listener>();
  listener.setEvent = &first;
  Enable(listener);
  listener.setEvent = &Add<PlainEvent>();
  listener.SetEnabled(false);
  first.NotifyNow();
  EXPECT_EQ(listener.calls, "");
}

TEST_F(KitTest, EventsHearTheirSourceWhileEnabledOrFromTheirFirstFrameOn) {
  auto& source = Add<PlainEvent>();
  // A relay that subscribes on start goes on hearing while disabled and stops only when destroyed,
  // so it counts 1, 2, 2; the other counts 1, 1, 1.
  for (const bool onlySubscribeOnStart : {false, true}) {
    auto& relay = Add<Relay>();
    relay.source = &source;
    relay.onlySubscribeOnStart = onlySubscribeOnStart;
    if (!onlySubscribeOnStart) Enable(relay);
    const Counter counter(relay.Notify());
    Step();
    source.NotifyNow();
    EXPECT_EQ(counter.count, 1);
    relay.SetEnabled(false);
    source.NotifyNow();
    EXPECT_EQ(counter.count, onlySubscribeOnStart ? 2 : 1);
    relay.object->DestroyNow();
    source.NotifyNow();
    EXPECT_EQ(counter.count, onlySubscribeOnStart ? 2 : 1);
  }
}

TEST_F(KitTest, AKeptTargetStaysAndAMissingOneIsAskedForAgain) {
  auto& invoker = Add<InvokeSetable>();
  // There is no target yet, and that absence isn't kept, so the one assigned next is found and
  // stays.
  invoker.InvokeNow();
  auto& first = Add<Listener>();
  invoker.setable = IUISetterContainer(&first);
  invoker.InvokeNow();
  invoker.setable = IUISetterContainer(&Add<Listener>());
  invoker.InvokeNow();
  EXPECT_EQ(first.calls, "set set ");
}
