/*
 * Answers the tutorial's questions about results from the current round alone, and takes the first
 * cards of the computer players from a fixed table before falling back on the normal rules.
 */
#include "game/rules/onboarding_add_on.h"

#include <array>

namespace game {
namespace {

// What each seat plays in the first tricks; the person's choice is free.
const std::array<std::vector<Card>, Players::PlayerCount> script{{
    {},
    {Card::QueenOfDiamonds(), Card::EightOfHearts()},
    {Card::FiveOfDiamonds(), Card::FiveOfHearts()},
    {Card::TwoOfDiamonds(), Card::FourOfSpades()},
}};

}  // namespace

std::vector<RoundResult> OnboardingAddOn::GetFinishedRoundResults() const {
  auto round = GetCurrentRound();
  if (!round || !IsRoundFinished(*round)) return {};
  return {GetRoundResult(*round)};
}

RoundResult OnboardingAddOn::GetRoundResult(const Round& round) const {
  RoundResult result;
  for (auto team : Players::Teams()) {
    auto& theirs = result.teamResults.emplace_back(TeamRoundResult{.team = team, .players = {}});
    // Only tricks are counted; bids stay empty and no bags are worked out.
    for (auto seat : Players::MembersOf(team))
      theirs.players.push_back({.seat = seat, .bid = {}, .tricks = TakenTricksCount(seat, round)});
  }
  return result;
}

std::vector<Card> OnboardingAddOn::AvailableCards(std::int32_t seat) const {
  auto& moves = script.at(seat);
  auto trick = GetCurrentRound()->Tricks()->size();
  // At least one trick must have started. In trick 2, seat 2 gets the five of hearts; from trick
  // 3, or with an empty script, the normal rules decide.
  return trick <= moves.size() ? std::vector{moves.at(trick - 1)} : CoreAddOn::AvailableCards(seat);
}

}  // namespace game
