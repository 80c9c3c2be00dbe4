/*
 * Puts the ad rules to the question: JSON settings go into the fake proxy's remote config, the
 * config manager reads them, and the controllers answer whether an ad may show. Settings applied
 * later replace the earlier ones, while the controller keeps what it has seen, so one test can
 * judge the same shown ad under several rules. Time passes only when a test moves the context's
 * clock or the proxy's session values. A check is itself an event with effects, since it can raise
 * a stored count and send a report, so the order and number of checks matter.
 */
#include <gmock/gmock.h>

#include "ads/rules/banner_controller.h"
#include "ads/rules/interstitial_controller.h"
#include "ads/testing/fake_ad_unit.h"
#include "ads/testing/fake_proxy.h"
#include "base/testing/context_test.h"
#include "engine/storage/memory_preferences.h"

namespace ads {
namespace {

using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::IsEmpty;

// The stored count of checks. Tests read it, and also write it to jump straight to a later check.
constexpr const char* checkCountKey = "QLX_AdConfig_NewcomersIntertstitialCount";

class RulesTest : public base::testing::ContextTest {
 protected:
  // Runs before the test body, so the settings applied there meet a config that is already
  // initialized.
  void SetUp() override { config_.Init(); }

  void Apply(std::string_view section) { proxy_.remoteConfig.Apply(section); }
  // One placement, "end", at which chance has no say.
  void Restrict(const std::string& restrictions) {
    // The argument is pasted in as raw JSON and must be a complete object. The probability has to
    // be given, because a placement without one never passes by chance.
    Apply(R"({"placements": {"end": {"interstitial_probability": 1, "interstitial": )" + restrictions + "}}}");
  }
  // One rule between two ads there.
  void RestrictFrequency(const std::string& rule) {
    // The rule sits in a group and the group in a list. Both levels have one member and say "and",
    // so the answer of the rule is the answer of the whole.
    Restrict(R"({"ad_frequency_restrictions": {"operator": "and", "rules": [{"operator": "and", "rules": [)" + rule +
             "]}]}}");
  }
  bool Check(const std::string& placement = "end", const IAdUnit* unit = nullptr) {
    return controller_.ShouldShowForPlacement(placement, unit);
  }
  // Gives both notices in the order of a real show. The network matters only to rules that set a
  // pause per network.
  void ShowInterstitial(const std::string& network = "Lamplight") {
    controller_.InterstitialWillBeShown("end");
    controller_.AdWasShown(AdType::Interstitial, "end", network);
  }
  // Call it right after an ad was shown, for it measures from the present moment. It checks half a
  // second before and half a second after the limit: for 91 that is at 90.5 and at 91.5.
  void ExpectPause(double seconds) {
    GetContext().PassRealTime(seconds - 0.5);
    EXPECT_FALSE(Check()) << "before " << seconds;
    GetContext().PassRealTime(1);
    EXPECT_TRUE(Check()) << "after " << seconds;
  }

