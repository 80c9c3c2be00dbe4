/*
 * Checks how sources, events and ad revenue travel between the game and two attribution SDKs, with
 * simulated plugins in place of the real ones. A shared fixture registers the components, serves
 * the SDK keys from memory and puts each simulated plugin where the managers look it up. The tests
 * change settings, phone, clock or push token, send events into a manager or reports out of the
 * plugin, and read what arrived at the other end, in preferences, a file or the log. Both managers
 * take events before they are started, so many tests never call Initialize.
 */
#include <gmock/gmock.h>

#include <algorithm>

#include "ads/testing/fake_advertising_id_manager.h"
#include "analytics/attribution/adjust_attribution_manager.h"
#include "analytics/attribution/appsflyer_manager.h"
#include "analytics/attribution/no_op_attribution_manager.h"
#include "analytics/register_components.h"
#include "analytics/testing/recording_analytics.h"
#include "engine/device/plugins.h"
#include "engine/storage/files.h"
#include "engine/testing/engine_test.h"
#include "engine/testing/memory_resources.h"
#include "foundation/data/file_data_source.h"
#include "foundation/i_validatable.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/fake_app_info_provider.h"
#include "foundation/testing/memory_data_source.h"
#include "foundation/testing/persistent_folder.h"
#include "liveops/i_game_server.h"
#include "sdk/adjust.h"
#include "sdk/appsflyer.h"

namespace analytics {
namespace {

using ::testing::ElementsAre;
using ::testing::FieldsAre;
using ::testing::IsEmpty;
using ::testing::Pair;

struct AttributionTest : engine::testing::EngineTest {
  AttributionTest() {
    RegisterComponents(GetEngine().Types());
    // The context and the fixture share one object, so a text that a test replaces or clears later
    // is what the next Initialize finds.
    GetContext().Set<engine::IResources>(resources);
    resources->texts["AdjustConfig"] = R"({"android_app_token": "simulated", "ios_app_token": "apple"})";
    resources->texts["AppsflyerConfig"] = R"({"dev_key": "simulated"})";
  }
  // Registers a new plugin under its interface but returns it under its own type, so that a test
  // can read what the simulation recorded. Called again for the same interface, it puts the new
  // plugin in place of the old one.
  template <class Plugin, class Interface>
  std::shared_ptr<Plugin> Use() {
    auto plugin = std::make_shared<Plugin>();
    GetContext().Get<engine::Plugins>().Set<Interface>(plugin);
    return plugin;
  }
  bool HasLogged(std::string_view part) { return GetContext().Log().Contains(part); }

  foundation::testing::PersistentFolder folder;
  std::shared_ptr<engine::testing::MemoryResources> resources = std::make_shared<engine::testing::MemoryResources>();
  foundation::testing::FakeAppInfoProvider app;
  // The managers get a lambda that reads this member, not its value, so a test can still change
  // the token after the fixture has built the manager, as long as it does so before Initialize.
  std::optional<std::string> pushToken = "c0ffee";
  foundation::LoggerFactory loggers;
};

// ---- Adjust

struct AdjustTest : AttributionTest {
  // One event name has a different token for each kind of phone, so the token that arrives shows
  // which map was used.
  AdjustTest() {
    config.record.androidTokenRemap.emplace()["Match_End"] = "abc123";
    config.record.iosTokenRemap.emplace()["Match_End"] = "xyz789";
  }

