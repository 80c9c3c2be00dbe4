/*
 * Runs the whole of advertising between a scripted provider and a fake app. Start applies settings
 * and initializes; after that a test plays the network with Load, Hide and the provider's events,
 * and the player with calls to game_. Asked gives the requests that reached the provider and
 * Events the names of analytics events. Both empty their list, so a check sees only what came
 * since the last call, and a bare call drops what doesn't matter. Load, Hide and Asked need max_,
 * which is null until initialization creates the provider.
 */
#include <gmock/gmock.h>

#include "ads/testing/fake_ad_provider.h"
#include "ads/testing/fake_proxy.h"
#include "ads/velmor_ad_manager.h"
#include "base/testing/context_test.h"
#include "engine/storage/memory_preferences.h"

namespace ads {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::Pair;
using ::testing::StartsWith;

// All of advertising over one provider, which has an ad for every unit that it is asked for.
class AdManagerTest : public base::testing::ContextTest {
 protected:
  void SetUp() override {
    manager_.providerFactory.Register("max", [this] {
      auto provider = std::make_unique<testing::FakeAdProvider>();
      // Ownership leaves with the return value. The raw pointer lets the test speak for the
      // network and holds only while the manager keeps the provider.
      max_ = provider.get();
      return provider;
    });
  }

  // Two slots of interstitials and one of rewarded videos; the rest of the section is the test's.
  void Start(const std::string& more = "") {
    // The extra text is pasted in before the closing brace, so it must be empty or begin with a
    // comma. Units a and b are interstitials in slots of their own, video is the rewarded one.
    proxy_.remoteConfig.Apply(R"({"interstitial_adslots": {"adslots": {
        "first": {"adunits": [{"adunit": {"mediation": "max", "android_adunit_id": "a", "tag": "tag"}}]},
        "second": {"adunits": [{"adunit": {"mediation": "max", "android_adunit_id": "b", "tag": "tag"}}]}}},
      "rewarded_video_adslots": {"adslots": {
        "aids": {"adunits": [{"adunit": {"mediation": "max", "android_adunit_id": "video", "tag": "tag"}}]}}},
      "rewarded_video_prefetch_delay": 0)" +
                              more + "}");
    StepUntil(game_.Init({}));
    Step();
  }
  void Load(const std::string& unit, double revenue = 0.002) {
    // The unit's name alone picks the type: "video" is rewarded, any other name is an
    // interstitial.
    const auto type = unit == "video" ? AdType::RewardedVideo : AdType::Interstitial;
    max_->adEvents[type].loaded({unit, "", "Lamplight", "tip", revenue});
  }
  void Hide(const std::string& unit) {
    const auto type = unit == "video" ? AdType::RewardedVideo : AdType::Interstitial;
    max_->TellHidden(type, {unit, "", "Lamplight", "tip", 0.002});
  }
  std::vector<std::string> Asked() { return std::exchange(max_->asked, {}); }
  std::vector<std::string> Events() {
    std::vector<std::string> names;
    for (const auto& event : std::exchange(proxy_.analytics.events, {})) names.push_back(event.name);
    return names;
  }

  testing::FakeProxy proxy_;
  engine::MemoryPreferences preferences_;
  // The order of these members matters: the manager refers to the proxy and the preferences, and
  // the game to the manager, so each must be built after what it uses and destroyed before it.
  AdManager manager_{proxy_, preferences_};
  AdsPreferences adsPreferences_{preferences_};
  VelmorAdManager game_{manager_, adsPreferences_, proxy_.analytics};
  testing::FakeAdProvider* max_ = nullptr;
};

// ---- A show

