/*
 * Gives bots for different card games one interface: the rules type fixes the options and the
 * state passed with each question, and a derived bot supplies the answers. The two Describe
 * methods read a bidding question without choosing anything, and a game can override them.
 */
#pragma once

#include <map>
#include <stdexcept>

#include "bots/library/card_player.h"
#include "bots/library/suggest_states.h"

namespace bots {

// A bot for the game whose rules `GameRules` holds. It is made for a question, answers it and is dropped.
template <class GameRules>
class BaseBot : public CardPlayer {
 public:
  BaseBot(GameRules options, Suit trumpSuit) : CardPlayer(trumpSuit), options_(std::move(options)) {}

  const GameOptions& Options() const final { return options_; }

  virtual BidBase SuggestBid(const SuggestBidState<GameRules>& state) = 0;
  virtual Cards SuggestDiscard(const SuggestDiscardState<GameRules>& state) = 0;
  virtual std::optional<Card> SuggestNextCard(const SuggestCardState<GameRules>& state) = 0;
  virtual Cards SuggestPass(const SuggestPassState<GameRules>& state) = 0;

  virtual std::map<int, std::vector<BidBase>> DescribeBidHistoryBySeat(const SuggestBidState<GameRules>& state) const {
    std::map<int, std::vector<BidBase>> history;
    for (const PlayerBase& player : state.players) {
      // A seat that has made no bid still gets an empty list. A seat listed twice throws, so two
      // players' histories can't merge unnoticed.
      const auto [bids, isNew] = history.try_emplace(player.seat);
      if (!isNew) throw std::invalid_argument("Two players at seat " + std::to_string(player.seat));
      for (const int value : player.bidHistory) bids->second.push_back({value});
    }
    return history;
  }
  virtual std::vector<BidBase> DescribeLegalBids(const SuggestBidState<GameRules>& state) const {
    return state.legalBids;
  }

 protected:
  const GameRules options_;
};

}  // namespace bots
