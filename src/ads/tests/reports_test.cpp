/*
 * Checks what is told about ads and their revenue, and what is remembered. Trackers and helpers
 * get an event or a fake ad unit and write to a recording analytics, whose texts the tests
 * compare. Running totals and counts live in data sources and preferences outside the trackers, so
 * a test can set them beforehand, read them afterwards or hand them to a second object.
 */
#include <gmock/gmock.h>

#include "ads/reports/ad_stats.h"
#include "ads/reports/analytics_helper.h"
#include "ads/reports/revenue_trackers.h"
#include "ads/reports/time_frame.h"
#include "ads/testing/fake_ad_unit.h"
#include "analytics/testing/recording_analytics.h"
#include "base/testing/context_test.h"
#include "engine/storage/memory_preferences.h"
#include "foundation/testing/context_dates.h"
#include "foundation/testing/fake_app_info_provider.h"
#include "foundation/testing/memory_data_source.h"

namespace ads {
namespace {

using base::Decimal;
using ::testing::AllOf;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

class ReportsTest : public base::testing::ContextTest {
 protected:
  // What the tracker sends for an ad that earned this much.
  std::vector<std::string> Earn(const char* revenue, const std::string& eventName = "Ad_Impression_Rewarded") {
    // Money is made from text as a decimal, so that three times 0.1 is exactly 0.3 and meets the
    // threshold.
    analytics::AnalyticsEvent event{
        .name = eventName,
        .payload = {
            {"mediation", "max"}, {"network", "Lamplight"}, {"adunit", "unit"}, {"revenue", Decimal::Of(revenue)}}};
    analytics_.events.clear();
    tracker_.ProcessEvent(event, analytics_);
    return analytics_.Texts();
  }
  std::string Total() const { return data_.record.cumulativeRevenue.ToText(); }

