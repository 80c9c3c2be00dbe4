#pragma once

#include <optional>
#include <vector>

#include "bots/library/bid_base.h"
#include "bots/library/player_base.h"

// The questions put to a bot. Each is built for one answer and holds all that the answer may depend on.
namespace bots {

template <class Options>
struct SuggestStateBase {
  Options options;
  PlayerBase player;  // the seat that is asked
  Suit trumpSuit = Suit::Unknown;
};

template <class Options>
struct SuggestBidState : SuggestStateBase<Options> {
  int dealerSeat = 0;
  Hand hand;
  std::vector<BidBase> legalBids;
  std::vector<PlayerBase> players;
};

template <class Options>
struct SuggestCardState : SuggestStateBase<Options> {
  Cards cardsPlayed;                    // what the bot may treat as seen
  std::optional<Card> cardTakingTrick;  // none before the first card of a trick, like its player
  bool isPartnerTakingTrick = false;
  Cards legalCards;
  std::vector<PlayerBase> players;
  Cards trick;  // in play order
  std::optional<PlayerBase> trickTaker;
};

template <class Options>
struct SuggestPassState : SuggestStateBase<Options> {
  int passCount = 0;
};

template <class Options>
struct SuggestDiscardState : SuggestStateBase<Options> {};

}  // namespace bots
