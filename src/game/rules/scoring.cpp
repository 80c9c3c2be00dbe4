#include "game/rules/scoring.h"

#include <memory>
#include <utility>
#include <vector>

#include "game/app/game_config.h"
#include "game/kernel/game.h"
#include "game/rules/core_add_on.h"

namespace game {
namespace {

const ISpadesCoreAddOn& CoreOf(const Game& game) { return *game.rules.GetAddOn<ISpadesCoreAddOn>(); }

}  // namespace

void Scoring::Register(const Config&, Game& game) {
  game.rules.Register(std::make_shared<ScoringAddOn>(game));

  GameConfig config(game.config);
  auto target = config.ScoreTarget();
  auto add = [&](auto rule) { teamScoreRules_.Add(std::make_shared<decltype(rule)>(rule)); };
  add(OverTrickBonusRule(1));
  add(NilBonusRule(ScoreDefaults::NilBonus(target)));
  add(BreakNilRule(ScoreDefaults::NilPenalty(target)));
  add(BlindNilBonusRule(ScoreDefaults::BlindNilBonus(target)));
  add(BreakBlindNilRule(ScoreDefaults::BlindNilPenalty(target)));
  if (config.TenFor200Enabled()) {
    add(TenForTwoHundredRule(200, 10));
    add(BreakingTenForTwoHundredRule(-200, -10));
  } else {
    add(MakeContractRule(10));
    add(BreakContractRule(-10));
  }
  if (config.SandbagPenaltyEnabled()) add(SandBagRule(6, ScoreDefaults::SandBagPenalty(target)));
}

std::int32_t ScoringAddOn::GetTeamScore(const TeamRoundResult& team) const {
  std::int32_t score = 0;
  if (auto* scoring = game_.features.Get<Scoring>())
    for (auto& rule : scoring->TeamScoreRules())
      if (rule->IsApplicable(team)) score += rule->Score(team);
  return score;
}

std::array<std::int32_t, 2> ScoringAddOn::TotalScores() const {
  auto* rounds = GameModel(*game_.model).Rounds();
  if (!rounds || rounds->empty()) return {};
  auto& core = CoreOf(game_);
  auto add = [&](std::array<std::int32_t, 2>& totals, const Round& round) {
    if (!core.IsRoundFinished(round)) return;
    for (auto& team : core.GetRoundResult(round).teamResults) totals.at(team.team) += GetTeamScore(team);
  };
  auto totals = past_.SumOf(*rounds, rounds->size() - 1, add);
  add(totals, *rounds->back());
  return totals;
}

TeamRoundScoreResult ScoringAddOn::GetTeamRoundScoreResult(const TeamRoundResult& team) const {
  TeamRoundScoreResult result(team.team);
  if (auto* scoring = game_.features.Get<Scoring>())
    for (auto& rule : scoring->TeamScoreRules())
      if (rule->IsApplicable(team)) Sum(result, rule->ScoreDetails(team));
  result.SetScore(GetTeamScore(team));
  return result;
}

RoundScoreResult ScoringAddOn::ScoreOf(const RoundResult& round) const {
  RoundScoreResult result;
  for (auto& team : round.teamResults) result.teamScoreResults.push_back(GetTeamRoundScoreResult(team));
  return result;
}

std::optional<RoundScoreResult> ScoringAddOn::GetRoundScoreResult(const Round& round) const {
  if (!game_.HasFeature<Scoring>()) return std::nullopt;
  return ScoreOf(CoreOf(game_).GetRoundResult(round));
}

std::optional<RoundScoreResult> ScoringAddOn::GetCurrentRoundScoreResult() const {
  return GetRoundScoreResult(*CoreOf(game_).GetCurrentRound());
}

GameResult ScoringAddOn::GetGameResultWithScore() const {
  GameResult result = CoreOf(game_).GetGameResult();
  FillScoreForGameResult(result);
  return result;
}

void ScoringAddOn::FillScoreForGameResult(GameResult& result) const {
  if (!game_.HasFeature<Scoring>()) return;

  auto scores = TotalScores();
  std::vector<TeamTotalResult> totals;
  for (auto team : Players::Teams()) {
    TeamTotalResult total{team, scores.at(team), 0};
    for (auto& round : *result.RoundResults()) total.bags += round.GetResult(team)->bags;
    totals.push_back(total);
  }
  result.SetTotalScoreResults(std::move(totals));

  std::vector<RoundScoreResult> rounds;
  for (auto& round : CoreOf(game_).GetFinishedRoundResults()) rounds.push_back(ScoreOf(round));
  result.SetRoundScoreResults(std::move(rounds));
}

std::optional<TrickScoreResult> ScoringAddOn::GetCurrentTrickScoreResult() const {
  if (!game_.HasFeature<Scoring>()) return std::nullopt;
  auto& core = CoreOf(game_);
  auto round = core.GetCurrentRoundResult().value();
  auto taker = core.TakingPlay(core.GetCurrentTrick()).value().seat;

  TrickScoreResult announced;
  AddCompletedContracts(announced, round, taker);
  AddBustedNil(announced, round, taker);
  AddSandBagPenalties(announced, round, taker);
  return announced;
}

void ScoringAddOn::AddCompletedContracts(TrickScoreResult& announced, const RoundResult& round,
                                         std::int32_t taker) const {
  auto* rule = game_.features.Get<Scoring>()->TeamScoreRules().Get<MakeContractRule>();
  auto& team = *round.GetResult(Players::TeamOf(taker));
  if (!rule || !rule->IsApplicable(team)) return;
  auto sum = team.Sum();
  announced.teamCompletedContracts.push_back(
      {team.team, GetTeamRoundScoreResult(team).BidScore(), sum.tricks > sum.bid.Value()});
}

void ScoringAddOn::AddBustedNil(TrickScoreResult& announced, const RoundResult& round, std::int32_t taker) const {
  auto& team = *round.GetResult(Players::TeamOf(taker));
  auto& player = *team.GetPlayerResult(taker);
  if (!player.bid.IsNil() || player.tricks != 1) return;
  auto points = GetTeamRoundScoreResult({taker, {player}, team.bags, team.carriedBags}).NilBreakDown();
  if (auto penalty = points.find(taker); penalty != points.end())
    announced.playerBustedNils.push_back({taker, penalty->second});
}

void ScoringAddOn::AddSandBagPenalties(TrickScoreResult& announced, const RoundResult& round,
                                       std::int32_t taker) const {
  auto* rule = game_.features.Get<Scoring>()->TeamScoreRules().Get<SandBagRule>();
  auto& team = *round.GetResult(Players::TeamOf(taker));
  if (rule && rule->IsApplicable(team) && rule->CarriedBagAmountAfterPenalty(team) == 0)
    announced.teamSandBagPenalties.push_back({team.team, rule->Deduction()});
}

void ScoringAddOn::Sum(KeyContainer& left, const KeyContainer& right) {
  using Points = TeamRoundScoreResult::PointsBySeat;
  auto isFree = [&](auto& key) { return !left.ValueOf(key) || left.ValueOf(key)->IsAbsent(); };
  for (auto& [key, value] : right) {
    if (auto* number = value.Find<std::int32_t>()) {
      if (isFree(key) || left.ContainsKey<std::int32_t>(key)) left.Set(key, left.Get<std::int32_t>(key) + *number);
    } else if (auto* points = value.Find<Points>()) {
      if (!isFree(key) && !left.ContainsKey<Points>(key)) continue;
      auto sum = left.Get<Points>(key);
      for (auto [seat, more] : *points) sum[seat] += more;
      left.Set(key, std::move(sum));
    }
  }
}

}  // namespace game
