#pragma once
#include "game/flow/view_commands.h"
#include "table/experience/experience_view.h"
#include "table/logic/running_game.h"
#include "table/logic/schedulers.h"
#include "table/popups/result_intents.h"

namespace table {

// The results of a round, and those of the game with the last one. What was earned is shown after the game.
class RoundEnd : public GamePart {
 public:
  RoundEnd(std::shared_ptr<RunningGame> game, std::shared_ptr<Schedulers> schedulers,
           std::shared_ptr<ExperienceView> experience)
      : GamePart(std::move(game)), schedulers_(std::move(schedulers)), experience_(std::move(experience)) {}

  base::Task<> RoundFinished(game::RoundFinishedCommand command, Token token);
  // What the player has earned, one after the other over the darkened table. Who has won often is then asked for a
  // rating.
  base::Task<> ProcessWinFlow();

  // The player goes on to the next game. The result still hides the table.
  base::Event<> gameLeft;

 private:
  base::Task<> LastRoundFinished(game::GameResult gameResult, Token token);
  RoundResultPopupIntent CreateRoundResultIntent(const game::GameResult& gameResult, const game::RoundResult& round,
                                                 const game::RoundScoreResult& scores, bool gameEnded,
                                                 base::CancellationSource tokenSource) const;

  std::shared_ptr<Schedulers> schedulers_;
  std::shared_ptr<ExperienceView> experience_;
};

}  // namespace table