  // Members are built from top to bottom, so the plugin is registered and the settings and the
  // stored data exist before the manager at the end is built with them.
  std::shared_ptr<sdk::SimulatedAdjust> adjust = Use<sdk::SimulatedAdjust, sdk::IAdjust>();
  foundation::testing::MemoryDataSource<AdjustRemoteConfig> config;
  foundation::PersistentDataSource<AttributionData> stored{AdjustAttributionManager::AttributionDataPath};
  AdjustAttributionManager manager{loggers, app, [this] { return pushToken; }, config, stored};
};

// A second Initialize must change nothing. The token is the Android one, since the fake app info
// counts as an Android phone until a test sets another system.
TEST_F(AdjustTest, StartsOnceAndSaysWhoThePlayerIs) {
  manager.Initialize();
  manager.Initialize();
  ASSERT_TRUE(adjust->configuration);
  EXPECT_EQ(adjust->configuration->appToken, "simulated");
  EXPECT_EQ(adjust->configuration->externalDeviceId, "external-id");
  EXPECT_THAT(adjust->globalParameters, ElementsAre(Pair("external_id", "external-id")));
  EXPECT_EQ(adjust->pushToken, "c0ffee");
  EXPECT_FALSE(StepUntil(manager.GetId()).empty());
}

// The two failures differ: first the config has a token for the other platform only, then there is
// no config at all. A failed start doesn't count as a start, so the second Initialize tries again
// and logs its own message. Events go to the plugin all the same.
TEST_F(AdjustTest, WithoutATokenItStaysOffButGetsItsEvents) {
  loggers.Settings().SetLogLevel(foundation::LogLevel::Warning);
  resources->texts["AdjustConfig"] = R"({"ios_app_token": "apple"})";
  manager.Initialize();
  EXPECT_TRUE(HasLogged("Failed to initialize. App token is not configured\nPlease go to `Edit"));
  resources->texts.clear();
  manager.Initialize();
  EXPECT_TRUE(HasLogged("Failed to initialize. Failed to load config\nPlease go to `Edit"));
  EXPECT_FALSE(adjust->configuration);
  manager.SendEvent({.name = "Match_End"});
  EXPECT_EQ(adjust->events.size(), 1u);
}

// The manager compares network and campaign only. The second report differs just in its tracker
// name, so it raises no event and isn't saved either: the file still says "Winter evenings".
TEST_F(AdjustTest, OnlyAnotherNetworkOrCampaignIsNews) {
  std::vector<std::string> campaigns;
  const auto subscription = manager.AttributionChanged().Subscribe(
      [&](const auto& data) { campaigns.push_back(data.campaign.value_or("")); });
  const auto path = folder.Path() / AdjustAttributionManager::AttributionDataPath;
  // The Step after each report gives the manager its turn before anything is checked.
  const auto report = [&](sdk::IAdjust::Attribution attribution) {
    adjust->Report(std::move(attribution));
    Step();
  };
  manager.Initialize();
  Step();
  // Starting alone writes no file. It appears with the first report.
  EXPECT_FALSE(engine::ReadFile(path));

  report({.trackerName = "Winter evenings", .network = "Card Friends", .campaign = "winter", .costAmount = 0.35});
  report({.trackerName = "Another", .network = "Card Friends", .campaign = "winter"});
  EXPECT_THAT(campaigns, ElementsAre("winter"));
  EXPECT_EQ(*manager.Attribution().mediaSource, "Card Friends");
  const auto record = base::ParseJson(engine::ReadFile(path).value()).value;
  // The dump is compared as text, so the order of the keys counts too. Values that weren't
  // reported stay as nulls, and the cost is kept as a string.
  EXPECT_EQ(record["raw"].dump(),
            R"({"TrackerToken":null,"TrackerName":"Winter evenings","Network":"Card Friends","Campaign":"winter",)"
            R"("Adgroup":null,"Creative":null,"ClickLabel":null,"CostType":null,"CostAmount":"0.35",)"
            R"("CostCurrency":null,"FbInstallReferrer":null})");
  // A campaign that is gone is also another campaign, so the listener hears of it, here as an
  // empty string.
  report({.network = "Card Friends"});
  EXPECT_THAT(campaigns, ElementsAre("winter", ""));
}

// Four events go in and two come out. Match_Start has no token, and the last Match_End finds empty
// settings. Phone and settings are looked up for each event, so changing them between two calls
// works without a new manager. Of the data, the null screen_name and the offline flag don't become
// callback parameters, and the number 5 becomes the text "5".
TEST_F(AdjustTest, GetsTheEventsThatItHasTokensFor) {
  const AnalyticsEvent end{
      .name = "Match_End",
      .data = {{"argument_value", 5}, {"screen_name", nullptr}, {"offline", true}, {"argument_type", "reason"}}};
  manager.SendEvent(end);
  manager.SendEvent({.name = "Match_Start"});
  app.operatingSystem = "iOS 17";
  manager.SendEvent(end);
  config.record = {};
  manager.SendEvent(end);
  ASSERT_EQ(adjust->events.size(), 2u);
  EXPECT_EQ(adjust->events[0].token, "abc123");
  EXPECT_THAT(adjust->events[0].callbackParameters,
              ElementsAre(Pair("argument_type", "reason"), Pair("argument_value", "5")));
  EXPECT_EQ(adjust->events[1].token, "xyz789");
}

TEST_F(AdjustTest, LearnsWhatAdsEarnAlsoWithoutAToken) {
  AnalyticsEvent impression{.name = "Ad_Impression_Interstitial",
                            .payload = {{"mediation", "max"},
                                        {"network", "Lamplight"},
                                        {"adunit", "unit"},
                                        {"revenue", base::Decimal::Of("0.0125")}}};
  manager.SendEvent(impression);
  EXPECT_THAT(adjust->events, IsEmpty());
  ASSERT_EQ(adjust->adRevenues.size(), 1u);
  // The payload names no ad format, so "interstitial" can only come from the event's name. "max"
  // is translated to the name that Adjust uses for that mediation.
  EXPECT_THAT(adjust->adRevenues[0], FieldsAre("applovin_max_sdk", "Lamplight", "unit", "interstitial", 0.0125, "USD"));
  impression.payload.Set("revenue", base::Decimal(-1));
  manager.SendEvent(impression);
  // A negative revenue is reported as 0, not dropped.
  EXPECT_EQ(adjust->adRevenues.back().revenue, 0);
  // The ad unit is required: without it SendEvent throws to its caller.
  impression.payload.erase("adunit");
  EXPECT_ANY_THROW(manager.SendEvent(impression));
}

TEST_F(AdjustTest, ItsSettingsNeedTokensForBothKindsOfPhones) {
  EXPECT_FALSE(foundation::Validate(config.record).IsError());
  // Here the Android map is present but empty and the iOS map is absent. Both count as errors, and
  // the iOS one is listed first.
  config.record = {.androidTokenRemap = AdjustRemoteConfig::Tokens::value_type()};
  EXPECT_THAT(foundation::Validate(config.record).Errors(),
              ElementsAre("IosTokenRemap is null or empty", "AndroidTokenRemap is null or empty"));
}

TEST_F(AdjustTest, TakesOverWhatAnEarlierVersionKnew) {
  GetPreferences().SetString("QLX_Adjust_MediaSource", "Card Friends");
  GetPreferences().SetString("QLX_Adjust_Campaign", "winter");
  GetPreferences().SetString("QLX_Adjust_RawAttributionData", R"({"Creative": "a_trick"})");
  AdjustAttributionMigrator::Migrate();
  // The manager was built before the preferences were filled and is never initialized here, so
  // Attribution has to find the migrated data by itself, at this call at the latest.
  const auto data = manager.Attribution();
  EXPECT_EQ(data.mediaSource, "Card Friends");
  EXPECT_EQ(data.campaign, "winter");
  EXPECT_EQ(data.raw->at("Creative"), "a_trick");
}

TEST(NoOpAttributionManager, KnowsNobody) {
  NoOpAttributionManager manager;
  manager.Initialize();
  EXPECT_FALSE(manager.Attribution().mediaSource);
  // Nothing steps an engine here, so the task must be finished as soon as it is returned.
  EXPECT_EQ(manager.GetId().Result(), "no-op");
}

// ---- AppsFlyer

struct CountingServer final : liveops::IGameServer {
  // Counts the calls only; the returned task is already finished, so whoever awaits it goes on at
  // once.
  int connections = 0;
  base::Task<> Connect() override {
    ++connections;
    return base::Task<>::FromResult();
  }
};

struct AppsflyerTest : AttributionTest {
  // The player's first day begins with the test, so each Clock().Pass in a test is also the time
  // since the install.
  AppsflyerTest() { app.installDate = Clock().UtcNow(); }

