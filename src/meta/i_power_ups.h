#pragma once
#include <cstdint>
#include <string_view>

#include "meta/i_inventory.h"

// What the table asks about the player's aids. Each is among the rules of those games that have it:
// game.rules.GetAddOn<meta::IChangeHand>().
namespace meta {

class IPowerUp {
 public:
  virtual ~IPowerUp() = default;

  virtual std::string_view ItemType() const = 0;
  virtual bool Enabled() const = 0;
  // Each use costs an item, and advertisements earn new ones.
  virtual bool AdEnabled() const = 0;
  bool Unlimited() const { return !AdEnabled(); }
  // None where nobody counts.
  virtual std::int64_t ItemsCount() const = 0;

  bool ValidateCanUse() const { return Unlimited() || ItemsCount() >= 1; }
  // Without items the player must first earn one.
  RewardedItemCheckResult CanUse() const {
    return ValidateCanUse() ? RewardedItemCheckResult::Ok : RewardedItemCheckResult::NotEnoughItems;
  }
};

// Advice what to bid, or which card to play.
class IBidHint : public IPowerUp {};
class ITrickHint : public IPowerUp {};

// Another hand instead of the one just dealt.
class IChangeHand : public IPowerUp {
 public:
  // Its deals are loaded.
  virtual bool Available() const = 0;
};

// The same cards once more, after the round.
class IReplayRound : public IPowerUp {
 public:
  // No round is replayed twice.
  virtual bool IsAvailable() const = 0;
  virtual bool FtueTooltipShown() const = 0;
  virtual void MarkFtueTooltipAsShown() = 0;
};

// A look at the cards that are still out. Paid for once per game.
class IPlayedCards : public IPowerUp {
 public:
  virtual bool ShouldShowFtue() const = 0;
  virtual void MarkFtueAsShown() = 0;
};

}  // namespace meta
