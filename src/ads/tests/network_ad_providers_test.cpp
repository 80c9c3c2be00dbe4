/*
 * Tests the Google provider's way from a request to the end of a show, and the signals that
 * settings and counts send to single networks. The simulated plugins record their calls, and the
 * tests compare these and the events heard. Signals go from the remote config through the config
 * manager, which the tests initialize first, and reach a plugin when SetSignals is called.
 */
#include "ads/providers/network_ad_providers.h"

#include <gmock/gmock.h>

#include "ads/known/ads_config.h"
#include "ads/providers/publisher_signals.h"
#include "ads/register_components.h"
#include "ads/testing/fake_proxy.h"
#include "engine/device/plugins.h"
#include "engine/testing/engine_test.h"

namespace ads {
namespace {

using ::testing::ElementsAre;

struct GoogleAdProviderTest : engine::testing::EngineTest {
  GoogleAdProviderTest() {
    RegisterComponents(GetEngine().Types());
    for (const auto type : {AdType::Interstitial, AdType::RewardedVideo}) {
      auto& events = google.adEvents[type];
      const auto note = [this](const char* what) {
        return [this, what](const AdInfo& ad) { heard.push_back(what + (" " + ad.adUnitId)); };
      };
      events.loaded.SubscribeForever(note("loaded"));
      events.clicked.SubscribeForever(note("clicked"));
      events.hidden.SubscribeForever(note("hidden"));
      events.failedToDisplay.SubscribeForever([this](const ErrorInfo& error) { heard.push_back(error.message); });
    }
    StepUntil(google.Init());
  }
  std::vector<std::string> Heard() {
    StepFor(0.2);
    return std::exchange(heard, {});
  }
  // Requests first and drops what the loading told, so that Heard returns just the show.
  void Show(AdType type) {
    google.Request(type, "evening", 1.5F, {});
    Heard();
    google.Show(type, "evening", [this](bool isRewarded) { heard.emplace_back(isRewarded ? "a reward" : "over"); });
  }

  std::shared_ptr<sdk::AdNetwork> network = std::make_shared<sdk::AdNetwork>();
  sdk::SimulatedGoogleAds plugin{network};
  GoogleAdProvider google{plugin};
  std::vector<std::string> heard;
};

TEST_F(GoogleAdProviderTest, AVideoSeenToItsEndEarnsAReward) {
  network->mood.isClicked = true;
  Show(AdType::RewardedVideo);
  EXPECT_THAT(Heard(), ElementsAre("clicked evening", "hidden evening", "a reward"));
  // Only this one field changes, so the click stays and the reward falls away.
  network->mood.isWatched = false;
  Show(AdType::RewardedVideo);
  EXPECT_THAT(Heard(), ElementsAre("clicked evening", "hidden evening", "over"));
  // An ad that fails to display gives neither click nor hidden event, but the callback still
  // comes, without a reward.
  network->mood.displayError = 3;
  Show(AdType::RewardedVideo);
  EXPECT_THAT(Heard(), ElementsAre("The ad is gone", "over"));
  Show(AdType::Interstitial);
  EXPECT_THAT(Heard(), ElementsAre("The ad is gone", "over"));
  // The calls are not emptied in this test, so the first entry is the very first request.
  EXPECT_THAT(plugin.calls[0], "load Rewarded evening 1.5");
  EXPECT_THAT(plugin.calls.back(), "show Interstitial evening");
}

// ---- Signals

struct PublisherSignalsTest : base::testing::ContextTest {
  void Apply(const std::string& signals) {
    proxy.remoteConfig.Apply(R"({"publisher_signals": )" + signals + "}");
    publisherSignals.SetSignals();
  }
  template <class Simulated, class Plugin>
  std::vector<std::string> Calls() {
    // The reference cast throws if the plugin is not the simulated one.
    auto& plugin = dynamic_cast<Simulated&>(GetContext().Get<engine::Plugins>().Get<Plugin>());
    return std::exchange(plugin.calls, {});
  }
  auto Liftoff() { return Calls<sdk::SimulatedLiftoffPublisherSignals, sdk::ILiftoffPublisherSignals>(); }
  auto InMobi() { return Calls<sdk::SimulatedInMobiPublisherSignals, sdk::IInMobiPublisherSignals>(); }

  testing::FakeProxy proxy;
  engine::MemoryPreferences preferences;
  AdsConfigManager configManager{proxy.remoteConfig};
  AdStats stats{preferences};
  PublisherSignals publisherSignals{configManager, stats};
};

TEST_F(PublisherSignalsTest, NetworksHearWhatTheSettingsName) {
  configManager.Init();
  // The server's part holds values, the client's part just names, whose values come from the
  // counts here: 2 interstitials, 3 videos. The price of 2.5 is for a thousand and goes out as
  // 0.0025; "more" is no known name and is left out.
  stats.showCount = {2, 3};
  Apply(R"({"liftoff": {"server": {"ltv_normalised_360": "1.25"}},
            "inmobi": {"server": {"acquisition_source": "organic", "avg_cpm_last_10_inter": 2.5, "more": 1},
                       "client": ["session_depth_inter", "session_depth_rv"]}})");
  EXPECT_THAT(Liftoff(), ElementsAre("pltv 1.25"));
  EXPECT_THAT(InMobi(), ElementsAre("ua_type organic", "abp_10_int 0.0025", "s_dep_int 2", "s_dep_rew 3"));
  publisherSignals.ClearSignals();
  EXPECT_THAT(Liftoff(), ElementsAre("clear"));
  EXPECT_THAT(InMobi(), ElementsAre("clear"));
}

TEST_F(PublisherSignalsTest, ASignalThatMakesNoSenseCostsOnlyItself) {
  ExpectException("parse error");
  configManager.Init();
  // null and "a lot" are dropped one by one, and the good value beside them still goes out: 7.5 /
  // 1000 = 0.0075.
  Apply(R"({"inmobi": {"server": {"acquisition_source": null, "avg_cpm_last_10_inter": "a lot",
                                  "avg_cpm_last_10_rv": 7.5}}})");
  EXPECT_THAT(InMobi(), ElementsAre("abp_10_rew 0.0075"));
}

}  // namespace
}  // namespace ads
