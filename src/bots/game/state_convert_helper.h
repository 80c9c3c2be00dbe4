#pragma once
#include <cstdint>
#include <vector>

#include "bots/library/spades_bot.h"
#include "game/kernel/card.h"
#include "game/kernel/game.h"

namespace bots {

// Translates between the game at the table and the card player, who knows no game. A question is a full copy of what
// its seat may know: it can be answered on any thread, whatever becomes of the game.
struct StateConvertHelper {
  using BidState = SpadesBot::BidState;
  using CardState = SpadesBot::CardState;

  static BidState GetBidState(std::int32_t thisSeat, const game::Game& game, const SpadesOptions& options);
  static CardState GetCardState(std::int32_t thisSeat, const game::Game& game, const SpadesOptions& options);
  // Everybody as this seat sees them. Who hasn't bid yet looks like a nil bidder.
  static std::vector<PlayerBase> GetPlayers(std::int32_t thisSeat, const game::Game& game);
  // The most that the partner's bid leaves to promise; below zero there is nothing left to bid.
  static std::int32_t GetHighestBid(std::int32_t seat, const game::Game& game);

  static Suit ToBotSuit(game::Suit suit);
  static Rank ToBotRank(game::Rank rank) { return rank == game::Rank::Ace ? Rank::Ace : static_cast<Rank>(rank); }
  static Card ToBotCard(game::Card card) { return {ToBotSuit(card.suit), ToBotRank(card.rank)}; }
  static Cards ToBotCards(const std::vector<game::Card>& cards);

  static game::Suit ToStateSuit(Suit suit);
  static game::Rank ToStateRank(Rank rank) {
    return rank == Rank::Ace ? game::Rank::Ace : static_cast<game::Rank>(rank);
  }
  static game::Card ToStateCard(const Card& card) { return {ToStateSuit(card.suit), ToStateRank(card.rank)}; }
};

}  // namespace bots
