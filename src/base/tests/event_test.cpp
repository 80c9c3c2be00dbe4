/*
 * Pins down what an event does when its handlers change it during a raise: subscribing,
 * unsubscribing, destroying the event, raising again or throwing. Handlers log or count their
 * calls, and the tests compare that with the order and number expected.
 */
#include "base/event.h"

#include <gtest/gtest.h>

#include <memory>
#include <string>

namespace base {
namespace {

TEST(Event, CallsInOrderOverASnapshot) {
  Event<int> event;
  std::string log;
  Subscription late, second;
  auto first = event.Subscribe([&](int value) {
    log += "1:" + std::to_string(value) + " ";
    second.Unsubscribe();  // still called in this raise
    late = event.Subscribe([&](int) { log += "late "; });
  });
  second = event.Subscribe([&](int) { log += "2 "; });
  event.Raise(5);
  EXPECT_EQ(log, "1:5 2 ");
  // The first handler replaces `late` before its turn: the old handler is silenced and the new one
  // isn't in this raise's snapshot, so neither logs.
  event.Raise(6);
  EXPECT_EQ(log, "1:5 2 1:6 ") << "re-assigning a subscription silences at once";
  EXPECT_TRUE(event.HasSubscribers());
}

TEST(Event, DestroyingASubscriptionSilencesAtOnce) {
  Event<> event;
  int calls = 0;
  auto second = std::make_unique<Subscription>();
  // Unlike Unsubscribe, destroying the subscription takes effect within the raise under way.
  auto first = event.Subscribe([&] { second.reset(); });
  *second = event.Subscribe([&] { ++calls; });
  event.Raise();
  EXPECT_EQ(calls, 0);
}

TEST(Event, MayBeDestroyedInsideItsOwnRaise) {
  auto event = std::make_unique<Event<>>();
  int calls = 0;
  event->SubscribeForever([&] { event.reset(); });
  event->SubscribeForever([&] { ++calls; });
  event->Raise();
  EXPECT_EQ(calls, 1);
}

TEST(Event, ErrorsLeaveThroughTheRaiserAndOnceMeansOnce) {
  Event<> event;
  int calls = 0;
  event.SubscribeOnce([&] {
    ++calls;
    // The handler is already spent here, so this inner raise doesn't call it again.
    event.Raise();
    throw 1;
  });
  EXPECT_THROW(event.Raise(), int);
  event.Raise();
  EXPECT_EQ(calls, 1);
}

TEST(Event, RepeatsTheLastValueToALateSubscriber) {
  Event<int> event([](const auto& handler) { handler(9); });
  int seen = 0;
  auto subscription = event.Subscribe([&](int value) { seen = value; });
  EXPECT_EQ(seen, 9);
}

}  // namespace
}  // namespace base
