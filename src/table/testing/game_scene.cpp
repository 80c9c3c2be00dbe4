/*
 * Plays the person's part: IsWaitingForPlayer tells when an answer is due, and Act gives one to
 * whatever is on top. Bids and cards are tapped through the engine's input, while the other popups
 * are answered by calling their handlers.
 */
#include "table/testing/game_scene.h"

#include "table/popups/bidding_popup.h"
#include "table/popups/game_result_popup.h"
#include "table/popups/round_result_popup.h"
#include "table/testing/card_grip.h"

namespace table::testing {

bool GameScene::IsWaitingForPlayer() const {
  const auto* top = navigation->Top();
  const bool asks = Top<BiddingPopup>() || Top<BlindNilPopup>() || Top<RoundResultPopup>() || Top<GameResultPopup>();
  // A closing popup has had its answer. When asks is true there is a top, so the pointer is
  // followed only then.
  return (asks && !top->IsClosing()) || !LegalCards().empty();
}

void GameScene::Act() {
  if (auto* popup = Top<BiddingPopup>()) {
    const auto& button = popup->applyButton->Object();
    Tap(engine_.Camera().ToScreen(button.ToWorld().Point(button.Area().Center())).XY());
  } else if (auto* offer = Top<BlindNilPopup>()) {
    offer->OnSeeCardsPressed();
  } else if (auto* round = Top<RoundResultPopup>()) {
    round->OnContinuePressed();
  } else if (auto* result = Top<GameResultPopup>()) {
    result->OnNewGameClicked();
  } else if (const auto legal = LegalCards(); !legal.empty()) {
    Tap(GripOf(*legal.front()));
  }
}

void GameScene::Tap(engine::Vector2 point) {
  engine_.Input().Press(point);
  // Press and release get a step each, so that the engine handles them one after the other.
  engine_.Step();
  engine_.Input().Release(point);
  engine_.Step();
}

CardList GameScene::LegalCards() const {
  CardList legal;
  // Below a popup the table isn't on top, and the list stays empty.
  if (Logic().IsAlive() && Top<DefaultGameScreen>())
    std::ranges::copy_if(Hand(), std::back_inserter(legal), [](const auto& card) { return !card->CardDragLocked(); });
  return legal;
}

}  // namespace table::testing
