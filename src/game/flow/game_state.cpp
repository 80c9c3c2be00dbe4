/*
 * Provides the steps that game states share, from dealing a round to scoring it, and gathers the
 * data that the commands for the table carry. Changes to the game go through actions, and what
 * came of them is then shown as a command. When Show returns false a step stops there: no card is
 * asked for, the turn isn't passed on and no round finish is raised.
 */
#include "game/flow/game_state.h"

#include <utility>

namespace game {

HandsBySeat HandsOf(const Round& round) {
  HandsBySeat hands;
  for (auto& hand : *round.Hands()) hands.emplace(hand.seat, hand.cards);
  return hands;
}

GameResult ResultOf(const Game& game) {
  auto* scores = game.rules.GetAddOn<ScoringAddOn>();
  return scores ? scores->GetGameResultWithScore() : CoreOf(game).GetGameResult();
}

StartGameCommand StartOf(Game& game) {
  return {GameConfig(game.config), game.players, game.input.GetController(Players::SouthSeat),
          PartOf(game, std::as_const(game.rules)), PartOf(game, game.views)};
}

// Needs a current round, since dealer, turn and hands are read from it unchecked. Auction and
// trick may be absent, and their maps then stay empty.
ResumeGameCommand TableOf(Game& game) {
  auto& core = CoreOf(game);
  auto* scores = game.rules.GetAddOn<ScoringAddOn>();
  auto round = core.GetCurrentRound();
  auto* trick = core.GetCurrentTrick();

  ResumeGameCommand table{.config = GameConfig(game.config),
                          .rules = PartOf(game, std::as_const(game.rules)),
                          .viewRegistry = PartOf(game, game.views),
                          .players = game.players,
                          .playerController = game.input.GetController(Players::SouthSeat),
                          .roundResult = core.GetCurrentRoundResult(),
                          .roundScoreResult = {},
                          .gameResult = ResultOf(game),
                          .dealer = round->Dealer(),
                          .turn = round->Turn(),
                          .hands = HandsOf(*round),
                          .auction = {},
                          .table = {},
                          .takingPlay = core.TakingPlay(trick)};
  // Before the auction is finished, or without a scoring add-on, the round score keeps its empty
  // default.
  if (scores && core.IsAuctionFinished()) table.roundScoreResult = scores->GetCurrentRoundScoreResult();
  if (auto* auction = round->Auction())
    for (auto& [seat, bid] : auction->contracts) table.auction.emplace(seat, bid);
  if (trick)
    for (auto& [seat, card] : trick->plays) table.table.emplace(seat, card);
  return table;
}

void GameState::OnExit() {
  State::OnExit();
  // Only states that are also listeners have a handler to take out; for others the cast gives
  // null.
  if (auto* handler = dynamic_cast<Listener*>(this)) Actions().UnregisterHandler(*handler);
}

bool GameState::DealRound() const {
  auto dealt = Actions().Execute<StartRoundAction>();
  return Show(StartRoundCommand{game_.players, dealt->round->Dealer(), HandsOf(*dealt->round)});
}

bool GameState::OpenTrick() const {
  // A trick that is already under way, as in a resumed game, is neither opened nor shown a second
  // time.
  if (Core().IsTrickStarted()) return true;
  Actions().Execute<StartTrickAction>();
  auto seat = Core().GetCurrentRound()->Turn();
  return Show(TrickStartCommand{seat, Core().AvailableCards(seat)});
}

void GameState::AllowPlay(IActionHandler<PlayActionResult>& plays, IActionHandler<TrickHintResult>& hints) const {
  Allow<PlayAction>(plays);
  if (game_.HasFeature<IPauseFeature>()) {
    Actions().Enable<PauseGameAction>();
    Actions().Enable<UnpauseGameAction>();
  }
  if (GameConfig(game_.config).TrickHintEnabled()) Allow<TrickHintAction>(hints);
}

void GameState::AskForCard(bool autoCompleteAvailable) const {
  auto seat = Core().GetCurrentRound()->Turn();
  PlayStartCommand command{Input().GetController(seat), Core().AvailableCards(seat), autoCompleteAvailable};
  if (Show(command)) Input().Send(seat, command);
}

// Expects the play to be in the current trick already, since both the trick and its taking play
// are dereferenced unchecked.
bool GameState::FollowPlay(const PlayActionResult& result) const {
  auto& core = Core();
  auto round = core.GetCurrentRound();
  auto& trick = *core.GetCurrentTrick();
  auto takingPlay = *core.TakingPlay(&trick);
  bool isFull = core.IsTrickFinished(&trick);
  bool breaksSpades = core.TryGetSpadesBrokenPlay(*round) == result.play;
  if (!Show(PlayCommand{trick.plays.front().seat, takingPlay, result, breaksSpades})) return false;

  // The taker of a full trick leads the next one; otherwise the turn passes to the following seat.
  // This reads the old turn, so it must come before SetTurnAction.
  auto next = isFull ? takingPlay.seat : core.NextSeat(round->Turn());
  // Matters only for a full trick: if its taker has no cards left, no further trick can follow.
  bool isLastTrick = round->GetHand(next)->cards.empty();
  Actions().Execute<SetTurnAction>(next);
  if (!isFull) return IsCurrent();
  auto* scores = Scores();
  auto score = scores ? scores->GetCurrentTrickScoreResult() : TrickScoreResult{};
  return Show(TrickFinishCommand{score, result, takingPlay, isLastTrick});
}

bool GameState::ScoreRound() const {
  auto gameResult = ResultOf(game_);
  auto* scores = Scores();
  auto score = scores ? scores->GetCurrentRoundScoreResult() : RoundScoreResult{};
  // The round must have a result by now, as value() throws without one. The event follows only if
  // Show returned true.
  return Show(RoundFinishedCommand{Core().GetCurrentRoundResult().value(), score, gameResult}) &&
         Raise(RoundFinishEvent{game_, gameResult});
}

}  // namespace game
