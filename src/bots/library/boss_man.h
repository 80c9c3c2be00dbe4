#pragma once

#include <map>
#include <optional>

#include "bots/library/i_base_bot.h"
#include "bots/library/player_base.h"

namespace bots {

// The cards not yet seen in one position, and which cards win against them. A boss is a card that no unseen card of its
// suit outranks.
class BossMan {
 public:
  using VoidSuits = std::map<Suit, bool>;

  BossMan(const IBaseBot& bot, CardView cardsPlayed, CardView playersHand, CardView otherKnownCards = {},
          std::optional<CardView> trick = std::nullopt, const std::optional<VoidSuits>& opponentsVoidSuits = {});

  // About the trick under way. `isTakingTrick`: the card may be the one that is winning it already.
  bool IsSureWinner(const Card& card, bool isTakingTrick) const;
  bool IsLikelyWinner(const Card& card, bool isTakingTrick) const;
  bool CanWinTrick(const Card& card, bool isTrump, int rankSort, bool isTakingTrick) const;

  struct Prospect {
    bool isPossible = false;
    bool isTrump = false;
    Suit effectiveSuit = Suit::Unknown;
    int rankSort = 0;
    bool isBossInSuit = false;
  };
  Prospect PossibleWinner(const Card& card) const;

  // About the cards still out
  bool IsBossInSuit(Suit effectiveSuit, int rankSort) const;
  bool OpponentsVoidIn(Suit suit) const;
  int OutstandingInSuit(Suit suit) const;
  int MinOutstandingInSuit() const;  // as many as let everybody follow

  // A hand by itself: the cards that may win when their suit is trump, and the unbeatable ones beside it
  static std::map<Suit, Cards> GetWinnersBySuit(const IBaseBot& bot, CardView hand);
  static Cards CardsThatMightTakeTrick(const IBaseBot& bot, CardView deck, CardView hand, Suit suit);
  static Cards BossInOffSuits(const IBaseBot& bot, CardView deck, CardView hand, Suit notSuit);

 private:
  bool ContainsTrump() const { return highCardInTrick_ && bot_.IsTrump(*highCardInTrick_); }

  const IBaseBot& bot_;
  int numPlayers_;
  Hand outstandingCards_;
  std::optional<VoidSuits> opponentsVoidInSuit_;
  std::optional<Hand> trick_;
  Suit trickSuit_ = Suit::Unknown;
  std::optional<Card> highCardInTrick_;
};

}  // namespace bots
