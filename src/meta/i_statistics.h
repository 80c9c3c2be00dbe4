/*
 * Defines what rounds and games report to the statistics, and the totals kept for each target with
 * the averages and percentages derived from them. Results go in through the two Add overloads of
 * IStatistics and come out as two maps by target, one for each difficulty. TargetStatistics is a
 * plain value that can be compared and is described for reflection.
 */
#pragma once
#include <boost/describe/class.hpp>
#include <cmath>
#include <cstdint>
#include <limits>
#include <map>

#include "base/record.h"

namespace game {
// Declared with its underlying type, the enumeration is complete enough to serve as a member and a
// map key here, without the header that lists its values.
enum class ScoreTarget : std::int32_t;
}

namespace meta {

// One finished round, as the player sees it.
struct RoundStats {
  std::int32_t roundScore = 0;
  std::int32_t nilBidCount = 0;
  std::int32_t nilBidSuccessCount = 0;
  std::int32_t opponentNilBidCount = 0;
  std::int32_t opponentBustedNilBidCount = 0;
  bool teamBidMet = false;
  bool hardModeEnabled = false;
};

struct GameStats {
  // Starts as the value 0, whether or not the enumeration has a name for it.
  game::ScoreTarget scoreTarget{};
  bool won = false;
  bool finished = false;
  bool hardModeEnabled = false;
  std::int32_t score = 0;
};

// All games of one difficulty to one target.
struct TargetStatistics {
  std::int64_t totalScore = 0;
  std::int32_t gamesWon = 0;
  std::int32_t gamesPlayed = 0;
  std::int32_t gamesFinished = 0;
  // Starts at the lowest number, so that a first round counts as the best even with a negative
  // score. Until then it is no score to show.
  std::int32_t bestRoundScore = std::numeric_limits<std::int32_t>::min();
  std::int32_t roundsCompleted = 0;
  std::int32_t winStreak = 0;
  std::int32_t bestStreak = 0;
  std::int32_t numberOfNilBids = 0;
  std::int32_t numberOfSuccessNilBids = 0;
  std::int32_t numberOfOpponentNilBids = 0;
  std::int32_t numberOfOpponentNilBusted = 0;
  std::int32_t totalTeamBidMet = 0;

  // Not a number before the first round.
  double AverageRoundScore() const { return static_cast<double>(totalScore) / static_cast<double>(roundsCompleted); }
  // In whole percent.
  std::int32_t WinRate() const { return Percent(gamesWon, gamesPlayed); }
  // This is 0 both when no nil bid was made and when none succeeded; numberOfNilBids tells the two
  // apart.
  std::int32_t PlayerNilSuccess() const { return Percent(numberOfSuccessNilBids, numberOfNilBids); }
  std::int32_t OpponentNilBusted() const { return Percent(numberOfOpponentNilBusted, numberOfOpponentNilBids); }
  // Measured against rounds, not games.
  std::int32_t TeamBidMet() const { return Percent(totalTeamBidMet, roundsCompleted); }

  bool operator==(const TargetStatistics&) const = default;

  // Pairs each field with its capitalised name. These entries and the description below the struct
  // list the same fields, so a new field has to be added to both.
  static constexpr base::Named names[] = {{"totalScore", "TotalScore"},
                                          {"gamesWon", "GamesWon"},
                                          {"gamesPlayed", "GamesPlayed"},
                                          {"gamesFinished", "GamesFinished"},
                                          {"bestRoundScore", "BestRoundScore"},
                                          {"roundsCompleted", "RoundsCompleted"},
                                          {"winStreak", "WinStreak"},
                                          {"bestStreak", "BestStreak"},
                                          {"numberOfNilBids", "NumberOfNilBids"},
                                          {"numberOfSuccessNilBids", "NumberOfSuccessNilBids"},
                                          {"numberOfOpponentNilBids", "NumberOfOpponentNilBids"},
                                          {"numberOfOpponentNilBusted", "NumberOfOpponentNilBusted"},
                                          {"totalTeamBidMet", "TotalTeamBidMet"}};

 private:
  // Halves go to the even neighbour.
  static std::int32_t Percent(std::int32_t part, std::int32_t whole) {
    // The factor 100.0 turns the product into a double, so it neither overflows nor loses its
    // fraction before the rounding: 1 of 8 is 12.5 and gives 12, 3 of 8 is 37.5 and gives 38. A
    // whole of 0 never reaches the division.
    return whole == 0 ? 0 : static_cast<std::int32_t>(std::lrint(100.0 * part / whole));
  }
};
BOOST_DESCRIBE_STRUCT(TargetStatistics, (),
                      (totalScore, gamesWon, gamesPlayed, gamesFinished, bestRoundScore, roundsCompleted, winStreak,
                       bestStreak, numberOfNilBids, numberOfSuccessNilBids, numberOfOpponentNilBids,
                       numberOfOpponentNilBusted, totalTeamBidMet))

class IStatistics {
 public:
  using ByTarget = std::map<game::ScoreTarget, TargetStatistics>;

  virtual ~IStatistics() = default;

  // Both always know every target.
  virtual const ByTarget& TargetToStatsMedium() const = 0;
  virtual const ByTarget& TargetToStatsHard() const = 0;
  virtual void Add(const GameStats& game) = 0;
  // The target is passed separately because RoundStats, unlike GameStats, has none; both carry the
  // difficulty themselves.
  virtual void Add(game::ScoreTarget scoreTarget, const RoundStats& round) = 0;
  virtual void Reset() = 0;
  virtual std::int32_t GetAllFinishedGamesCount() const = 0;
  virtual std::int32_t GetAllWonGamesCount() const = 0;
};

}  // namespace meta
