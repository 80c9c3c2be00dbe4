#pragma once
#include <memory>

#include "engine/ui/text.h"
#include "game/flow/action_records.h"
#include "game/flow/game_events.h"

namespace debug {

// Shows what the three others hold, for as long as a game goes on.
class GamePanel : public engine::Component,
                  public game::IEventHandler<game::GameFinishEvent>,
                  public game::IActionHandler<game::PlayActionResult>,
                  public game::IActionHandler<game::StartRoundActionResult> {
 public:
  engine::Ref<engine::Text> left;
  engine::Ref<engine::Text> right;
  engine::Ref<engine::Text> top;

  // In place of the game that it follows.
  void OnGameStarted(const std::shared_ptr<game::Game>& game);

  void OnEventHandler(const game::GameFinishEvent&) override { Unsubscribe(); }
  void Handle(const game::PlayActionResult&) override;
  void Handle(const game::StartRoundActionResult& result) override { FillForRound(*result.round); }

 private:
  void FillForRound(const game::Round& round) const;
  void Unsubscribe();

  std::weak_ptr<game::Game> game_;
};
BOOST_DESCRIBE_STRUCT(GamePanel, (engine::Component), (left, right, top))

}  // namespace debug
