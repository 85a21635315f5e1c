/*
 * Checks events that gate, delay or pass on other events. A signal starts with a plain event, a
 * direct call or an object that is switched on, and a Counter at the far end shows how often it
 * arrived. What the count was before and after a frame matters as much as the total.
 */
#include "kit/events/composite_events.h"

#include "kit/events/conditionals.h"
#include "kit/events/input_events.h"
#include "tests/support/kit_test.h"

TEST_F(KitTest, AGatedEventAsksOnlyIfSomebodyListens) {
  auto& source = Add<PlainEvent>();
  auto& gated = Add<ConditionalEvent>();
  gated.triggerEvent = &source;
  gated.conditional = &Add<OnlyOnceEachRunConditional>();
  Enable(gated);
  // Nobody listens yet. The conditional says yes a single time, so if this call had asked it, the
  // answer would be used up and the count below would be 0.
  source.NotifyNow();
  const Counter counter(gated.Notify());
  source.NotifyNow();
  source.NotifyNow();
  EXPECT_EQ(counter.count, 1);
}

TEST_F(KitTest, ADelayedEventFiresAfterTheFrameAndAfterItsFrames) {
  auto& source = Add<PlainEvent>();
  auto& delayed = Add<DelayEvent>();
  delayed.monoEventToDelay = &source;
  delayed.delayNrOfFrames = 2;
  Enable(delayed);
  const Counter counter(delayed.Notify());
  source.NotifyNow();
  EXPECT_EQ(counter.count, 0);
  // One source event comes out twice: first at the end of the frame, then again once the two
  // frames of delay are over.
  Step();
  world.StepEndOfFrame();
  EXPECT_EQ(counter.count, 1);
  Step();
  EXPECT_EQ(counter.count, 2);
}

TEST_F(KitTest, AListOfListenersReachesDisabledOnes) {
  auto& list = Add<EventListenerList>();
  list.autoGetOnRuntime = true;
  auto& invoker = Add<InvokeMonoEvent>(&*list.object);
  invoker.monoEvent = &Add<PlainEvent>();
  // The list calls its listeners directly, so a disabled one is still reached.
  invoker.SetEnabled(false);
  const Counter counter(invoker.monoEvent->Notify());
  list.OnEventTriggered();
  EXPECT_EQ(counter.count, 1);
}

// Also those that stand below it in scene data.
TEST_F(KitTest, AnObjectThatIsShownTellsAllListenersOnIt) {
  SceneObject& object = SceneObject::Create("Page");
  auto& toggled = object.Add<OnToggleOnEvent>();
  toggled.toggle = &Add<Toggle>();
  toggled.toggle->SetOn(true);
  toggled.runOnEnable = true;
  for (MonoEvent* shown : std::vector<MonoEvent*>{&object.Add<OnEnableEvent>(), &toggled}) {
    auto& listener = object.Add<InvokeMonoEvent>();
    listener.triggerEvent = shown;
    listener.monoEvent = &Add<PlainEvent>();
    // The listener of the round before is still on the object, but it fires its own PlainEvent and
    // can't add to this count. Of the two switches below, just the one to active is told.
    const Counter counter(listener.monoEvent->Notify());
    object.SetActive(false);
    object.SetActive(true);
    EXPECT_EQ(counter.count, 1);
  }
}
