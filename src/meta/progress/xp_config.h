/*
 * Holds the settings for player experience: the levels, and the rewards for finishing classic
 * games to 250 or 500 points. The members are described to Boost, and the names tables pair them
 * with the differing keys of the outside data. Validate then tells whether the required parts have
 * arrived.
 */
#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <optional>
#include <vector>

#include "base/record.h"
#include "device/i_reward.h"
#include "foundation/i_validatable.h"

namespace meta {

struct XpLevelConfig {
  std::int32_t level = 0;
  std::int32_t xpToNextLevel = 0;
  std::vector<device::Reward> rewards;

  static constexpr base::Named names[] = {{"level", "level_index"}, {"xpToNextLevel", "xp_to_unlock"}};
};
BOOST_DESCRIBE_STRUCT(XpLevelConfig, (), (level, xpToNextLevel, rewards))

struct XpConfig {
  bool enabled = false;
  // Optional keeps a missing list apart from an empty one: Validate reports the first and accepts
  // the second.
  std::optional<std::vector<XpLevelConfig>> levelConfigs;
  std::optional<device::Reward> classicGameRewardTwoHundredFifty;
  std::optional<device::Reward> classicGameRewardFiveHundred;
  std::optional<device::Reward> hardClassicGameRewardTwoHundredFifty;  // without one the classic reward counts
  std::optional<device::Reward> hardClassicGameRewardFiveHundred;

  // Adds errors to the result and changes nothing here. It checks even when enabled is false, and
  // it leaves absent hard rewards unreported, as these are allowed to be missing.
  void Validate(foundation::ValidationResult& result) const;

  static constexpr base::Named names[] = {{"enabled", "user_xp_enabled"},
                                          {"levelConfigs", "levels_xp_config"},
                                          {"classicGameRewardTwoHundredFifty", "classic_250_game_xp_reward"},
                                          {"classicGameRewardFiveHundred", "classic_500_game_xp_reward"},
                                          {"hardClassicGameRewardTwoHundredFifty", "hard_classic_250_game_xp_reward"},
                                          {"hardClassicGameRewardFiveHundred", "hard_classic_500_game_xp_reward"}};
};
BOOST_DESCRIBE_STRUCT(XpConfig, (),
                      (enabled, levelConfigs, classicGameRewardTwoHundredFifty, classicGameRewardFiveHundred,
                       hardClassicGameRewardTwoHundredFifty, hardClassicGameRewardFiveHundred))

}  // namespace meta
