/*
 * Drives ad slots, floors and the choice between ads against a fake provider that records what it
 * is asked for and answers just when a test tells it to. A test fills settings_ through Slot,
 * Start hands a copy to the config and begins loading, and Answer and Fail raise the provider's
 * events. Time is simulated: PassRealTime moves the clock and Step lets what is due run. Slots are
 * set before Start; a later change needs Apply.
 */
#include <gmock/gmock.h>

#include "ads/loading/ad_unit_selector.h"
#include "ads/testing/fake_ad_provider.h"
#include "ads/testing/fake_proxy.h"
#include "base/testing/context_test.h"
#include "engine/device/device.h"
#include "engine/storage/memory_preferences.h"

namespace ads {
namespace {

using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::StartsWith;

constexpr auto interstitial = AdType::Interstitial;

AdUnitDataExtended Unit(const std::string& id, int requestLimit = -1, const std::string& mediation = "max") {
  AdUnitDataExtended unit;
  unit.adUnit.mediation = mediation;
  unit.adUnit.androidAdUnitId = id;
  unit.adUnit.tag = "tag";
  unit.requestLimitCount = requestLimit;
  return unit;
}

// One provider, and slots of interstitials as the test sets them.
class LoadingTest : public base::testing::ContextTest {
 protected:
  void SetUp() override {
    auto provider = std::make_unique<testing::FakeAdProvider>();
    max_ = provider.get();
    providers_.Add(std::move(provider));
    config_.Init();
    settings_.interstitialAdSlots.emplace();
  }

  // The reference leads into settings_, so a test can go on changing the slot, but nothing of it
  // is seen before the next Apply.
  AdSlotLayoutData& Slot(const std::string& name, std::vector<AdUnitDataExtended> units, std::string parent = "") {
    return settings_.interstitialAdSlots->adSlots[name] = {std::move(parent), std::move(units), {}};
  }
  void Apply() {
    proxy_.remoteConfig.config = std::make_shared<AdsConfig>(settings_);
    proxy_.remoteConfig.updated();
  }
  void Start() {
    Apply();
    slots_.emplace(interstitial, providers_, services_).Load();
  }

  std::vector<std::string> Asked() { return std::exchange(max_->asked, {}); }
  void Answer(const std::string& unit, double revenue = 0.002, AdType type = interstitial) {
    max_->adEvents[type].loaded({unit, "", "Lamplight", "tip", revenue});
  }
  void Fail(const std::string& unit) { max_->adEvents[interstitial].failedToLoad({unit, "", "no fill"}); }
  // What is asked for after so many seconds, and not before.
  std::vector<std::string> AskedAfter(double seconds) {
    GetContext().PassRealTime(seconds - 0.5);
    Step();
    EXPECT_THAT(Asked(), IsEmpty()) << "before " << seconds << " s";
    GetContext().PassRealTime(0.5);
    Step();
    return Asked();
  }

