/*
 * Declares the tutorial's states, of which two also handle actions and stay current until a seat
 * acts, while the others do their work on entry.
 */
#pragma once
#include "game/flow/game_state.h"

// The tutorial: one round without bids, which ends by itself. It waits for the player's first choice before it deals.
namespace game {

class OnboardingStartState : public GameState, public IActionHandler<OnboardingPlayerChoiceActionResult> {
 public:
  using GameState::GameState;
  void OnEnter() override;
  void Handle(const OnboardingPlayerChoiceActionResult& result) override;
};

// Shows the saved table, then goes to the tricks or, if the game is finished, to the end.
class OnboardingResumeState : public GameState {
 public:
  using GameState::GameState;
  void OnEnter() override;
};

class OnboardingRoundStartState : public GameState {
 public:
  using GameState::GameState;
  void OnEnter() override;
};

// Entered anew for each card. It registers itself for plays and hints on each entry.
class OnboardingTrickState : public GameState,
                             public IActionHandler<PlayActionResult>,
                             public IActionHandler<TrickHintResult> {
 public:
  using GameState::GameState;
  void OnEnter() override;
  void Handle(const PlayActionResult& result) override;
  void Handle(const TrickHintResult& result) override;
};

class OnboardingRoundFinishedState : public GameState {
 public:
  using GameState::GameState;
  void OnEnter() override;
};

// Registers the tutorial's states together with the FinishState it borrows.
struct OnboardingStates {
  static void AddTo(Game& game);
};

}  // namespace game
