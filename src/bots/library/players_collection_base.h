#pragma once

#include <map>
#include <span>
#include <vector>

#include "bots/library/i_base_bot.h"
#include "bots/library/player_base.h"

namespace bots {

// The players around a bot's table, seats 0 to n-1, and who of them can't follow a suit any more. A view: the players
// belong to the question. `player` is always the seat that asks, `cardsPlayed` what it has seen played.
class PlayersCollectionBase : public std::span<const PlayerBase> {
 public:
  PlayersCollectionBase(const IBaseBot& bot, std::span<const PlayerBase> players) : span(players), gameBot_(bot) {}

  bool IsPartnership() const { return gameBot_.IsPartnership(); }

  const PlayerBase& Lho(const PlayerBase& player) const { return Onwards(player, 1); }
  const PlayerBase& Rho(const PlayerBase& player) const { return Onwards(player, Count() - 1); }
  const PlayerBase& OppositeOf(const PlayerBase& player) const { return Onwards(player, Count() / 2); }
  const PlayerBase* PartnerOf(const PlayerBase& player) const;
  std::vector<const PlayerBase*> PartnersOf(const PlayerBase& player) const;
  std::vector<int> PartnersSeatsOf(const PlayerBase& player) const;
  std::vector<const PlayerBase*> Opponents(const PlayerBase& player) const;

  std::map<Suit, bool> OpponentsVoidSuits(const PlayerBase& player) const;
  bool TargetIsVoidInSuit(const PlayerBase& player, const PlayerBase& target, Suit suit, CardView cardsPlayed) const;
  bool TargetIsVoidInSuit(const PlayerBase& player, const PlayerBase& target, const Card& card,
                          CardView cardsPlayed) const;
  bool LhoIsVoidInSuit(const PlayerBase& player, Suit suit, CardView cardsPlayed) const;
  bool LhoIsVoidInSuit(const PlayerBase& player, const Card& card, CardView cardsPlayed) const;
  bool RhoIsVoidInSuit(const PlayerBase& player, Suit suit, CardView cardsPlayed) const;
  bool RhoIsVoidInSuit(const PlayerBase& player, const Card& card, CardView cardsPlayed) const;
  bool PartnerIsVoidInSuit(const PlayerBase& player, const Card& card, CardView cardsPlayed) const;
  bool PlayerHasAllRemainingInSuit(const PlayerBase& player, Suit suit, CardView cardsPlayed) const;

 private:
  int Count() const { return static_cast<int>(size()); }
  const PlayerBase& Onwards(const PlayerBase& player, int seats) const;
  int CountSuit(CardView cards, Suit suit) const;

  const IBaseBot& gameBot_;
};

}  // namespace bots
