/*
 * Checks how an event calls its receivers: equal callbacks are kept and called one by one, a
 * running call is not changed by removals, and dead receivers are passed over. A handler may take
 * the event's number or nothing.
 */
#include "engine/core/event.h"

#include <gtest/gtest.h>

namespace {

struct Receiver : Object {
  int heard = 0;
  int last = 0;
  Event<int>* source = nullptr;
  void Hear() { ++heard; }
  void HearNumber(int number) { last = number; }
  void Leave() { source->Remove<&Receiver::Hear>(this); }
};

}  // namespace

TEST(Events, CallEqualCallbacksAsOftenAsTheyWereAdded) {
  Event<int> event;
  Receiver receiver;
  event.Add<&Receiver::Hear>(&receiver);
  event.Add<&Receiver::Hear>(&receiver);
  event.Add<&Receiver::HearNumber>(&receiver);
  event(7);
  EXPECT_EQ(receiver.heard, 2);
  EXPECT_EQ(receiver.last, 7);
  // Removes one of the two equal callbacks, so the next call raises the count from 2 to 3.
  event.Remove<&Receiver::Hear>(&receiver);
  event(8);
  EXPECT_EQ(receiver.heard, 3);
}

TEST(Events, ACallRunsOverTheListAsItWasWhenItBegan) {
  Event<int> event;
  Receiver receiver;
  receiver.source = &event;
  event.Add<&Receiver::Leave>(&receiver);
  event.Add<&Receiver::Hear>(&receiver);
  // Leave runs first and removes Hear, which is still called this once.
  event(0);
  EXPECT_EQ(receiver.heard, 1);
  event(0);
  EXPECT_EQ(receiver.heard, 1);
}

TEST(Events, DeadReceiversArePassedOverAndDisconnectingIsAlwaysSafe) {
  // Outlives the receiver and the event, and is called after the end of each.
  Disconnect disconnect;
  {
    Event<int> event;
    {
      const auto receiver = std::make_shared<Receiver>();
      disconnect = event.Connect<&Receiver::Hear>(receiver.get());
      EXPECT_TRUE(event.HasSubscribers());
    }
    EXPECT_FALSE(event.HasSubscribers());
    event(1);
    disconnect();
  }
  disconnect();
}