TEST_F(AdManagerTest, ARewardedShowTellsAllThatBecomesOfIt) {
  Start();
  // Loaded at 0.0042 but shown at 0.0043, to tell the two apart: ranking_revenue keeps the first,
  // while impression, click, close and tracked revenue take the second.
  Load("video", 0.0042);
  proxy_.analytics.events.clear();
  const auto result = game_.ShowRewardedVideo("rewarded_hint_bid");
  ASSERT_TRUE(result.wasShown);
  EXPECT_TRUE(game_.AdInProgress());
  // All seven seconds pass before the shown event, so the 7000 in Ad_Close_Rewarded is in
  // milliseconds and counts from the call, not from the ad's appearance.
  GetContext().PassRealTime(7);
  max_->adEvents.rewarded.shown({"video", "", "Lamplight", "tip", 0.0043});
  max_->adEvents.rewarded.clicked({"video", "", "Lamplight", "tip", 0.0043});
  max_->TellRewarded(AdType::RewardedVideo);
  Hide("video");
  EXPECT_TRUE(StepUntil(result.task));
  EXPECT_FALSE(game_.AdInProgress());
  const std::string call = " {} {count: 1, placement: rewarded_hint_bid, funnel_id: 3";
  const std::string ad =
      ", ad_type: rewarded, cpm_floor: -1, adunit_tag: tag, mediation: max, ranking_revenue: 0.0042, "
      "ad_slot_id: aids, adunit: video, network: Lamplight, creative_id: tip, revenue: ";
  auto events = proxy_.analytics.Texts();
  EXPECT_THAT(events[6], StartsWith("Ad_Request_Rewarded {} {count: 2, retry_count: 0, ")) << "the next one";
  // The request for the next ad falls between the click, at index 5, and the close. Without it the
  // list holds just this show.
  events.erase(events.begin() + 6);
  EXPECT_THAT(events, ElementsAre("Ad_Call_Rewarded" + call + ", mediation: max}",
                                  "Ad_Cached_Rewarded {} {count: 1, funnel_id: 3, cached_adunits: "
                                  R"([{"adunit":"video","ad_slot_id":"aids","network":"Lamplight","revenue":0.0042,)"
                                  R"("ranking_revenue":0.0042}], mediation: max})",
                                  "Ad_Call_Success_Rewarded" + call + ad + "0.0042}",
                                  "Ad_Impression_Rewarded" + call + ad + "0.0043}", "Ad_Impression {} {}",
                                  "Ad_Click_Rewarded" + call + ad + "0.0043}",
                                  "Ad_Close_Rewarded" + call + ad + "0.0043, time: 7000}"));
  EXPECT_THAT(proxy_.revenues, ElementsAre("0.0043 USD max Lamplight video rewardedVideo"));
  EXPECT_THAT(
      proxy_.crashMetadata,
      ElementsAre(Pair("ad_type", "rewarded"), Pair("rewarded_ts", "2026-01-15 12:00:00.016"),
                  Pair("network", "Lamplight"), Pair("creative_id", "tip"), Pair("successful_creative_id", "tip")));
}

TEST_F(AdManagerTest, WhereNoAdCanBeShownTheGameGoesOnAtOnce) {
  // A failed show must be over when the call returns: its task is complete with false and no ad is
  // in progress. Completion is checked first, so that Result() isn't asked of a pending task.
  const auto fails = [this](std::string_view placement) {
    const auto result = game_.ShowInterstitial(placement);
    return !result.wasShown && result.task.IsCompleted() && !result.task.Result() && !game_.AdInProgress();
  };
  EXPECT_TRUE(fails("end"));
  EXPECT_THAT(Events(), ElementsAre("Ad_Call_Interstitial", "Ad_Call_Fail_NotInitialized_Interstitial"));
  Start(R"(, "placements": {"end": {"interstitial_probability": 1}})");
  Events();
  // Only "end" is among the placements. A show at "start" is turned down without a single event,
  // not even a call.
  EXPECT_TRUE(fails("start"));
  EXPECT_THAT(Events(), IsEmpty());
  EXPECT_TRUE(fails("end"));
  EXPECT_THAT(Events(), ElementsAre("Ad_Check", "Ad_Call_Interstitial", "Ad_Call_Fail_StillLoading_Interstitial"));
  // Until now both units were loading. Once both have failed, the reason told changes from still
  // loading to no ad to show.
  max_->adEvents.interstitial.failedToLoad({"a", "", "no fill"});
  max_->adEvents.interstitial.failedToLoad({"b", "", "no fill"});
  Events();
  // Emptied just before the show, so the two loads expected below come from the failed show
  // itself.
  Asked();
  EXPECT_TRUE(fails("end"));
  EXPECT_EQ(Events()[2], "Ad_Call_Fail_NoAdToShow_Interstitial");
  EXPECT_THAT(Asked(), ElementsAre("load a -1", "load b -1"));

  Load("a");
  EXPECT_TRUE(game_.ShowInterstitial("end").wasShown);
  const auto first = game_.ShowRewardedVideo("hint");
  EXPECT_FALSE(first.wasShown) << "one at a time";
}

