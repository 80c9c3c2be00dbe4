#pragma once
#include <cstdint>
#include <map>
#include <optional>
#include <utility>
#include <vector>

#include "game/model/round.h"

namespace game {

// What rounds and games came to. The rules make these afresh at every question; everybody else only reads them.

struct PlayerRoundResult {
  std::int32_t seat = 0;
  Bid bid;
  std::int32_t tricks = 0;
  std::int32_t bags = 0;         // tricks beyond the bid, in this round
  std::int32_t carriedBags = 0;  // and in all rounds before it
};

struct TeamRoundResult {
  std::int32_t team = 0;
  std::vector<PlayerRoundResult> players;
  std::int32_t bags = 0;
  std::int32_t carriedBags = 0;

  const PlayerRoundResult* GetPlayerResult(std::int32_t seat) const;
  // The team as if it were one player, with the team's number for a seat.
  PlayerRoundResult Sum() const;
};

struct RoundResult {
  std::vector<TeamRoundResult> teamResults;

  const TeamRoundResult* GetResult(std::int32_t team) const;
};

// A team's points in one round, with their parts under the names that the scoring rules gave them.
class TeamRoundScoreResult : public KeyContainer {
 public:
  using PointsBySeat = std::map<std::int32_t, std::int32_t>;

  explicit TeamRoundScoreResult(std::int32_t team) { Set("team_key", team); }

  std::int32_t Team() const { return Get<std::int32_t>("team_key"); }
  std::int32_t BidScore() const { return Get<std::int32_t>("bid_score"); }
  PointsBySeat NilBreakDown() const { return Get<PointsBySeat>("nil_score"); }
  std::int32_t NilScore() const;
  std::int32_t BagPenalty() const { return Get<std::int32_t>("bag_penalty"); }
  std::int32_t Score() const { return Get<std::int32_t>("score"); }
  void SetScore(std::int32_t score) { Set("score", score); }
};

struct RoundScoreResult {
  std::vector<TeamRoundScoreResult> teamScoreResults;

  const TeamRoundScoreResult* GetScoreResult(std::int32_t team) const;
};

struct TeamTotalResult {
  std::int32_t team = 0;
  std::int32_t score = 0;
  std::int32_t bags = 0;
};

// A team has made its bid; overtake once it has taken more.
struct CompletedContractInfo {
  std::int32_t team = 0;
  std::int32_t bidScore = 0;
  bool overtake = false;
};

struct SandBagPenaltyInfo {
  std::int32_t team = 0;
  std::int32_t penalty = 0;
};

struct BustedNilInfo {
  std::int32_t seat = 0;
  std::int32_t penalty = 0;
};

// What there is to announce after a trick.
struct TrickScoreResult {
  std::vector<CompletedContractInfo> teamCompletedContracts;
  std::vector<SandBagPenaltyInfo> teamSandBagPenalties;
  std::vector<BustedNilInfo> playerBustedNils;

  bool IsPlayerBustedNil(std::int32_t seat) const;
  bool DidTeamGotSandbagPenalty(std::int32_t team) const;
};

// The finished rounds of a game and, once it is over, who won and how. Without scoring there are no totals.
class GameResult : public KeyContainer {
 public:
  explicit GameResult(std::vector<RoundResult> roundResults) { Set("round_result", std::move(roundResults)); }

  const std::vector<RoundResult>* RoundResults() const { return Find<std::vector<RoundResult>>("round_result"); }
  const std::vector<TeamTotalResult>* TotalScoreResults() const {
    return Find<std::vector<TeamTotalResult>>("total_score");
  }
  void SetTotalScoreResults(std::vector<TeamTotalResult> totals) { Set("total_score", std::move(totals)); }
  const std::vector<RoundScoreResult>* RoundScoreResults() const {
    return Find<std::vector<RoundScoreResult>>("round_score");
  }
  void SetRoundScoreResults(std::vector<RoundScoreResult> scores) { Set("round_score", std::move(scores)); }

  bool HasWinner() const { return ContainsKey("winner"); }
  std::int32_t Winner() const { return Get<std::int32_t>("winner", -1); }
  void SetWinner(std::int32_t team) { Set("winner", team); }
  KeyContainer WinResult() const { return Get<KeyContainer>("result"); }
  void SetWinResult(KeyContainer result) { Set("result", std::move(result)); }

  const TeamTotalResult* GetTeamScore(std::int32_t team) const;
};

}  // namespace game
