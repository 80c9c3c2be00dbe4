/*
 * Prices rounds by a list of rules that is filled from the game's configuration. The add-on is
 * registered first and holds that list by reference, so it sees the rules added after it, and the
 * feature must live as long as the add-on does. A team's round is worth the sum of the rules that
 * apply to it. Totals, breakdowns and announcements are worked out anew from the core add-on's
 * results at each call, as no score is stored here.
 */
#include "game/rules/scoring.h"

#include <memory>
#include <utility>
#include <vector>

#include "game/app/game_config.h"
#include "game/kernel/game.h"
#include "game/rules/core_add_on.h"

namespace game {

void Scoring::Register(const Config&, Game& game) {
  game.rules.Register(std::make_shared<ScoringAddOn>(game, teamScoreRules_));

  GameConfig config(game.config);
  auto target = config.ScoreTarget();
  // Takes the rule by value under its concrete type, so the shared object is a full copy and isn't
  // cut down to the interface.
  auto add = [&](auto rule) { teamScoreRules_.Add(std::make_shared<decltype(rule)>(rule)); };
  add(OverTrickBonusRule(1));
  add(NilBonusRule(ScoreDefaults::NilBonus(target)));
  add(BreakNilRule(ScoreDefaults::NilPenalty(target)));
  add(BlindNilBonusRule(ScoreDefaults::BlindNilBonus(target)));
  add(BreakBlindNilRule(ScoreDefaults::BlindNilPenalty(target)));
  // Apart from the price for ten, both branches count 10 points a trick: a team bid of four is
  // worth 40 when made and -40 when broken.
  if (config.TenFor200Enabled()) {
    add(TenForTwoHundredRule(200, 10));
    add(BreakingTenForTwoHundredRule(-200, -10));
  } else {
    add(MakeContractRule(10));
    add(BreakContractRule(-10));
  }
  if (config.SandbagPenaltyEnabled())
    add(SandBagRule(ScoreDefaults::BagsToPenalty, ScoreDefaults::SandBagPenalty(target)));
}

// Scores are only ever added, so a rule that costs points must return a negative number.
std::int32_t ScoringAddOn::GetTeamScore(const TeamRoundResult& team) const {
  std::int32_t score = 0;
  for (auto& rule : teamScoreRules_)
    if (rule->IsApplicable(team)) score += rule->Score(team);
  return score;
}

// The team's number is the index, and at() throws for anything but 0 and 1.
std::array<std::int32_t, 2> ScoringAddOn::TotalScores() const {
  std::array<std::int32_t, 2> totals{};
  for (auto& round : CoreOf(game_).GetFinishedRoundResults())
    for (auto& team : round.teamResults) totals.at(team.team) += GetTeamScore(team);
  return totals;
}

// Merges the details first and sets the total last, by the same rules as GetTeamScore, so the
// total doesn't depend on how the details are keyed.
TeamRoundScoreResult ScoringAddOn::GetTeamRoundScoreResult(const TeamRoundResult& team) const {
  TeamRoundScoreResult result(team.team);
  for (auto& rule : teamScoreRules_)
    if (rule->IsApplicable(team)) Sum(result, rule->ScoreDetails(team));
  result.SetScore(GetTeamScore(team));
  return result;
}

RoundScoreResult ScoringAddOn::ScoreOf(const RoundResult& round) const {
  RoundScoreResult result;
  for (auto& team : round.teamResults) result.teamScoreResults.push_back(GetTeamRoundScoreResult(team));
  return result;
}

RoundScoreResult ScoringAddOn::GetRoundScoreResult(const Round& round) const {
  return ScoreOf(CoreOf(game_).GetRoundResult(round));
}

// Needs a current round, since the pointer is followed at once.
RoundScoreResult ScoringAddOn::GetCurrentRoundScoreResult() const {
  return GetRoundScoreResult(*CoreOf(game_).GetCurrentRound());
}

GameResult ScoringAddOn::GetGameResultWithScore() const {
  GameResult result = CoreOf(game_).GetGameResult();
  std::vector<TeamTotalResult> totals;
  for (auto team : Players::Teams()) totals.push_back({.team = team});
  std::vector<RoundScoreResult> scores;
  for (auto& round : *result.RoundResults()) {
    // The next emplace_back may move the vector's elements, so this reference is used within the
    // same turn of the loop only.
    auto& score = scores.emplace_back(ScoreOf(round));
    for (auto& total : totals) {
      // Rounds of 43 and -20 points leave a total of 23.
      total.score += score.GetScoreResult(total.team)->Score();
      total.bags += round.GetResult(total.team)->bags;
    }
  }
  result.SetTotalScoreResults(std::move(totals));
  result.SetRoundScoreResults(std::move(scores));
  return result;
}

// Needs a current round and a trick that someone is taking, or value() throws. Just the taker's
// team is looked at, because the trick changes no other team's count.
TrickScoreResult ScoringAddOn::GetCurrentTrickScoreResult() const {
  auto& core = CoreOf(game_);
  auto round = core.GetCurrentRoundResult().value();
  auto taker = core.TakingPlay(core.GetCurrentTrick()).value().seat;

  TrickScoreResult announced;
  AddCompletedContracts(announced, round, taker);
  AddBustedNil(announced, round, taker);
  AddSandBagPenalties(announced, round, taker);
  return announced;
}

// Speaks up again at later tricks while the rule applies. The last field tells these apart: with a
// bid of four it is false at four tricks and true at five.
void ScoringAddOn::AddCompletedContracts(TrickScoreResult& announced, const RoundResult& round,
                                         std::int32_t taker) const {
  auto* rule = teamScoreRules_.Get<MakeContractRule>();
  auto& team = *round.GetResult(Players::TeamOf(taker));
  if (!rule || !rule->IsApplicable(team)) return;
  auto sum = team.Sum();
  announced.teamCompletedContracts.push_back(
      {team.team, GetTeamRoundScoreResult(team).BidScore(), sum.tricks > sum.bid.Value()});
}

void ScoringAddOn::AddBustedNil(TrickScoreResult& announced, const RoundResult& round, std::int32_t taker) const {
  auto& team = *round.GetResult(Players::TeamOf(taker));
  auto& player = *team.GetPlayerResult(taker);
  // The first trick breaks the nil; later ones must not announce it again.
  if (!player.bid.IsNil() || player.tricks != 1) return;
  // Scores a team made of this player alone, which keeps the partner's bid out of the breakdown.
  // If no rule gives the seat any points, nothing is announced.
  auto points = GetTeamRoundScoreResult({taker, {player}, team.bags, team.carriedBags}).NilBreakDown();
  if (auto penalty = points.find(taker); penalty != points.end())
    announced.playerBustedNils.push_back({taker, penalty->second});
}

void ScoringAddOn::AddSandBagPenalties(TrickScoreResult& announced, const RoundResult& round,
                                       std::int32_t taker) const {
  auto* rule = teamScoreRules_.Get<SandBagRule>();
  auto& team = *round.GetResult(Players::TeamOf(taker));
  // With a limit of 10, reaching 10 or 20 bags is announced and 11 isn't.
  if (rule && rule->IsApplicable(team) && rule->CarriedBagAmountAfterPenalty(team) == 0)
    announced.teamSandBagPenalties.push_back({team.team, rule->Deduction()});
}

void ScoringAddOn::Sum(KeyContainer& left, const KeyContainer& right) {
  using Points = TeamRoundScoreResult::PointsBySeat;
  // A key that holds an absent value counts as free, just like a missing one.
  auto isFree = [&](auto& key) { return !left.ValueOf(key) || left.ValueOf(key)->IsAbsent(); };
  for (auto& [key, value] : right) {
    if (auto* number = value.Find<std::int32_t>()) {
      if (isFree(key) || left.ContainsKey<std::int32_t>(key)) left.Set(key, left.Get<std::int32_t>(key) + *number);
    } else if (auto* points = value.Find<Points>()) {
      if (!isFree(key) && !left.ContainsKey<Points>(key)) continue;
      // Adds into a copy and then stores it, because copies of a container share their objects and
      // must not change along with this one. Seat 0 with 50 plus seat 2 with 100 gives both
      // entries.
      auto sum = left.Get<Points>(key);
      for (auto [seat, more] : *points) sum[seat] += more;
      left.Set(key, std::move(sum));
    }
  }
}

}  // namespace game