TEST_F(AdManagerTest, TwoAdsInARowAreOneShow) {
  Start(R"(, "placements": {"end": {"interstitial_probability": 1, "interstitial_back_to_back_frequency": 1}})");
  int begun = 0, ended = 0;
  // This event comes once for each ad, while adWasShown carries the list of ads in the whole show.
  // For a show of two, begun counts to 2 and the list has size 2.
  game_.adWillBeShown.SubscribeForever([&](const AdWillBeShownEventArgs&) { ++begun; });
  game_.adWasShown.SubscribeForever([&](const AdWasShownEventArgs& show) { ended = int(show.ads.size()); });
  // With a frequency of 1, a single show is followed by a double one, so the numbers of ads
  // alternate, beginning with one.
  for (const int ads : {1, 2, 1, 2, 1}) {
    // The higher revenue puts a first, which is why a is hidden before b.
    Load("a", 0.003);
    Load("b", 0.002);
    begun = ended = 0;
    const auto result = game_.ShowInterstitial("end");
    Hide("a");
    if (ads == 2) {
      EXPECT_FALSE(result.task.IsCompleted());
      Hide("b");
    }
    EXPECT_TRUE(StepUntil(result.task));
    EXPECT_EQ(begun, ads);
    EXPECT_EQ(ended, ads);
    EXPECT_EQ(result.ads->size(), ads);
  }
  // The row above ended with a single show, so this one is due two ads. With b expired it has to
  // end after a instead of waiting for a second.
  Load("a");
  max_->adEvents.interstitial.expired("b");
  const auto result = game_.ShowInterstitial("end");
  Hide("a");
  EXPECT_TRUE(StepUntil(result.task)) << "there is no second one";
  EXPECT_FALSE(manager_.Shows().IsShowingAd());
}

TEST_F(AdManagerTest, WhoeverReachesTheGameInAShowEndsIt) {
  Start();
  Load("video");
  const auto result = game_.ShowRewardedVideo("hint");
  max_->TellRewarded(AdType::RewardedVideo);
  // A touch at 4.9 seconds changes nothing; one at 4.9 + 0.1 = 5 ends the show. The reward told
  // before the touch still counts, so the task gives true.
  GetContext().PassRealTime(4.9);
  manager_.Shows().OnTouchBehindAd();
  EXPECT_FALSE(result.task.IsCompleted()) << "the ad may still be on its way";
  GetContext().PassRealTime(0.1);
  manager_.Shows().OnTouchBehindAd();
  EXPECT_TRUE(StepUntil(result.task));
  EXPECT_FALSE(manager_.Shows().IsShowingAd());
  // With no show left, one more touch has nothing to end and must simply return.
  manager_.Shows().OnTouchBehindAd();
}

// Their reward is earned, whatever the provider says.
TEST_F(AdManagerTest, AnInterstitialCanTakeThePlaceOfARewardedVideo) {
  Start(R"(, "ads_enable_interstitial_instead_rewarded": true)");
  Load("b");
  // Only an interstitial is loaded; the setting makes it count as a cached rewarded video.
  EXPECT_TRUE(game_.HasCachedRewardedVideo());
  const auto result = game_.ShowRewardedVideo("hint");
  Hide("b");
  EXPECT_TRUE(StepUntil(result.task));
}

