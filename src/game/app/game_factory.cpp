/*
 * Builds games in stages. A configuration is filled from the settings, the save and the services,
 * or loaded from a save; a skeleton method then makes a Game from it and adds rules, actions,
 * input, states and features. ReadyToStart attaches the functions that enter the first state and
 * end the game, so no state is entered until the caller calls start. Resuming also loads the
 * model, and falls back to a new game when there is no current round. Makers and subscribers have
 * to be set before a game is made, because they are read only then.
 */
#include "game/app/game_factory.h"

#include <utility>

#include "base/context.h"
#include "game/app/game_config.h"
#include "game/deal/round_seed_provider.h"
#include "game/flow/bid_tutorial.h"
#include "game/flow/game_input.h"
#include "game/flow/game_states.h"
#include "game/flow/onboarding_states.h"
#include "game/flow/tram_feature.h"
#include "game/persistence/game_loader.h"
#include "game/persistence/game_saver.h"
#include "game/rules/core_add_on.h"
#include "game/rules/game_rules.h"
#include "game/rules/scoring.h"

namespace game {
namespace {

// Stands in for a key where no switch is asked for. Wants compares with it before any lookup,
// since a null pointer names no entry.
constexpr const char* always = nullptr;

struct PlacedFeature {
  FeaturePlace place;
  const char* key;  // of the configuration, which says whether the game has the feature
};
// Features are registered in the order of these rows. Two rows may share a key, as Xp and LevelUp
// do, and then come and go together.
constexpr PlacedFeature normalFeatures[] = {{FeaturePlace::GameStat, always},
                                            {FeaturePlace::ReplayRound, GameConfig::ReplayRoundEnabledKey},
                                            {FeaturePlace::ChangeHand, GameConfig::ChangeHandKey},
                                            {FeaturePlace::DynamicDifficulty, GameConfig::DdaAdjustmentKey},
                                            {FeaturePlace::BidHint, GameConfig::BidHintKey},
                                            {FeaturePlace::TrickHint, GameConfig::TrickHintKey},
                                            {FeaturePlace::BidTutorial, GameConfig::BidTutorialKey},
                                            {FeaturePlace::BidTutorialAnalytics, GameConfig::BidTutorialKey},
                                            {FeaturePlace::Xp, GameConfig::XpKey},
                                            {FeaturePlace::LevelUp, GameConfig::XpKey},
                                            {FeaturePlace::Tram, GameConfig::TramEnabledKey},
                                            {FeaturePlace::PlayedCards, GameConfig::PlayedCardsPowerupEnabledKey},
                                            {FeaturePlace::GameSaver, always},
                                            {FeaturePlace::AppsflyerEventsTracking, always},
                                            {FeaturePlace::Pause, always},
                                            {FeaturePlace::AchievementTracker, always},
                                            {FeaturePlace::GameplayTracking, always}};

// A bool entry has to be true, but a DdaAdjustment only has to exist: even
// DdaAdjustment::Unchanged brings the feature in.
bool Wants(const Config& config, const char* key) {
  return key == always || config.Get<bool>(key) || config.ContainsKey<DdaAdjustment>(key);
}

// Without a source the entry is still written, with an empty Value.
Value SourceValue(GameFactory::Source source) { return source ? Value(*std::move(source)) : Value(); }

// Ends the game, once; also one that is won, but whose result the player hasn't closed.
std::function<void()> LeaveOf(Game& game) {
  // The game stores this function itself, so it captures a plain reference; a shared pointer would
  // make the game own itself and never be freed.
  return [&game] {
    // Holds the game until the switch is over, even if its last other owner lets go meanwhile.
    auto alive = game.KeepAlive();
    game.views.DontWait();
    if (!dynamic_cast<FinishState*>(game.states.Current())) game.states.SwitchTo<FinishState>();
  };
}

// TFirstState is where start leads: a start state for a new game, a resume state for a loaded one,
// whose model must be in place by then.
template <class TFirstState>
std::shared_ptr<Game> ReadyToStart(std::shared_ptr<Game> game) {
  game->start = [&game = *game] { game.states.SwitchTo<TFirstState>(); };
  game->leave = LeaveOf(*game);
  return game;
}

}  // namespace

GameFactory::GameFactory(ISave& save, const ISettings& settings, AppData& appData,
                         const HighBidSeedManager& highBidSeedManager, IGameServices& services)
    : save_(save),
      settings_(settings),
      appData_(appData),
      highBidSeedManager_(highBidSeedManager),
      services_(services) {
  SetFeature(FeaturePlace::BidTutorial, [&appData] { return std::make_shared<BidTutorialFeature>(appData); });
  SetFeature(FeaturePlace::Tram, [&settings] { return std::make_shared<TramFeature>(settings); });
  // Bound to the factory's own save, so a game that ResumeNormal reads from another save is still
  // given a saver for this one.
  SetFeature(FeaturePlace::GameSaver, [&save] { return std::make_shared<GameSaver>(save); });
}

// The assignment from ErrorsOf replaces only the IBotHintConfig part; the object stays a
// BotHardHintConfig or BotHintConfig as created.
std::shared_ptr<IBotHintConfig> GameFactory::CreatePlayersHintConfig() const {
  bool isHard = settings_.HardModeEnabled();
  std::shared_ptr<IBotHintConfig> table;
  if (isHard)
    table = std::make_shared<BotHardHintConfig>();
  else
    table = std::make_shared<BotHintConfig>();
  *table = services_.ErrorsOf(isHard);

  bool isBeginner = IsOnboardingRoundsEnabled(save_);
  // A seat that the services left empty gets a default entry first, because the flag needs a place
  // to stand. The flag is written either way, so a value from ErrorsOf doesn't survive.
  for (auto* seat : {&table->leftHandOpponent, &table->rightHandOpponent, &table->partner, &table->player}) {
    if (!*seat) seat->emplace();
    (*seat)->lowerSuggestedBidByOne = isBeginner;
  }
  return table;
}

std::shared_ptr<Config> GameFactory::CreateConfig(Source source) const {
  auto switches = services_.Switches();
  auto table = CreatePlayersHintConfig();
  bool isBeginner = IsOnboardingRoundsEnabled(save_);

  auto config = std::make_shared<Config>();
  config->Set(GameConfig::SourceKey, SourceValue(std::move(source)));
  config->Set(GameConfig::PlayersHintConfigKey, table);
  config->Set(GameConfig::ScoreKey, settings_.ScoreTarget());
  config->Set(GameConfig::BlindNilKey, settings_.BlindNilEnabled());
  config->Set(GameConfig::MercyRuleKey, settings_.MercyRuleEnabled());
  config->Set(GameConfig::HardModeKey, settings_.HardModeEnabled());
  config->Set(GameConfig::TenFor200Key, false);
  config->Set(GameConfig::SanbagPenaltyKey, settings_.SandBagPenaltyEnabled());
  config->Set(GameConfig::DebugPlayerIsBotKey, appData_.DebugBotReplacesPlayer());
  config->Set(GameConfig::BidHintKey, switches.bidHint);
  config->Set(GameConfig::TrickHintKey, switches.trickHint);
  config->Set(GameConfig::OnboardingSeedKey, isBeginner);
  config->Set(GameConfig::XpKey, switches.xp);
  config->Set(GameConfig::PlayerIconsAnimationsKey, switches.playerIconsAnimations);
  config->Set(GameConfig::AvatarsEnabledKey, switches.avatars);
  config->Set(GameConfig::ReplayRoundEnabledKey, switches.replayRound);
  config->Set(GameConfig::TramEnabledKey, settings_.TramEnabled());
  config->Set(GameConfig::PlayedCardsPowerupEnabledKey, switches.playedCards);
  // Blind nil and the beginner's rounds both rule out a high bid game, and the manager is only
  // asked when neither applies.
  if (!settings_.BlindNilEnabled() && !isBeginner && highBidSeedManager_.ShouldApply())
    config->Set(GameConfig::HighBidGameKey, true);
  if (switches.changeHand) config->Set(GameConfig::ChangeHandKey, true);
  // Written only when difficulty is adjusted, because the mere entry switches the feature on. The
  // call may change the table as well as return the adjustment.
  if (services_.AdjustsDifficulty()) config->Set(GameConfig::DdaAdjustmentKey, services_.AdjustDifficulty(*table));
  config->Set(GameConfig::DdaCooldownEnabledKey, services_.IsAdjustmentCoolingDown());
  return config;
}

// Sets no seed, and CreateOnboarding draws none either.
std::shared_ptr<Config> GameFactory::CreateOnboardingConfig(Source source) const {
  auto config = std::make_shared<Config>();
  config->Set(GameConfig::SourceKey, SourceValue(std::move(source)));
  config->Set(GameConfig::ScoreKey, settings_.ScoreTarget());
  config->Set(GameConfig::PlayersHintConfigKey, CreatePlayersHintConfig());
  config->Set(GameConfig::PlayerIconsAnimationsKey, services_.Switches().playerIconsAnimations);
  return config;
}

// The target is 250 whatever the settings say. BidTutorialKey is looked at only by the normal
// skeleton, so this configuration belongs with CreateNormal.
std::shared_ptr<Config> GameFactory::CreateBidOnboardingConfig(Source source) const {
  auto switches = services_.Switches();
  auto config = std::make_shared<Config>();
  config->Set(GameConfig::SourceKey, SourceValue(std::move(source)));
  config->Set(GameConfig::PlayersHintConfigKey, CreatePlayersHintConfig());
  config->Set(GameConfig::ScoreKey, ScoreTarget::Target250);
  config->Set(GameConfig::BidHintKey, switches.bidHint);
  config->Set(GameConfig::TrickHintKey, switches.trickHint);
  config->Set(GameConfig::OnboardingSeedKey, IsOnboardingRoundsEnabled(save_));
  config->Set(GameConfig::BidTutorialKey, true);
  config->Set(GameConfig::PlayerIconsAnimationsKey, switches.playerIconsAnimations);
  return config;
}

void GameFactory::DrawSeed(Config& config) {
  if (config.TryGet<std::int32_t>(GameConfig::SeedKey)) return;
  auto [first, last] = SeedDefaults::GameSeedRange;
  // The + 1 lets the last seed be drawn too: a range of 1 to 10 would ask for Next(1, 11).
  config.Set(GameConfig::SeedKey, base::Context::Current().Randomness().Next(first, last + 1));
}

// The seed goes into the caller's own configuration, so a second game made from the same object
// gets the same seed.
std::shared_ptr<Game> GameFactory::CreateNormal(std::shared_ptr<Config> config) const {
  DrawSeed(*config);
  return ReadyToStart<StartState>(CreateNormalSkeleton(std::move(config)));
}

std::shared_ptr<Game> GameFactory::CreateOnboarding(std::shared_ptr<Config> config) const {
  return ReadyToStart<OnboardingStartState>(CreateOnboardingSkeleton(std::move(config)));
}

// All other features stay as the game was saved with them.
std::shared_ptr<Config> GameFactory::LoadConfig(const GameLoader& loader) const {
  // A game saved without an XP entry stays without one; where there is one, today's switch
  // replaces the saved value.
  auto config = loader.LoadConfig();
  if (config->ContainsKey<bool>(GameConfig::XpKey)) config->Set(GameConfig::XpKey, services_.Switches().xp);
  return config;
}

// The skeleton comes first because loading the model needs the game's rules. A loaded game without
// a current round is dropped, and the code goes on to the fallback, which also serves when there
// is no save at all. The new game's source records that.
std::shared_ptr<Game> GameFactory::ResumeNormal(const ISave& save) const {
  GameLoader loader(save);
  if (loader.HasNormalSave()) {
    auto game = CreateNormalSkeleton(LoadConfig(loader));
    game->model = loader.Load(game->rules);
    if (CoreOf(*game).GetCurrentRound()) return ReadyToStart<ResumeState>(std::move(game));
  }
  base::Context::Current().Log().Error("Can't resume game!");
  return CreateNormal(CreateConfig("failed_to_resume_game"));
}

std::shared_ptr<Game> GameFactory::ResumeOnboarding() const {
  GameLoader loader(save_);
  // Both are needed: a saved deck without the popup's result starts the tutorial afresh.
  if (loader.HasCustomDeckSave() && save_.ContainsKey("wecome_popup_result")) {
    auto game = CreateOnboardingSkeleton(LoadConfig(loader));
    game->model = loader.Load(game->rules);
    if (CoreOf(*game).GetCurrentRound()) return ReadyToStart<OnboardingResumeState>(std::move(game));
  }
  return CreateOnboarding(CreateOnboardingConfig("failed_to_resume_onboarding_game"));
}

std::shared_ptr<Game> GameFactory::CreateNormalSkeleton(std::shared_ptr<Config> config) const {
  auto game = std::make_shared<Game>(std::move(config));
  GameRules::ApplyNormalTo(*game, save_, highBidSeedManager_, settings_);
  GameActions::AddTo(*game);
  GameInput::AddTo(*game, services_);
  GameStates::AddTo(*game);
  game->Register(Config(), std::make_shared<Scoring>());
  // Reads the game's own pointer, as the parameter was moved into the game above.
  for (auto& [place, key] : normalFeatures)
    if (Wants(*game->config, key)) AddFeature(*game, place);
  // Subscribers are kept as plain pointers, so they must outlive the games that they listen to.
  for (auto* subscriber : subscribers_) game->Subscribe(*subscriber);
  return game;
}

// Takes no account of the feature table or the subscribers: the tutorial has its own saver, and
// its two features are asked for whatever the configuration says.
std::shared_ptr<Game> GameFactory::CreateOnboardingSkeleton(std::shared_ptr<Config> config) const {
  auto game = std::make_shared<Game>(std::move(config));
  GameRules::ApplyOnboardingTo(*game, settings_);
  OnboardingActions::AddTo(*game);
  GameInput::AddTo(*game, services_);
  OnboardingStates::AddTo(*game);
  game->Register(Config(), std::make_shared<OnboardingGameSaver>(save_, appData_));
  AddFeature(*game, FeaturePlace::AppFunctionalityTracking);
  AddFeature(*game, FeaturePlace::AchievementTracker);
  return game;
}

void GameFactory::AddFeature(Game& game, FeaturePlace place) const {
  auto maker = makers_.find(place);
  // Each call makes a new feature for this game. An empty function stored as a maker would throw
  // here, unlike a place that has none.
  if (maker != makers_.end()) game.Register(Config(), maker->second());
}

}  // namespace game
