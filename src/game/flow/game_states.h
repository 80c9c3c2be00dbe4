#pragma once
#include "game/flow/game_state.h"

// A normal game from its first deal to its end. The states never wait: they tell a seat that it is its turn, and
// whatever that seat does later brings them on.
namespace game {

class StartState : public GameState {
 public:
  using GameState::GameState;
  void OnEnter() override;
};

// Goes on where a saved game stopped.
class ResumeState : public GameState {
 public:
  using GameState::GameState;
  void OnEnter() override;
};

class RoundStartState : public GameState {
 public:
  using GameState::GameState;
  void OnEnter() override;
};

// Entered anew for each bid.
class AuctionState : public GameState,
                     public IActionHandler<BidActionResult>,
                     public IActionHandler<BidHintResult>,
                     public IActionHandler<ChangeHandResult> {
 public:
  using GameState::GameState;
  void OnEnter() override;

  void Handle(const BidActionResult& result) override;
  void Handle(const BidHintResult& result) override;
  void Handle(const ChangeHandResult& result) override;

 private:
  void AskForBid() const;
  void GoOn() const;
};

// Entered anew for each card.
class TrickState : public GameState,
                   public IActionHandler<PlayActionResult>,
                   public IActionHandler<TramActionResult>,
                   public IActionHandler<TrickHintResult>,
                   public IActionHandler<PlayedCardsActionResult> {
 public:
  using GameState::GameState;
  void OnEnter() override;

  void Handle(const PlayActionResult& result) override;
  void Handle(const TramActionResult& result) override;
  void Handle(const TrickHintResult& result) override;
  void Handle(const PlayedCardsActionResult& result) override;

 private:
  void GoOn() const;
};

// Waits for the player to go on, to end the game, or to play the round again.
class RoundFinishedState : public GameState,
                           public IActionHandler<NewRoundActionResult>,
                           public IActionHandler<FinishActionResult>,
                           public IActionHandler<ReplayRoundActionResult> {
 public:
  using GameState::GameState;
  void OnEnter() override;

  void Handle(const NewRoundActionResult& result) override;
  void Handle(const FinishActionResult& result) override;
  void Handle(const ReplayRoundActionResult& result) override;
};

// The end, of a finished game and of one that the player left.
class FinishState : public GameState {
 public:
  using GameState::GameState;
  void OnEnter() override;
};

struct GameStates {
  static void AddTo(Game& game);
};

}  // namespace game