TEST_F(AdManagerTest, TestersChooseAdsAndPrepareThem) {
  Start();
  EXPECT_FALSE(manager_.Shows().TryGetDelayed(AdType::Interstitial, "end"));
  Load("a", 0.003);
  Load("b", 0.002);
  // What comes back is a call to make later: nothing is displayed until prepared() runs.
  const auto prepared = manager_.Shows().TryGetDelayed(AdType::Interstitial, "end");
  ASSERT_TRUE(prepared);
  Asked();
  // Units come ranked by revenue, a at 0.003 before b at 0.002, so units[1] is the second best.
  // Passing it to Show overrides the usual choice of a.
  const auto units = manager_.Supply().selectors.interstitial->Select(nullptr);
  const auto chosen = manager_.Shows().Show(AdType::Interstitial, "end", units[1]);
  EXPECT_THAT(Asked(), ElementsAre("display b"));
  // A refusal doesn't use up the prepared show: the same call succeeds below, once b is hidden.
  EXPECT_FALSE(prepared().wasShown) << "one at a time";
  Hide("b");
  StepUntil(chosen.task);
  const auto result = prepared();
  Hide("a");
  EXPECT_TRUE(StepUntil(result.task));
  EXPECT_THAT(Asked(), ElementsAre("load b -1", "display a", "load a -1"));

  Load("a");
  EXPECT_FALSE(prepared().wasShown) << "only once";
  game_.ShowInterstitial("end");
  // This is the third ad displayed here, and the first two never had a shown event. If their shows
  // still listened, this one event would be counted more than once.
  max_->adEvents.interstitial.shown({"a", "", "Lamplight", "tip", 0.002});
  EXPECT_EQ(proxy_.revenues.size(), 1U) << "only the last show counts it";
}

// ---- The start

TEST_F(AdManagerTest, TheFirstStartWaitsForSettingsAWhile) {
  proxy_.firstStartup = true;
  const auto start = game_.Init({});
  // No settings are ever applied, so the start goes on by itself after about twenty seconds: not
  // yet at 19, done at 19 + 1.1 = 20.1. The null max_ shows that the provider hasn't been created
  // before that.
  StepFor(19);
  EXPECT_FALSE(max_);
  StepFor(1.1);
  EXPECT_TRUE(max_);
  EXPECT_TRUE(start.IsCompleted() && manager_.Initialized());
  // A second Init must not initialize again, hence the single event below.
  Detach(game_.Init({}));
  EXPECT_EQ(Events(), std::vector<std::string>{"Ad_Manager_Initialized"});
}

TEST_F(AdManagerTest, AKillRightAfterAnAdRepeatsNoMilestone) {
  // Writes to the same preferences that the manager reads at its start, as if an earlier run had
  // stored one impression of each type.
  AdStats stats(preferences_);
  stats.CountImpression(AdType::Interstitial);
  stats.CountImpression(AdType::RewardedVideo);
  auto& counter = proxy_.analytics.EventCounter();
  counter.SetEventCount("Ad_Impression_Interstitial", 5);  // the others were told, but not stored
  Start();
  // Stored count and event counter disagree, 1 against 5, and the higher one wins on both sides.
  // Rewarded has no counter and takes the stored 1, so the total becomes 5 + 1 = 6.
  EXPECT_EQ(stats.ImpressionLifetimeCount(AdType::Interstitial), 5);
  EXPECT_EQ(counter.TryGetEventCount("Ad_Impression_Interstitial"), 5);
  EXPECT_EQ(counter.TryGetEventCount("Ad_Impression_Rewarded"), 1) << "an earlier version had no counter";
  EXPECT_EQ(counter.TryGetEventCount("Ad_Impression"), 6);
}

TEST_F(AdManagerTest, AStartEndsWithItsManager) {
  proxy_.firstStartup = true;
  {
    // This manager is destroyed while its start still waits for settings.
    AdManager manager{proxy_, preferences_};
    Detach(manager.Init());
  }
  // Goes past the twenty seconds of waiting. A start that outlived its manager would wake up here
  // and use a destroyed object.
  StepFor(21);
  EXPECT_THAT(Events(), IsEmpty());
}

TEST_F(AdManagerTest, WithoutAProviderTheGameGoesOn) {
  ExpectException("no network library");
  manager_.providerFactory.Register(
      "broken", []() -> std::unique_ptr<AdProvider> { throw std::runtime_error("no network library"); });
  // The stored name makes the start choose this provider over "max".
  preferences_.SetString("QLX_AdManager_AdProviderNameOverride", "broken");
  // Init still completes when the provider can't be made; what tells the failure is Initialized()
  // and shows that are refused.
  StepUntil(game_.Init({}));
  EXPECT_FALSE(manager_.Initialized());
  EXPECT_FALSE(game_.ShowRewardedVideo("hint").wasShown);
}

