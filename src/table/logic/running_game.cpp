#include "table/logic/running_game.h"

namespace table {

RunningGame::RunningGame(std::shared_ptr<AnimationManager> itsAnimations, const DefaultGameScreenElements& itsElements,
                         ui::INavigation& itsNavigation, std::shared_ptr<CardInputHandler> itsCardInput,
                         std::shared_ptr<GameScreenIntent> itsServices)
    : elements(itsElements),
      navigation(itsNavigation),
      services(std::move(itsServices)),
      animationManager(std::move(itsAnimations)),
      cardInputHandler(std::move(itsCardInput)),
      tooltips(
          std::make_shared<TableTooltips>(elements, seats, animationManager, cardInputHandler, services->analytics)) {}

base::Task<> RunningGame::ShowPlayersCards() {
  if (std::exchange(areCardsShown, true)) return base::Task<>::FromResult();
  return gameView->FlipThisPlayerCards();
}

// Also what another popup has lifted.
base::Task<bool> RunningGame::CoverTable(base::Task<bool> popup) {
  layers.Lower();
  elements.leaderboard.leaderboardButtonController->tooltipController->CloseTooltip();
  const bool result = co_await popup;
  if (IsAlive()) layers.ReturnPreviousOverrides();
  co_return result;
}

void RunningGame::DestroyGameView() {
  if (auto* view = std::exchange(gameView, nullptr).Get()) view->Object().Destroy();
}

}  // namespace table
