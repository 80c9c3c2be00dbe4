/*
 * Checks how the MAX provider turns its calls into calls of the mediation, and the mediation's
 * answers into events and the end of a show. The simulated mediation and pre-bids write down what
 * they are told, and the shared network's mood decides how an ad fares. The fixture notes the
 * events of both ad types in one list, so tests see their order too. Settings have to be applied
 * before Init, which decides from them what to start.
 */
#include "ads/providers/max_ad_provider.h"

#include <gmock/gmock.h>

#include "ads/testing/fake_proxy.h"
#include "base/testing/context_test.h"
#include "sdk/simulated_mediation.h"
#include "sdk/simulated_pre_bids.h"

namespace ads {
namespace {

using sdk::AdNetworkMood;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

// Of these units evening, night and aid start: the others belong to another mediation or have an
// empty id. "perhaps" is no boolean, yet night is kept and merely stays out of the list of
// disabled units.
constexpr auto settings = R"({
  "interstitial_adslots": {"adslots": {
    "first": {"adunits": [
      {"adunit": {"mediation": "max", "android_adunit_id": "evening", "sequential_loading_enabled": false}},
      {"adunit": {"mediation": "google", "android_adunit_id": "other"}},
      {"adunit": {"mediation": "max", "android_adunit_id": ""}}]},
    "second": {"adunits": [{"adunit": {"mediation": "max", "android_adunit_id": "night",
                                       "sequential_loading_enabled": "perhaps"}}]}}},
  "rewarded_video_adslots": {"adslots": {
    "aids": {"adunits": [
      {"adunit": {"mediation": "max", "android_adunit_id": "aid", "sequential_loading_enabled": false}}]}}},
  "max": {"selective_init": true, "android_banner_id": "stripe"},
  "amazon": {"android_sdk_key": "key", "android_banner_id": "small", "android_leaderboard_id": "big",
             "android_interstitial_id": "full"}
})";

// A display that ends each show at once. Each ShowBanner counts as a click, which lets the banner
// test count shows by clicks.
struct NoDisplay : sdk::IAdDisplay {
  bool isTablet = false;
  base::Task<bool> Watch(sdk::AdFormat, const std::string&, std::function<void()>) override {
    return base::Task<bool>::FromResult(true);
  }
  void ShowBanner(sdk::BannerPlace, std::function<void()> clicked) override { clicked(); }
  void HideBanner() override {}
  bool IsTablet() const override { return isTablet; }
};

struct MAXAdProviderTest : base::testing::ContextTest {
  MAXAdProviderTest() {
    configManager.Init();
    for (const auto type : {AdType::Interstitial, AdType::RewardedVideo}) {
      auto& events = provider.adEvents[type];
      const auto noteAd = [this](std::string what) {
        return [this, what](const AdInfo& ad) { Note(what + " " + ad.adUnitId + " of " + ad.networkName); };
      };
      const auto noteError = [this](std::string what) {
        return [this, what](const ErrorInfo& error) { Note(what + " " + error.adUnit + ", " + error.message); };
      };
      events.loaded.SubscribeForever(noteAd("loaded"));
      events.shown.SubscribeForever(noteAd("shown"));
      events.clicked.SubscribeForever(noteAd("clicked"));
      events.hidden.SubscribeForever(noteAd("hidden"));
      events.failedToLoad.SubscribeForever(noteError("no ad for"));
      events.failedToDisplay.SubscribeForever(noteError("no display of"));
      events.expired.SubscribeForever([this](const std::string& id) { Note("expired " + id); });
    }
  }
  void Init(std::string_view section = settings) {
    proxy.remoteConfig.Apply(section);
    StepUntil(provider.Init());
    mediation.calls.clear();
  }
  void Note(std::string what) { heard.push_back(std::move(what)); }
  std::vector<std::string> Heard() { return std::exchange(heard, {}); }
  std::vector<std::string> Calls() { return std::exchange(mediation.calls, {}); }

  // One step brings the answer, and what was heard and called until then is dropped.
  void Load(AdType type, const std::string& unit) {
    provider.Request(type, unit, -1, {});
    Step();
    Heard();
    Calls();
  }
  void Show(AdType type, const std::string& unit) {
    provider.Show(type, unit, [this, unit](bool isRewarded) { Note(isRewarded ? "over, rewarded" : "over"); });
  }

