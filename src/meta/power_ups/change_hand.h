#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <memory>
#include <optional>

#include "base/task.h"
#include "game/deal/round_seed_provider.h"
#include "game/deal/seed_bank_loader.h"
#include "game/flow/game_actions.h"
#include "game/flow/game_events.h"
#include "meta/power_ups/power_up.h"

// Another hand for the player who doesn't like the first: deals from banks of its own, one for each dealer.
namespace meta {

struct ChangeHandPowerupConfig : IPowerUpConfig {};
BOOST_DESCRIBE_STRUCT(ChangeHandPowerupConfig, (IPowerUpConfig), ())

class ChangeHandPowerUpManager : public PowerUpConfigManager<ChangeHandPowerupConfig> {
 public:
  ChangeHandPowerUpManager(Source& configSource, PowerUpServices services, game::SeedBankLoader& loader);

  // All banks are loaded, and none is empty.
  bool Available() const { return Enabled() && loaded_.IsCompleted() && loaded_.Get().Result(); }
  // Whether the power-up can be had, once that is known. Never an error: a start waits for it.
  base::Task<bool> ReadyTask() const { return Enabled() ? loaded_.Get() : base::Task<bool>::FromResult(false); }
  const game::SeedBank& GetBank(std::int32_t seat) const { return banks_.at(seat); }

 private:
  void UpdateConfig(const ChangeHandPowerupConfig& remote) override;
  base::Task<> LoadBanks();

  game::SeedBankLoader& loader_;
  game::SeedBanks banks_;
  base::Completion<bool> loaded_;
};

class ChangeHandAddOn : public PowerUpAddOn<IChangeHand> {
 public:
  explicit ChangeHandAddOn(ChangeHandPowerUpManager& manager)
      : PowerUpAddOn(manager.Items()), manager_(manager), config_(manager.Config()) {}

  bool Available() const override { return manager_.Available(); }

 private:
  const IPowerUpConfig& Config() const override { return config_; }

  const ChangeHandPowerUpManager& manager_;
  const ChangeHandPowerupConfig config_;
};

class ChangeHandPowerUpFeature : public game::IFeature,
                                 public game::IChangeHandDecks,
                                 public game::IActionHandler<game::ChangeHandResult>,
                                 public game::IEventHandler<game::RoundFinishEvent> {
 public:
  ChangeHandPowerUpFeature(ChangeHandPowerUpManager& manager, game::ISave& save) : manager_(manager), save_(save) {}

  void Register(const game::Config& config, game::Game& game) override;
  game::DeckCreationParams GenerateDeck(std::int32_t dealer) override;
  void Handle(const game::ChangeHandResult& result) override;
  void OnEventHandler(const game::RoundFinishEvent& event) override;

 private:
  game::DealerSeedBankRoundSeedProvider CreateSeeds() const;
  // Tells the player's hints whether they speak of a changed hand.
  void MarkChangedHand(bool changed) const;

  ChangeHandPowerUpManager& manager_;
  game::ISave& save_;
  game::Game* game_ = nullptr;
  std::shared_ptr<ChangeHandAddOn> addOn_;
  std::optional<game::DealerSeedBankRoundSeedProvider> seeds_;  // from the first change on
};

}  // namespace meta
