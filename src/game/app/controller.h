#pragma once
#include <memory>
#include <utility>

#include "game/kernel/game.h"

namespace game {

// The handle on the current game for who starts and leaves it.
struct Controller {
  std::shared_ptr<Game> game;

  void Play() const { Call(game->start); }
  void Leave() const { Call(game->leave); }

 private:
  // A game may replace its own callbacks, or go, while they run.
  void Call(std::function<void()> callback) const {
    auto alive = game;
    if (callback) callback();
  }
};

}  // namespace game
