/*
 * Checks what reaches the outside services: first the Firebase, AppsFlyer and Adjust sinks one by
 * one, then the pipeline that AnalyticsBuilder puts together by default. The sinks are handed
 * events directly; a simulated Firebase keeps its own list, while attribution calls end up as
 * lines in the fake proxy. DefaultsTest sends through the built IAnalytics instead, and its
 * RecordingSink shows events with the fields that were added on the way.
 */
#include <gmock/gmock.h>

#include "analytics/analytics_builder.h"
#include "analytics/sinks/attribution_sinks.h"
#include "analytics/sinks/firebase_analytics_sink.h"
#include "analytics/sinks/firebase_initializer.h"
#include "analytics/standard_decorators.h"
#include "analytics/testing/fake_analytics_proxy.h"
#include "analytics/testing/memory_event_counter.h"
#include "analytics/testing/recording_sink.h"
#include "base/testing/context_test.h"
#include "engine/device/plugins.h"
#include "foundation/testing/persistent_folder.h"
#include "sdk/firebase.h"

namespace analytics {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::Pair;
using Parameters = sdk::IFirebase::Parameters;

struct SinksTest : base::testing::ContextTest {
  std::vector<std::string> FirebaseNames() const {
    std::vector<std::string> names;
    for (const auto& [name, parameters] : firebase->events) names.push_back(name);
    return names;
  }

  std::shared_ptr<testing::FakeAnalyticsProxy> proxy = std::make_shared<testing::FakeAnalyticsProxy>();
  // Registered while the members are built, so a sink made in a test already finds this Firebase.
  // The base class comes first and has the context ready by then.
  std::shared_ptr<sdk::SimulatedFirebase> firebase = [] {
    auto made = std::make_shared<sdk::SimulatedFirebase>();
    base::Context::Current().Get<engine::Plugins>().Set<sdk::IFirebase>(made);
    return made;
  }();
};

// ---- Firebase

TEST_F(SinksTest, FirebaseGetsEventsInItsOwnForm) {
  FirebaseAnalyticsSink sink(proxy);
  sink.SendEvent({.name = "Too_Early"});
  sink.Initialize();
  EXPECT_TRUE(firebase->isCollecting);
  // Space, hyphen and brackets each become an underscore. The price (a Decimal), the null and
  // everything in data are left out. The 32-bit 3 grows to 64 bits, the unsigned 7 turns into 7.0,
  // and true becomes the word True.
  sink.SendEvent({.name = "Hint Click-[1]",
                  .data = {{"screen_name", "Settings"}},
                  .payload = {{"count", std::int32_t(3)},
                              {"share", 0.5f},
                              {"isNew", true},
                              {"large", std::uint64_t(7)},
                              {"price", base::Decimal::Of("0.05")},
                              {"name", nullptr},
                              {"word", "yes"}}});
  // 43 letters are cut to 40: 38 plus two Cyrillic ones. Those take two bytes apiece in UTF-8, so
  // the limit counts letters, not bytes, and splits none.
  sink.SendEvent({.name = std::string(38, 'a') + "СЛОВО"});
  EXPECT_THAT(
      firebase->events,
      ElementsAre(
          Pair("Hint_Click__1_",
               Parameters{
                   {"count", std::int64_t(3)}, {"share", 0.5}, {"isNew", "True"}, {"large", 7.0}, {"word", "yes"}}),
          Pair(std::string(38, 'a') + "СЛ", IsEmpty())));
}

TEST_F(SinksTest, FirebaseGetsOnlyWhatTheSettingsAllow) {
  FirebaseAnalyticsSink sink(proxy);
  sink.Initialize();
  // Set after Initialize, yet obeyed, so the sink can't have settled on a list when it started.
  proxy->firebaseConfig.eventAllowlist = {"Game_End"};
  sink.SendEvent({.name = "Screen_Shown"});
  sink.SendEvent({.name = "Game_End"});
  // Without consent the update sends nothing. The opt-in event that follows consent passes
  // although the allowlist doesn't name it.
  proxy->idfaUpdated();
  proxy->idfaAuthorized = true;
  proxy->idfaUpdated();
  EXPECT_THAT(FirebaseNames(), ElementsAre("Game_End", "user_att_opt_in"));
}

TEST_F(SinksTest, WithoutFirebaseNothingHappens) {
  firebase->status = sdk::IFirebase::DependencyStatus::UnavailableMissing;
  FirebaseAnalyticsSink sink(proxy);
  sink.Initialize();
  EXPECT_FALSE(StepUntil(FirebaseInitializer::Instance().Init()));
  sink.SendEvent({.name = "Game_End"});
  // Static calls, with no sink to hold them back: they too must do nothing without Firebase.
  FirebaseAnalyticsSink::SetUserProperty("level", "3");
  FirebaseAnalyticsSink::SendAdRevenue({});
  EXPECT_FALSE(firebase->isCollecting);
  EXPECT_THAT(firebase->events, IsEmpty());
  EXPECT_THAT(firebase->userProperties, IsEmpty());
}

TEST_F(SinksTest, FirebaseLearnsWhatAnAdvertisementEarns) {
  StepUntil(FirebaseInitializer::Instance().Init());
  const FirebaseAnalyticsSink::AdRevenue ad{"max", "network", "unit", "banner", 0.25};
  FirebaseAnalyticsSink::SendAdRevenue(ad);
  FirebaseAnalyticsSink::SendCcrtCumulativeEvent(ad, 0.5);
  FirebaseAnalyticsSink::SendCctrEvent(ad, 0.75);
  // One SendAdRevenue makes the first six events, and the other two calls add one each. That puts
  // ad_impression at index 5.
  EXPECT_THAT(FirebaseNames(), ElementsAre("client_ad_revenue", "client_ad_revenue_2", "client_ad_revenue_3",
                                           "client_ad_revenue_4", "client_ad_revenue_5", "ad_impression",
                                           "ccrtcumulative", "CustomClientRevenueThresholdReached"));
  Parameters expected{{"ad_platform", "max"},  {"ad_source", "network"}, {"ad_unit_name", "unit"},
                      {"ad_format", "banner"}, {"value", 0.25},          {"currency", "USD"}};
  EXPECT_EQ(firebase->events[5].second, expected);
  expected.emplace_back("revenue", 0.5);
  EXPECT_EQ(firebase->events[6].second, expected);
  expected.back() = {"cumulative_revenue", 0.75};
  EXPECT_EQ(firebase->events[7].second, expected);
}

// ---- Attribution

TEST_F(SinksTest, AppsFlyerGetsWhatTheSettingsName) {
  // The entry with a space before it does not match, so the first Game_End is missing from the
  // calls below. Event names are trimmed and matched without regard to case: "  Level Up_ "
  // arrives as Level_Up.
  proxy->config.appsflyerEventWhitelist = "level_up, game_end,buy";
  AppsFlyerAnalyticsSink sink(proxy);
  sink.Initialize();
  sink.SendEvent({.name = "  Level Up_ "});
  sink.SendEvent({.name = "Game_End"});
  sink.SendEvent({.name = "Buy",
                  .categories = {"AppFlyerPurchase"},
                  .data = {{"currencyIsoCode", "EUR"}, {"revenue", base::Decimal::Of("1.99")}, {"contentType", "xp"}}});
  EXPECT_THROW(sink.SendEvent({.name = "Buy", .categories = {"AppFlyerPurchase"}}), std::invalid_argument);
  // This list takes the place of the string above: the second sink passes Game_End and holds back
  // Buy, which the string allowed. AppsFlyer itself is started once for both sinks.
  proxy->config.appsflyerEventAllowlist = {"game_end"};
  AppsFlyerAnalyticsSink another(proxy);
  another.Initialize();
  another.SendEvent({.name = "Game_End"});
  another.SendEvent({.name = "Buy"});
  EXPECT_THAT(proxy->attributionCalls, ElementsAre("InitAppsFlyer", "Level_Up", "xp 1.99 EUR", "Buy", "Game_End"));
}

TEST_F(SinksTest, AdjustGetsEverythingWithItsCommonFields) {
  AdjustAnalyticsSink sink(proxy);
  sink.Initialize();
  sink.Initialize();
  // The null and the bool do not reach Adjust, and the double Initialize above starts it once.
  sink.SendEvent(
      {.name = "Screen_Shown",
       .data = {{"screen_name", "Settings"}, {"subgame", nullptr}, {"argument_value", 5}, {"offline", true}}});
  EXPECT_THAT(proxy->attributionCalls, ElementsAre("InitAdjust", "Screen_Shown argument_value=5 screen_name=Settings"));
}

// ---- All together

struct DefaultsTest : SinksTest {
  // The body runs after the members below are built, so sink is ready to be handed over; analytics
  // is empty until then.
  DefaultsTest() {
    analytics = AnalyticsBuilder(proxy, std::make_shared<testing::MemoryEventCounter>())
                    .WithDefaults()
                    .WithGlobalSinks({sink})
                    .Build();
    analytics->Init();
  }
  const AnalyticsEventProxy& Last() const { return sink->Events().back(); }

