#pragma once
#include <cstdint>
#include <memory>

#include "bots/game/dynamic_difficulty_adjustment_manager.h"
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

// Seats players whose strength follows the remote settings and the player's results.
class AdaptiveComputerPlayers : public ComputerPlayers {
 public:
  explicit AdaptiveComputerPlayers(DynamicDifficultyAdjustmentManager& difficulty,
                                   foundation::ILogger* mistakes = nullptr)
      : ComputerPlayers({}, mistakes), difficulty_(difficulty) {}

  game::IBotHintConfig ErrorsOf(bool hardMode) const override;
  bool AdjustsDifficulty() const override { return difficulty_.IsOn(); }
  bool IsAdjustmentCoolingDown() const override { return difficulty_.IsCooldownEnabled(); }
  game::DdaAdjustment AdjustDifficulty(game::IBotHintConfig& table) override {
    return difficulty_.AdjustDifficulty(table);
  }

  // Lets the factory's games bring the difficulty their results.
  void AddFeaturesTo(game::GameFactory& factory) const;

 private:
  DynamicDifficultyAdjustmentManager& difficulty_;
};

}  // namespace bots
