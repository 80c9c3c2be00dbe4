#pragma once
#include <memory>

#include "table/screen/game_screen.h"
#include "ui/screens/navigation.h"

namespace table {

// Opens a screen for each game, in place of all that are open:
//
//   auto screen = factory.CreateDefault(game);
//   game->Register(screen->Logic());
//   game->actions.RegisterHandler(screen->Logic());
//   game->start();
class GameScreenFactory {
 public:
  GameScreenFactory(ui::INavigation& navigation, std::shared_ptr<GameScreenIntent> gameScreenIntent)
      : navigation_(navigation), gameScreenIntent_(std::move(gameScreenIntent)) {}

  // For every game but the tutorial.
  engine::Ref<DefaultGameScreen> CreateDefault(const std::shared_ptr<game::Game>& game) {
    return Create<DefaultGameScreen>(game);
  }
  engine::Ref<OnboardingGameScreen> CreateOnboarding(const std::shared_ptr<game::Game>& game) {
    return Create<OnboardingGameScreen>(game);
  }

 private:
  template <class TScreen>
  engine::Ref<TScreen> Create(const std::shared_ptr<game::Game>& game) {
    InitGameScreenIntent(game);
    navigation_.PopEverything(true);
    return navigation_.Push<TScreen>(gameScreenIntent_);
  }
  void InitGameScreenIntent(const std::shared_ptr<game::Game>& game);

  ui::INavigation& navigation_;
  std::shared_ptr<GameScreenIntent> gameScreenIntent_;
};

}  // namespace table
