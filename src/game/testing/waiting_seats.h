#pragma once
#include <cstdint>
#include <memory>

#include "game/app/game_services.h"

namespace game::testing {

// All seats wait to be told what to do.
struct WaitingSeats : NoGameServices {
  std::shared_ptr<PlayerController> MakeComputerSeat(std::int32_t seat, Game& game) override {
    return std::make_shared<PlayerController>(seat, game);
  }
};

}  // namespace game::testing
