#pragma once
#include <array>
#include <cstdint>

#include "game/kernel/containers.h"
#include "game/kernel/interfaces.h"
#include "game/model/results.h"
#include "game/rules/score_rules.h"

namespace game {

// Lets a game be played for points: its configuration says which rules count.
class Scoring : public IFeature {
 public:
  void Register(const Config& config, Game& game) override;
  const FlatContainer<ITeamScoreRule>& TeamScoreRules() const { return teamScoreRules_; }

 private:
  FlatContainer<ITeamScoreRule> teamScoreRules_;
};

// Turns the results of rounds into points. A game that isn't played for points has none.
class ScoringAddOn : public IAddOn {
 public:
  ScoringAddOn(const Game& game, const FlatContainer<ITeamScoreRule>& teamScoreRules)
      : game_(game), teamScoreRules_(teamScoreRules) {}

  std::int32_t GetTeamScore(const TeamRoundResult& team) const;
  std::int32_t TeamTotalScore(std::int32_t team) const { return TotalScores().at(team); }
  std::array<std::int32_t, 2> TotalScores() const;  // of both teams, in all finished rounds

  TeamRoundScoreResult GetTeamRoundScoreResult(const TeamRoundResult& team) const;
  RoundScoreResult GetRoundScoreResult(const Round& round) const;
  RoundScoreResult GetCurrentRoundScoreResult() const;

  GameResult GetGameResultWithScore() const;

  // What to announce about the trick just played.
  TrickScoreResult GetCurrentTrickScoreResult() const;

  // Adds numbers, and points seat by seat; what is of another kind on the left stays.
  static void Sum(KeyContainer& left, const KeyContainer& right);

 private:
  RoundScoreResult ScoreOf(const RoundResult& round) const;
  void AddCompletedContracts(TrickScoreResult& announced, const RoundResult& round, std::int32_t taker) const;
  void AddBustedNil(TrickScoreResult& announced, const RoundResult& round, std::int32_t taker) const;
  void AddSandBagPenalties(TrickScoreResult& announced, const RoundResult& round, std::int32_t taker) const;

  const Game& game_;
  const FlatContainer<ITeamScoreRule>& teamScoreRules_;
};

}  // namespace game
