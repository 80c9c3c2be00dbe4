/*
 * Runs the tutorial on the shared steps of GameState. After the player's choice it deals and goes
 * straight to the tricks, where the state switches to itself card by card until the round is
 * finished. Scoring then leads to the FinishState of the normal game.
 */
#include "game/flow/onboarding_states.h"

#include "game/flow/game_states.h"

namespace game {

// The handler is in place before the view hears of the start, so even an immediate choice reaches
// it.
void OnboardingStartState::OnEnter() {
  Allow<OnboardingPlayerChoiceAction>(*this);
  Show(StartOnboardingCommand{Input().GetController(Players::SouthSeat)});
}

void OnboardingStartState::Handle(const OnboardingPlayerChoiceActionResult&) {
  // Closed first, so that a second choice can't start the game twice.
  Actions().Disable<OnboardingPlayerChoiceAction>();
  if (Show(StartOf(game_)) && Raise(GameStartedEvent{game_})) GoTo<OnboardingRoundStartState>();
}

void OnboardingResumeState::OnEnter() {
  if (!Show(TableOf(game_))) return;
  if (game_.rules.IsFinished())
    GoTo<FinishState>();
  else
    GoTo<OnboardingTrickState>();
}

void OnboardingRoundStartState::OnEnter() {
  if (DealRound()) GoTo<OnboardingTrickState>();
}

void OnboardingTrickState::OnEnter() {
  if (!OpenTrick() || !Raise(TrickStateEnteredEvent{game_})) return;
  AllowPlay(*this, *this);
  // The tutorial never offers to play out the rest, hence the fixed false.
  AskForCard(false);
}

void OnboardingTrickState::Handle(const PlayActionResult& result) {
  if (!FollowPlay(result)) return;
  if (Core().IsRoundFinished(*Core().GetCurrentRound()))
    GoTo<OnboardingRoundFinishedState>();
  else
    GoTo<OnboardingTrickState>();
}

void OnboardingTrickState::Handle(const TrickHintResult& result) { Show(TrickHintCommand{result}); }

void OnboardingRoundFinishedState::OnEnter() {
  // The rules are asked only after the scoring has gone through and the state is still current.
  if (ScoreRound() && game_.rules.IsFinished()) GoTo<FinishState>();
}

void OnboardingStates::AddTo(Game& game) {
  AddStates<OnboardingStartState, OnboardingResumeState, OnboardingRoundStartState, OnboardingTrickState,
            OnboardingRoundFinishedState, FinishState>(game);
}

}  // namespace game
