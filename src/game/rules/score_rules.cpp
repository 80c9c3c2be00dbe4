/*
 * Decides which scoring rules apply to the result of a player or a team, and how many points they
 * bring. The test and the score are separate calls.
 */
#include "game/rules/score_rules.h"

#include <algorithm>

namespace game {

KeyContainer TeamBidRule::ScoreDetails(const TeamRoundResult& team) const { return {{"bid_score", Score(team)}}; }

bool OverTrickBonusRule::IsApplicable(const PlayerRoundResult& result) const {
  auto over = result.tricks - result.bid.Value();
  // The limit itself is excluded: with a limit of 3, one or two extra tricks count and three do
  // not.
  return over >= 1 && (overTrickLimit_ == NoLimit || over < overTrickLimit_);
}
std::int32_t OverTrickBonusRule::Score(const PlayerRoundResult& result) const {
  // Tests neither the limit nor the sign, so IsApplicable has to be asked first.
  return scorePerOverTrick_ * (result.tricks - result.bid.Value());
}

bool MakeContractRule::IsApplicable(const PlayerRoundResult& result) const {
  return result.tricks >= result.bid.Value() && !result.bid.IsNil();
}
bool BreakContractRule::IsApplicable(const PlayerRoundResult& result) const {
  return result.tricks < result.bid.Value();
}

bool NilRule::IsApplicable(const PlayerRoundResult& result) const {
  // Comparing the two conditions covers both outcomes: a made nil needs zero tricks, the other
  // outcome needs some.
  return result.bid.IsNil() && result.bid.IsBlind() == isBlind_ && (result.tricks == 0) == (outcome_ == Outcome::Made);
}
bool NilRule::IsApplicable(const TeamRoundResult& team) const {
  return std::ranges::any_of(team.players, [&](auto& player) { return IsApplicable(player); });
}
std::int32_t NilRule::Score(const TeamRoundResult& team) const {
  // If both partners qualify, the points count twice.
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
  // With a limit of 10, 17 carried and 4 new bags give 4 + 7 = 11: one deduction, and 1 bag is
  // left over.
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
