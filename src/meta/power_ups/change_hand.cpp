#include "meta/power_ups/change_hand.h"

#include <algorithm>
#include <exception>
#include <utility>
#include <vector>

#include "analytics/i_event_names.h"
#include "base/context.h"
#include "game/app/game_config.h"
#include "game/persistence/data_strings.h"

namespace meta {
namespace {

constexpr auto PositionsKey = "change_hand_seed_bank_index";

}  // namespace

ChangeHandPowerUpManager::ChangeHandPowerUpManager(Source& configSource, PowerUpServices services,
                                                   game::SeedBankLoader& loader)
    : PowerUpConfigManager(configSource,
                           {ItemTypes::ChangeHand,
                            services,
                            {.placement = analytics::VelmorScreenNames::Bidding, .seedReason = "in_game"}}),
      loader_(loader) {}

void ChangeHandPowerUpManager::UpdateConfig(const game::ChangeHandPowerupConfig& remote) {
  PowerUpConfigManager::UpdateConfig(remote);
  if (Enabled() && !Available()) base::Detach(LoadBanks());
}

base::Task<> ChangeHandPowerUpManager::LoadBanks() {
  std::vector<base::Task<game::SeedBank>> banks;
  for (auto seat : game::Players::Seats) banks.push_back(loader_.LoadShuffled(loader_.BankPath("change_hand", seat)));
  for (auto seat : game::Players::Seats) {
    try {
      auto bank = co_await banks[seat];
      if (bank.Size() > 0) banks_[seat] = std::move(bank);
    } catch (...) {  // as good as an empty bank
      base::Context::Current().Log().Exception(std::current_exception(), "ChangeHandPowerUpManager");
    }
  }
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
  game.actions.RegisterValidator<game::ChangeHandAction>([&addOn = *addOn_] { return addOn.ValidateCanUse(); });
  game.Subscribe(*this);
}

game::DeckCreationParams ChangeHandPowerUpFeature::GenerateDeck(std::int32_t dealer) {
  if (!seeds_) seeds_.emplace(CreateSeeds());
  return game::SeedDeckCreator::CreateDeck(seeds_->Next(dealer));
}

game::DealerSeedBankRoundSeedProvider ChangeHandPowerUpFeature::CreateSeeds() const {
  constexpr auto range = game::SeedDefaults::RoundSeedRange;
  auto positions = game::SeedBankIndicesFromString(save_.Get<std::string>(PositionsKey));
  auto bankOf = [&](std::int32_t seat) {
    return game::SeedBankRoundSeedProvider(manager_.GetBank(seat), range, positions[seat]);
  };
  return {*game_, range, {bankOf(0), bankOf(1), bankOf(2), bankOf(3)}, save_, PositionsKey};
}

void ChangeHandPowerUpFeature::Handle(const game::ChangeHandResult&) {
  manager_.Items().Spend(addOn_->Unlimited());
  MarkChangedHand(true);
}

void ChangeHandPowerUpFeature::OnEventHandler(const game::RoundFinishEvent&) { MarkChangedHand(false); }

void ChangeHandPowerUpFeature::MarkChangedHand(bool changed) const {
  auto old = game::GameConfig(game_->config).PlayersHintConfig();
  auto player = game::HintConfigUtils::GetHintConfig(old.get(), game::Players::SouthSeat);
  if (player.changedHand == changed) return;

  auto table = old ? std::make_shared<game::IBotHintConfig>(*old) : std::make_shared<game::IBotHintConfig>();
  player.changedHand = changed;
  table->player = player;
  auto config = std::make_shared<game::Config>(*game_->config);
  config->Set(game::GameConfig::PlayersHintConfigKey, std::move(table));
  game_->actions.Execute<game::ConfigChangeAction>(game::ConfigChangeActionInput{std::move(config)});
}

}  // namespace meta
