/*
 * Runs the proxy between the advertising code and the app over the app's real services for
 * settings, analytics, sessions and downloads, with fakes just at the edges. Settings enter as
 * text from memory, impressions leave as events in two recording sinks, and running revenue totals
 * are stored in a temporary folder. The tests follow an impression to its events, time in the
 * background to its sum, a download to its deletion and fetched settings to the moment they apply.
 */
#include "ads/host_proxy.h"

#include <gtest/gtest.h>

#include "ads/known/ads_config.h"
#include "ads/reports/analytics_helper.h"
#include "ads/reports/revenue_reports.h"
#include "ads/testing/fake_ad_unit.h"
#include "ads/testing/fake_advertising_id_manager.h"
#include "analytics/analytics_builder.h"
#include "analytics/testing/fake_analytics_proxy.h"
#include "analytics/testing/memory_event_counter.h"
#include "analytics/testing/recording_sink.h"
#include "base/testing/context_test.h"
#include "engine/storage/files.h"
#include "engine/storage/memory_preferences.h"
#include "engine/testing/memory_resources.h"
#include "engine/testing/scripted_web.h"
#include "foundation/app/session_service.h"
#include "foundation/logger_factory.h"
#include "foundation/testing/context_dates.h"
#include "foundation/testing/fake_app_info_provider.h"
#include "foundation/testing/fake_lifecycle_events.h"
#include "foundation/testing/memory_data_source.h"
#include "foundation/testing/persistent_folder.h"
#include "liveops/file_downloader.h"
#include "liveops/remote_config_provider.h"

namespace ads {
namespace {

// Advertising over the real services of the app.
class HostProxyTest : public base::testing::ContextTest {
 protected:
  void SetUp() override {
    // The context needs these before the settings and downloads are used, so that neither touches
    // the real network or assets.
    GetContext().Set<engine::IWeb>(web_);
    GetContext().Set<engine::IResources>(resources_);
    registry_.Add<AdsConfig>(AdsConfig::RemoteConfigKey);
    registry_.Add<RevenueThresholdConfig>("");
    registry_.Add<TimeFrameConfig>("");
    // Registered types and this text have to be ready before the settings are created and
    // initialized below.
    resources_->texts["RemoteConfig"] =
        R"({"client_ad_revenue_threshold": 0.01, "ccrtcumulative_thresholds": [0.005, 0.003],
            "client_ad_revenue_timeframe": 24})";
    remoteConfig_ = liveops::RemoteConfigProvider::Create(loggers_, registry_, downloader_);
    remoteConfig_->Initialize();
    // The app counts as installed at the start of the test, so moving the clock by 25 hours leaves
    // the time frame of 24.
    app_.installDate = Clock().UtcNow();
    events_ = analytics::AnalyticsBuilder(std::make_shared<analytics::testing::FakeAnalyticsProxy>(),
                                          std::make_shared<analytics::testing::MemoryEventCounter>())
                  .WithGlobalSinks({sink_})
                  .WithAdsSinks({adsSink_})
                  .Build();
    // Needs the analytics and the settings, and is attached before the analytics start, so that no
    // event passes it by.
    reports_ = std::make_unique<RevenueReports>(*events_, *remoteConfig_, app_, dates_, preferences_);
    events_->Init();
    // Put into the record before the session service is built on it. A lifetime of 100 seconds
    // with 40 of breaks makes 60 without them.
    sessionData_.record.lifetimeSessionDurationInSeconds = 100;
    sessionData_.record.lifetimeSessionBreakDurationInSeconds = 40;
    session_ = std::make_unique<foundation::SessionService>(sessionData_, dates_, lifecycle_, *events_);
    proxy_ = std::make_unique<HostProxy>(HostProxy::Services{*remoteConfig_, app_, lifecycle_, advertisingId_,
                                                             crashlytics_, *session_, downloader_,
                                                             reports_->TimeFrameChecker(), *events_});
  }

  // Declared first and so destroyed last: the services below can still use the folder while they
  // shut down.
  foundation::testing::PersistentFolder folder_;
  std::shared_ptr<engine::testing::ScriptedWeb> web_ = std::make_shared<engine::testing::ScriptedWeb>();
  std::shared_ptr<engine::testing::MemoryResources> resources_ = std::make_shared<engine::testing::MemoryResources>();
  foundation::LoggerFactory loggers_;
  liveops::FileDownloader downloader_{loggers_};
  liveops::RemoteConfigRegistry registry_;
  std::unique_ptr<liveops::IRemoteConfigProvider> remoteConfig_;
  foundation::testing::FakeAppInfoProvider app_;
  foundation::testing::ContextDates dates_;
  engine::MemoryPreferences preferences_;
  std::shared_ptr<analytics::testing::RecordingSink> sink_ = std::make_shared<analytics::testing::RecordingSink>();
  std::shared_ptr<analytics::testing::RecordingSink> adsSink_ = std::make_shared<analytics::testing::RecordingSink>();
  std::unique_ptr<analytics::IAnalytics> events_;
  std::unique_ptr<RevenueReports> reports_;
  foundation::testing::FakeLifecycleEvents lifecycle_;
  foundation::testing::MemoryDataSource<foundation::SessionInfoData> sessionData_;
  std::unique_ptr<foundation::SessionService> session_;
  testing::FakeAdvertisingIdManager advertisingId_;
  analytics::NoCrashlytics crashlytics_;
  // Built on the services above, so it stands last and goes first.
  std::unique_ptr<IProxy> proxy_;
};

