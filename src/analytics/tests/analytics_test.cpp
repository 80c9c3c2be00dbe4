/*
 * Tests the analytics pipeline from the builder to the sinks, with a fake app, a counter in memory
 * and a recording sink. The tests check the order of the steps, what happens before Init, how a
 * preprocessor holds an event back, and at which counts milestones are sent. Most compare the
 * names that reached the sink, in order, with a full list, so an extra event fails them as surely
 * as a missing one.
 */
#include "analytics/analytics.h"

#include <gtest/gtest.h>

#include <stdexcept>

#include "analytics/analytics_builder.h"
#include "analytics/testing/fake_analytics_proxy.h"
#include "analytics/testing/memory_event_counter.h"
#include "analytics/testing/recording_sink.h"
#include "base/testing/context_test.h"

namespace analytics {
namespace {

using Lines = std::vector<std::string>;

// Writes down what reaches it. Two of the same kind are two components of one type.
template <int Kind>
struct Scribe : IAnalyticsPreprocessor, IAnalyticsDecorator, IAnalyticsSink, IAnalyticsPostprocessor {
  // Keeps a reference to the log, so the list must outlive the component. Several scribes share
  // one list, which shows their order among each other.
  Scribe(std::string who, Lines& log) : name(std::move(who)), lines(log) {}
  void ProcessEvent(AnalyticsEvent& event) override { Write("before", event); }
  void DecorateEvent(AnalyticsEvent& event) override { Write("decorate", event); }
  void Initialize() override { lines.push_back(name + " starts"); }
  void SendEvent(const AnalyticsEvent& event) override {
    // Written before the throw, so a failing sink still shows that it was reached.
    Write("send", event);
    if (fails) throw std::runtime_error("no connection");
  }
  // The second parameter tells this postprocessor step from the preprocessor's method of the same
  // name.
  void ProcessEvent(AnalyticsEvent& event, IAnalytics&) override { Write("after", event); }
  void Write(const char* step, const AnalyticsEvent& event) { lines.push_back(name + " " + step + " " + event.name); }

  std::string name;
  Lines& lines;
  bool fails = false;
};

class AnalyticsTest : public base::testing::ContextTest {
 protected:
  Lines SentNames() const {
    Lines names;
    for (const auto& event : sink->Events()) names.push_back(event.name);
    return names;
  }

