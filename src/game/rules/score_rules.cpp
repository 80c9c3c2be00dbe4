#include "game/rules/score_rules.h"

#include <algorithm>

#include "game/kernel/players.h"

namespace game {
namespace {

constexpr std::int32_t Ten = 10;

bool HasBidTen(const PlayerRoundResult& result) {
  return result.seat == Players::SouthSeat && result.bid.Value() == Ten;
}
bool HasMadeTen(const PlayerRoundResult& result) { return HasBidTen(result) && result.tricks == Ten; }
bool HasBrokenTen(const PlayerRoundResult& result) { return HasBidTen(result) && result.tricks < Ten; }

}  // namespace

KeyContainer TeamBidRule::ScoreDetails(const TeamRoundResult& team) const { return {{"bid_score", Score(team)}}; }

bool OverTrickBonusRule::IsApplicable(const PlayerRoundResult& result) const {
  auto over = result.tricks - result.bid.Value();
  return over >= 1 && (overTrickLimit_ == NoLimit || over < overTrickLimit_);
}
std::int32_t OverTrickBonusRule::Score(const PlayerRoundResult& result) const {
  return scorePerOverTrick_ * (result.tricks - result.bid.Value());
}

bool MakeContractRule::IsApplicable(const PlayerRoundResult& result) const {
  return result.tricks >= result.bid.Value() && !result.bid.IsNil();
}
std::int32_t MakeContractRule::Score(const PlayerRoundResult& result) const {
  return result.bid.Value() * bonusPerTrick_;
}

bool BreakContractRule::IsApplicable(const PlayerRoundResult& result) const {
  return result.tricks < result.bid.Value();
}
std::int32_t BreakContractRule::Score(const PlayerRoundResult& result) const {
  return result.bid.Value() * deductionPerTrick_;
}

std::int32_t TenForTwoHundredRule::Score(const PlayerRoundResult& result) const {
  return HasMadeTen(result) ? bonus_ : MakeContractRule::Score(result);
}
std::int32_t TenForTwoHundredRule::Score(const TeamRoundResult& team) const {
  auto score = Score(team.Sum());
  auto* south = team.GetPlayerResult(Players::SouthSeat);
  return south && HasMadeTen(*south) ? score + std::max(0, bonus_ - MakeContractRule::Score(*south)) : score;
}

std::int32_t BreakingTenForTwoHundredRule::Score(const PlayerRoundResult& result) const {
  return HasBrokenTen(result) ? deduction_ : BreakContractRule::Score(result);
}
std::int32_t BreakingTenForTwoHundredRule::Score(const TeamRoundResult& team) const {
  auto score = Score(team.Sum());
  auto* south = team.GetPlayerResult(Players::SouthSeat);
  return south && HasBrokenTen(*south) ? score - std::max(0, BreakContractRule::Score(*south) - deduction_) : score;
}

bool NilRule::IsApplicable(const PlayerRoundResult& result) const {
  return result.bid.IsNil() && result.bid.IsBlind() == isBlind_ && (result.tricks == 0) == (outcome_ == Outcome::Made);
}
bool NilRule::IsApplicable(const TeamRoundResult& team) const {
  return std::ranges::any_of(team.players, [&](auto& player) { return IsApplicable(player); });
}
std::int32_t NilRule::Score(const TeamRoundResult& team) const {
  auto count = std::ranges::count_if(team.players, [&](auto& player) { return IsApplicable(player); });
  return points_ * static_cast<std::int32_t>(count);
}
KeyContainer NilRule::ScoreDetails(const TeamRoundResult& team) const {
  TeamRoundScoreResult::PointsBySeat points;
  for (auto& player : team.players)
    if (IsApplicable(player)) points[player.seat] = points_;
  return {{"nil_score", std::move(points)}};
}

// Only the bags carried from earlier rounds are reduced to what is left over from their penalties.
std::int32_t SandBagRule::OpenBags(const TeamRoundResult& team) const {
  return team.bags + team.carriedBags % sandBagLimit_;
}
bool SandBagRule::IsApplicable(const TeamRoundResult& team) const { return OpenBags(team) >= sandBagLimit_; }
std::int32_t SandBagRule::Score(const TeamRoundResult& team) const {
  return OpenBags(team) / sandBagLimit_ * deduction_;
}
KeyContainer SandBagRule::ScoreDetails(const TeamRoundResult& team) const { return {{"bag_penalty", Score(team)}}; }
std::int32_t SandBagRule::CarriedBagAmountAfterPenalty(const TeamRoundResult& team) const {
  return OpenBags(team) % sandBagLimit_;
}

}  // namespace game
