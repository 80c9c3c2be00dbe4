/*
 * Packs a Spades bid into one number and puts that number into words.
 */
#include "bots/library/spades_bid.h"

namespace bots {

// Three tricks blind make 23; an open zero makes 40 with zeroMeansZero and 0, nil, without.
SpadesBid::SpadesBid(int nTricks, bool blind, bool zeroMeansZero)
    : theBid((zeroMeansZero && nTricks == 0 ? zeroBid : nTricks) + (blind ? blindBidsStart : 0)) {}

std::string SpadesBid::ToString() const {
  if (IsShowHand()) return "Show";
  // So 23 reads "Blind 3", 20 "Blind Nil" and 40 plain "0".
  return (IsBlindBid() ? "Blind " : "") + (IsNil() ? "Nil" : std::to_string(theBid % blindBidsStart));
}

SpadesBid::BidText SpadesBid::GetBidText(int value) {
  const SpadesBid bid(value);
  if (bid.IsShowHand()) return {bid.ToString(), false, std::nullopt, std::nullopt};
  return {bid.ToString(), true, bid.Tricks(), std::nullopt};
}

}  // namespace bots