  // Shared with the pipeline under test, so a test can change answers or counts after Build and
  // read the results.
  std::shared_ptr<testing::FakeAnalyticsProxy> proxy = std::make_shared<testing::FakeAnalyticsProxy>();
  std::shared_ptr<testing::MemoryEventCounter> counter = std::make_shared<testing::MemoryEventCounter>();
  std::shared_ptr<testing::RecordingSink> sink = std::make_shared<testing::RecordingSink>();
};

TEST_F(AnalyticsTest, PassesEachStepCategoryByCategory) {
  Lines lines;
  auto ads = std::make_shared<Scribe<0>>("ads", lines);
  auto global = std::make_shared<Scribe<1>>("global", lines);
  // Has the same type as "global" and is given to the same sinks. It is absent from the expected
  // lines, so only the first component of a type is kept there.
  auto second = std::make_shared<Scribe<1>>("second", lines);
  ads->fails = true;
  const auto analytics = AnalyticsBuilder(proxy, counter)
                             .WithGlobalPreprocessors({global})
                             .WithDecorators({global}, {"Global"})
                             .WithGlobalSinks({global, second, sink})
                             .WithGlobalPostprocessors({global})
                             .Build();
  analytics->AddPreprocessors({ads}, {"Ads"});
  analytics->AddDecorators({ads}, {"Ads"});
  analytics->AddSinks({ads, sink}, {"Ads"});
  analytics->AddPostprocessors({ads}, {"Ads"});
  analytics->Init();
  // The second call must change nothing: each "starts" line is expected once.
  analytics->Init();
  ExpectException("no connection");
  analytics->SendEvent({.name = "Ad", .categories = {"Ads", "Global"}});
  // Without a category it reaches none of the components, yet the counter has it.
  analytics->SendEvent({.name = "Stray"});
  // "global" was added first and starts first, but within each step "ads" comes before it. The
  // failure of the "ads" sink stops neither the other sinks nor the steps after them.
  EXPECT_EQ(lines, (Lines{"global starts", "ads starts", "ads before Ad", "global before Ad", "ads decorate Ad",
                          "global decorate Ad", "ads send Ad", "global send Ad", "ads after Ad", "global after Ad"}));
  EXPECT_EQ(SentNames(), (Lines{"Ad", "Ad"})) << "a sink of two categories has the event twice";
  EXPECT_EQ(counter->TryGetEventCount("Stray"), 1);
  EXPECT_THROW(analytics->AddSinks({sink}, {"Global"}), AlreadyInitializedException);
}

TEST_F(AnalyticsTest, LosesEventsBeforeItIsOpen) {
  const auto analytics = AnalyticsBuilder(proxy, counter).WithGlobalSinks({sink}).Build();
  ExpectException("not initialized");
  analytics->SendCardPlayedEvent();
  // An event that is lost isn't counted either.
  EXPECT_FALSE(counter->TryGetEventCount("Card_Played"));
}

TEST_F(AnalyticsTest, APreprocessorKeepsAnEventInTheHouse) {
  struct Guard : IAnalyticsPreprocessor {
    // Without sinks the event has nowhere to go.
    void ProcessEvent(AnalyticsEvent& event) override { event.sinks.clear(); }
  };
  const auto analytics = AnalyticsBuilder(proxy, counter)
                             .WithTimeFramedPreprocessors({std::make_shared<Guard>()})
                             .WithGlobalSinks({sink})
                             .Build();
  analytics->Init();
  analytics->SendRevenueThresholdEvent(base::Decimal::Of("0.05"));
  analytics->SendGcProEvent();
  // The guard was added for time-framed events only: it stops the revenue event, while GC_pro
  // passes.
  EXPECT_EQ(SentNames(), Lines{"GC_pro"});
}

TEST_F(AnalyticsTest, SendsMilestones) {
  const auto analytics = AnalyticsBuilder(proxy, counter).WithGlobalSinks({sink}).Build();
  analytics->Init();
  counter->SetEventCount("Card_Played", 3);
  counter->SetEventCount("Game_End", 4);
  counter->SetEventCount("Match_win", 1349);
  // The counts go from 3 to 4, 5 and 6, and only 5 is a milestone. Game_End goes from 4 to 5 and
  // Match_win from 1349 to 1350.
  for (int i = 0; i < 3; ++i) analytics->SendCardPlayedEvent();
  analytics->SendVelmorGameEndEvent("win");
  analytics->SendMatchWinEvent("en");
  // Game_End is also sent under its plain name, and its milestone has no underscore before the
  // number.
  EXPECT_EQ(SentNames(), (Lines{"Card_Played_5", "Game_End", "Game_End5", "Match_win_1350"}));
}

TEST_F(AnalyticsTest, TheFirstRemoteMilestonesReplaceTheBuiltInOnes) {
  const auto analytics = AnalyticsBuilder(proxy, counter).WithGlobalSinks({sink}).Build();
  analytics->Init();
  analytics->SendCardPlayedEvent();
  proxy->config.analyticsMilestones = {{"Card_Played", {3}}, {"Level_Up", {2}}};
  // The counts run from 2 to 5. Only 3 is sent, for the built-in milestone at 5 no longer applies.
  for (int i = 0; i < 4; ++i) analytics->SendCardPlayedEvent();
  // This second set comes too late: Level_Up_1 is never sent, while Level_Up_2 from the first set
  // still is.
  proxy->config.analyticsMilestones = {{"Level_Up", {1}}};
  analytics->SendLevelUpEvent(2, std::nullopt, 100);
  analytics->SendLevelUpEvent(3, std::nullopt, 200);
  EXPECT_EQ(SentNames(), (Lines{"Card_Played_1", "Card_Played_3", "Level_Up", "Level_Up", "Level_Up_2"}));
}

}  // namespace
}  // namespace analytics
