#pragma once
#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "game/app/app_data.h"
#include "game/app/game_services.h"
#include "game/app/settings.h"
#include "game/deal/high_bid_seed_manager.h"
#include "game/i_save.h"
#include "game/kernel/game.h"

namespace game {

class GameLoader;

// Where the features of other rooms stand in a game, in the order in which they hear of everything.
enum class FeaturePlace {
  GameStat,
  ReplayRound,
  ChangeHand,
  DynamicDifficulty,
  BidHint,
  TrickHint,
  BidTutorial,
  BidTutorialAnalytics,
  Xp,
  LevelUp,
  Tram,
  PlayedCards,
  GameSaver,
  AppsflyerEventsTracking,
  Pause,
  AppFunctionalityTracking,
  AchievementTracker,
  GameplayTracking,
};

// The one place where games are made: from the player's settings, from a configuration, from the save. A game comes
// ready to start and belongs to the caller.
class GameFactory {
 public:
  using Source = std::optional<std::string>;  // why a game is started
  using FeatureMaker = std::function<std::shared_ptr<IFeature>()>;

  GameFactory(ISave& save, const ISettings& settings, AppData& appData, const HighBidSeedManager& highBidSeedManager,
              IGameServices& services);

  // Each place has one maker. It is asked once per game, if the game's configuration wants the feature; a place without
  // a maker stays empty.
  void SetFeature(FeaturePlace place, FeatureMaker maker) { makers_[place] = std::move(maker); }
  // Hears the events of every normal game, after all features.
  void Subscribe(Listener& handler) { subscribers_.push_back(&handler); }

  std::shared_ptr<Config> CreateConfig(Source source) const;
  std::shared_ptr<Config> CreateOnboardingConfig(Source source) const;
  std::shared_ptr<Config> CreateBidOnboardingConfig(Source source) const;

  std::shared_ptr<Game> CreateNormal(std::shared_ptr<Config> config) const;
  // What a normal game is dealt from, unless its configuration says so already.
  static void DrawSeed(Config& config);
  // A new game when none is saved. Throws when the saved one can't be read.
  std::shared_ptr<Game> ResumeNormal() const { return ResumeNormal(save_); }
  std::shared_ptr<Game> ResumeNormal(const ISave& save) const;

  // The tutorial.
  std::shared_ptr<Game> CreateOnboarding(std::shared_ptr<Config> config) const;
  std::shared_ptr<Game> ResumeOnboarding() const;

 private:
  std::shared_ptr<IBotHintConfig> CreatePlayersHintConfig() const;
  std::shared_ptr<Config> LoadConfig(const GameLoader& loader) const;
  std::shared_ptr<Game> CreateNormalSkeleton(std::shared_ptr<Config> config) const;
  std::shared_ptr<Game> CreateOnboardingSkeleton(std::shared_ptr<Config> config) const;
  void AddFeature(Game& game, FeaturePlace place) const;

  ISave& save_;
  const ISettings& settings_;
  AppData& appData_;
  const HighBidSeedManager& highBidSeedManager_;
  IGameServices& services_;
  std::map<FeaturePlace, FeatureMaker> makers_;
  std::vector<Listener*> subscribers_;
};

}  // namespace game
