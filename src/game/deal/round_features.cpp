/*
 * Equips a game with one of three ways to get its deals. Each feature registers a seed source, a
 * dealer and a deck factory that draws from that source. When a saved game resumes, the seeded and
 * the onboarding features move their fresh sources past the rounds already in the model. The high
 * bid feature needs no such step, as its source keeps its positions in the save.
 */
#include "game/deal/round_features.h"

#include <memory>
#include <utility>

#include "game/app/game_config.h"
#include "game/deal/dealer.h"
#include "game/deal/deck_factory.h"
#include "game/deal/high_bid_seed_manager.h"
#include "game/deal/round_seed_provider.h"
#include "game/flow/game_actions.h"
#include "game/kernel/game.h"
#include "game/model/round.h"

namespace game {
namespace {

// The model must already have its list of rounds, as there is no check for null.
std::int32_t RoundsPlayed(const Game& game) {
  return static_cast<std::int32_t>(GameModel(*game.model).Rounds()->size());
}

std::shared_ptr<BotHintConfig> WithFullBids(const IBotHintConfig& table) {
  auto full = std::make_shared<BotHintConfig>();
  // The cast picks the assignment of the interface part, which is all that table offers. Whatever
  // BotHintConfig adds keeps its defaults.
  static_cast<IBotHintConfig&>(*full) = table;
  // Takes in the player's own table too. A seat without a table stays without one.
  for (auto* seat : {&full->player, &full->leftHandOpponent, &full->rightHandOpponent, &full->partner})
    if (*seat) (*seat)->lowerSuggestedBidByOne = false;
  return full;
}

void RegisterDeals(Game& game, std::shared_ptr<IRoundSeedProvider> seeds, std::shared_ptr<IDealerAddOn> dealer) {
  // Must come before seeds is moved away below. The factory is given the bare source, which the
  // rules then keep alive through the shared pointer.
  auto decks = std::make_shared<SeedDeckFactory>(*seeds);
  game.rules.Register(std::move(seeds));
  game.rules.Register(std::move(dealer));
  game.rules.Register(std::move(decks));
}

}  // namespace

void SeedRoundsFeature::Register(const Config&, Game& game) {
  RegisterDeals(game, std::make_shared<RoundSeedProvider>(GameConfig(game.config).Seed(), SeedDefaults::RoundSeedRange),
                std::make_shared<DealerAddOn>(game));
  game.Subscribe(*this);
}

void SeedRoundsFeature::OnEventHandler(const GameResumeStartEvent& event) {
  // With 3 rounds in the model 3 seeds are dropped, and the next round gets the fourth.
  event.game.rules.GetAddOn<RoundSeedProvider>()->Skip(RoundsPlayed(event.game));
}

void HighBidRoundFeature::Register(const Config&, Game& game) {
  // May capture by reference, because the provider calls it only while it is being constructed.
  auto bankOf = [&](std::int32_t dealer) { return seedManager_.GetBank(dealer); };
  RegisterDeals(game,
                std::make_shared<DealerSeedBankRoundSeedProvider>(game, SeedDefaults::RoundSeedRange, bankOf, save_,
                                                                  "high_bid_seed_bank_indices"),
                std::make_shared<DealerAddOn>(game));
}

void OnboardingRoundsFeature::Register(const Config&, Game& game) {
  auto seeds = std::make_shared<OnboardingSeedProvider>(GameConfig(game.config).Seed(), SeedDefaults::RoundSeedRange,
                                                        game, save_);
  // seeds is copied and not moved, because the dealer takes *seeds in the same call and the order
  // of the arguments is not fixed.
  RegisterDeals(game, seeds, std::make_shared<OnboardingSeedBankDealerAddOn>(game, *seeds));
  game.Subscribe(*this);
}

void OnboardingRoundsFeature::OnEventHandler(const GameResumeStartEvent& event) {
  event.game.rules.GetAddOn<OnboardingSeedProvider>()->Skip(RoundsPlayed(event.game));
}

void OnboardingRoundsFeature::OnEventHandler(const RoundFinishEvent& event) {
  auto& game = event.game;
  // Rounds that end before the bank is used up change nothing.
  if (!game.rules.GetAddOn<OnboardingSeedProvider>()->IsFinished()) return;
  // Done before the table is looked at, so this step is taken once per game, with or without a
  // table.
  game.events.UnregisterHandler(*this);
  auto table = GameConfig(game.config).PlayersHintConfig();
  if (!table) return;
  // The new table goes into a copy, which reaches the game through an action and not by a write to
  // its present config.
  auto config = std::make_shared<Config>(*game.config);
  config->Set(GameConfig::PlayersHintConfigKey, WithFullBids(*table));
  game.actions.Execute<ConfigChangeAction>(ConfigChangeActionInput{config});
}

}  // namespace game
