#pragma once
#include "table/logic/running_game.h"
#include "table/logic/schedulers.h"

namespace table {

// The competition at the table: the way to it in the top bar, and after a game how it has ended. Only for games with
// experience.
class LeaderboardView : public GamePart {
 public:
  LeaderboardView(std::shared_ptr<RunningGame> game, std::shared_ptr<Schedulers> schedulers)
      : GamePart(std::move(game)), schedulers_(std::move(schedulers)) {}

  // ---- The button
  void Disable();
  // For a game that begins or goes on. Until all have bid, the button can be touched only if it is locked.
  void SetUpLeaderboard(bool isResumed);
  void AuctionFinished();
  // How often the player has touched the table.
  void CountTap() { ++clicks_; }

  // ---- After the game
  base::Task<> LeaderboardFinished(leaderboards::LeaderboardFinishedCommand command, Token token);

 private:
  void SetActiveLeaderboardButton(bool isActive) const;
  // Once for each competition, but not for who comes back to a game.
  void HighlightLeaderboardButton();
  base::Task<> OnLeaderboardButtonClicked();
  void OnLockedLeaderboardClicked();
  // With the prize. The experience in it is shown like all that was earned.
  void TakePrize();

  std::shared_ptr<Schedulers> schedulers_;
  base::Subscription clicked_, lockedClicked_;
  int clicks_ = 0;
  bool isResumed_ = false;
};

}  // namespace table
