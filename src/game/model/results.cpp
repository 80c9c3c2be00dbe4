/*
 * Answers questions about results by seat or team number. The lookups share one linear search,
 * which gives a pointer into the list searched, or null when nothing there has the number. Such a
 * pointer lasts only as long as that list stays as it is.
 */
#include "game/model/results.h"

#include <algorithm>

namespace game {
namespace {

template <class List, class Key>
auto* FindBy(const List& list, std::int32_t wanted, Key key) {
  auto found = std::ranges::find(list, wanted, key);
  return found == list.end() ? nullptr : &*found;
}

}  // namespace

const PlayerRoundResult* TeamRoundResult::GetPlayerResult(std::int32_t seat) const {
  return FindBy(players, seat, &PlayerRoundResult::seat);
}

// Bids are added up as plain numbers, so a nil adds nothing: 0 and 4 make a bid of 4. Whether a
// nil was blind is lost on the way.
PlayerRoundResult TeamRoundResult::Sum() const {
  PlayerRoundResult sum{.seat = team, .bid = {}};
  std::int32_t bid = 0;
  for (auto& player : players) {
    bid += player.bid.Value();
    sum.tricks += player.tricks;
    sum.bags += player.bags;
    sum.carriedBags += player.carriedBags;
  }
  sum.bid = Bid(bid);
  return sum;
}

const TeamRoundResult* RoundResult::GetResult(std::int32_t team) const {
  return FindBy(teamResults, team, &TeamRoundResult::team);
}

std::int32_t TeamRoundScoreResult::NilScore() const {
  std::int32_t sum = 0;
  for (auto [seat, points] : NilBreakDown()) sum += points;
  return sum;
}

const TeamRoundScoreResult* RoundScoreResult::GetScoreResult(std::int32_t team) const {
  return FindBy(teamScoreResults, team, &TeamRoundScoreResult::Team);
}

bool TrickScoreResult::IsPlayerBustedNil(std::int32_t seat) const {
  return FindBy(playerBustedNils, seat, &BustedNilInfo::seat);
}

bool TrickScoreResult::DidTeamGotSandbagPenalty(std::int32_t team) const {
  return FindBy(teamSandBagPenalties, team, &SandBagPenaltyInfo::team);
}

const TeamTotalResult* GameResult::GetTeamScore(std::int32_t team) const {
  auto* totals = TotalScoreResults();
  // Null stands both for a game without totals and for a team that isn't in them.
  return totals ? FindBy(*totals, team, &TeamTotalResult::team) : nullptr;
}

}  // namespace game