TEST_F(HostProxyTest, AnImpressionTellsWhatItEarnedToAllWhoWantToKnow) {
  // Sends one impression and names the events that it added, in order. Each name is followed by a
  // space, which is why the expected texts end with one.
  const auto show = [this] {
    const auto before = sink_->Events().size();
    Payload payload;
    SetAdUnitAnalyticsPayload(payload, testing::FakeAdUnit{});
    SendAdEvent(*events_, "Ad_Impression_Interstitial", payload);
    std::string names;
    for (std::size_t i = before; i < sink_->Events().size(); ++i) names += sink_->Events()[i].name + " ";
    return names;
  };
  const std::string always =
      "Ad_Impression_Interstitial client_ad_revenue client_ad_revenue_2 client_ad_revenue_3 client_ad_revenue_4 "
      "client_ad_revenue_5 ad_impression ";
  EXPECT_EQ(show(), always);
  // Four equal impressions make 0.0168, so each earns 0.0042. The second brings the total to
  // 0.0084, past the first cumulative threshold of 0.005; the third brings it to 0.0126, past the
  // single threshold of 0.01.
  EXPECT_EQ(show(), always + "ccrtcumulative ");
  EXPECT_EQ(show(), always + "CustomClientRevenueThresholdReached ccrtcumulative ");
  // Beyond the time frame the threshold events stop, but the revenue is still added to the total.
  Clock().Pass(25 * 3600);
  EXPECT_EQ(show(), always);
  // A fresh source reads the file itself, so this checks what was stored and not what is held in
  // memory.
  const auto data = foundation::PersistentDataSource<RevenueThresholdData>(RevenueThresholdData::Path).Load().result;
  EXPECT_EQ(data.cumulativeRevenue.ToText(), "0.0168");
  EXPECT_EQ(data.reachedThresholdsCount, 3);

  proxy_->TrackAdRevenue(base::Decimal::Of("0.0025"), "USD", "max", "Lamplight", "unit", "banner");
  // Revenue reported directly arrives in the sink for ads. The time frame is over because of the
  // 25 hours passed above.
  EXPECT_EQ(adsSink_->Events().back().ToText(),
            "Ad_Revenue {} {revenue: 0.0025, currency_code: USD, mediation: max, network_name: Lamplight, adunit_id: "
            "unit, ad_type: banner, is_time_frame_ended: True}");
}

TEST_F(HostProxyTest, TimeInTheBackgroundIsToldApart) {
  std::string heard;
  proxy_->ApplicationPaused().SubscribeForever([&](bool isPaused) { heard += isPaused ? "away " : "back "; });
  const auto pass = [this](double seconds) { GetContext().PassRealTime(seconds); };
  // Coming back without having been away adds no time, but the news is passed on all the same.
  lifecycle_.pause(false);
  EXPECT_EQ(proxy_->TotalPauseTime(), 0);
  lifecycle_.pause(true);
  pass(100);
  // A second pause without a return starts the measurement anew: the 100 seconds before it are
  // dropped and the 5 after it count. A pause that is still running is already part of the total.
  lifecycle_.pause(true);
  pass(5);
  EXPECT_EQ(proxy_->TotalPauseTime(), 5);
  lifecycle_.pause(false);
  pass(7);
  // The 7 seconds in the foreground add nothing.
  EXPECT_EQ(proxy_->TotalPauseTime(), 5);
  EXPECT_EQ(heard, "back away away back ");

  const auto awake = Clock().UtcNow();
  lifecycle_.pause(true);
  pass(3600);
  // The game's clock is set back to its reading from before the pause, so the 3600 seconds can
  // come only from real time. With the earlier 5 they make 3605.
  Clock().Set(awake);
  lifecycle_.pause(false);
  EXPECT_EQ(proxy_->TotalPauseTime(), 3605) << "the computer slept: its clock had gone on before the game heard of it";

  EXPECT_EQ(proxy_->LifetimeSessionLength(true), 100);
  EXPECT_EQ(proxy_->LifetimeSessionLength(false), 60);
}

TEST_F(HostProxyTest, OnlyDownloadsAreDeleted) {
  const auto own = folder_.Path() / "save.json";
  engine::WriteFile(own, "ours");
  // A local path needs no download and comes back unchanged. Deleting it must do nothing, or
  // settings that name a path could remove the player's own files.
  EXPECT_EQ(StepUntil(proxy_->DownloadFile(own)), own);
  proxy_->DeleteDownloadedFile(own);
  EXPECT_TRUE(std::filesystem::exists(own)) << "a server named it";

  web_->Answer("film", 200, "a film");
  const auto film = StepUntil(proxy_->DownloadFile("https://host/film.webm"));
  EXPECT_TRUE(std::filesystem::exists(film.value()));
  // Deletion takes the address that was asked for, not the local path; the proxy finds the file
  // that belongs to it.
  proxy_->DeleteDownloadedFile("https://host/film.webm");
  EXPECT_FALSE(std::filesystem::exists(film.value()));
}

TEST_F(HostProxyTest, TheSettingsAreThoseThatWereAppliedLast) {
  auto& remote = proxy_->RemoteConfig();
  EXPECT_FALSE(remote.AdsConfig());
  std::string seen;
  // Reads the settings from within the event, so they must already be the new ones when it is
  // raised. The text is appended to, so a second event would show as a doubled word.
  remote.Updated().SubscribeForever([&] { seen += remote.AdsConfig()->mediation; });
  remoteConfig_->HandleFetchedConfig(R"({"ad_remote_config": {"mediation": "dummy"}})");
  // Settings that were fetched but not yet applied don't count: the task completes with the
  // applying.
  EXPECT_FALSE(remote.FetchingTask().IsCompleted());
  remoteConfig_->ApplyFetchedConfig();
  EXPECT_EQ(seen, "dummy");
  EXPECT_TRUE(remote.FetchingTask().IsCompleted());
  EXPECT_EQ(proxy_->IDFA().Status(), "Authorized");
}

}  // namespace
}  // namespace ads
