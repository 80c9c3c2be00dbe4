// The player's progress and aids.
#pragma once
#include "engine/i_preferences.h"
#include "game/app/resource_asset_data_source.h"
#include "game/app/save_data_source.h"
#include "host/composers/composer.h"
#include "meta/achievements/achievement_manager.h"
#include "meta/avatars/avatars_customisation_manager.h"
#include "meta/inventory.h"
#include "meta/power_ups/change_hand.h"
#include "meta/power_ups/hint_config_manager.h"
#include "meta/power_ups/played_cards.h"
#include "meta/power_ups/replay_round.h"
#include "meta/progress/experience.h"
#include "meta/progress/statistics.h"
#include "meta/screens/consent_popup.h"
#include "meta/screens/rate_us_flow.h"
#include "sdk/simulated_games_service.h"

namespace host {

struct InventoryComposer : Composer {
  explicit InventoryComposer(game::ISave& save) : inventory(save) {}
  meta::Inventory inventory;
};

// The checker works from the save itself, not from the Inventory object in InventoryComposer.
struct BaseInventoryCheckerComposer : Composer {
  explicit BaseInventoryCheckerComposer(game::ISave& save) : checker(save) {}
  meta::InitialAmountReceiveChecker checker;
};

struct AchievementComposer {
  AchievementComposer(foundation::ILoggerFactory& loggerFactory, game::ISave& save,
                      const foundation::IDateTimeProvider& dateTimeProvider)
      : manager(save, gamesService, loggerFactory.GetLogger({"QLX", "Achivement"}), dateTimeProvider) {}
  void Initialize() { Start(manager); }

  // The constructor passes this to manager without listing it among its initializers. It is built
  // in time only because it is declared first.
  sdk::SimulatedGamesService gamesService;
  meta::AchievementManager manager;
};

struct StatisticsComposer : Composer {
  explicit StatisticsComposer(game::ISave& save) : statistics(save) {}
  meta::PersistentStatistics statistics;
};

// config and state get their values in the constructor, bank and manager at their declarations.
// All four are still built in the order they are declared, so manager, which takes the other
// three, must stay last.
struct AvatarsCustomisationManagerComposer {
  AvatarsCustomisationManagerComposer(liveops::IRemoteConfigProvider& remoteConfig, game::ISave& save)
      : config(remoteConfig, meta::AvatarsCustomisationConfig{}),
        state(meta::AvatarsCustomisationManager::StateKey, save) {}
  void Initialize() { Start(manager); }

  ConfigSource<meta::AvatarsCustomisationConfig> config;
  // Needs engine::IResources in the context when the composer is made.
  game::ResourceAssetDataSource<meta::AvatarsBank> bank{meta::AvatarsCustomisationManager::BankPath,
                                                        base::Context::Current().Get<engine::IResources>()};
  game::SaveDataSource<meta::AvatarsCustomisationManagerState> state;
  meta::AvatarsCustomisationManager manager{config, bank, state};
};

// Adds nothing to its base but a type of its own. The using line is needed because a derived
// struct doesn't inherit constructors by itself.
struct XpComposer : ConfiguredComposer<meta::XpConfigManager, meta::XpConfig> {
  using ConfiguredComposer::ConfiguredComposer;
};

struct RateUsComposer : ConfiguredComposer<meta::RateUsFlowController, meta::RateUsFlowConfig> {
  using ConfiguredComposer::ConfiguredComposer;
};

// This and the next two differ only in their pair of manager and config types. HintComposer is
// written out in full because its manager takes two configs.
struct ChangeHandComposer : ConfiguredComposer<meta::ChangeHandPowerUpManager, meta::ChangeHandPowerupConfig> {
  using ConfiguredComposer::ConfiguredComposer;
};
struct PlayedCardsComposer : ConfiguredComposer<meta::PlayedCardsConfigManager, meta::PlayedCardsPowerupConfig> {
  using ConfiguredComposer::ConfiguredComposer;
};
struct ReplayRoundPowerupComposer : ConfiguredComposer<meta::ReplayRoundPowerupManager, meta::ReplayRoundConfig> {
  using ConfiguredComposer::ConfiguredComposer;
};

struct HintComposer {
  HintComposer(liveops::IRemoteConfigProvider& remoteConfig, meta::PowerUpServices services)
      : bid(remoteConfig, meta::BidHintPowerUpConfig{unlimited}),
        trick(remoteConfig, meta::TrickHintPowerUpConfig{unlimited}),
        manager(bid, trick, services) {}
  void Initialize() { Start(manager); }

  // The one starting value for both hints, enabled and with free at 2, so a change here reaches
  // bid and trick alike. Being static, it is ready before they are built, wherever it stands among
  // the members.
  static constexpr meta::IPowerUpConfig unlimited{.enabled = true, .free = 2};
  ConfigSource<meta::BidHintPowerUpConfig> bid;
  ConfigSource<meta::TrickHintPowerUpConfig> trick;
  meta::HintConfigManager manager;
};

// The popups that are this game's own. Its question for a rating takes the place of every app's.
struct VelmorPopupManagerComposer {
  // Registers its popups at once, so the popup manager and the rateUs controller must exist by
  // now. If popupManager is the one in PopupsComposer, ui::RateUsPopup is already registered
  // there, as that constructor does it.
  VelmorPopupManagerComposer(ui::IPopupManager& popupManager, liveops::IRemoteConfigProvider& remoteConfig,
                             foundation::IDataRegulationsInfoProvider& dataRegulations,
                             foundation::ILoggerFactory& loggerFactory, game::ISave& save,
                             const meta::RateUsFlowController& rateUs, analytics::IAnalytics& analytics,
                             ui::INavigation& navigation)
      : config(remoteConfig) {
    // Both popups get a pointer to config, a member of this composer, so the composer must stay in
    // place for as long as they use it.
    popupManager.RegisterPopup(
        std::make_shared<meta::VelmorNativeGdprPopup>(&config, dataRegulations, navigation, analytics, loggerFactory));
    popupManager.RegisterPopup(std::make_shared<meta::VelmorRateUsPopup>(
        &config, loggerFactory, ui::NativeReviewPlugin::Create(), save, rateUs));
  }
  // Touches the preferences alone and none of the members. The popups are registered by the time
  // it runs, since the constructor did that.
  void Initialize() {
    meta::VelmorNativeGdprPopup::AssumeItApplies(base::Context::Current().Get<engine::IPreferences>());
  }

  ConfigSource<ui::PopupTriggerConfig> config;
};

}  // namespace host
