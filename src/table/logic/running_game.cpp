/*
 * Holds what the parts of a running game share, and keeps the lifted parts of the table in order
 * with other screens. It listens to the navigation for its whole life: whenever a screen comes to
 * the top, PutBehind decides whether the table's layers stay lifted. The view of the round is
 * replaced from round to round, while the rest stays.
 */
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
          std::make_shared<TableTooltips>(elements, seats, animationManager, cardInputHandler, services->analytics)) {
  // One handler for both events, as a screen that comes back to the top needs the same treatment
  // as a new one.
  const auto putBehind = [this](const ui::UIScreenWithoutIntent& top) { PutBehind(top); };
  screenPushed_ = navigation.screenPushed.Subscribe(putBehind);
  screenResumed_ = navigation.screenResumed.Subscribe(putBehind);
}

base::Task<> RunningGame::ShowPlayersCards() {
  // The flag is set before the flip begins, so a second call during the animation gets a finished
  // task. The first call needs a gameView.
  if (std::exchange(areCardsShown, true)) return base::Task<>::FromResult();
  return gameView->FlipThisPlayerCards();
}

// Whoever opens a screen needn't know what the table has lifted: the end of a race, for instance, comes from outside.
void RunningGame::PutBehind(const ui::UIScreenWithoutIntent& top) {
  if (!elements.playableAreaCanvas) return;  // the game's own screen has gone
  const auto& own = *elements.playableAreaCanvas->Object().FindAbove<ui::UIScreenWithoutIntent>();
  if (own.IsClosing()) return;  // the next game's opens in its place
  const bool isOwnScreen = &own == &top;
  // The lifted layers return if the table itself is on top, or if the top screen has parts in
  // front. Under any other screen they are put behind it.
  isOwnScreen || top.hasPartsInFront ? layers.ReturnPreviousOverrides() : layers.PutBehind(top.Object());
  if (!isOwnScreen) CloseTopBarTooltips();
}

void RunningGame::CloseTopBarTooltips() const {
  elements.targetScore->tooltip->CloseTooltip();
  elements.experience.xpButtonController->tooltipController->CloseXpTooltip();
  elements.leaderboard.leaderboardButtonController->tooltipController->CloseTooltip();
}

void RunningGame::DestroyGameView() {
  // The reference is emptied first, so a repeated call does nothing, and neither does one after
  // the view has gone by itself.
  if (auto* view = std::exchange(gameView, nullptr).Get()) view->Object().Destroy();
}

}  // namespace table
