/*
 * Ties a seat to its game through a weak pointer, so holding a controller doesn't keep the game.
 */
#include "game/kernel/input.h"

#include "game/kernel/game.h"

namespace game {

PlayerController::PlayerController(std::int32_t seat, Game& game)
    : seat_(seat), game_(std::static_pointer_cast<Game>(game.weak_from_this().lock())) {}

std::shared_ptr<Game> PlayerController::GetGame() const {
  auto game = game_.lock();
  // A game still held somewhere but no longer alive counts as gone.
  return game && game->IsAlive() ? game : nullptr;
}

ActionRegistry& PlayerController::ActionsOf(Game& game) { return game.actions; }

}  // namespace game