  std::shared_ptr<sdk::AdNetwork> network = std::make_shared<sdk::AdNetwork>();
  sdk::SimulatedMediation mediation{network};
  sdk::SimulatedPreBids preBids;
  testing::FakeProxy proxy;
  AdsConfigManager configManager{proxy.remoteConfig};
  MAXAdProvider provider{{mediation, preBids, configManager, proxy}};
  std::vector<std::string> heard;
};

TEST_F(MAXAdProviderTest, StartsTheMediationForItsOwnUnits) {
  proxy.remoteConfig.Apply(settings);
  const auto start = provider.Init();
  // The provider is initialized as Init returns, before the task is waited for; with a silent
  // mediation 60 seconds do not bring it about.
  EXPECT_TRUE(provider.Initialized());
  StepUntil(start);
  // The units with sequential_loading_enabled false go out in one list, ahead of the start.
  EXPECT_THAT(Calls(), ElementsAre("set disable_b2b_ad_unit_ids evening,aid", "user external-id", "muted True",
                                   "start evening night aid stripe"));
  EXPECT_EQ(preBids.appKey, "key");
  EXPECT_FALSE(preBids.isLogging);
}

TEST_F(MAXAdProviderTest, WithoutSettingsAllUnitsStart) {
  mediation.isSilent = true;
  const auto start = provider.Init();
  StepFor(60);
  EXPECT_FALSE(start.IsCompleted() || provider.Initialized());
  EXPECT_THAT(Calls(), ElementsAre("user external-id", "muted True", "start all"));
  EXPECT_EQ(preBids.appKey, "");
  // Nothing may reach a mediation that has not answered yet, not even a banner.
  provider.ShowBanner(BannerPosition::Top, -1);
  EXPECT_THAT(Calls(), IsEmpty());
}

TEST_F(MAXAdProviderTest, ARequestNamesFloorAndRetries) {
  Init();
  // A floor of -1 sends no floor setting. evening and aid have the same switch in the settings,
  // but disable_auto_retries is true for the rewarded one alone.
  provider.Request(AdType::Interstitial, "evening", 1.5, {});
  provider.Request(AdType::Interstitial, "night", -1, {});
  provider.Request(AdType::RewardedVideo, "aid", -1, {});
  EXPECT_THAT(Calls(), ElementsAre("set interstitial evening jC7Fp 1.5",
                                   "set interstitial evening disable_auto_retries false", "load interstitial evening",
                                   "set interstitial evening amazon_ad_response a bid",  // only the first one
                                   "set interstitial night disable_auto_retries false", "load interstitial night",
                                   "set rewarded aid disable_auto_retries true", "load rewarded aid"));
  // No answer comes within Request; the next step brings them all, in the order of the requests.
  EXPECT_THAT(Heard(), IsEmpty());
  Step();
  EXPECT_THAT(Heard(),
              ElementsAre("loaded evening of Lamplight", "loaded night of Lamplight", "loaded aid of Lamplight"));
}

TEST_F(MAXAdProviderTest, AShowEndsWithWhatItEarned) {
  Init();
  Load(AdType::RewardedVideo, "aid");
  network->mood.isClicked = true;
  Show(AdType::RewardedVideo, "aid");
  Step();
  EXPECT_THAT(Heard(), ElementsAre("shown aid of Lamplight", "clicked aid of Lamplight", "hidden aid of Lamplight",
                                   "over, rewarded"));

  Load(AdType::RewardedVideo, "aid");
  // The new mood replaces the old one whole, so the click is gone too. Without paid revenue there
  // is no shown event, and an ad closed early ends with a plain "over".
  network->mood = {.paysRevenue = false, .isWatched = false};
  Show(AdType::RewardedVideo, "aid");
  Step();
  EXPECT_THAT(Heard(), ElementsAre("hidden aid of Lamplight", "over")) << "closed too early";
}