  // The order of these members counts: the config and the controller hold references to those
  // above them, which must be built first and destroyed last.
  testing::FakeProxy proxy_;
  engine::MemoryPreferences preferences_;
  AdsConfigManager config_{proxy_.remoteConfig};
  InterstitialController controller_{config_, proxy_, preferences_};
};

TEST_F(RulesTest, TheSettingsSayWhichPlacementsThereAre) {
  EXPECT_TRUE(Check()) << "without placements all may show ads";
  Apply(R"({"placements": {}})");
  EXPECT_FALSE(Check());
  EXPECT_THAT(proxy_.analytics.events, IsEmpty());
  // A placement set to null is still listed, so it exists with default settings, unlike in the
  // empty map before.
  Apply(R"({"placements": {"end": null}})");
  EXPECT_FALSE(Check()) << "by default there is no chance";
  // This is a placement name, not a unit. It passes although the settings do not list it.
  EXPECT_TRUE(Check(InterstitialController::InterstitialAlwaysShow));
  preferences_.SetInt("QLX_AdManager_RulesBypassEnabled", 1);
  EXPECT_TRUE(Check());
  EXPECT_EQ(proxy_.analytics.Texts().back(), "Ad_Check {} {debug_always_pass: True}");
  // Five checks were made above, yet the count rose by one: not every way to an answer counts as a
  // check.
  EXPECT_EQ(preferences_.GetInt(checkCountKey), 1);
}

TEST_F(RulesTest, EveryRuleIsAskedAndReported) {
  Restrict(R"({"newcomers_restrictions": {"block_first_impressions": 1},
               "impression_restrictions": {"min_cpm_value": 5}})");
  controller_.RegisterInterstitialRestriction("sunday_result", [](const std::string& at) { return at == "end"; });
  // The refusal comes from the count: the first check is blocked, and it uses up the one
  // impression that newcomers are spared.
  proxy_.lifetimeSessionLength = 1;
  testing::FakeAdUnit unit;
  // Revenue is for one impression and the limit for a thousand: 0.004 makes 4, below the 5 asked
  // for. The 0.005 further down makes exactly 5, which is enough.
  unit.adInfo.revenue = 0.004;
  unit.funnelId = 7;
  EXPECT_FALSE(Check("end", &unit));
  // The report holds the rules after the first refusal too, so one event tells everything that
  // stood in the way. The order of the results is part of the expected text.
  EXPECT_EQ(proxy_.analytics.Texts().back(),
            "Ad_Check {} {newcomers_result: False, frequency_result: True, probability_result: True, "
            "interstitial_cpm_result: False, newcomers_cpm_result: True, sunday_result: True, placement: end, "
            "placement_id: end, date_time: 01/15/2026 12:00:00, show_ad: False, funnel_id: 7}");
  unit.adInfo.revenue = 0.005;
  EXPECT_TRUE(Check("end", &unit));
  EXPECT_TRUE(Check()) << "without a unit there is no price to judge";
  EXPECT_THAT(proxy_.analytics.Texts().back(), HasSubstr("funnel_id: null"));
  // The name is that of a built-in result. The added restriction blocks all the same, and once it
  // is taken out the check passes again.
  controller_.RegisterInterstitialRestriction("probability_result", [](const std::string&) { return false; });
  EXPECT_FALSE(Check());
  controller_.UnregisterInterstitialRestriction("probability_result");
  EXPECT_TRUE(Check());
}

TEST_F(RulesTest, NewPlayersAreSparedForSomeChecksAndSomeTime) {
  Restrict(R"({"newcomers_restrictions": {"block_first_impressions": 2, "block_first_seconds": 60}})");
  // One second more than the 60 required, so that the first two refusals below come from the count
  // alone. A refused check counts as well, or the third would never pass.
  proxy_.lifetimeSessionLength = 61;
  EXPECT_FALSE(Check());
  EXPECT_FALSE(Check());
  EXPECT_TRUE(Check());
  proxy_.lifetimeSessionLength = 60;
  // A minute in the background does not help a newcomer until the next settings let it count.
  proxy_.lifetimeBackgroundTime = 60;
  EXPECT_FALSE(Check());
  Restrict(R"({"newcomers_restrictions": {"block_first_seconds": 60, "timer_counts_in_background": true}})");
  EXPECT_TRUE(Check());
  // The times are those that were refused before. Now they pass, because the rule holds for the
  // first session only and this is not one until firstStartup is set.
  Restrict(R"({"newcomers_restrictions": {"block_first_seconds": 60, "first_session_only": true}})");
  EXPECT_TRUE(Check());
  proxy_.firstStartup = true;
  EXPECT_FALSE(Check());
}

TEST_F(RulesTest, NewPlayersSeeOnlyGoodAdsAtFirst) {
  Apply(R"({"placements": {"end": {"interstitial_probability": 1}}, "newcomers_cpm_restrictions": {
    "initial_floor": 10, "static_decrease": 2, "multiplier_decrease": 0.5, "applies_for_first_n_ad_checks": 3}})");
  testing::FakeAdUnit unit;
  const auto passes = [&](int checksBefore, double cpm) {
    // Set anew before each check, because a check raises the count and the floor depends on it.
    preferences_.SetInt(checkCountKey, checksBefore);
    unit.adInfo.revenue = cpm / 1000;
    return Check("end", &unit);
  };
  // After n checks the floor is (10 - 2n) * 0.5^n: 10 at first, then 8 * 0.5 = 4, then 6 * 0.25 =
  // 1.5. The decrease is taken from the initial floor n times before the multiplier is applied.
  const double floors[] = {10, 4, 1.5};
  for (int i = 0; i < 3; ++i) {
    EXPECT_FALSE(passes(i, floors[i] - 0.01)) << floors[i];
    EXPECT_TRUE(passes(i, floors[i] + 0.01)) << floors[i];
  }
  // Three checks lie behind, so the floor no longer applies and even a worthless ad passes.
  EXPECT_TRUE(passes(3, 0));
}

