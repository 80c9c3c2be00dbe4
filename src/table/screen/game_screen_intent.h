#pragma once
#include <functional>
#include <memory>
#include <string>

#include "ads/i_ad_manager.h"
#include "analytics/i_analytics.h"
#include "analytics/i_event_names.h"
#include "device/i_haptics.h"
#include "device/i_sound.h"
#include "game/app/app_data.h"
#include "game/app/settings.h"
#include "game/flow/action_records.h"
#include "game/i_save.h"
#include "game/kernel/game.h"
#include "leaderboards/i_leaderboards.h"
#include "meta/i_avatars.h"
#include "meta/i_rewarded_ad_item_provider.h"
#include "meta/i_statistics.h"
#include "meta/i_user_attributes.h"
#include "ui/adaptation/padding.h"

namespace support {
class IVelmorZendeskManager;
}

namespace game {
class SessionLengthProvider;
class TramManager;
}  // namespace game

namespace meta {
class RateUsFlowController;
}

namespace table {

namespace Screens = analytics::VelmorScreenNames;

// What a game needs of the app around it; all of it lives as long as the app.
struct GameScreenServices {
  game::ISettings& settings;
  game::ISave& save;
  game::AppData& appData;
  analytics::IAnalytics& analytics;
  ads::IAdManager& adManager;
  device::ISoundManager& soundManager;
  device::IHapticFeedbackManager& hapticManager;
  meta::IStatistics& statistics;
  meta::IAvatars& avatarsCustomisationManager;
  leaderboards::ILeaderboards& leaderboards;
  meta::IUserAttributes& userAttributes;
  game::TramManager& tramManager;
  meta::RateUsFlowController& rateUsFlowController;
  game::SessionLengthProvider& sessionLengthProvider;
  engine::Ref<ui::BannerUiPaddingInPixels> bannerOffset;
  // Earn one kind of item each.
  meta::IRewardedAdItemProvider& rewardedTrickHintProvider;
  meta::IRewardedAdItemProvider& rewardedBidHintProvider;
  meta::IRewardedAdItemProvider& rewardedChangeHandPowerUpProvider;
  meta::IRewardedAdItemProvider& rewardedReplayRoundPowerUpProvider;
  meta::IRewardedAdItemProvider& rewardedPlayedCardsProvider;
  std::string buildNumber;
  std::function<void(std::string source)> newGame;           // the source says who wanted it
  support::IVelmorZendeskManager* zendeskManager = nullptr;  // nobody helps without one
};

// What every game screen is told: the services, and the game that it shows. One for the whole life of the app; it
// follows the configuration of the running game.
class GameScreenIntent : public GameScreenServices, public game::IActionHandler<game::ConfigChangeActionResult> {
 public:
  explicit GameScreenIntent(GameScreenServices services) : GameScreenServices(std::move(services)) {}

  std::shared_ptr<game::Config> gameConfig;
  std::shared_ptr<game::ActionRegistry> actionRegistry;  // keeps its game

  void Handle(const game::ConfigChangeActionResult& result) override { gameConfig = result.config; }
};

}  // namespace table
