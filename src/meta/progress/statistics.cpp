/*
 * Keeps lasting counts of games and rounds, apart for each score target and for hard mode, and
 * feeds them from the events that end a round or a game. The handlers boil an event down to a
 * small record; the store adds it to the matching entry and saves the whole set at once. Games
 * without the scoring feature are not counted.
 */
#include "meta/progress/statistics.h"

#include <algorithm>

#include "game/app/game_config.h"
#include "game/rules/scoring.h"

namespace meta {
namespace {

constexpr auto statisticsKey = "statistics";

// Only the south seat's nil bid is counted, not the partner's; it succeeds with exactly 0 tricks.
void CalculateOnPlayerTeamResult(RoundStats& stats, const game::TeamRoundResult& team) {
  auto* player = team.GetPlayerResult(game::Players::SouthSeat);
  if (!player || !player->bid.IsNil()) return;
  ++stats.nilBidCount;
  if (player->tricks == 0) ++stats.nilBidSuccessCount;
}

// Each opponent counts separately, so one round can add two nil bids, and a single trick is enough
// to bust one.
void CalculateOnOpponentTeamResult(RoundStats& stats, const game::TeamRoundResult& team) {
  for (auto& opponent : team.players) {
    if (!opponent.bid.IsNil()) continue;
    ++stats.opponentNilBidCount;
    if (opponent.tricks > 0) ++stats.opponentBustedNilBidCount;
  }
}

}  // namespace

PersistentStatistics::PersistentStatistics(game::ISave& save)
    : save_(save), statistics_(save.Get<Statistics>(statisticsKey)) {
  // The saved data may lack some combinations of target and mode, and this adds them without
  // touching the others.
  FillIn();
}

void PersistentStatistics::Add(const GameStats& game) {
  auto& stats = StatsOf(game.scoreTarget, game.hardModeEnabled);
  ++stats.gamesPlayed;
  if (game.finished) ++stats.gamesFinished;
  if (game.won) ++stats.gamesWon;
  // A game that is not won ends the streak, even one without a winner. From a streak and best of
  // 4, a win gives 5 and 5, and a loss then gives 0 and 5.
  stats.winStreak = game.won ? stats.winStreak + 1 : 0;
  // Needs the streak already updated, or a new record would show one game late.
  stats.bestStreak = std::max(stats.bestStreak, stats.winStreak);
  Save();
}

void PersistentStatistics::Add(game::ScoreTarget scoreTarget, const RoundStats& round) {
  auto& stats = StatsOf(scoreTarget, round.hardModeEnabled);
  ++stats.roundsCompleted;
  stats.totalScore += round.roundScore;
  stats.bestRoundScore = std::max(stats.bestRoundScore, round.roundScore);
  stats.numberOfNilBids += round.nilBidCount;
  stats.numberOfSuccessNilBids += round.nilBidSuccessCount;
  stats.numberOfOpponentNilBids += round.opponentNilBidCount;
  stats.numberOfOpponentNilBusted += round.opponentBustedNilBidCount;
  if (round.teamBidMet) ++stats.totalTeamBidMet;
  Save();
}

void PersistentStatistics::Reset() {
  statistics_ = {};
  // The assignment above drops the entries as well as their counts, so they are created again
  // before saving.
  FillIn();
  Save();
}

void PersistentStatistics::DebugSetFinishedGames(game::ScoreTarget target, std::int32_t count) {
  // Touches the entry without hard mode only.
  StatsOf(target, false).gamesFinished = count;
  Save();
}

TargetStatistics& PersistentStatistics::StatsOf(game::ScoreTarget target, bool hardMode) {
  // Indexing creates an entry that is not there yet, so the returned reference can be written to
  // directly.
  return (hardMode ? statistics_.targetToStatsHard : statistics_.targetToStatsMedium)[target];
}

// The caller picks the counter by a pointer to member, and it is added up over both modes and all
// targets.
std::int32_t PersistentStatistics::Sum(std::int32_t TargetStatistics::* count) const {
  std::int32_t sum = 0;
  for (auto* byTarget : {&statistics_.targetToStatsMedium, &statistics_.targetToStatsHard})
    for (auto& [target, stats] : *byTarget) sum += stats.*count;
  return sum;
}

void PersistentStatistics::FillIn() {
  // The calls are made only for their side effect of creating the entry; the references are
  // ignored.
  for (auto target : {game::ScoreTarget::Target250, game::ScoreTarget::Target500})
    for (bool hardMode : {false, true}) StatsOf(target, hardMode);
}

void PersistentStatistics::Save() { save_.Set(statisticsKey, statistics_); }

void GameStatFeature::OnEventHandler(const game::RoundFinishEvent& event) {
  if (!event.game.HasFeature<game::Scoring>()) return;
  // The round just finished is the last in both lists, so each must already hold it when the event
  // comes.
  auto& round = event.gameResult.RoundResults()->back();
  auto& score = event.gameResult.RoundScoreResults()->back();
  auto& ourTeam = *round.GetResult(game::Players::ThisTeam);
  auto ours = ourTeam.Sum();
  game::GameConfig config(event.game.config);

  RoundStats stats{.roundScore = score.GetScoreResult(game::Players::ThisTeam)->Score(),
                   .teamBidMet = ours.tricks >= ours.bid.Value(),
                   .hardModeEnabled = config.HardModeEnabled()};
  CalculateOnPlayerTeamResult(stats, ourTeam);
  CalculateOnOpponentTeamResult(stats, *round.GetResult(game::Players::OpponentTeam));
  statistics_.Add(config.ScoreTarget(), stats);
}

void GameStatFeature::OnEventHandler(const game::GameFinishEvent& event) {
  if (!event.game.HasFeature<game::Scoring>()) return;
  auto& result = event.gameResult;
  game::GameConfig config(event.game.config);
  statistics_.Add(GameStats{.scoreTarget = config.ScoreTarget(),
                            .won = result.Winner() == game::Players::ThisTeam,
                            .finished = result.HasWinner(),
                            .hardModeEnabled = config.HardModeEnabled(),
                            .score = result.GetTeamScore(game::Players::ThisTeam)->score});
}

}  // namespace meta
