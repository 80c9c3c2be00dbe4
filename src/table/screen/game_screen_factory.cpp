#include "table/screen/game_screen_factory.h"

namespace table {

void GameScreenFactory::InitGameScreenIntent(const std::shared_ptr<game::Game>& game) {
  gameScreenIntent_->gameConfig = game->config;
  gameScreenIntent_->actionRegistry = {game, &game->actions};
  game->actions.RegisterHandler(*gameScreenIntent_);
}

engine::Ref<DefaultGameScreen> GameScreenFactory::CreateDefault(const std::shared_ptr<game::Game>& game) {
  InitGameScreenIntent(game);
  navigation_.PopEverything(true);
  return navigation_.Push<DefaultGameScreen>(gameScreenIntent_);
}

}  // namespace table
