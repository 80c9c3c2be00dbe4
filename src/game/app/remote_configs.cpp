/*
 * Ties the game's config records to their keys in the remote settings. The type is a template
 * argument and the key a plain string, so the compiler cannot notice a key that stands beside the
 * wrong type. Each type is added once; the hard bots' table therefore has a type of its own beside
 * BotHintConfig.
 */
#include "game/app/remote_configs.h"

#include "game/app/feature_settings.h"
#include "game/app/xp_config.h"
#include "game/hint_config.h"

namespace game {

void RegisterRemoteConfigs(liveops::RemoteConfigRegistry& registry) {
  registry.Add<AvatarsCustomisationConfig>("avatars_customisation");
  registry.Add<BannerPrefetchDelay>("");
  registry.Add<ChangeHandPowerupConfig>("change_hand_powerup_settings");
  registry.Add<HapticConfig>("haptic");
  registry.Add<HighBidProbabilityConfig>("");
  registry.Add<BidHintPowerUpConfig>("hint_bid_powerup_settings");
  registry.Add<TrickHintPowerUpConfig>("hint_trick_powerup_settings");
  registry.Add<LeaderboardConfig>("leaderboards_settings");
  registry.Add<PlayedCardsPowerupConfig>("played_cards_powerup_settings");
  registry.Add<PlayerIconAnimationEnabledConfig>("");
  registry.Add<RateUsFlowConfig>("custom_rate_us_flow");
  registry.Add<ReplayRoundConfig>("replay_round_powerup_settings");
  // The code says tram where the remote key says autocomplete.
  registry.Add<TramConfig>("autocomplete_settings");
  registry.Add<XpConfig>("user_xp_settings");
  registry.Add<DynamicDifficultyConfig>("dda_config");
  registry.Add<BotHintConfig>("bot_config");
  registry.Add<BotHardHintConfig>("bot_config_hard");
}

}  // namespace game