TEST_F(RulesTest, ThePauseBetweenTwoAdsGrowsWithinItsBounds) {
  // Left open after the comma, so that each use below adds its own bounds and closes the object.
  const std::string rule = R"({"type": "time_based", "min_time_between_interstitials": 60, )";
  RestrictFrequency(rule + R"("min_time_multiplier": 1.5, "min_time_adjustment": 1, "min_time_max_value": 120})");
  EXPECT_TRUE(Check()) << "nothing was shown yet";
  ShowInterstitial();
  // The first ad already lengthens the pause: 60 * 1.5 + 1 = 91. Growing once more would take it
  // past 120, so the next pause stops there.
  ExpectPause(91);
  ShowInterstitial();
  ExpectPause(120);
  // The bounds contradict each other, and the lower one wins: the pause is 90, not 30.
  RestrictFrequency(rule + R"("min_time_max_value": 30, "min_time_min_value": 90})");
  ShowInterstitial();
  ExpectPause(90);
  // The maximum of 30 shortens neither the 200 seconds set for one network nor the plain 60 that
  // the other networks keep.
  RestrictFrequency(rule + R"("min_time_max_value": 30, "min_time_between_interstitials_per_network": {"Slow": 200}})");
  ShowInterstitial("Slow");
  ExpectPause(200);
  ShowInterstitial("Other");
  ExpectPause(60);
}

TEST_F(RulesTest, ThePauseBeginsWithTheAdsThatTheRuleNames) {
  struct Case {
    AdType type;
    const char* placement;
    // A tail for the rule's object. It begins with a comma, or is empty to keep the defaults.
    const char* rule;
    bool mayShow;
  };
  constexpr auto interstitial = AdType::Interstitial, rewarded = AdType::RewardedVideo;
  for (const auto& [type, placement, rule, mayShow] : {
           // By default an interstitial starts the pause and a rewarded video does not, and each
           // has a switch to turn that round. A list of placements narrows the choice: "any_rv"
           // does not reach an interstitial, while "any" takes in a rewarded video even without
           // its switch.
           Case{interstitial, "end", "", false},
           Case{interstitial, "elsewhere", "", true},  // no placement of these settings
           Case{rewarded, "hint", "", true},
           Case{rewarded, "hint", R"(, "reset_timer_after_rewarded_video": true)", false},
           Case{interstitial, "end", R"(, "reset_timer_after_interstitial": false)", true},
           Case{interstitial, "end", R"(, "min_time_placements": ["start", "any_rv"])", true},
           Case{interstitial, "end", R"(, "min_time_placements": ["start", "end"])", false},
           Case{rewarded, "hint", R"(, "min_time_placements": ["any"])", false},
       }) {
    // Far longer than the 10 seconds of the rule, so an ad from the case before cannot decide this
    // one.
    GetContext().PassRealTime(1000);
    RestrictFrequency(R"({"type": "time_based", "min_time_between_interstitials": 10)" + std::string(rule) + "}");
    controller_.AdWasShown(type, placement, "Lamplight");
    EXPECT_EQ(Check(), mayShow) << placement << rule;
  }
}

TEST_F(RulesTest, TimeInTheBackgroundCountsOnlyWhereItIsWanted) {
  const std::string rule = R"({"type": "time_based", "min_time_between_interstitials": 10)";
  RestrictFrequency(rule + "}");
  ShowInterstitial();
  GetContext().PassRealTime(15);
  // Of the 15 seconds 6 were spent paused, which leaves 9, one short of the 10 required. When the
  // background counts, the same ad lies 15 seconds back and the check passes without another show.
  proxy_.totalPauseTime += 6;
  EXPECT_FALSE(Check());
  RestrictFrequency(rule + R"(, "timer_counts_in_background": true})");
  EXPECT_TRUE(Check());
}