  // "client_ad_revenue 0.00001"
  std::vector<std::string> Sent() {
    std::vector<std::string> sent;
    // Takes the events out of the plugin, so each call returns only what was sent since the one
    // before. Events without af_revenue are listed by name alone.
    for (const auto& [name, parameters] : std::exchange(appsflyer->events, {}))
      sent.push_back(name + (parameters.contains("af_revenue") ? " " + parameters.at("af_revenue") : ""));
    return sent;
  }
  void Earn(double revenue, const std::string& format = "banner") {
    manager.SendEvent({.name = "Ad_Revenue",
                       .payload = {{"ad_provider_name", "max"},
                                   {"network_name", "Lamplight"},
                                   {"ad_unit", "unit"},
                                   {"ad_format", format},
                                   {"revenue", revenue}}});
  }

  std::shared_ptr<sdk::SimulatedAppsFlyer> appsflyer = Use<sdk::SimulatedAppsFlyer, sdk::IAppsFlyer>();
  foundation::testing::MemoryDataSource<AppsflyerRemoteConfig> config;
  foundation::testing::MemoryDataSource<AppsFlyerCustomRetentionEventSettings> retention;
  ads::testing::FakeAdvertisingIdManager advertisingId;
  testing::RecordingAnalytics events;
  CountingServer server;
  // Built last, because it is given all the members above.
  AppsflyerManager manager{{app, config, retention, advertisingId, [this] { return pushToken; }, events, server},
                           loggers};
};

// Initializing the sink doesn't start the SDK, only the manager's own Initialize does, though the
// sink already passes events on. A missing key and a missing config each log their own message,
// and either can be followed by another try.
TEST_F(AppsflyerTest, StartsOnlyByItselfAndWithAKey) {
  AppsflyerSink sink(manager);
  sink.Initialize();
  EXPECT_FALSE(appsflyer->isStarted);
  sink.SendEvent({.name = "Match_End"});
  EXPECT_THAT(Sent(), ElementsAre("Match_End"));

  resources->texts["AppsflyerConfig"] = "{}";
  manager.Initialize();
  EXPECT_TRUE(HasLogged("[QLXSDK][AppsFlyer] Failed to initialize. Dev key is not set\nPlease go to Edit"));
  resources->texts.clear();
  manager.Initialize();
  EXPECT_TRUE(HasLogged("[QLXSDK][AppsFlyer] Failed to initialize. Failed to load config\nPlease go to Edit"));
  EXPECT_FALSE(appsflyer->isStarted);

  resources->texts["AppsflyerConfig"] = R"({"dev_key": "simulated", "debug_enabled": true})";
  // Missing remote settings don't keep the SDK from starting. Only the local key is needed.
  config.errorCode = foundation::ErrorCode::DataSourceEmpty;
  manager.Initialize();
  EXPECT_TRUE(appsflyer->isStarted && appsflyer->isDebug);
  EXPECT_EQ(appsflyer->customerUserId, "external-id");
  EXPECT_EQ(appsflyer->consentTimeout, 60);
  EXPECT_EQ(appsflyer->uninstallToken, "c0ffee");
  manager.SetDebugEnabled(false);
  EXPECT_FALSE(appsflyer->isDebug);
  advertisingId.changed("new");
  EXPECT_THAT(Sent(), ElementsAre("user_att_opt_in"));
}

// On iOS the push token is hexadecimal text that has to be turned into bytes: 48, 69 and 2e are
// "H", "i" and ".". On Android it is passed on as it is, as the test above shows with "c0ffee".
TEST_F(AppsflyerTest, AnApplePhoneIsKnownByBytes) {
  app.operatingSystem = "iOS 17";
  pushToken = "48692e";
  manager.Initialize();
  EXPECT_EQ(appsflyer->uninstallToken, "Hi.");
  pushToken = "no";
  // A second manager registers the bad token from the start. "no" isn't hexadecimal, and the
  // exception must end up in the log and not leave Initialize.
  AppsflyerManager({app, config, retention, advertisingId, [this] { return pushToken; }, events, server}, loggers)
      .Initialize();
  EXPECT_TRUE(HasLogged("Failed to register uninstall token. Exception: "));
}

TEST_F(AppsflyerTest, ANewSourceReachesTheGameServer) {
  std::vector<std::string> heard;
  const auto hear = [&](const EventValues& values) { heard.push_back(base::WriteText(values)); };
  manager.onConversionDataReceived.SubscribeForever(hear);
  manager.Initialize();
  Step();
  // The start alone already brings one set of conversion data, without a source. It is sent to
  // analytics, but the server isn't told.
  EXPECT_THAT(events.Texts(), ElementsAre("AF_Conversion_Data {} {source: , campaign: , af_status: own}"));
  EXPECT_EQ(server.connections, 0);

  // The same source comes twice. Listeners hear both reports, which makes three with the one from
  // the start, but only the first is a change and connects to the server. The analytics event
  // isn't repeated for either.
  for (int i = 0; i < 2; ++i) {
    appsflyer->Report("onConversionDataSuccess", R"({"media_source": "card_friends", "campaign": null, "more": 1})");
    Step();
  }
  EXPECT_EQ(server.connections, 1);
  EXPECT_EQ(events.events.size(), 1u);
  EXPECT_EQ(GetPreferences().GetString("QLX_AppsFlyer_MediaSource"), "card_friends");
  EXPECT_EQ(GetPreferences().GetString("QLX_AppsFlyer_RawAttributionData"),
            R"({"media_source":"card_friends","campaign":null,"more":1})");
  EXPECT_EQ(heard.size(), 3u);
  // Text that isn't JSON must neither throw out of the plugin's call nor reach the listeners.
  for (const auto* message : {"onConversionDataSuccess", "onConversionDataFail", "onAppOpenAttributionFailure"})
    appsflyer->Report(message, "what?");
  Step();
  EXPECT_EQ(heard.size(), 3u);
}

TEST_F(AppsflyerTest, LinksOpenTheApp) {
  std::vector<std::string> links;
  const auto open = [&](const EventValues& values) { links.push_back(base::WriteText(values)); };
  manager.onAppOpenAttribution.SubscribeForever(open);
  manager.onDeepLinkActivated.SubscribeForever(open);
  manager.Initialize();
  appsflyer->Report("onAppOpenAttribution", R"({"screen": "leaderboard"})");
  // Deep links are told with the name of their error number: 0 gives TIMEOUT, also beside a link
  // that was found, and 3 gives UNEXPECTED. Status 0 is passed on even when the link is null,
  // while status 1 brings nothing, so four reports make three entries.
  appsflyer->Report("onDeepLinking", R"({"status": 0, "error": 0, "deep_link": {"screen": "leaderboard"}})");
  appsflyer->Report("onDeepLinking", R"({"status": 0, "error": 3, "deep_link": null})");
  appsflyer->Report("onDeepLinking", R"({"status": 1, "error": 1})");
  Step();
  EXPECT_THAT(links, ElementsAre(R"({"screen":"leaderboard"})", R"({"screen":"leaderboard","error":"TIMEOUT"})",
                                 R"({"error":"UNEXPECTED"})"));
}

TEST_F(AppsflyerTest, RevenueIsReportedInHundredThousandths) {
  config.errorCode = foundation::ErrorCode::DataSourceEmpty;
  // Revenue is rounded down to five places and the rest is carried over. 0.000004 and 0.000008
  // both send zero; the third ad makes 0.000012, which sends 0.00001 and leaves 0.000002 in the
  // preferences.
  for (int i = 0; i < 3; ++i) Earn(0.000004);
  EXPECT_THAT(Sent(),
              ElementsAre("client_ad_revenue 0.00000", "client_ad_revenue 0.00000", "client_ad_revenue 0.00001"));
  EXPECT_EQ(base::Decimal::Of(GetPreferences().GetString("QLX_AppsFlyer_RevenueReminder")),
            base::Decimal::Of("0.000002"));
  // The SDK's own ad revenue reports don't wait for a full step: there is one for each ad.
  ASSERT_EQ(appsflyer->adRevenues.size(), 3u);
  EXPECT_EQ(appsflyer->adRevenues[0].monetizationNetwork, "Lamplight");
  EXPECT_EQ(appsflyer->adRevenues[0].mediationNetwork, sdk::IAppsFlyer::MediationNetwork::ApplovinMax);
  // By now 25 hours have passed since the install, and even a whole unit of revenue sends no
  // event.
  Clock().Pass(25 * 3600);
  Earn(1);
  EXPECT_THAT(Sent(), IsEmpty());
  EXPECT_ANY_THROW(manager.SendEvent({.name = "Ad_Revenue"}));
}

// Each ad passes at most one step, even if the total has gone far beyond it, and the event carries
// the size of the step, not the total.
TEST_F(AppsflyerTest, ThresholdsArePassedOneByOneOnStepsThatStay) {
  config.record = {.timeout = 24, .appsflyerThreshold = 50};
  Earn(0.2);
  EXPECT_THAT(Sent(), ElementsAre("client_ad_revenue 0.20000", "ccrtcumulative 0.05000"));
  config.record.thresholdSteps.emplace();
  // An ad that earns nothing still moves on by a step, because the 0.2 from before lies beyond
  // 0.05 + 0.02 = 0.07.
  Earn(0);
  EXPECT_THAT(Sent(), ElementsAre("client_ad_revenue 0.00000", "ccrtcumulative 0.02000"));
  // 0.2 + 49.8 reaches the threshold of 50 exactly, which is enough. The next ad doesn't announce
  // it again.
  Earn(49.8);
  Earn(0);
  EXPECT_THAT(Sent(),
              ElementsAre("client_ad_revenue 49.80000", "ccrtcumulative 0.02000", "CustomClientRevenueThresholdReached",
                          "client_ad_revenue 0.00000", "ccrtcumulative 0.02000"));
  EXPECT_THAT(events.Texts(), ElementsAre("CCRTNoTimeframe {} {cumulative_revenue: 50}"));
}

// Day 0 is the install day and sends nothing. Later days send their number once, at the first
// full-screen ad, however many follow; banners don't count, so day 2 is left out.
TEST_F(AppsflyerTest, DaysOnWhichThePlayerCameBackAreCounted) {
  // Revenue steps mustn't mix into the lists below: seven days with two ads of 0.001 make 0.014 at
  // most, less than the first step of 0.02.
  config.record.thresholdSteps.emplace();
  config.record.appsflyerThreshold = 50;
  retention.record = {.targetReturnTimes = 4, .targetTimeFrame = 5};
  const auto dayOf = [&](const std::string& format) {
    Earn(0.001, format);
    Earn(0.001, format);
    Clock().Pass(24 * 3600);
    auto sent = Sent();
    std::erase_if(sent, [](const auto& each) { return each.starts_with("client_ad_revenue"); });
    return sent;
  };
  EXPECT_THAT(dayOf("interstitial"), IsEmpty());
  EXPECT_THAT(dayOf("rewardedVideo"), ElementsAre("retention_d1", "cumulative_ret_d1"));
  EXPECT_THAT(dayOf("banner"), IsEmpty());
  EXPECT_THAT(dayOf("interstitial"), ElementsAre("retention_d3"));
  // The fourth day with a full-screen ad, counting the install day: 0, 1, 3 and 4. That meets
  // targetReturnTimes within the five days, and day 5 doesn't repeat it.
  EXPECT_THAT(dayOf("interstitial"), ElementsAre("retention_d4", "cumulative_ret_dx"));
  EXPECT_THAT(dayOf("interstitial"), ElementsAre("retention_d5"));
  Clock().Pass(30 * 24 * 3600);
  EXPECT_THAT(dayOf("interstitial"), IsEmpty());
}

TEST_F(AppsflyerTest, AGoodPlayerIsToldOfOnce) {
  config.record.events = {{.games = 2, .interstitialCount = 2, .interstitialAvgCpm = 5}};
  // The rule and the manager share nothing but the preferences: the manager notes there what each
  // interstitial earned, and the rule reads it when a game ends.
  GcProPreprocessor rule(config, events, AppsflyerPreferences(GetPreferences()));
  const auto endGame = [&] {
    AnalyticsEvent end{.name = "Game_End"};
    rule.ProcessEvent(end);
    // This is the total so far, not the number for this game, so a second 1 at the end means that
    // nothing was added.
    return std::ranges::count(events.events, "GC_pro", &AnalyticsEventProxy::name);
  };
  manager.Initialize();
  Earn(0.004, "interstitial");
  EXPECT_EQ(endGame() + endGame(), 0);
  // The second interstitial brings the average to (0.004 + 0.006) / 2 = 0.005, or 5 per thousand
  // views, and reaching the limit exactly is enough. The two games before it had been enough games
  // but only one ad.
  Earn(0.006, "interstitial");
  EXPECT_EQ(endGame(), 1);
  EXPECT_EQ(endGame(), 1);
}

TEST_F(AppsflyerTest, DamagedRecordsAreForgotten) {
  GetPreferences().SetString("QLX_AppsFlyer_CpmValues", "[0.1,");
  Earn(0.01, "interstitial");
  ExpectException("parse error");
  EXPECT_TRUE(HasLogged("[QLXSDK] Failed to deserialize json from IPreferences for key \"QLX_AppsFlyer_CpmValues\""));
  // The list starts afresh with the new ad, and the 0.1 from the damaged text is not rescued. The
  // values are stored as earned per ad, not per thousand.
  EXPECT_EQ(GetPreferences().GetString("QLX_AppsFlyer_CpmValues"), "[0.01]");
}

}  // namespace
}  // namespace analytics
