#pragma once
#include "table/experience/after_game_queue.h"
#include "table/scheduler.h"

namespace table {

// Three lines in which steps wait to be shown: those of the game, those of another hand until the player bids again,
// and after the game what was earned. One of them is current: it alone runs, and gets whatever the game tells.
class Schedulers {
 public:
  // Both must outlive this.
  Schedulers(const Dispatcher& steps, const Dispatcher& changeHandSteps)
      : main_(steps), changeHand_(changeHandSteps), afterGame_(steps) {
    main_.Run();
  }

  Scheduler& Current() const { return *current_; }

  // Whatever the table was showing is over, and of an earlier change that isn't shown yet nothing may follow: its cards
  // are gone.
  void ChangeHand();
  // What the game tells from now on waits until somebody runs the current one again.
  void ReturnToGame();
  // What the player has earned. It waits for the end of the game.
  AfterGameQueue& Earned() { return earned_; }
  // Ends when all of it has been shown.
  base::Task<bool> ShowAfterGame();
  // Nothing more is shown.
  void Stop();

 private:
  void SwitchTo(Scheduler& next);

  Scheduler main_, changeHand_, afterGame_;
  Scheduler* current_ = &main_;
  AfterGameQueue earned_;
};

}  // namespace table
