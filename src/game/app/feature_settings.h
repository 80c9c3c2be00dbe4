#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>

#include "base/record.h"

// The settings that switch and tune the game's features from afar. Absent members are off, zero or missing; what to do
// without a record is for its reader to say.
namespace game {

// How a power-up is given away.
struct IPowerUpConfig {
  bool enabled = false;
  bool rewardedEnabled = false;
  std::int32_t free = 0;
  std::int32_t countPerAd = 0;

  static constexpr base::Named names[] = {{"free", "initial_amount"}};
};
BOOST_DESCRIBE_STRUCT(IPowerUpConfig, (), (enabled, rewardedEnabled, free, countPerAd))

struct BidHintPowerUpConfig : IPowerUpConfig {};
BOOST_DESCRIBE_STRUCT(BidHintPowerUpConfig, (IPowerUpConfig), ())
struct TrickHintPowerUpConfig : IPowerUpConfig {};
BOOST_DESCRIBE_STRUCT(TrickHintPowerUpConfig, (IPowerUpConfig), ())
struct ChangeHandPowerupConfig : IPowerUpConfig {};
BOOST_DESCRIBE_STRUCT(ChangeHandPowerupConfig, (IPowerUpConfig), ())
struct PlayedCardsPowerupConfig : IPowerUpConfig {};
BOOST_DESCRIBE_STRUCT(PlayedCardsPowerupConfig, (IPowerUpConfig), ())
struct ReplayRoundConfig : IPowerUpConfig {};
BOOST_DESCRIBE_STRUCT(ReplayRoundConfig, (IPowerUpConfig), ())

struct AvatarsCustomisationConfig {
  bool enabled = false;
};
BOOST_DESCRIBE_STRUCT(AvatarsCustomisationConfig, (), (enabled))

struct BannerPrefetchDelay {
  std::int32_t delay = 0;

  static constexpr base::Named names[] = {{"delay", "ads_banner_prefetch_delay"}};
};
BOOST_DESCRIBE_STRUCT(BannerPrefetchDelay, (), (delay))

struct HapticConfig {
  bool enabled = false;
  bool defaultToggleValue = false;

  static constexpr base::Named names[] = {{"defaultToggleValue", "toggle_default_value"}};
};
BOOST_DESCRIBE_STRUCT(HapticConfig, (), (enabled, defaultToggleValue))

struct HighBidProbabilityConfig {
  std::int32_t probability = 0;  // percent

  static constexpr base::Named names[] = {{"probability", "high_bid_seed_probability"}};
};
BOOST_DESCRIBE_STRUCT(HighBidProbabilityConfig, (), (probability))

struct PlayerIconAnimationEnabledConfig {
  bool enabled = false;

  static constexpr base::Named names[] = {{"enabled", "players_icons_animation_enabled"}};
};
BOOST_DESCRIBE_STRUCT(PlayerIconAnimationEnabledConfig, (), (enabled))

struct RateUsFlowConfig {
  bool enabled = false;
  std::int32_t triggerWinCount = 0;
  std::int32_t cooldownWinCount = 0;
  std::int32_t customPopupCap = 0;
  std::int32_t nativePopupCap = 0;

  static constexpr base::Named names[] = {{"customPopupCap", "cap_custom_rate_us"},
                                          {"nativePopupCap", "cap_native_ios_rate_us"}};
};
BOOST_DESCRIBE_STRUCT(RateUsFlowConfig, (),
                      (enabled, triggerWinCount, cooldownWinCount, customPopupCap, nativePopupCap))

// What the settings screen offers of the autocomplete. Games only care for the player's choice.
struct TramConfig {
  static constexpr std::int32_t MinHandSize = 2;
  static constexpr std::int32_t MaxHandSize = 5;

  bool enabled = false;
  bool showToggle = false;
};
BOOST_DESCRIBE_STRUCT(TramConfig, (), (enabled, showToggle))

struct LeaderboardConfig {
  std::int32_t unlockLevel = 0;
};
BOOST_DESCRIBE_STRUCT(LeaderboardConfig, (), (unlockLevel))

// How the strength of the opponents follows the player's results.
struct DynamicDifficultyConfig {
  bool enabled = false;
  std::int32_t avgGamesNumber = 0;  // the latest games that count
  std::int32_t minGamesPlayed = 0;
  float gdsLowerThreshold = 0;  // the opponents get weaker below it
  float gdsUpperThreshold = 0;  // and stronger above it
  std::int32_t avgScoreMarginLowerThreshold = 0;
  std::int32_t avgScoreMarginUpperThreshold = 0;
  float winRateWeight = 0;
  std::int32_t cooldown = 0;  // games
};
BOOST_DESCRIBE_STRUCT(DynamicDifficultyConfig, (),
                      (enabled, avgGamesNumber, minGamesPlayed, gdsLowerThreshold, gdsUpperThreshold,
                       avgScoreMarginLowerThreshold, avgScoreMarginUpperThreshold, winRateWeight, cooldown))

}  // namespace game
