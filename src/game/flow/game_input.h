#pragma once
#include "game/app/game_services.h"

namespace game {

// Seats everybody: the person in the south, unless a computer plays for them, and three computer players. Brings the
// hint that they and the person may ask.
struct GameInput {
  static void AddTo(Game& game, IGameServices& services);
};

}  // namespace game
