/*
 * Puts together the game factory, the manager of the bots' difficulty and the feature switches.
 * The factory's composer builds its services first and the factory from them; then the services,
 * the meta features and the tracking each add to the factory before the two listeners subscribe.
 * The switches are worked out anew on each request.
 */
#include "host/composers/game.h"

#include "game/flow/tram_feature.h"

namespace host {

DifficultyAdjustmentComposer::DifficultyAdjustmentComposer(liveops::IRemoteConfigProvider& remoteConfig,
                                                           foundation::ILoggerFactory& loggerFactory, game::ISave& save,
                                                           const game::ISettings& settings)
    : config(remoteConfig),
      normal(remoteConfig),
      hard(remoteConfig),
      manager(config, normal, hard, save, settings, &loggerFactory.GetLogger({"DDA"})) {}

game::FeatureSwitches GameServices::Switches() const {
  game::FeatureSwitches switches;
  features_.AddTo(switches);
  // Get can give null, and the switch is then off. It is set after AddTo, so this value wins over
  // one that features_ may have put there.
  const auto animations = remoteConfig_.Get<game::PlayerIconAnimationEnabledConfig>();
  switches.playerIconsAnimations = animations && animations->enabled;
  return switches;
}

GameFactoryComposer::GameFactoryComposer(const game::ISettings& settings, game::AppData& appData,
                                         const game::HighBidSeedManager& highBidSeedManager,
                                         bots::DynamicDifficultyAdjustmentManager& difficulty,
                                         const meta::GameFeatures& features, const analytics::GameTracking& tracking,
                                         game::Listener& rateUsFlow, game::Listener& leaderboards,
                                         liveops::IRemoteConfigProvider& remoteConfig,
                                         foundation::ILoggerFactory& loggerFactory)
    : services(difficulty, features, remoteConfig, loggerFactory.GetLogger({"BOT_ERROR"})),
      gameFactory(features.save, settings, appData, highBidSeedManager, services) {
  services.AddFeaturesTo(gameFactory);
  features.AddTo(gameFactory);
  tracking.AddTo(gameFactory);
  // The lambda can run long after this constructor, so settings and the logger, both captured by
  // reference, must outlive its use. Each call makes a new TramFeature.
  gameFactory.SetFeature(game::FeaturePlace::Tram, [&settings, &log = loggerFactory.GetLogger()] {
    return std::make_shared<game::TramFeature>(settings, &log);
  });
  gameFactory.Subscribe(rateUsFlow);
  gameFactory.Subscribe(leaderboards);
}

}  // namespace host
