/*
 * Fills a new game with add-ons and win conditions, in one of two ways. A normal game takes its
 * source of rounds, its score target and the mercy rule from the config; the tutorial gets its own
 * dealer and deck add-ons instead. Both register the add-on that answers rule questions before the
 * one that sorts hands, which asks it for the order of cards.
 */
#include "game/rules/game_rules.h"

#include <memory>

#include "game/app/game_config.h"
#include "game/deal/dealer.h"
#include "game/deal/deck_factory.h"
#include "game/deal/round_features.h"
#include "game/rules/core_add_on.h"
#include "game/rules/hand_sorting_add_on.h"
#include "game/rules/onboarding_add_on.h"
#include "game/rules/win_conditions.h"

namespace game {
namespace {

constexpr std::int32_t mercyScore = -200;

// What the rounds of this game are dealt from.
std::shared_ptr<IFeature> RoundFeatureOf(const GameConfig& config, ISave& save, const HighBidSeedManager& seedManager) {
  // The onboarding seed is asked about first, so it decides if both switches are on.
  if (config.IsOn(GameConfig::OnboardingSeedKey)) return std::make_shared<OnboardingRoundsFeature>(save);
  if (config.IsOn(GameConfig::HighBidGameKey)) return std::make_shared<HighBidRoundFeature>(save, seedManager);
  return std::make_shared<SeedRoundsFeature>();
}

}  // namespace

void GameRules::ApplyNormalTo(Game& game, ISave& save, const HighBidSeedManager& seedManager,
                              const ISettings& settings) {
  GameConfig config(game.config);
  game.rules.Register(std::make_shared<CoreAddOn>(game));
  game.rules.Register(std::make_shared<HandSortingAddOn>(game, settings));
  game.Register(Config(), RoundFeatureOf(config, save, seedManager));

  auto target = static_cast<std::int32_t>(config.ScoreTarget());
  // Replaces whatever conditions were there, and the mercy rule is then added behind the score
  // target; ApplyOnboardingTo only appends.
  game.rules.winConditions = {std::make_shared<ScoreWinCondition>(target, game)};
  if (config.MercyRuleEnabled())
    game.rules.winConditions.push_back(std::make_shared<MercyRuleWinCondition>(mercyScore, game));
}

void GameRules::ApplyOnboardingTo(Game& game, const ISettings& settings) {
  game.rules.Register(std::make_shared<OnboardingAddOn>(game));
  game.rules.Register(std::make_shared<HandSortingAddOn>(game, settings));
  game.rules.Register(std::make_shared<OnboardingDealerAddOn>());
  game.rules.Register(std::make_shared<OnboardingDeckFactory>());
  game.rules.winConditions.push_back(std::make_shared<RoundEndWinCondition>(game));
}

}  // namespace game
