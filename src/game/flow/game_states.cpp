/*
 * Takes a normal game from its start or a saved point to its end. On entry a state does its work
 * through actions, commands to the view and events, then either goes on by GoTo or registers
 * itself as handler and returns, so that a later Handle call carries the game on. AuctionState and
 * TrickState switch to themselves until the rules call the auction or the round finished. A false
 * from Show or Raise means that the game has left the state, so the steps after it are skipped.
 */
#include "game/flow/game_states.h"

namespace game {

void StartState::OnEnter() {
  if (Show(StartOf(game_)) && Raise(GameStartedEvent{game_})) GoTo<RoundStartState>();
}

void ResumeState::OnEnter() {
  if (!Raise(GameResumeStartEvent{game_})) return;
  bool isFinished = game_.rules.IsFinished();
  // A save can hold a round that is already played out. The next round is then started before
  // TableOf reads the table, so the view gets the new cards. A finished game gets no new round.
  if (!isFinished && Core().IsRoundFinished(*Core().GetCurrentRound())) Actions().Execute<StartRoundAction>();
  if (!Show(TableOf(game_)) || !Raise(GameResumedEvent{game_})) return;

  if (isFinished)
    GoTo<FinishState>();
  else if (Core().IsAuctionFinished())
    GoTo<TrickState>();
  else
    GoTo<AuctionState>();
}

void RoundStartState::OnEnter() {
  if (DealRound()) GoTo<AuctionState>();
}

void AuctionState::OnEnter() {
  auto seat = Core().GetCurrentRound()->Turn();
  GameConfig config(game_.config);
  Allow<BidAction>(*this);
  Actions().Enable<SelectBidAction>();
  if (seat == Players::SouthSeat && config.IsOn(GameConfig::ChangeHandKey)) Allow<ChangeHandAction>(*this);
  if (config.IsOn(GameConfig::BidHintKey)) Allow<BidHintAction>(*this);

  // True only on the first entry of an auction. Later entries, one after each bid, go straight to
  // asking.
  if (!Core().IsAuctionStarted()) {
    Actions().Execute<StartAuctionAction>();
    if (!Show(AuctionStartCommand{seat})) return;
  }
  AskForBid();
}

void AuctionState::AskForBid() const {
  auto round = Core().GetCurrentRound();
  auto seat = round->Turn();
  BidStartCommand command{Input().GetController(seat), Core().GetTeamBid(Players::TeamOf(seat), *round),
                          Bid(round->SelectedBid()), round->IsReplay()};
  if (Show(command)) Input().Send(seat, command);
}

// Bidding is closed first, so no second bid can come in before the next entry allows it again. The
// turn moves on even after the last bid. An unfinished auction goes on at once, a finished one
// only after the view has been shown it.
void AuctionState::Handle(const BidActionResult& result) {
  Actions().Disable<BidAction>();
  if (!Show(BidCommand{result})) return;
  auto round = Core().GetCurrentRound();
  Actions().Execute<SetTurnAction>(Core().NextSeat(round->Turn()));
  if (!Core().IsAuctionFinished() || Show(AuctionFinishCommand{*round->Auction()})) GoOn();
}

void AuctionState::Handle(const BidHintResult& result) { Show(BidHintCommand{result}); }

void AuctionState::Handle(const ChangeHandResult& result) {
  if (Show(ChangeHandCommand{result.round})) GoOn();
}

void AuctionState::GoOn() const {
  if (Core().IsAuctionFinished())
    GoTo<TrickState>();
  else
    GoTo<AuctionState>();
}

void TrickState::OnEnter() {
  if (!OpenTrick() || !Raise(TrickStateEnteredEvent{game_})) return;
  AllowPlay(*this, *this);
  Allow<PlayedCardsAction>(*this);
  auto* autocomplete = game_.features.Get<IAutocomplete>();
  // Without the feature the pointer is null and nothing is offered. The same answer decides
  // whether the action is allowed and what the seat is told.
  bool canAutocomplete = autocomplete && autocomplete->CanAutocomplete(Core().GetCurrentRound()->Turn());
  if (canAutocomplete) Allow<TramAction>(*this);
  AskForCard(canAutocomplete);
}

void TrickState::Handle(const PlayActionResult& result) {
  if (FollowPlay(result)) GoOn();
}

void TrickState::Handle(const TramActionResult& result) {
  // A hand size of 0 changes nothing: the turn stays, nothing is shown and this state goes on
  // waiting.
  if (result.handSize == 0) return;
  Actions().Execute<SetTurnAction>(result.seat);
  if (Show(TramCommand{result.seat})) GoOn();
}

void TrickState::Handle(const TrickHintResult& result) { Show(TrickHintCommand{result}); }

void TrickState::Handle(const PlayedCardsActionResult& result) { Show(PlayedCardsCommand{result.remainingCards}); }

void TrickState::GoOn() const {
  if (Core().IsRoundFinished(*Core().GetCurrentRound()))
    GoTo<RoundFinishedState>();
  else
    GoTo<TrickState>();
}

void RoundFinishedState::OnEnter() {
  bool isFinished = game_.rules.IsFinished();
  if (!ScoreRound()) return;
  if (isFinished)
    Allow<FinishAction>(*this);
  else
    Allow<NewRoundAction>(*this);
  Allow<ReplayRoundAction>(*this);
}

void RoundFinishedState::Handle(const NewRoundActionResult&) { GoTo<RoundStartState>(); }

void RoundFinishedState::Handle(const FinishActionResult&) { GoTo<FinishState>(); }

void RoundFinishedState::Handle(const ReplayRoundActionResult& result) {
  // Goes to the auction without passing through RoundStartState, so nothing is dealt and the hands
  // shown are those of the round in the result.
  if (Show(ReplayRoundCommand{game_.players, result.round->Dealer(), HandsOf(*result.round), ResultOf(game_)}))
    GoTo<AuctionState>();
}

// The result is taken once, so listeners and view get the same one. The answer of Raise can be
// ignored because Show itself sends nothing once the state has been left.
void FinishState::OnEnter() {
  auto gameResult = ResultOf(game_);
  Raise(GameFinishEvent{game_, gameResult});
  if (game_.rules.IsFinished())
    Show(GameFinishedCommand{gameResult});
  else
    Show(GameLeaveCommand{gameResult});
}

void GameStates::AddTo(Game& game) {
  AddStates<StartState, ResumeState, RoundStartState, AuctionState, TrickState, RoundFinishedState, FinishState>(game);
}

}  // namespace game
