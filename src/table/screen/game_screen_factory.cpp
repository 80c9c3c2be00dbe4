/*
 * Turns the shared intent to the next game before a screen is pushed with it.
 */
#include "table/screen/game_screen_factory.h"

namespace table {

void GameScreenFactory::InitGameScreenIntent(const std::shared_ptr<game::Game>& game) {
  gameScreenIntent_->gameConfig = game->config;
  gameScreenIntent_->actionRegistry = {game, &game->actions};
  game->actions.RegisterHandler(*gameScreenIntent_);
}

}  // namespace table
