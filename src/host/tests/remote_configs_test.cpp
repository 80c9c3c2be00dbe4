/*
 * Checks how the registered remote configs are read and validated. The fixture fills one registry;
 * DefinitionOf() picks a definition out of it by C++ type, and Read() runs that definition's
 * reader on a JSON text and expects no problems. One test covers the remote names of fields, the
 * other the experience config with its validation.
 */
#include "host/remote_configs.h"

#include <gtest/gtest.h>

#include "game/app/game_services.h"
#include "game/deal/high_bid_seed_manager.h"
#include "meta/power_ups/hint_config_manager.h"
#include "meta/progress/xp_config.h"

namespace host {
namespace {

class RemoteConfigsTest : public ::testing::Test {
 protected:
  RemoteConfigsTest() { RegisterRemoteConfigs(registry_); }

  template <class T>
  const liveops::RemoteConfigDefinition& DefinitionOf() const {
    // T has to be registered, since the search result is dereferenced as it comes.
    return *std::ranges::find(registry_.ConfigDefinitions(), std::type_index(typeid(T)),
                              &liveops::RemoteConfigDefinition::configType);
  }
  template <class T>
  T Read(std::string_view text) const {
    base::Problems problems;
    auto config = DefinitionOf<T>().read(base::ParseJson(text).value, problems);
    EXPECT_EQ(base::TextOf(problems), "");
    // The reader hides the type of what it made; the cast holds because the definition was looked
    // up by the same T.
    return *std::static_pointer_cast<T>(config);
  }

  liveops::RemoteConfigRegistry registry_;
};

TEST_F(RemoteConfigsTest, RecordsAreReadByTheirRemoteNames) {
  EXPECT_EQ(DefinitionOf<meta::BidHintPowerUpConfig>().key, "hint_bid_powerup_settings");
  // "more" is there to show that an extra name isn't reported as a problem.
  auto hints = Read<meta::BidHintPowerUpConfig>(
      R"({"enabled": true, "rewarded_enabled": true, "initial_amount": 2, "count_per_ad": 1, "more": 0})");
  EXPECT_TRUE(hints.enabled && hints.rewardedEnabled);
  EXPECT_EQ(hints.free, 2);
  EXPECT_EQ(hints.countPerAd, 1);

  EXPECT_EQ(DefinitionOf<game::HighBidProbabilityConfig>().key, "");
  EXPECT_EQ(Read<game::HighBidProbabilityConfig>(R"({"high_bid_seed_probability": 100})").probability, 100);
  // "enabled" isn't this field's remote name, so the value stays false, again without a problem.
  EXPECT_FALSE(Read<game::PlayerIconAnimationEnabledConfig>(R"({"enabled": true})").enabled);
}

TEST_F(RemoteConfigsTest, ExperienceNeedsItsLevelsAndClassicRewards) {
  auto xp = Read<meta::XpConfig>(R"({"user_xp_enabled": true,
      "levels_xp_config": [{"level_index": 2, "xp_to_unlock": 50, "rewards": [{"internal_id": "hint", "quantity": 3}]}],
      "classic_250_game_xp_reward": {"id": 1, "quantity": 5000000000}})");
  // The quantity below, 5000000000, doesn't fit into 32 bits, so it also checks that rewards are
  // read with 64.
  EXPECT_TRUE(xp.enabled);
  EXPECT_EQ(xp.levelConfigs->at(0).rewards.at(0).quantity, 3);
  EXPECT_EQ(xp.classicGameRewardTwoHundredFifty->quantity, 5000000000);
  EXPECT_FALSE(xp.classicGameRewardTwoHundredFifty->rewards);

  foundation::ValidationResult result;
  // Only the reward for 250 was given, so exactly the one for 500 is missed.
  DefinitionOf<meta::XpConfig>().validate(&xp, result);
  EXPECT_EQ(result.Errors(), std::vector<std::string>{"ClassicGameRewardFiveHundred is null"});
}

}  // namespace
}  // namespace host
