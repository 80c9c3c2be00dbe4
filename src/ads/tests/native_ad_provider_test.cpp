/*
 * Follows the provider of a native ad network from a request to the end of a show. The simulated
 * native side records its calls, and Tell sends JSON messages by hand to try broken ones. The
 * fixture notes the provider's events as text, and Heard lets 0.1 seconds pass before it hands
 * them over, so answers that take a few frames are in. One rule runs through the tests: a request
 * gets an answer and a show ends once, even if the messages are broken.
 */
#include "ads/providers/native_ad_provider.h"

#include <gmock/gmock.h>

#include "ads/known/ads_config.h"
#include "ads/register_components.h"
#include "base/number_format.h"
#include "engine/testing/engine_test.h"
#include "sdk/simulated_native_ads.h"

namespace ads {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;

struct Lamplight final : NativeAdProvider {
  using NativeAdProvider::NativeAdProvider;
  std::string Name() const override { return "lamplight"; }
  std::string NameForLogs() const override { return "Lamplight"; }
  // Tell addresses its messages to this name, so the two must agree.
  std::string CallbackHelperName() const override { return "LamplightCallbacks"; }
  std::string AndroidClassName() const override { return "com.lamplight.Ads"; }
};

struct NativeAdProviderTest : engine::testing::EngineTest {
  NativeAdProviderTest() {
    RegisterComponents(GetEngine().Types());
    const auto note = [this](std::string what) {
      return [this, what](const AdInfo& ad) {
        heard.push_back(what + " " + ad.adUnitId + " " + ad.creativeId + " " + base::NumberText(ad.revenue));
      };
    };
    const auto noteError = [this](std::string what) {
      return
          [this, what](const ErrorInfo& error) { heard.push_back(what + " " + error.adUnit + ": " + error.message); };
    };
    auto& events = provider.adEvents.interstitial;
    events.loaded.SubscribeForever(note("loaded"));
    events.shown.SubscribeForever(note("shown"));
    events.hidden.SubscribeForever(note("hidden"));
    events.failedToLoad.SubscribeForever(noteError("no ad for"));
    events.failedToDisplay.SubscribeForever(noteError("no display of"));
    events.expired.SubscribeForever([this](const std::string& id) { heard.push_back("expired " + id); });
    provider.adEvents.rewarded.failedToLoad.SubscribeForever(noteError("no video for"));
    network->mood.ad.creativeIdentifier = "tip_nil";
    StepUntil(provider.Init());
    ads.shared->calls.clear();
  }
  void Tell(const std::string& message) {
    GetEngine().SendMessage("LamplightCallbacks", "MessageFromNative", message);
    Step();
  }
  void Show() {
    provider.Show(AdType::Interstitial, "evening", [this](bool) { heard.emplace_back("over"); });
  }
  std::vector<std::string> Heard() {
    StepFor(0.1);
    return std::exchange(heard, {});
  }

  std::shared_ptr<sdk::AdNetwork> network = std::make_shared<sdk::AdNetwork>();
  sdk::SimulatedNativeAds ads{network};
  Lamplight provider{ads};
  std::vector<std::string> heard;
};

TEST_F(NativeAdProviderTest, AnAdGoesFromItsRequestToItsEnd) {
  provider.Request(AdType::Interstitial, "evening", 1.5, {});
  EXPECT_THAT(Heard(), ElementsAre("loaded evening tip_nil 0.0042"));
  Show();
  EXPECT_THAT(Heard(), ElementsAre("shown evening tip_nil 0.0042", "hidden evening tip_nil 0.0042", "over"));
  provider.Request(AdType::Interstitial, "evening", -1, {});
  // One unit serves both requests: it is created before the first and not again.
  EXPECT_THAT(ads.shared->calls, ElementsAre("unit evening", "load evening 1.5", "show evening", "load evening -1"));
  Heard();
  // No call on the provider is needed to learn of the expiry.
  network->Expire("evening");
  EXPECT_THAT(Heard(), ElementsAre("expired evening"));
}

TEST_F(NativeAdProviderTest, RequestsWaitForTheNetwork) {
  // A request made too early is kept, neither sent nor answered with a failure, and goes out
  // within 0.2 seconds once the network is ready.
  ads.shared->isInitialized = false;
  provider.Request(AdType::Interstitial, "evening", -1, {});
  StepFor(1);
  EXPECT_THAT(ads.shared->calls, IsEmpty());
  ads.shared->isInitialized = true;
  StepFor(0.2);
  EXPECT_THAT(Heard(), ElementsAre("loaded evening tip_nil 0.0042"));
}

TEST_F(NativeAdProviderTest, NoRequestStaysWithoutAnAnswer) {
  ExpectException("The ad network is in a mood");
  // What the network throws becomes the text of the failure. aid fails with a text of its own,
  // since this network has no rewarded videos whatever its mood.
  network->mood.throws = true;
  provider.Request(AdType::Interstitial, "evening", -1, {});
  provider.Request(AdType::RewardedVideo, "aid", -1, {});
  network->mood = {.loadError = 3};
  provider.Request(AdType::Interstitial, "night", -1, {});
  EXPECT_THAT(Heard(),
              ElementsAre("no ad for evening: The ad network is in a mood",
                          "no video for aid: This network has no rewarded videos", "no ad for night: No fill"));
}

TEST_F(NativeAdProviderTest, AShowEndsAlsoWithNewsThatMakeNoSense) {
  ExpectException("adunit_id");
  network->mood.framesToShow = sdk::AdNetworkMood::never;
  Show();
  // No ad unit is named, so the event takes the id of the show under way.
  Tell(R"({"action": "OnInterstitialAdHiddenEvent"})");
  EXPECT_THAT(Heard(), ElementsAre("hidden evening null 0", "over"));
  Show();
  // This failure ends the second show. The hidden event after it is still passed on, with -1 as
  // the revenue, but must not call back again.
  Tell(R"({"action": "OnInterstitialAdFailedToDisplayEvent", "adunit_id": "evening"})");
  Tell(R"({"action": "OnInterstitialAdHiddenEvent", "adunit_id": "evening", "network_name": 3})");
  EXPECT_THAT(Heard(), ElementsAre("no display of evening: ", "over", "hidden evening null -1")) << "only once";
}

TEST_F(NativeAdProviderTest, AnAdThatMakesNoSenseIsNone) {
  ExpectException("must be number");
  // The revenue cannot be read, but the id can, so the one who asked hears of a failure instead of
  // waiting on.
  Tell(R"({"action": "OnInterstitialLoadedEvent", "adunit_id": "evening", "network_name": "", "revenue": null})");
  EXPECT_THAT(Heard(), ElementsAre("no ad for evening: What was loaded makes no sense"));
}

TEST_F(NativeAdProviderTest, OtherMessagesChangeNothing) {
  ExpectException("adunit_id");
  ExpectException("action");
  ExpectException("parse error");
  // None of these names both a known action and a unit, so there is nobody to tell. A hidden event
  // can borrow the id of the running show, a loaded event cannot.
  for (const auto* message : {R"({"action": "OnTea"})", R"({"action": 7})",
                              R"({"action": "OnInterstitialLoadedEvent"})", R"({"adunit_id": "evening"})", "tea"})
    Tell(message);
  EXPECT_THAT(Heard(), IsEmpty());
}

}  // namespace
}  // namespace ads
