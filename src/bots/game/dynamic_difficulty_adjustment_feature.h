#pragma once
#include "bots/game/dynamic_difficulty_adjustment_manager.h"
#include "game/flow/action_records.h"
#include "game/flow/game_events.h"
#include "game/kernel/game.h"

namespace bots {

// Lets the difficulty follow what happens in a game.
class DynamicDifficultyAdjustmentFeature : public game::IFeature,
                                           public game::IEventHandler<game::GameFinishEvent>,
                                           public game::IActionHandler<game::ReplayRoundActionResult>,
                                           public game::IActionHandler<game::ScoreTargetChangeResult>,
                                           public game::IActionHandler<game::HardModeEnabledChangeResult> {
 public:
  explicit DynamicDifficultyAdjustmentFeature(DynamicDifficultyAdjustmentManager& manager) : manager_(manager) {}

  void Register(const game::Config&, game::Game& game) override {
    // Only what this game records may be taken back in it.
    manager_.ForgetCachedPersistedData();
    game.Subscribe(*this);
    game.actions.RegisterHandler(*this);
  }

  // A game that the player left has no winner, and doesn't count.
  void OnEventHandler(const game::GameFinishEvent& event) override {
    if (event.gameResult.HasWinner()) manager_.RecordGameResults(event.gameResult);
  }
  void Handle(const game::ReplayRoundActionResult&) override { manager_.RestoreCachedPersistedData(); }
  void Handle(const game::ScoreTargetChangeResult&) override { manager_.OnScoreTargetChanged(); }
  void Handle(const game::HardModeEnabledChangeResult& result) override {
    manager_.OnHardModeEnabledChanged(result.hardModeEnabled);
  }

 private:
  DynamicDifficultyAdjustmentManager& manager_;
};

}  // namespace bots
