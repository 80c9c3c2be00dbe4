#pragma once
#include <cstdint>
#include <vector>

#include "game/rules/core_add_on.h"

namespace game {

// The rules of the tutorial: nobody bids, nothing is scored, and the computer players follow a script for two tricks.
class OnboardingAddOn : public CoreAddOn {
 public:
  explicit OnboardingAddOn(Game& game) : CoreAddOn(game), rules_(game.rules) {}

  RoundResult GetRoundResult(const Round& round) const override;
  std::vector<RoundResult> GetFinishedRoundResults() const override;
  Bid GetTeamBid(std::int32_t, const Round&) const override { return {}; }

  bool IsAuctionStarted() const override { return true; }
  bool IsAuctionFinished() const override { return true; }
  bool IsRoundFinished(const Round&) const override { return rules_.IsFinished(); }

  using CoreAddOn::AvailableCards;
  std::vector<Card> AvailableCards(std::int32_t seat) const override;

 private:
  const Rules& rules_;
};

}  // namespace game