  foundation::testing::PersistentFolder folder;
  std::shared_ptr<testing::RecordingSink> sink = std::make_shared<testing::RecordingSink>();
  std::unique_ptr<IAnalytics> analytics;
};

TEST_F(DefaultsTest, EveryEventSaysWhereItComesFrom) {
  proxy->sessionInfo.emplace().sessionNumber = 4;
  // Told in whole megabytes, rounded down: 3,221,225,472 / 1,048,576 = 3072, while one byte short
  // of a megabyte gives 0.
  proxy->memoryInfo = {3'221'225'472, 1'048'575, true};
  analytics->SendEvent({.name = "Event", .categories = {"MemoryInfo", "Global"}});
  EXPECT_EQ(Last().ToText(),
            "Event {app_version: 1.0.0, created_at: 2026-01-15T12:00:00.0000000Z, offline: False, session_number: 4} "
            "{memory_total: 3072, memory_available: 0, memory_is_low: True}");
  StepFor(0.1);
  EXPECT_EQ(proxy->posts.size(), 1u);
}

TEST_F(DefaultsTest, ARoundHasOneIdFromItsStartToItsEnd) {
  const auto idOf = [this](const char* name) {
    analytics->SendEvent({.name = name, .categories = {"Global"}});
    const auto id = Last().payload.find("game_round_id");
    return id == Last().payload.end() ? "" : id->second.ToText();
  };
  EXPECT_EQ(idOf("Screen_Shown"), "");
  const auto first = idOf("Game_Start");
  EXPECT_EQ(first.size(), 36u);
  // A new start without an end gives the round a new id.
  const auto second = idOf("Game_Start");
  EXPECT_NE(second, first);
  EXPECT_EQ(idOf("Screen_Shown"), second);
  EXPECT_EQ(proxy->data.gameRoundId, second) << "for the next run";
  // The end still carries the id; the event after it has none.
  EXPECT_EQ(idOf("Game_End"), second);
  EXPECT_EQ(idOf("Screen_Shown"), "");
}

TEST_F(DefaultsTest, SomeEventsAreForFirebaseAlone) {
  analytics->SendEvent({.name = "Secret", .categories = {"FirebaseOnly", "Global"}});
  EXPECT_THAT(sink->Events(), IsEmpty());
  EXPECT_THAT(FirebaseNames(), ElementsAre("Secret"));
}

}  // namespace
}  // namespace analytics
