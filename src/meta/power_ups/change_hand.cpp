/*
 * Lets the player swap a dealt hand for another. The manager loads the seed banks once the
 * settings enable the power-up; the feature ties the action to one game. Register must come first,
 * as it sets the game_ and addOn_ that the other methods use. A change then takes its deck from
 * GenerateDeck, while Handle charges for it and marks the hint settings until the round ends.
 */
#include "meta/power_ups/change_hand.h"

#include <algorithm>
#include <utility>

#include "analytics/i_event_names.h"
#include "game/app/game_config.h"

namespace meta {

ChangeHandPowerUpManager::ChangeHandPowerUpManager(Source& configSource, PowerUpServices services,
                                                   game::SeedBankLoader& loader)
    : PowerUpConfigManager(configSource,
                           {ItemTypes::ChangeHand,
                            services,
                            {.placement = analytics::VelmorScreenNames::Bidding, .seedReason = "in_game"}}),
      loader_(loader) {}

void ChangeHandPowerUpManager::UpdateConfig(const ChangeHandPowerupConfig& remote) {
  PowerUpConfigManager::UpdateConfig(remote);
  // Nobody waits for this load; its outcome shows in loaded_. Each config that arrives while banks
  // are still missing starts another try.
  if (Enabled() && !Available()) base::Detach(LoadBanks());
}

base::Task<> ChangeHandPowerUpManager::LoadBanks() {
  auto loaded = co_await loader_.LoadBanks("change_hand");
  // An empty result doesn't replace a bank that is already there, so several partly failed loads
  // can add up to a full set.
  for (auto seat : game::Players::Seats)
    if (loaded[seat].Size() > 0) banks_[seat] = std::move(loaded[seat]);
  bool isComplete = std::ranges::all_of(banks_, [](auto& bank) { return bank.Size() > 0; });
  loaded_.Set(isComplete);
  loaded_ = base::Completion<bool>::Completed(isComplete);  // after a failure this may be better news
}

void ChangeHandPowerUpFeature::Register(const game::Config&, game::Game& game) {
  game_ = &game;
  addOn_ = std::make_shared<ChangeHandAddOn>(manager_);
  game.Register(std::make_shared<game::ChangeHandAction>(game, *this));
  game.rules.Register(addOn_);
  game.actions.RegisterHandler<game::ChangeHandAction>(*this);
  // The validator holds only a reference; addOn_ keeps the add-on alive as long as this feature.
  game.actions.RegisterValidator<game::ChangeHandAction>([&addOn = *addOn_] { return addOn.ValidateCanUse(); });
  game.Subscribe(*this);
}

game::DeckCreationParams ChangeHandPowerUpFeature::GenerateDeck(std::int32_t dealer) {
  if (!seeds_) seeds_.emplace(CreateSeeds());
  return game::SeedDeckCreator::CreateDeck(seeds_->Next(dealer));
}

game::DealerSeedBankRoundSeedProvider ChangeHandPowerUpFeature::CreateSeeds() const {
  // Of all it could capture, this lambda uses only the feature itself, so it may outlive this
  // method but not the feature. A local variable used in it would dangle.
  auto bankOf = [&](std::int32_t dealer) { return manager_.GetBank(dealer); };
  return {*game_, game::SeedDefaults::RoundSeedRange, bankOf, save_, "change_hand_seed_bank_index"};
}

void ChangeHandPowerUpFeature::Handle(const game::ChangeHandResult&) {
  manager_.Items().Spend(addOn_->Unlimited());
  MarkChangedHand(true);
}

void ChangeHandPowerUpFeature::OnEventHandler(const game::RoundFinishEvent&) { MarkChangedHand(false); }

void ChangeHandPowerUpFeature::MarkChangedHand(bool changed) const {
  auto old = game::GameConfig(game_->config).PlayersHintConfig();
  auto player = game::HintConfigUtils::GetHintConfig(old.get(), game::Players::SouthSeat);
  // Without this check, each round that ends with no changed hand would still execute a config
  // change.
  if (player.changedHand == changed) return;

  // Works on copies of the table and the config, so whoever holds the old ones sees no change; the
  // new config takes effect through the action.
  auto table = old ? std::make_shared<game::IBotHintConfig>(*old) : std::make_shared<game::IBotHintConfig>();
  player.changedHand = changed;
  table->player = player;
  auto config = std::make_shared<game::Config>(*game_->config);
  config->Set(game::GameConfig::PlayersHintConfigKey, std::move(table));
  game_->actions.Execute<game::ConfigChangeAction>(game::ConfigChangeActionInput{std::move(config)});
}

}  // namespace meta
