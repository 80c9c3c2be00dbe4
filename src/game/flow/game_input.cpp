/*
 * Registers the hint and then a controller for each of the four seats; South gets a computer
 * player if the configuration says so, and a PlayerController otherwise.
 */
#include "game/flow/game_input.h"

#include <memory>

#include "game/app/game_config.h"

namespace game {

void GameInput::AddTo(Game& game, IGameServices& services) {
  game.rules.Register(services.MakeHint(game));
  bool playsForPerson = GameConfig(game.config).PlayerIsBot();
  game.Register(Players::SouthSeat, playsForPerson ? services.MakeComputerSeat(Players::SouthSeat, game)
                                                   : std::make_shared<PlayerController>(Players::SouthSeat, game));
  for (auto seat : {Players::NorthSeat, Players::WestSeat, Players::EastSeat})
    game.Register(seat, services.MakeComputerSeat(seat, game));
}

}  // namespace game
