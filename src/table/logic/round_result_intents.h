#pragma once
#include "game/app/game_config.h"
#include "game/model/results.h"
#include "table/popups/result_intents.h"
#include "table/screen/game_screen_intent.h"

namespace table {

// Whether the player's team has won the game.
bool HasWonGame(const game::GameResult& result);

// All that the popups at the end of a round show of its last one. Who owns `tokenSource` ends their animations.
RoundResultPopupIntent MakeRoundResultIntent(const game::GameResult& gameResult, const game::RoundResult& round,
                                             const game::RoundScoreResult& scores, bool gameEnded,
                                             const game::GameConfig& config, const GameScreenServices& services,
                                             base::CancellationSource tokenSource);

}  // namespace table