TEST_F(AdManagerTest, TheAppsLifeBringsNewAds) {
  Start();
  Load("a");
  // From here on the provider reports a as expired. Pausing the app asks for nothing; coming back
  // notices the expiry and loads a replacement.
  max_->expired = {"a"};
  Asked();
  proxy_.applicationPaused(true);
  EXPECT_THAT(Asked(), IsEmpty());
  proxy_.applicationPaused(false);
  EXPECT_THAT(Asked(), ElementsAre("load a -1"));
}

// ---- The banner

TEST_F(AdManagerTest, TheBannerComesLateAndLeavesWithTheWish) {
  int shown = 0, failed = 0;
  game_.onBannerShown.SubscribeForever([&](BannerPosition) { ++shown; });
  game_.onBannerShowFailed.SubscribeForever([&] { ++failed; });
  Start(R"(, "enable_banners": true, "banner_cpm_floor": 0.2)");
  Asked();
  game_.ShowBanner();
  EXPECT_EQ(failed, 1);
  // Right after the start a banner is refused and the failure announced. Ten seconds later the
  // same call works, and only that one reaches the provider.
  GetContext().PassRealTime(10);
  game_.ShowBanner();
  game_.HideBanner();
  EXPECT_EQ(shown, 1);
  EXPECT_THAT(Asked(), ElementsAre("show banner 0.2", "hide banner"));

  Events();
  // For a banner the loaded event is what counts as impression and revenue, even here, after the
  // banner was hidden.
  max_->bannerAdLoaded({"banner", "", "Lamplight", "tip", 0.0001});
  EXPECT_EQ(proxy_.analytics.Texts().front(),
            "Ad_Impression_Banner {} {cpm_floor: 0.2, adunit: banner, network: Lamplight, creative_id: tip, "
            "revenue: 0.0001, mediation: max}");
  EXPECT_THAT(proxy_.revenues, ElementsAre("0.0001 USD max Lamplight banner banner"));

  ExpectException("the network is asleep");
  // A provider that throws must not break the game's call: the exception is reported, as expected
  // above, and ShowBanner returns.
  max_->onBanner = [] { throw std::runtime_error("the network is asleep"); };
  game_.ShowBanner();
}

TEST_F(AdManagerTest, ABannerFromBeforeTheStartCantStopIt) {
  ExpectException("no place for it");
  game_.onBannerShown.SubscribeForever([](BannerPosition) { throw std::runtime_error("no place for it"); });
  GetContext().PassRealTime(10);
  // Asked for before there is a provider, so the wish is kept and carried out during Start.
  manager_.Banner().Show();
  Start(R"(, "enable_banners": true)");
  // The listener throws in the middle of the start, yet the video is still requested. Other
  // requests may be in the list, in any order.
  EXPECT_THAT(Asked(), ::testing::IsSupersetOf({"show banner -1", "load video -1"}));
}

// ---- This game's own

TEST_F(AdManagerTest, APlayerWithoutAdsEarnsAllRewardsAtOnce) {
  Start();
  adsPreferences_.SetAdsEnabled(false);
  Load("a");
  EXPECT_FALSE(game_.ShowInterstitial("end").wasShown);
  // No video was loaded and no time passes: the reward is there as soon as the call returns.
  EXPECT_TRUE(game_.ShowRewardedVideo("hint").task.Result());
}

TEST_F(AdManagerTest, EveryFifthInterstitialIsToldOnceMore) {
  Start();
  // Ten impressions give 10 / 5 = 2 extra events, at the fifth and the tenth. Each round loads a
  // again because a show uses it up.
  for (int i = 0; i < 10; ++i) {
    Load("a");
    game_.ShowInterstitial("end");
    max_->adEvents.interstitial.shown({"a", "", "Lamplight", "tip", 0.002});
    Hide("a");
  }
  EXPECT_EQ(std::ranges::count(Events(), "Ad_Impression_Interstitial_Every5"), 2);
}

}  // namespace
}  // namespace ads
