#pragma once

#include <compare>
#include <optional>
#include <string>

#include "bots/library/bid_base.h"

namespace bots {

// A bid at Spades: 0 is nil, 1 to 18 that many tricks, 20 more than that the same bid blind.
struct SpadesBid {
  static constexpr int spadesBidBase = 0;
  static constexpr int noBid = -1;
  static constexpr int showHandBid = 19;
  static constexpr int blindBidsStart = 20;
  static constexpr int blindBidsStop = 39;
  static constexpr int zeroBid = 40;  // no tricks as a plain contract, where the rules know no nil

  explicit SpadesBid(int value) : theBid(value) {}
  explicit SpadesBid(const BidBase& bid) : theBid(bid.value) {}
  SpadesBid(int nTricks, bool blind, bool zeroMeansZero);
  static BidBase ShowHandBid() { return {showHandBid, "Show Hand"}; }
  static SpadesBid BlindNilBid() { return SpadesBid(blindBidsStart); }

  bool IsNoBid() const { return theBid == noBid; }
  bool IsShowHand() const { return theBid == showHandBid; }
  bool IsBlindNil() const { return theBid == blindBidsStart; }
  bool IsBlindBid() const { return theBid >= blindBidsStart && theBid <= blindBidsStop; }
  bool IsNil() const { return !IsShowHand() && theBid != zeroBid && theBid % blindBidsStart == 0; }
  bool IsNotNil() const { return !IsNil(); }
  bool IsPlayBid() const { return theBid >= 0 && !IsShowHand(); }
  int Tricks() const { return IsShowHand() ? showHandBid : theBid % blindBidsStart; }

  std::string ToString() const;
  operator BidBase() const { return {theBid}; }
  auto operator<=>(const SpadesBid&) const = default;

  // How a bid is announced, and what it promises
  struct BidText {
    std::string text;
    bool canTakePoints = true;
    std::optional<int> expectedPoints;
    std::optional<int> level;
  };
  static BidText GetBidText(int bid);

  int theBid;
};

}  // namespace bots