  analytics::testing::RecordingAnalytics analytics_;
  engine::MemoryPreferences preferences_;
  foundation::testing::MemoryDataSource<RevenueThresholdConfig> config_;
  foundation::testing::MemoryDataSource<RevenueThresholdData> data_;
  RevenueThresholdTracker tracker_{config_, data_};
};

TEST_F(ReportsTest, ReachingTheThresholdIsToldOnce) {
  config_.record.threshold = Decimal::Of("0.3");
  EXPECT_THAT(Earn("0.1"), IsEmpty());
  EXPECT_THAT(Earn("0.1", "Ad_Impression_Banner"), IsEmpty());
  EXPECT_THAT(Earn("0.1", "Ad_Impression_Interstitial"),
              ElementsAre("CustomClientRevenueThresholdReached {} {cumulative_revenue: 0.3}"));
  // The threshold is behind, so these are silent. Only the first 5 is added to the total, 0.3 + 5
  // = 5.3, since Ad_Revenue is no impression.
  EXPECT_THAT(Earn("5"), IsEmpty());
  EXPECT_THAT(Earn("5", "Ad_Revenue"), IsEmpty());
  EXPECT_EQ(Total(), "5.3");
  Earn("-1");
  EXPECT_EQ(Total(), "5.3") << "nobody knows what it earned";
}

TEST_F(ReportsTest, TheStaircaseKeepsItsStepsAndRepeatsTheLast) {
  // Marks the single threshold as told, so that only the staircase speaks.
  data_.record.isEventLogged = true;
  // Each step counts from the one before: 0.1 is reached with ad 2, 0.1 + 0.2 = 0.3 with ad 6, 0.8
  // with ad 16. The revenue told is the size of the step that comes next: 0.2, then 0.5, then 0.5
  // again because the last one repeats.
  config_.record.thresholdSteps = {Decimal::Of("0.1"), Decimal::Of("0.2"), Decimal::Of("0.5")};
  std::vector<std::string> told;
  for (int i = 1; i <= 16; ++i) {
    for (const auto& event : Earn("0.05")) told.push_back(std::to_string(i) + " " + event);
    // The steps were stored with the data when counting began, so new settings must not move them.
    if (i == 3) config_.record.thresholdSteps = {Decimal::Of("0.01")};
  }
  const std::string event =
      " ccrtcumulative {} {ad_platform: max, ad_source: Lamplight, ad_unit_name: unit, ad_format: rewardedVideo, "
      "value: 0.05, currency: USD, revenue: ";
  EXPECT_THAT(told, ElementsAre("2" + event + "0.2}", "6" + event + "0.5}", "16" + event + "0.5}"));
  // Once the 2 is counted the total is 2.8, beyond the marks 1.3, 1.8 and 2.3, yet one ad reports
  // one step; the ads of 0 bring the next ones.
  EXPECT_EQ(Earn("2").size() + Earn("0").size() + Earn("0").size(), 3U) << "one step with each ad";
}

TEST_F(ReportsTest, AnOldVersionHandsOverWhatItCounted) {
  EXPECT_EQ(RevenueThresholdData::DefaultData(preferences_).cumulativeRevenue, Decimal(0));
  preferences_.SetString("QLX_AppsFlyer_CumulativeRevenue", "1.25");
  preferences_.SetInt("QLX_AppsFlyer_ReachedThresholdsCount", 2);
  preferences_.SetString("QLX_AppsFlyer_SavedRevenueThresholds", "[0.1, 0.2]");
  auto data = RevenueThresholdData::DefaultData(preferences_);
  EXPECT_EQ(data.cumulativeRevenue, Decimal::Of("1.25"));
  EXPECT_EQ(data.reachedThresholdsCount, 2);
  EXPECT_EQ(data.thresholdSteps, (std::vector{Decimal::Of("0.1"), Decimal::Of("0.2")}));

  // The fields are read in turn until one fails: the flag comes before the broken total and is
  // kept, the count comes after it and stays 0 although the preferences hold 2.
  preferences_.SetInt("QLX_AppsFlyer_CustomClientRevenueThresholdReached", 1);
  preferences_.SetString("QLX_AppsFlyer_CumulativeRevenue", "much");
  data = RevenueThresholdData::DefaultData(preferences_);
  EXPECT_TRUE(data.isEventLogged) << "what came before the mistake counts";
  EXPECT_EQ(data.reachedThresholdsCount, 0);
}

TEST_F(ReportsTest, OnePartnerHearsOfEveryAdInItsOwnWords) {
  testing::FakeAdUnit unit;
  const auto tell = [&] {
    analytics::AnalyticsEvent event{.name = "Ad_Impression_Rewarded"};
    SetAdUnitAnalyticsPayload(event.payload, unit);
    FirebaseRevenueTracker().ProcessEvent(event, analytics_);
  };
  tell();
  std::vector<std::string> names;
  for (const auto& sent : analytics_.events) names.push_back(sent.name);
  EXPECT_THAT(names, ElementsAre("client_ad_revenue", "client_ad_revenue_2", "client_ad_revenue_3",
                                 "client_ad_revenue_4", "client_ad_revenue_5", "ad_impression"));
  EXPECT_EQ(analytics_.Texts().back(),
            "ad_impression {} {ad_platform: max, ad_source: Lamplight, ad_unit_name: unit, ad_format: rewardedVideo, "
            "value: 0.0042, currency: USD}");
  unit.adInfo.revenue = -1;
  tell();
  EXPECT_THAT(analytics_.Texts().back(), HasSubstr("value: 0, ")) << "an unknown price takes nothing away";
}

TEST_F(ReportsTest, SomeEventsConcernOnlyTheFirstHours) {
  foundation::testing::FakeAppInfoProvider app;
  app.installDate = Clock().UtcNow();
  foundation::testing::MemoryDataSource<TimeFrameConfig> config({24});
  const foundation::testing::ContextDates dates;
  const TimeFrameChecker timeFrame(dates, app, config);
  TimeFramedEventsPreprocessor preprocessor(timeFrame);
  const auto isSent = [&] {
    // The preprocessor drops an event by emptying its sinks, so one has to be there at first for
    // the check to mean anything.
    analytics::AnalyticsEvent event{.name = "ccrtcumulative", .sinks = {{"Global", {}}}};
    preprocessor.ProcessEvent(event);
    return !event.sinks.empty();
  };
  // The bound belongs to the frame: exactly 24 hours after the install is still in, one second
  // more is out.
  Clock().Pass(24 * 3600);
  EXPECT_TRUE(isSent());
  Clock().Pass(1);
  EXPECT_FALSE(isSent());
}

TEST_F(ReportsTest, AnEventTellsWhoBringsTheAds) {
  AnalyticsHelper helper(analytics_);
  // Before SetMediation the field is there but empty, and a mediation that the caller names,
  // google here, is not overwritten.
  helper.LogEvent("Ad_Manager_Initialized", {{"time", 12.5}});
  helper.SetMediation("max");
  helper.LogEvent("Ad_Manager_Initialized");
  helper.LogEvent("Ad_Request_Interstitial", {{"mediation", "google"}});
  EXPECT_THAT(analytics_.Texts(), ElementsAre("Ad_Manager_Initialized {} {time: 12.5, mediation: }",
                                              "Ad_Manager_Initialized {} {mediation: max}",
                                              "Ad_Request_Interstitial {} {mediation: google}"));
  EXPECT_THAT(analytics_.events.back().categories, ElementsAre("Global", "Ads", "MemoryInfo"));
}

TEST_F(ReportsTest, AShowTellsWhatElseStoodReady) {
  testing::FakeAdUnit best, next;
  next.adInfo.adUnitId = "next";
  // The 3 is passed in and not counted from the list, which holds two units. The list goes out as
  // one JSON text.
  AnalyticsHelper(analytics_).LogEvent("Ad_Cached_Interstitial", GetPayloadForAdCachedEvent(best, {&best, &next}, 3));
  EXPECT_EQ(analytics_.Texts().back(),
            "Ad_Cached_Interstitial {} {count: 3, funnel_id: 1, cached_adunits: "
            R"([{"adunit":"unit","ad_slot_id":"slot","network":"Lamplight","revenue":0.0042,"ranking_revenue":0.0042},)"
            R"({"adunit":"next","ad_slot_id":"slot","network":"Lamplight","revenue":0.0042,"ranking_revenue":0.0042}])"
            ", mediation: }");
}

// A show that is on must not end in an error about money.
TEST_F(ReportsTest, WhatNoAdCanEarnIsUnknown) {
  // Too large, infinite, not a number or negative: each becomes -1, the mark for an unknown
  // revenue, without an exception.
  for (const double revenue : {1e35, double(INFINITY), double(NAN), -1.0})
    EXPECT_EQ(RevenueOf({"unit", "", "null", "null", revenue}).ToText(), "-1") << revenue;
}

TEST_F(ReportsTest, SomeCountsOutliveTheProgram) {
  AdStats before(preferences_);
  // The first object is still alive when the second reads the same preferences, so each count has
  // to be stored at once and not at the end.
  EXPECT_EQ(before.NextFunnelId(), 1);
  before.CountImpression(AdType::Interstitial);
  before.CountImpression(AdType::RewardedVideo);
  AdStats after(preferences_);
  EXPECT_EQ(after.NextFunnelId(), 2);
  EXPECT_EQ(after.ImpressionLifetimeCount(AdType::RewardedVideo), 1);
  EXPECT_EQ(after.ImpressionLifetimeCount(), 2);
}

}  // namespace
}  // namespace ads
