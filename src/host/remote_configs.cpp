/*
 * Fills the registry of remote settings with one entry for each record type, joined to the key
 * under which its part of the document stands. Some records have a part of their own, others share
 * the whole document and pick their fields from it. Nothing is read or checked here; the function
 * only declares what the registry is to look for.
 */
#include "host/remote_configs.h"

#include "ads/banner_prefetch_delay.h"
#include "ads/known/ads_config.h"
#include "ads/reports/revenue_trackers.h"
#include "ads/reports/time_frame.h"
#include "analytics/attribution/adjust_config.h"
#include "analytics/attribution/appsflyer_config.h"
#include "analytics/i_analytics_proxy.h"
#include "analytics/telemetry/telemetry.h"
#include "bots/game/dynamic_difficulty_adjustment_manager.h"
#include "device/haptics/haptic_feedback_manager.h"
#include "device/localisation/localisation_service.h"
#include "device/notifications/push_notifications_popups.h"
#include "foundation/app/app_info_provider.h"
#include "game/app/game_services.h"
#include "game/app/tram_manager.h"
#include "game/deal/high_bid_seed_manager.h"
#include "leaderboards/leaderboard_config.h"
#include "meta/avatars/avatars_customisation_manager.h"
#include "meta/power_ups/change_hand.h"
#include "meta/power_ups/hint_config_manager.h"
#include "meta/power_ups/played_cards.h"
#include "meta/power_ups/replay_round.h"
#include "meta/progress/xp_config.h"
#include "meta/screens/rate_us_flow_controller.h"
#include "ui/popups/popup_trigger_config.h"
#include "ui/tech_art_proxy.h"

namespace host {

void RegisterRemoteConfigs(liveops::RemoteConfigRegistry& registry) {
  // Several records are registered with this same key. They are told apart by their type, so they
  // can share it without getting in each other's way.
  constexpr auto wholeDocument = "";
  // Named so that the call that uses it can be understood without looking up the parameter.
  constexpr bool isRequired = true;

  registry.Add<meta::AvatarsCustomisationConfig>("avatars_customisation");
  registry.Add<ads::BannerPrefetchDelay>(wholeDocument);
  registry.Add<meta::ChangeHandPowerupConfig>("change_hand_powerup_settings");
  registry.Add<bots::DynamicDifficultyConfig>("dda_config");
  registry.Add<device::HapticConfig>("haptic");
  registry.Add<game::HighBidProbabilityConfig>(wholeDocument);
  // The two bot records have keys that differ by one ending. Keys are plain text, so exchanging
  // them would still compile, and each record would be read from the other's part.
  registry.Add<game::BotHardHintConfig>("bot_config_hard");
  registry.Add<game::BotHintConfig>("bot_config");
  registry.Add<meta::BidHintPowerUpConfig>("hint_bid_powerup_settings");
  registry.Add<meta::TrickHintPowerUpConfig>("hint_trick_powerup_settings");
  registry.Add<leaderboards::LeaderboardConfig>("leaderboards_settings");
  registry.Add<meta::PlayedCardsPowerupConfig>("played_cards_powerup_settings");
  registry.Add<game::PlayerIconAnimationEnabledConfig>(wholeDocument);
  registry.Add<meta::RateUsFlowConfig>("custom_rate_us_flow");
  registry.Add<meta::ReplayRoundConfig>("replay_round_powerup_settings");
  registry.Add<game::TramConfig>("autocomplete_settings");
  registry.Add<meta::XpConfig>("user_xp_settings");
  registry.Add<ads::RevenueThresholdConfig>(wholeDocument);
  registry.Add<ads::TimeFrameConfig>(wholeDocument);
  registry.Add<analytics::AnalyticsRemoteConfig>(wholeDocument);
  registry.Add<analytics::HostFirebaseConfig>("firebase_config");
  registry.Add<foundation::DebugConfig>("debug");
  // This key is declared by the record's own type, as is that of AdsConfig below. Changing it
  // there is enough; a copy of the text here could drift away from it.
  registry.Add<analytics::AdjustRemoteConfig>(analytics::AdjustRemoteConfig::RemoteConfigKey);
  registry.Add<analytics::AttributionConfig>(wholeDocument);
  // The only record here that is marked as required. The other calls leave that parameter at its
  // default.
  registry.Add<device::LocalizationConfigInfo>("configs.localizations", isRequired);
  registry.Add<ui::PopupTriggerConfig>("popups");
  registry.Add<device::PushNotificationsPopupConfig>(wholeDocument);
  // These settings have a key of their own, while AppsflyerRemoteConfig in the next line reads
  // from the whole document.
  registry.Add<analytics::AppsFlyerCustomRetentionEventSettings>("appsflyer_retention_event_settings");
  registry.Add<analytics::AppsflyerRemoteConfig>(wholeDocument);
  registry.Add<analytics::TelemetryConfig>("telemetry");
  registry.Add<ads::AdsConfig>(ads::AdsConfig::RemoteConfigKey);
  registry.Add<ui::DpiOverridesConfig>("ios_screen_dpi_overrides");
}

}  // namespace host