  // The order matters: services_ is built from members above it, and slots_, being last, is
  // destroyed before the providers and services it was given.
  AdsConfig settings_;
  testing::FakeProxy proxy_;
  engine::MemoryPreferences preferences_;
  AdsConfigManager config_{proxy_.remoteConfig};
  AnalyticsHelper analytics_{proxy_.analytics};
  AdStats stats_{preferences_};
  PublisherSignals signals_{config_, stats_};
  AdUnitServices services_{config_, analytics_, stats_, signals_};
  AdProviders providers_;
  testing::FakeAdProvider* max_ = nullptr;
  std::optional<AdSlots> slots_;
};

// ---- Slots

TEST_F(LoadingTest, ASlotAsksOneUnitAfterTheOtherAndTriesAgainLater) {
  // The delays begin at 5, grow by 3 and stop at 9: 5, 8, 9 instead of 11, 9. The unit with an
  // empty id is passed over.
  Slot("first", {Unit("a"), Unit(""), Unit("b")}).periodRefreshSettings = {5, 3, 9};
  Start();
  slots_->Load();
  EXPECT_THAT(Asked(), ElementsAre("load a -1"));
  for (const double delay : {5, 8, 9, 9}) {
    Fail("a");
    EXPECT_THAT(Asked(), ElementsAre("load b -1"));
    Fail("b");
    EXPECT_THAT(AskedAfter(delay), ElementsAre("load a -1"));
  }
  Answer("a");
  slots_->Load();
  EXPECT_THAT(Asked(), IsEmpty()) << "there is an ad";

  const auto unit = slots_->AdUnits().front();
  unit->Show([](bool) {});
  EXPECT_FALSE(unit->IsLoaded());
  max_->TellHidden(interstitial, AdInfo::Empty("a"));
  EXPECT_THAT(Asked(), ElementsAre("display a", "load a -1"));
  Fail("a");
  Fail("b");
  Asked();
  EXPECT_THAT(AskedAfter(5), ElementsAre("load a -1")) << "a success begins the delays anew";
}

TEST_F(LoadingTest, NoNetworkIsAskedWithoutEnd) {
  // Even with delays of zero the slot waits more than half a second, so a network that fails at
  // once is not asked in a loop.
  Slot("first", {Unit("a")}).periodRefreshSettings = {0, 0, 0};
  Start();
  Fail("a");
  Fail("a");
  EXPECT_THAT(Asked(), ElementsAre("load a -1")) << "it was told twice";
  EXPECT_THAT(AskedAfter(1), ElementsAre("load a -1"));
}

TEST_F(LoadingTest, WhatFailedTooOftenIsLeftOutUntilTheNextSession) {
  Slot("first", {Unit("a", 2), Unit("b", 3)});
  Start();
  std::vector<std::string> asked;
  // a fails in rounds 0 and 2 and reaches its limit of 2; b fails in rounds 1, 3 and 4 and reaches
  // 3. The 20 seconds outlast the pause between searches.
  for (int round = 0; round < 5; ++round) {
    // Cuts off the floor, "load a -1" to "load a"; substr(5) then leaves the id, so ids here must
    // have one letter.
    for (const auto& request : Asked()) asked.push_back(request.substr(0, 6));
    const auto last = asked.back().substr(5);
    Fail(last);
    GetContext().PassRealTime(20);
    Step();
  }
  EXPECT_THAT(asked, ElementsAre("load a", "load b", "load a", "load b", "load b"));
  GetContext().PassRealTime(1000);
  Step();
  EXPECT_THAT(Asked(), IsEmpty());
  slots_->ResetRequestLimits();
  slots_->Load();
  EXPECT_THAT(Asked(), ElementsAre("load a -1"));
}

TEST_F(LoadingTest, AChildLoadsAfterItsParentAndWantsABetterPrice) {
  // The child is entered before its parent and still waits for it. A slot whose parent does not
  // exist stays out: c is not asked for.
  Slot("better", {Unit("b", 1)}, "first");
  Slot("first", {Unit("a")});
  Slot("lost", {Unit("c")}, "nobody");
  Start();
  EXPECT_THAT(Asked(), ElementsAre("load a -1"));
  Answer("a", 0.0025);
  EXPECT_THAT(Asked(), ElementsAre("load b 2.5"));
  Fail("b");
  GetContext().PassRealTime(20);
  Step();
  EXPECT_THAT(Asked(), IsEmpty()) << "its limit is reached";
  slots_->AdUnits()[1]->Show([](bool) {});
  max_->TellHidden(interstitial, AdInfo::Empty("a"));
  // b is asked again although its limit of one was reached, so its count has begun anew by the
  // time the parent has its next ad.
  Answer("a", 0.004);
  EXPECT_THAT(Asked(), ElementsAre("display a", "load a -1", "load b 4"));
  Fail("b");
  slots_->AdUnits()[1]->Show([](bool) {});
  max_->TellHidden(interstitial, AdInfo::Empty("a"));
  Answer("a", -1);
  EXPECT_THAT(Asked(), ElementsAre("display a", "load a -1", "load b -1")) << "nobody knows what it pays";
}

TEST_F(LoadingTest, OtherSettingsReachASlotAtItsNextSearch) {
  auto& slot = Slot("first", {Unit("a"), Unit("c", -1, "nobody"), Unit("b")});
  Start();
  const auto before = slots_->AdUnits();
  ASSERT_EQ(before.size(), 2U) << "nobody brings the other one";
  Answer("a");
  slot.adUnits.front().rankingMultiplier = 3;
  Apply();
  // The slot has an ad, so Load starts no search and the multiplier waits. After the expiry the
  // same unit objects go on with it: 0.002 * 3 = 0.006.
  slots_->Load();
  EXPECT_NEAR(before.front()->RankingRevenue(), 0.002, 1e-9);
  max_->adEvents.interstitial.expired("a");
  EXPECT_EQ(slots_->AdUnits(), before);
  Answer("a");
  EXPECT_NEAR(before.front()->RankingRevenue(), 0.006, 1e-9);

  // Another order makes the slot build new units, b included, so the pointers differ. Were the old
  // b still listening, one answer would give two events.
  std::swap(slot.adUnits.front(), slot.adUnits.back());
  Apply();
  Asked();
  max_->adEvents.interstitial.expired("a");
  EXPECT_THAT(Asked(), ElementsAre("load b -1"));
  EXPECT_NE(slots_->AdUnits().front(), before.back());
  proxy_.analytics.events.clear();
  Answer("b");
  EXPECT_EQ(proxy_.analytics.events.size(), 1U) << "the former units tell nothing";
}

TEST_F(LoadingTest, NothingIsLoadedWhileMemoryIsShort) {
  Slot("first", {Unit("a")});
  settings_.interstitialRequestThrottlingThreshold = 800;
  auto& memory = GetContext().Get<engine::Device>().Facts().usedMemoryBytes;
  // Used memory counts in whole units of 1 << 20 bytes and must exceed 800: this gives 801 and is
  // refused, one byte less gives 800 and passes.
  memory = 801 << 20;
  Start();
  EXPECT_THAT(Asked(), IsEmpty());
  EXPECT_THAT(proxy_.analytics.events.back().name, "Ad_Request_Throttled");
  memory = (801 << 20) - 1;
  slots_->Load();
  EXPECT_THAT(Asked(), ElementsAre("load a -1"));
}

// ---- A unit

TEST_F(LoadingTest, AnExpiredAdIsGone) {
  Slot("first", {Unit("a")});
  Start();
  Answer("b");
  const auto& unit = *slots_->AdUnits().front();
  EXPECT_TRUE(unit.IsLoading()) << "that was for another one";
  Answer("a");
  proxy_.analytics.events.clear();
  // Runs inside the request that follows the expiry, when the old ad must be gone from the unit
  // already. The analytics event still names its network, so its payload has to be taken before
  // that.
  max_->onLoad = [&] { EXPECT_EQ(unit.AdInfo(), AdInfo::Empty("a")); };
  max_->adEvents.interstitial.expired("a");
  EXPECT_TRUE(unit.IsLoading());
  EXPECT_THAT(proxy_.analytics.Texts().front(), StartsWith("Ad_Expired_Interstitial {} {network: Lamplight, "));
}

// ---- Floors

TEST_F(LoadingTest, AFloorClimbsWithSuccessAndFallsWithFailure) {
  CpmFloorProvider provider;
  const CpmFloorSettings range{CpmRange{.min = 0.5, .initial = 1, .max = 2, .step = 0.25}, {}};
  // Six steps of 0.25 from 1 would give 2.5, but max holds it at 2, and 2 * 3 = 6. One failure
  // takes a step back: 1.75 * 3 = 5.25.
  for (int i = 0; i < 6; ++i) provider.OnLoaded(range);
  EXPECT_EQ(provider.CpmFloor(range, 3, ""), 6);
  provider.OnFailedToLoad(range);
  EXPECT_EQ(provider.CpmFloor(range, 3, ""), 5.25f);

  // The search starts at the last entry, 2 * 3 = 6, goes to the fixed 5 after a failure, and then
  // round to the 6 again.
  const CpmFloorSettings waterfall{{}, CpmWaterfall{{{"fixed", 5}, {"multiplier", 2}}}};
  std::vector<float> floors;
  for (int i = 0; i < 3; ++i) {
    floors.push_back(provider.CpmFloor(waterfall, 3, ""));
    provider.OnFailedToLoad(waterfall);
  }
  EXPECT_THAT(floors, ElementsAre(6, 5, 6));
  provider.OnLoaded(waterfall);
  EXPECT_EQ(provider.CpmFloor(waterfall, 3, ""), 6);

  EXPECT_EQ(provider.CpmFloor({}, 3, ""), 3);
  EXPECT_EQ(provider.CpmFloor({{}, CpmWaterfall{{{"unknown", 5}}}}, 3, ""), 3);
  EXPECT_EQ(provider.CpmFloor({CpmRange{.min = 2, .max = 1}, {}}, 3, ""), 6) << "the lower bound wins";
}

// ---- The choice

TEST_F(LoadingTest, TheBestAdComesFirstAndMayBeOfTheOtherKind) {
  Slot("first", {Unit("a")});
  Slot("second", {Unit("b")});
  Slot("third", {Unit("c")});
  settings_.rewardedAdSlots = AdSlotsConfig{{{"aids", {"", {Unit("video")}, {}}}}};
  Start();
  AdSlots rewarded(AdType::RewardedVideo, providers_, services_);
  const AdUnitSelector selector(*slots_, rewarded, config_), other(rewarded, *slots_, config_);
  const auto select = [](const AdUnitSelector& from) {
    Payload payload;
    std::string ids;
    for (const auto& unit : from.Select(&payload)) ids += unit->AdUnitId() + " ";
    return ids + (payload.empty() ? "" : payload.begin()->second.ToText());
  };
  EXPECT_EQ(select(selector), "a b c ");
  // Equal prices keep the order of the slots: b stays before c although c was answered first. a
  // has no ad and goes last.
  Answer("c", 0.004);
  Answer("b", 0.004);
  EXPECT_EQ(select(selector), "b c a ");
  Answer("video", 0.005, AdType::RewardedVideo);
  EXPECT_EQ(select(selector), "b c a ");
  settings_.enableRewardedInsteadInterstitial = settings_.enableInterstitialInsteadRewarded = true;
  Apply();
  // A reason is given just when the other kind comes first: cpm for a better price, no_fill when
  // the own kind has no ad. Ads that are ready go before units that are not.
  EXPECT_EQ(select(selector), "video b c a cpm");
  EXPECT_EQ(select(other), "video b c a ");
  max_->adEvents.rewarded.expired("video");
  EXPECT_EQ(select(other), "b c video a no_fill");
}

}  // namespace
}  // namespace ads
