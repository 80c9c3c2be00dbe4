#pragma once
#include <cstdint>

#include "game/kernel/interfaces.h"

namespace game {

// A team has reached the target. Teams that reach it exactly and together play on; at any other tie the first wins.
class ScoreWinCondition : public IWinCondition {
 public:
  ScoreWinCondition(std::int32_t targetScore, const Game& game) : targetScore_(targetScore), game_(game) {}
  std::optional<KeyContainer> IsCompleted() override;

 private:
  std::int32_t targetScore_;
  const Game& game_;
};

// A team has fallen so low that the other may be let off.
class MercyRuleWinCondition : public IWinCondition {
 public:
  MercyRuleWinCondition(std::int32_t targetScore, const Game& game) : targetScore_(targetScore), game_(game) {}
  std::optional<KeyContainer> IsCompleted() override;

 private:
  std::int32_t targetScore_;
  const Game& game_;
};

// The tutorial's: two tricks have been played, and the player has won.
class RoundEndWinCondition : public IWinCondition {
 public:
  explicit RoundEndWinCondition(const Game& game) : game_(game) {}
  std::optional<KeyContainer> IsCompleted() override;

 private:
  const Game& game_;
};

}  // namespace game
