/*
 * Turns the results of the game model into the plain numbers and flags that the result popups
 * show. CountRound works out the lines of the details for both teams, and MakeRoundResultIntent
 * builds the outer intent on them, adding services and config. Both take a game result that
 * already contains the round.
 */
#include "table/logic/round_result_intents.h"

#include <algorithm>
#include <functional>

namespace table {

using game::Players;

namespace {

// For each team what `valueOf` says of its number.
template <class Function>
auto ForTeams(const Function& valueOf) -> ByTeam<decltype(valueOf(0))> {
  // The player's team comes first. Other code here uses the team number as an index into such a
  // pair, so the order must match the numbers.
  return {valueOf(Players::ThisTeam), valueOf(Players::OpponentTeam)};
}

// Whether a nil of the team brought points above or below zero.
template <class Compare>
bool AnyNil(const game::RoundScoreResult& scores, std::int32_t team, const Compare& compare) {
  // Zero points count neither as lost nor as won. With one nil at -50 and another at 50, both less
  // and greater find one, so a team can have a penalty and a success in the same round.
  return std::ranges::any_of(scores.GetScoreResult(team)->NilBreakDown(),
                             [&](const auto& nil) { return compare(nil.second, 0); });
}

// The numbers of the round, line by line.
RoundDetailsPopupIntent CountRound(const game::GameResult& gameResult, const game::RoundResult& round,
                                   const game::RoundScoreResult& scores) {
  // Both teams must have a result in all three inputs, as the pointers are used without a check.
  const auto of = [&](std::int32_t team) -> const auto& { return *round.GetResult(team); };
  const auto scoreOf = [&](std::int32_t team) -> const auto& { return *scores.GetScoreResult(team); };
  const auto totalOf = [&](std::int32_t team) { return gameResult.GetTeamScore(team)->score; };

  RoundDetailsPopupIntent details;
  details.roundNumber = std::int32_t(gameResult.RoundResults()->size());
  details.bids = ForTeams([&](auto team) { return of(team).Sum().bid.Value(); });
  details.tricks = ForTeams([&](auto team) { return of(team).Sum().tricks; });
  details.bidScore = ForTeams([&](auto team) { return scoreOf(team).BidScore(); });
  details.handScore = ForTeams([&](auto team) { return scoreOf(team).Score(); });
  // The total already includes this round. A total of 230 after a round of 62 gives a last score
  // of 168.
  details.lastScore = ForTeams([&](auto team) { return totalOf(team) - scoreOf(team).Score(); });
  details.totalScore = ForTeams(totalOf);
  details.bags = ForTeams([&](auto team) { return of(team).bags; });
  details.nilScore = ForTeams([&](auto team) { return scoreOf(team).NilScore(); });
  details.bagPenalty = ForTeams([&](auto team) { return scoreOf(team).BagPenalty(); });
  // Only the carried bags are reduced by full penalties, not the sum. If BagsToPenalty were 10, 13
  // carried and 4 new would give 3 + 4 = 7, while 8 carried and 4 new would give 12, which shows
  // that the limit was passed in this round.
  details.totalBags =
      ForTeams([&](auto team) { return of(team).carriedBags % game::ScoreDefaults::BagsToPenalty + of(team).bags; });
  return details;
}

}  // namespace

// The winner is asked for only if there is one.
bool HasWonGame(const game::GameResult& result) { return result.HasWinner() && result.Winner() == Players::ThisTeam; }

RoundResultPopupIntent MakeRoundResultIntent(const game::GameResult& gameResult, const game::RoundResult& round,
                                             const game::RoundScoreResult& scores, bool gameEnded,
                                             const game::GameConfig& config, const GameScreenServices& services,
                                             base::CancellationSource tokenSource) {
  RoundResultPopupIntent intent;
  // A reference into the intent, not a copy: what is set through it further down ends up in the
  // intent that is returned.
  auto& details = intent.detailsIntent = CountRound(gameResult, round, scores);
  intent.roundNumber = details.roundNumber;
  intent.scoreToReach = std::int32_t(config.ScoreTarget());
  intent.roundScore = details.handScore;
  intent.totalScore = details.totalScore;
  intent.sandbagPenalty = ForTeams([&](auto team) { return details.bagPenalty[std::size_t(team)] != 0; });
  intent.nilPenalty = ForTeams([&](auto team) { return AnyNil(scores, team, std::less<>()); });
  intent.nilSecured = ForTeams([&](auto team) { return AnyNil(scores, team, std::greater<>()); });
  // Plain pointers to the screen's services, which must outlive the intent and the popup that uses
  // it.
  intent.soundManager = &services.soundManager;
  intent.analytics = &services.analytics;
  intent.hapticFeedbackManager = &services.hapticManager;
  intent.tokenSource = std::move(tokenSource);
  intent.avatarsManager = &services.avatarsCustomisationManager;
  intent.avatarsEnabled = config.AvatarsEnabled();
  intent.rewardedReplayRoundPowerUpProvider = &services.rewardedReplayRoundPowerUpProvider;
  // The win result is looked at only when the game has ended.
  intent.endedByMercyRule = gameEnded && gameResult.WinResult().Get<bool>("mercy");

  details.sandbagsEnabled = config.SandbagPenaltyEnabled();
  details.analytics = intent.analytics;
  // In the last round the game decides: a team that wins the round but loses the game sees no
  // victory. Otherwise the intent is asked, so its scores have to be filled in before.
  details.victory = gameEnded ? HasWonGame(gameResult) : intent.HasWonRound();
  details.gameEnded = gameEnded;
  details.avatarsManager = intent.avatarsManager;
  details.avatarsEnabled = intent.avatarsEnabled;
  return intent;
}

}  // namespace table
