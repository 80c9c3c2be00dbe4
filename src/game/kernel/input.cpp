#include "game/kernel/input.h"

#include "game/kernel/game.h"

namespace game {

PlayerController::PlayerController(std::int32_t seat, Game& game) : seat_(seat), game_(game.weak_from_this()) {}

ActionRegistry& PlayerController::ActionsOf(Game& game) { return game.actions; }

}  // namespace game
