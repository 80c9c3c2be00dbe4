// The card game's own modules, over the player's save and the remote settings.
#pragma once
#include "analytics/tracking/game_tracking.h"
#include "bots/game/computer_players.h"
#include "engine/storage/folders.h"
#include "game/app/app_data.h"
#include "game/app/game_factory.h"
#include "game/app/session_length_provider.h"
#include "game/app/settings.h"
#include "game/app/tram_manager.h"
#include "game/deal/high_bid_seed_manager.h"
#include "game/kernel/save.h"
#include "host/composers/composer.h"
#include "meta/game_features.h"

namespace host {

struct SaveComposer : Composer {
  // The preferences are looked up when the composer is made, so the context must have them by
  // then.
  game::PrefsSave save{base::Context::Current().Get<engine::IPreferences>()};
};

struct SettingsComposer : Composer {
  explicit SettingsComposer(game::ISave& save) : settings(save) {}
  game::Settings settings;
};

struct AppDataComposer : Composer {
  explicit AppDataComposer(game::ISave& save) : appData(save) {}
  game::AppData appData;
};

// ConfiguredComposer without arguments means the base just written, so its constructors are
// inherited without naming the manager and config types again.
struct TramComposer : ConfiguredComposer<game::TramManager, game::TramConfig> {
  using ConfiguredComposer::ConfiguredComposer;
};

// The manager is built from config and loader, so it has to stay the last member. The loader gets
// the streaming folder from the context, which must hold engine::Folders when this is made.
struct HighBidComposer {
  HighBidComposer(liveops::IRemoteConfigProvider& remoteConfig, liveops::IFileDownloader& fileDownloader)
      : config(remoteConfig, game::HighBidProbabilityConfig{}),
        loader(fileDownloader, base::Context::Current().Get<engine::Folders>().Streaming()),
        highBidSeedManager(config, loader) {}
  void Initialize() { Start(highBidSeedManager); }

  ConfigSource<game::HighBidProbabilityConfig> config;
  game::SeedBankLoader loader;
  game::HighBidSeedManager highBidSeedManager;
};

// How well the computer players play; `hard` if the player wants it.
struct DifficultyAdjustmentComposer {
  DifficultyAdjustmentComposer(liveops::IRemoteConfigProvider& remoteConfig, foundation::ILoggerFactory& loggerFactory,
                               game::ISave& save, const game::ISettings& settings);
  void Initialize() { Start(manager); }

  // The manager takes the general config and the hints for normal and hard play as three separate
  // sources. All of them must stay above it, because it is built with them.
  ConfigSource<bots::DynamicDifficultyConfig> config;
  ConfigSource<game::BotHintConfig> normal;
  ConfigSource<game::BotHardHintConfig> hard;
  bots::DynamicDifficultyAdjustmentManager manager;
};

struct SessionLengthProviderComposer : Composer {
  SessionLengthProviderComposer(const foundation::ISessionInfoProvider& sessionInfo, game::ISave& save)
      : sessionLengthProvider(sessionInfo, save) {}
  game::SessionLengthProvider sessionLengthProvider;
};

// Seats the computer players, and knows what else new games have.
class GameServices : public bots::AdaptiveComputerPlayers {
 public:
  // features comes by value and is kept as a copy, so later changes to the caller's object don't
  // show here. remoteConfig is kept by reference and must live as long as this object.
  GameServices(bots::DynamicDifficultyAdjustmentManager& difficulty, meta::GameFeatures features,
               liveops::IRemoteConfigProvider& remoteConfig, foundation::ILogger& mistakes)
      : AdaptiveComputerPlayers(difficulty, &mistakes), features_(features), remoteConfig_(remoteConfig) {}
  // Keeps nothing between calls: it starts from an empty FeatureSwitches, lets features_ fill it
  // and asks the remote settings for the rest.
  game::FeatureSwitches Switches() const override;

 private:
  meta::GameFeatures features_;
  liveops::IRemoteConfigProvider& remoteConfig_;
};

// The constructor also adds the features and subscribes the listeners, so the factory is complete
// once it returns, and there is no Initialize here to call for that.
struct GameFactoryComposer : Composer {
  GameFactoryComposer(const game::ISettings& settings, game::AppData& appData,
                      const game::HighBidSeedManager& highBidSeedManager,
                      bots::DynamicDifficultyAdjustmentManager& difficulty, const meta::GameFeatures& features,
                      const analytics::GameTracking& tracking, game::Listener& rateUsFlow, game::Listener& leaderboards,
                      liveops::IRemoteConfigProvider& remoteConfig, foundation::ILoggerFactory& loggerFactory);

  // Must stay above gameFactory, whose constructor is given it. That order also destroys the
  // factory first, while the services still exist.
  GameServices services;
  game::GameFactory gameFactory;
};

}  // namespace host