TEST_F(MAXAdProviderTest, AllThatANetworkCanDoWrongIsAFailure) {
  ExpectException("The ad network is in a mood");
  Init();
  // Three frames to load are more than a single step covers, hence StepFor.
  network->mood = {.loadError = 204, .framesToLoad = 3};
  provider.Request(AdType::Interstitial, "evening", -1, {});
  StepFor(0.1);
  EXPECT_THAT(Heard(), ElementsAre("no ad for evening, code: 204"));

  // A throw becomes a failure within the call, without a step, and the show still calls back;
  // otherwise whoever waits for its end would wait forever.
  network->mood = {.throws = true};
  provider.Request(AdType::Interstitial, "evening", -1, {});
  Show(AdType::Interstitial, "evening");
  EXPECT_THAT(Heard(), ElementsAre("no ad for evening, The ad network is in a mood",
                                   "no display of evening, The ad network is in a mood", "over"));

  network->mood = {.framesToShow = 0};
  Show(AdType::Interstitial, "evening");
  EXPECT_THAT(Heard(), ElementsAre("no display of evening, code: -24", "over")) << "it was never loaded";

  Load(AdType::Interstitial, "evening");
  // A show that is never reported over: 60 seconds bring no end, and EndSilentShow makes up the
  // hidden event, with null for the network, and calls back.
  network->mood = {.framesToShow = AdNetworkMood::never};
  Show(AdType::Interstitial, "evening");
  StepFor(60);
  EXPECT_THAT(Heard(), ElementsAre("shown evening of Lamplight"));
  provider.EndSilentShow(AdType::Interstitial);
  EXPECT_THAT(Heard(), ElementsAre("hidden evening of null", "over"));
}

TEST_F(MAXAdProviderTest, AnAdExpiresWhenTheMediationHasNoneAnyMore) {
  Init();
  Load(AdType::RewardedVideo, "aid");
  // The provider learns of the expiry by asking: the check is silent while the ad is there and
  // tells of it once it is gone.
  provider.CheckIfExpired(AdType::RewardedVideo, "aid");
  EXPECT_THAT(Heard(), IsEmpty());
  network->Expire("aid");
  provider.CheckIfExpired(AdType::RewardedVideo, "aid");
  EXPECT_THAT(Heard(), ElementsAre("expired aid"));
}

TEST_F(MAXAdProviderTest, ABannerStaysUntilPlaceOrFloorChange) {
  const auto display = std::make_shared<NoDisplay>();
  network->display = display;
  int loaded = 0, clicked = 0;
  provider.bannerAdLoaded.SubscribeForever([&](const AdInfo&) { ++loaded; });
  provider.bannerAdClicked.SubscribeForever([&](const AdInfo&) { ++clicked; });
  Init();
  provider.HideBanner();
  EXPECT_THAT(Calls(), IsEmpty());
  provider.ShowBanner(BannerPosition::Top, 0.2F);
  EXPECT_THAT(Calls(), ElementsAre("set banner stripe jC7Fp 0.2", "create banner stripe top",
                                   "set banner stripe amazon_ad_response a bid", "show banner stripe"));
  provider.HideBanner();
  // 0.20005 differs from 0.2 too little to count as another floor, so the banner is shown again
  // and not created anew.
  provider.ShowBanner(BannerPosition::Top, 0.20005F);
  EXPECT_THAT(Calls(), ElementsAre("hide banner stripe", "show banner stripe"));

  display->isTablet = true;
  preBids.isFailing = true;
  // Another place means destroying and creating. The tablet takes the leaderboard id and a width
  // of 728, and a failed bid is passed on as an error without holding the banner up.
  provider.ShowBanner(BannerPosition::Bottom, -1);
  EXPECT_THAT(Calls(), ElementsAre("destroy banner stripe", "create banner stripe bottom",
                                   "set banner stripe amazon_ad_error no bid", "show banner stripe"));
  EXPECT_EQ(preBids.requests.front().slotId + " " + preBids.requests.back().slotId, "small big");
  EXPECT_EQ(preBids.requests.back().width, 728);
  Step();
  // Two banners were created, and shown three times, counting the return after HideBanner.
  EXPECT_EQ(loaded, 2);
  EXPECT_EQ(clicked, 3);

  network->mood.throws = true;
  Calls();
  // The old banner is destroyed before the new one fails, so the provider must forget it: the next
  // call creates without destroying again.
  EXPECT_ANY_THROW(provider.ShowBanner(BannerPosition::Top, -1));
  network->mood.throws = false;
  provider.ShowBanner(BannerPosition::Top, -1);
  EXPECT_THAT(Calls(), ElementsAre("destroy banner stripe", "create banner stripe top", "create banner stripe top",
                                   "set banner stripe amazon_ad_error no bid", "show banner stripe"));
}

}  // namespace
}  // namespace ads
