/*
 * Checks the ad provider that plays a network in the tests and answers only when told to. Each
 * event of both ad types is written as a line into one list, as is the end of a show, so a test
 * can compare what happened and in which order. Debug calls load, fail or expire an ad, or prepare
 * how a show goes; reading the list also empties it.
 */
#include "ads/providers/dummy_ad_provider.h"

#include <gmock/gmock.h>

#include "ads/known/ads_config.h"
#include "base/testing/context_test.h"

namespace ads {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

struct DummyAdProviderTest : base::testing::ContextTest {
  DummyAdProviderTest() {
    for (const auto type : {AdType::Interstitial, AdType::RewardedVideo}) {
      auto& events = provider.adEvents[type];
      // Makes a listener for one kind of event. The word is captured by value, since the listener
      // lives on after this call has returned.
      const auto note = [this](std::string what) {
        return [this, what](const AdInfo& ad) { heard.push_back(what + " " + ad.adUnitId + " " + ad.creativeId); };
      };
      events.loaded.SubscribeForever(note("loaded"));
      events.shown.SubscribeForever(note("shown"));
      events.clicked.SubscribeForever(note("clicked"));
      events.hidden.SubscribeForever(note("hidden"));
      events.failedToLoad.SubscribeForever([this](const auto& e) { heard.push_back("no ad for " + e.adUnit); });
      events.failedToDisplay.SubscribeForever([this](const auto& e) { heard.push_back("no display of " + e.adUnit); });
      events.expired.SubscribeForever([this](const auto& id) { heard.push_back("expired " + id); });
    }
  }
  void Show(AdType type, const std::string& unit) {
    provider.Show(type, unit, [this](bool isRewarded) { heard.emplace_back(isRewarded ? "over, rewarded" : "over"); });
  }
  std::vector<std::string> Heard() { return std::exchange(heard, {}); }

  DummyAdProvider provider;
  std::vector<std::string> heard;
};

TEST_F(DummyAdProviderTest, IsFoundOnceItWasStarted) {
  EXPECT_EQ(DummyAdProvider::Instance(), nullptr);
  {
    DummyAdProvider other("other");
    // The instance is known as soon as the start begins, before it counts as initialized, and is
    // forgotten again when the provider is destroyed.
    const auto start = other.Init();
    EXPECT_EQ(DummyAdProvider::Instance(), &other);
    EXPECT_FALSE(other.Initialized());
  }
  EXPECT_EQ(DummyAdProvider::Instance(), nullptr);
  StepUntil(provider.Init());
  EXPECT_TRUE(provider.Initialized());
  EXPECT_EQ(DummyAdProvider::Instance(), &provider);
}

TEST_F(DummyAdProviderTest, AnswersForTheUnitThatWasAskedForLast) {
  provider.DebugLoad(AdType::Interstitial);
  // The request gives no news by itself; it only sets the unit that later debug calls without a
  // name use. Before it, the default name applies.
  provider.Request(AdType::Interstitial, "evening", 2, {});
  EXPECT_THAT(Heard(), ElementsAre("loaded dummy_interstitial interstitial_creative"));
  provider.DebugLoad(AdType::Interstitial);
  // The unit given here names the ad, although the info's own unit is empty. It doesn't replace
  // the unit asked for last, so the failure below is still about "evening".
  provider.DebugLoad(AdType::Interstitial, "night", AdInfo{{}, {}, "sky", "moon"});
  provider.DebugFailToLoad(AdType::Interstitial);
  provider.DebugFailToLoad(AdType::RewardedVideo);
  EXPECT_THAT(Heard(), ElementsAre("loaded evening interstitial_creative", "loaded night moon", "no ad for evening",
                                   "no ad for dummy_rewarded"));
}

TEST_F(DummyAdProviderTest, TellsAShowAtOnceAndEndsItLater) {
  provider.DebugLoad(AdType::Interstitial, "unit");
  Heard();
  // Prepares a click for one show: the second show below has none.
  provider.DebugInvokeClickedDuringShow(AdType::Interstitial);
  Show(AdType::Interstitial, "unit");
  EXPECT_THAT(Heard(), ElementsAre("shown unit interstitial_creative", "clicked unit interstitial_creative",
                                   "hidden unit interstitial_creative"));
  // The events came within the call, but the callback waits for a later step.
  Step();
  EXPECT_THAT(Heard(), ElementsAre("over"));
  // A duration of zero brings the callback before the show returns, as the last line after the
  // events. The one load from the beginning serves this show too.
  provider.testAdDuration = {};
  Show(AdType::Interstitial, "unit");
  EXPECT_THAT(Heard(), ElementsAre("shown unit interstitial_creative", "hidden unit interstitial_creative", "over"));
}

TEST_F(DummyAdProviderTest, AShowWithoutAnAdEndsToo) {
  provider.testAdDuration = {};
  provider.DebugLoad(AdType::RewardedVideo, "unit");
  Heard();
  // This failure goes by the default name, as no unit was requested before, whereas the next one
  // names the unit shown. Both shows call back with a reward although no ad was seen.
  provider.DebugFailToDisplay(AdType::RewardedVideo);
  Show(AdType::RewardedVideo, "unit");
  Show(AdType::RewardedVideo, "never loaded");
  EXPECT_THAT(Heard(), ElementsAre("no display of dummy_rewarded", "over, rewarded", "no display of never loaded",
                                   "over, rewarded"));
}

TEST_F(DummyAdProviderTest, AnAdExpiresOnce) {
  provider.CheckIfExpired(AdType::RewardedVideo, "unit");
  // Only marks the unit. The news comes with the next check, which also removes the mark, so the
  // check after that stays silent.
  provider.DebugExpireAdUnit("unit");
  EXPECT_THAT(Heard(), IsEmpty());
  provider.CheckIfExpired(AdType::RewardedVideo, "unit");
  provider.CheckIfExpired(AdType::RewardedVideo, "unit");
  EXPECT_THAT(Heard(), ElementsAre("expired unit"));
}

}  // namespace
}  // namespace ads
