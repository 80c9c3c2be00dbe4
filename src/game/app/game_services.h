#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <memory>

#include "base/record.h"
#include "game/flow/game_actions.h"
#include "game/hint_config.h"
#include "game/kernel/game.h"
#include "game/vocabulary.h"

namespace game {

// Which features a new game gets.
struct FeatureSwitches {
  bool bidHint = false;
  bool trickHint = false;
  bool xp = false;
  bool playerIconsAnimations = false;
  bool avatars = false;
  bool replayRound = false;
  bool playedCards = false;
  bool changeHand = false;
};

// Whether the faces at the table show moods, as the remote settings say it.
struct PlayerIconAnimationEnabledConfig {
  bool enabled = false;

  static constexpr base::Named names[] = {{"enabled", "players_icons_animation_enabled"}};
};
BOOST_DESCRIBE_STRUCT(PlayerIconAnimationEnabledConfig, (), (enabled))

// What every game needs from the rooms above: players, their strength, and word of what else there is.
class IGameServices {
 public:
  virtual ~IGameServices() = default;

  // Answers BidStartCommand and PlayStartCommand on a later frame, never inside the call.
  virtual std::shared_ptr<PlayerController> MakeComputerSeat(std::int32_t seat, Game& game) = 0;
  virtual std::shared_ptr<IHint> MakeHint(Game& game) = 0;

  // The error settings a new game starts from.
  virtual IBotHintConfig ErrorsOf(bool hardMode) const = 0;
  virtual bool AdjustsDifficulty() const = 0;
  virtual bool IsAdjustmentCoolingDown() const = 0;
  // Adjusts the opponents in a new game's own table.
  virtual DdaAdjustment AdjustDifficulty(IBotHintConfig& table) = 0;

  virtual FeatureSwitches Switches() const = 0;
};

// No rooms above: who has no one else to play with gets opponents who bid three and play their first legal card.
class NoGameServices : public IGameServices {
 public:
  std::shared_ptr<PlayerController> MakeComputerSeat(std::int32_t seat, Game& game) override;
  std::shared_ptr<IHint> MakeHint(Game& game) override;

  IBotHintConfig ErrorsOf(bool) const override { return {}; }
  bool AdjustsDifficulty() const override { return false; }
  bool IsAdjustmentCoolingDown() const override { return false; }
  DdaAdjustment AdjustDifficulty(IBotHintConfig&) override { return DdaAdjustment::Unchanged; }

  FeatureSwitches Switches() const override { return {}; }
};

}  // namespace game
