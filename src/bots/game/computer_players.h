#pragma once
#include <cstdint>
#include <memory>

#include "bots/game/dynamic_difficulty_adjustment_manager.h"
#include "bots/game/hint_config_manager.h"
#include "foundation/i_logger.h"
#include "game/app/game_factory.h"
#include "game/app/game_services.h"

namespace bots {

// Seats thinking computer players, always equally strong.
class ComputerPlayers : public game::NoGameServices {
 public:
  // Intended mistakes go to `mistakes`, if anybody wants to know.
  explicit ComputerPlayers(const game::IBotHintConfig& errors = {}, foundation::ILogger* mistakes = nullptr)
      : errors_(errors), mistakes_(mistakes) {}

  std::shared_ptr<game::PlayerController> MakeComputerSeat(std::int32_t seat, game::Game& game) override;
  std::shared_ptr<game::IHint> MakeHint(game::Game& game) override;
  game::IBotHintConfig ErrorsOf(bool) const override { return errors_; }

 private:
  game::IBotHintConfig errors_;
  foundation::ILogger* mistakes_;
};

// Seats players whose strength follows the remote settings and the player's results. The program adds the switches of
// what else it offers.
class AdaptiveComputerPlayers : public ComputerPlayers {
 public:
  AdaptiveComputerPlayers(DynamicDifficultyAdjustmentManager& difficulty, const HintConfigManager& hints,
                          foundation::ILogger* mistakes = nullptr)
      : ComputerPlayers({}, mistakes), difficulty_(difficulty), hints_(hints) {}

  game::IBotHintConfig ErrorsOf(bool hardMode) const override;
  bool AdjustsDifficulty() const override { return difficulty_.IsOn(); }
  bool IsAdjustmentCoolingDown() const override { return difficulty_.IsCooldownEnabled(); }
  game::DdaAdjustment AdjustDifficulty(game::IBotHintConfig& table) override {
    return difficulty_.AdjustDifficulty(table);
  }
  game::FeatureSwitches Switches() const override;

  // Lets the factory's games bring the difficulty their results, and the player hints.
  void AddFeaturesTo(game::GameFactory& factory, meta::IInventory& inventory, analytics::IAnalytics& analytics) const;

 private:
  DynamicDifficultyAdjustmentManager& difficulty_;
  const HintConfigManager& hints_;
};

}  // namespace bots