TEST_F(RulesTest, WhatTheGameCountsCanStandBetweenTwoAds) {
  const std::string rule = R"({"type": "custom", "key": "rounds", "min_count_between_interstitials": 2)";
  std::int32_t rounds = 5;
  RestrictFrequency(rule + "}");
  EXPECT_TRUE(Check()) << "nobody counts";
  controller_.RegisterCustomCounter("rounds", [&] { return rounds; });
  // The second counter under the same name is ignored. Had it replaced the first, the change of
  // rounds below would make no difference.
  controller_.RegisterCustomCounter("rounds", [] { return 1000; });
  // Counting starts from the 5 already reached, not from zero, so two more rounds are needed
  // although no ad was shown yet.
  EXPECT_FALSE(Check());
  rounds = 7;
  EXPECT_TRUE(Check());
  ShowInterstitial();
  EXPECT_FALSE(Check());
  rounds = 9;
  // Without its switch a rewarded video leaves the count alone: 9 - 7 = 2 rounds since the
  // interstitial are enough. With the switch, the next one starts again from 9.
  controller_.AdWasShown(AdType::RewardedVideo, "hint", "Lamplight");
  EXPECT_TRUE(Check());
  RestrictFrequency(rule + R"(, "reset_timer_after_rewarded_video": true})");
  controller_.AdWasShown(AdType::RewardedVideo, "hint", "Lamplight");
  EXPECT_FALSE(Check());
  controller_.UnregisterCustomCounter("rounds");
  EXPECT_TRUE(Check());
}

TEST_F(RulesTest, RulesAndGroupsCombineAsTheirOperatorSays) {
  controller_.RegisterCustomCounter("rounds", [] { return 0; });
  // A rule of unknown type does not block, which makes it a handy yes. The counter that stays at 0
  // makes the lasting no.
  const std::string yes = R"({"type": "whatever"})";
  const std::string no = R"({"type": "custom", "key": "rounds", "min_count_between_interstitials": 1})";
  const auto group = [](const std::string& operation, const std::string& items) {
    return R"({"operator": ")" + operation + R"(", "rules": [)" + items + "]}";
  };
  // The first two cases have the same groups, one false and one true, so only the outer operator
  // differs. With no members "and" passes and "or" does not. An unknown or absent operator
  // refuses, whatever the members say.
  const std::pair<std::string, bool> cases[] = {
      {group("or", group("and", yes + "," + no) + "," + group("or", yes + "," + no)), true},
      {group("and", group("and", yes + "," + no) + "," + group("or", yes + "," + no)), false},
      {group("and", group("and", yes) + "," + group("or", no + "," + yes)), true},
      {group("and", ""), true},
      {group("or", ""), false},
      {group("xor", group("and", yes)), false},
      {R"({"operator": "and", "rules": null})", true},
      {R"({"rules": []})", false},
  };
  for (const auto& [restrictions, expected] : cases) {
    Restrict(R"({"ad_frequency_restrictions": )" + restrictions + "}");
    EXPECT_EQ(Check(), expected) << restrictions;
  }
}

TEST_F(RulesTest, ASlotWaitsLongerWithEachTryAsItOrAllSlotsAreTold) {
  // No settings were applied yet, so this is the built-in wait.
  EXPECT_EQ(config_.GetRetryRequestTimeout(5, "a"), 20);
  Apply(R"({"ad_request_refresh_period": 1,
            "interstitial_adslots": {"adslots": {"a": {}}}, "rewarded_video_adslots": {"adslots": {"a": {
              "refresh_settings": {"period": 10, "period_increment_value": 5, "period_max_value": 30}}}}})");
  // The wait is 10 + 5 * (try - 1): 10 at the first and 20 at the third. The sixth would give 35
  // and is cut to 30. Slot "a" finds these settings although its interstitial entry has none, and
  // "b", which is listed nowhere, falls back to the common period.
  EXPECT_EQ(config_.GetRetryRequestTimeout(1, "a"), 10);
  EXPECT_EQ(config_.GetRetryRequestTimeout(3, "a"), 20);
  EXPECT_EQ(config_.GetRetryRequestTimeout(6, "a"), 30);
  EXPECT_EQ(config_.GetRetryRequestTimeout(6, "b"), 1);
}

TEST_F(RulesTest, TheBannerStaysAwayAtFirstAndThroughARoundThatBeganThen) {
  VelmorBannerController banner(config_, 10);
  Apply(R"({"enable_banners": true, "banner_position": "bottom"})");
  EXPECT_FALSE(banner.BannerEnabled());
  // The round begins at 9 seconds, inside the delay of 10. At 11 the delay is over, but that round
  // still keeps the banner away, and only the next one lets it in.
  GetContext().PassRealTime(9);
  banner.OnRoundStart();
  GetContext().PassRealTime(2);
  EXPECT_FALSE(banner.BannerEnabled());
  banner.OnRoundStart();
  EXPECT_TRUE(banner.BannerEnabled());
  // The settings ask for the bottom, but this controller does not follow them there.
  EXPECT_EQ(banner.BannerPosition(), BannerPosition::Top);
  Apply("{}");
  EXPECT_FALSE(banner.BannerEnabled());
}

}  // namespace
}  // namespace ads
