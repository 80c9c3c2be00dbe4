/*
 * Writes the hands of west, north and east into three texts and renews them while one game is
 * followed. OnGameStarted drops the former game, registers for the new one and fills the texts; a
 * later round start or play fills them again, and the finish empties them.
 */
#include "debug/game_panel.h"

#include <boost/algorithm/string/replace.hpp>

#include "game/persistence/data_strings.h"
#include "game/rules/core_add_on.h"

namespace debug {
namespace {

using game::Players;

// A seat without a hand gives an empty text. The two red suits are wrapped in a color tag, symbol
// by symbol.
std::string Describe(const game::Round& round, std::int32_t seat, bool vertical) {
  const auto* hand = round.GetHand(seat);
  auto text = hand ? ToAnalyzingString(*hand, vertical) : "";
  for (const std::string red : {"♥", "♦"}) boost::replace_all(text, red, "<color=them>" + red + "</color>");
  return text;
}

}  // namespace

void GamePanel::OnGameStarted(const std::shared_ptr<game::Game>& game) {
  // Comes before the check, so that a finished game also clears the texts and leaves none
  // followed.
  Unsubscribe();
  if (game->rules.IsFinished()) return;
  game_ = game;
  game->Subscribe(*this);
  game->actions.RegisterHandler(*this);
  if (const auto round = CoreOf(*game).GetCurrentRound()) FillForRound(*round);
}

void GamePanel::Handle(const game::PlayActionResult&) {
  if (const auto game = game_.lock()) FillForRound(*CoreOf(*game).GetCurrentRound());
}

void GamePanel::FillForRound(const game::Round& round) const {
  left->SetText(Describe(round, Players::WestSeat, true));
  top->SetText(Describe(round, Players::NorthSeat, false));
  right->SetText(Describe(round, Players::EastSeat, true));
}

void GamePanel::Unsubscribe() {
  for (const auto& text : {left, top, right}) text->SetText("");
  // game_ is emptied first, so a second call finds nothing to unregister; a game already destroyed
  // is skipped too.
  if (const auto game = std::exchange(game_, {}).lock()) {
    game->events.UnregisterHandler(*this);
    game->actions.UnregisterHandler(*this);
  }
}

}  // namespace debug
