/*
 * Pins down how a provider's news becomes the end of a show: the callback given to Show runs once,
 * after the matching event, and says whether a reward was told. The fixture writes events and
 * endings into one list, so tests check their order too. Heard empties that list.
 */
#include "ads/providers/ad_provider.h"

#include <gmock/gmock.h>

#include "ads/testing/fake_ad_provider.h"
#include "base/testing/context_test.h"

namespace ads {
namespace {

using ::testing::ElementsAre;

class AdProviderTest : public base::testing::ContextTest {
 protected:
  void SetUp() override {
    for (const auto type : {AdType::Interstitial, AdType::RewardedVideo}) {
      auto& events = provider_.adEvents[type];
      events.failedToLoad.SubscribeForever([this](const ErrorInfo& error) { Note("no ad", error); });
      events.failedToDisplay.SubscribeForever([this](const ErrorInfo& error) { Note("not displayed", error); });
      events.hidden.SubscribeForever([this](const AdInfo& ad) { heard_.push_back("hidden " + ad.adUnitId); });
    }
  }
  void Note(const std::string& what, const ErrorInfo& error) {
    heard_.push_back(what + " " + error.adUnit + ": " + error.message);
  }
  void Show(const std::string& unit, AdType type = AdType::RewardedVideo) {
    provider_.Show(type, unit, [this, unit](bool isRewarded) {
      heard_.push_back(unit + (isRewarded ? " ended with a reward" : " ended"));
      // Begins a show from inside the end of another; only the unit named "first" does this.
      if (unit == "first") Show("second");
    });
  }
  void Hide(const std::string& unit) { provider_.TellHidden(AdType::RewardedVideo, AdInfo::Empty(unit)); }
  std::vector<std::string> Heard() { return std::exchange(heard_, {}); }

  testing::FakeAdProvider provider_;
  std::vector<std::string> heard_;
};

TEST_F(AdProviderTest, WhatThrowsIsAFailure) {
  ExpectException("the network is asleep");
  provider_.onLoad = provider_.onDisplay = [] { throw std::runtime_error("the network is asleep"); };
  provider_.Request(AdType::Interstitial, "unit", -1, {});
  EXPECT_THAT(Heard(), ElementsAre("no ad unit: the network is asleep"));
  // A display that throws is told as a failure first and then ends the show, without a reward.
  Show("unit", AdType::Interstitial);
  EXPECT_THAT(Heard(), ElementsAre("not displayed unit: the network is asleep", "unit ended"));
}

TEST_F(AdProviderTest, AShowEndsOnceWhateverItsListenersDo) {
  ExpectException("a bad listener");
  provider_.adEvents.rewarded.hidden.SubscribeForever(
      [](const AdInfo&) { throw std::runtime_error("a bad listener"); });
  Show("unit");
  provider_.TellRewarded(AdType::RewardedVideo);
  Hide("unit");
  // The second hidden event still reaches the listeners, but the show is over and its callback
  // doesn't run again.
  Hide("unit");
  EXPECT_THAT(Heard(), ElementsAre("hidden unit", "unit ended with a reward", "hidden unit"));
}

TEST_F(AdProviderTest, TheNextAdMayBeginInsideTheEndOfTheFirst) {
  Show("first");
  provider_.TellRewarded(AdType::RewardedVideo);
  // The reward was told before the failure, so the show still ends with it. Its callback starts
  // "second", which must not inherit that reward.
  provider_.TellFailedToDisplay(AdType::RewardedVideo, {"first", "", "gone"});
  EXPECT_THAT(Heard(), ElementsAre("not displayed first: gone", "first ended with a reward"));
  Hide("first");
  EXPECT_THAT(Heard(), ElementsAre("hidden first")) << "late news don't end the second";
  Hide("second");
  EXPECT_THAT(Heard(), ElementsAre("hidden second", "second ended"));
}

TEST_F(AdProviderTest, AShowOfWhichNothingIsHeardCanBeEnded) {
  // With no show under way this does nothing, and further down the wrong type leaves the silent
  // show alone.
  provider_.EndSilentShow(AdType::RewardedVideo);
  Show("silent");
  provider_.TellRewarded(AdType::RewardedVideo);
  provider_.EndSilentShow(AdType::Interstitial);
  EXPECT_THAT(Heard(), ElementsAre());
  provider_.EndSilentShow(AdType::RewardedVideo);
  EXPECT_THAT(Heard(), ElementsAre("hidden silent", "silent ended with a reward"));
  Show("first");
  // A new show ends the one before it. Ending "first" starts "second", which has to make way for
  // "next" in turn, so two endings are heard.
  Show("next");
  EXPECT_THAT(Heard(), ElementsAre("first ended", "second ended"));
}

}  // namespace
}  // namespace ads
