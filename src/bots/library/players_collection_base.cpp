/*
 * Finds a player's neighbours, partners and opponents by counting seats round the table, and tells
 * who must be out of a suit. The questions about voids all end in the first TargetIsVoidInSuit,
 * which looks at the hand if the bot may see it and otherwise reasons from known voids and from
 * the cards accounted for. The bot decides what a card counts as and whose hand is visible.
 * Pointers and references returned lead into the players viewed, so they last only as long as
 * those do.
 */
#include "bots/library/players_collection_base.h"

#include <algorithm>
#include <stdexcept>

#include "bots/library/deck_builder.h"

namespace bots {

const PlayerBase& PlayersCollectionBase::Onwards(const PlayerBase& player, int seats) const {
  // With four players, one seat on from seat 3 is (3 + 1) % 4 = 0, and the right-hand neighbour,
  // three seats on, is seat 2. The player is then looked up by seat, so the order in the list
  // doesn't matter.
  const int seat = (player.seat + seats) % Count();
  const auto found = std::ranges::find(*this, seat, &PlayerBase::seat);
  if (found == end()) throw std::out_of_range("No player at seat " + std::to_string(seat));
  return *found;
}

const PlayerBase* PlayersCollectionBase::PartnerOf(const PlayerBase& player) const {
  return IsPartnership() ? &OppositeOf(player) : nullptr;
}

std::vector<const PlayerBase*> PlayersCollectionBase::PartnersOf(const PlayerBase& player) const {
  // Two teams of six sit alternately: seat 1 plays with seats 3 and 5. This comes first because
  // the seat opposite, three places on, belongs to the other team.
  if (gameBot_.IsTwoTeams() && size() == 6) return {&Onwards(player, 2), &Onwards(player, 4)};
  if (!IsPartnership()) return {};
  return {&OppositeOf(player)};
}

std::vector<int> PlayersCollectionBase::PartnersSeatsOf(const PlayerBase& player) const {
  std::vector<int> seats;
  for (const PlayerBase* partner : PartnersOf(player)) seats.push_back(partner->seat);
  return seats;
}

std::vector<const PlayerBase*> PlayersCollectionBase::Opponents(const PlayerBase& player) const {
  const auto partners = PartnersOf(player);
  std::vector<const PlayerBase*> opponents;
  for (const PlayerBase& other : *this) {
    // Partners are compared by address, which works because PartnersOf points into this same list.
    // The player is compared by seat and so may be a copy.
    if (other.seat != player.seat && std::ranges::find(partners, &other) == partners.end()) opponents.push_back(&other);
  }
  return opponents;
}

std::map<Suit, bool> PlayersCollectionBase::OpponentsVoidSuits(const PlayerBase& player) const {
  const auto opponents = Opponents(player);
  std::map<Suit, bool> voids;
  for (const Suit suit : SuitRank::allSuits) {
    // True only if every opponent is known to be out of the suit. It reads the recorded voids
    // alone, not visible hands, and with no opponents it is true for each suit.
    voids[suit] = std::ranges::all_of(opponents, [&](const PlayerBase* opponent) {
      return std::ranges::find(opponent->voidSuits, suit) != opponent->voidSuits.end();
    });
  }
  return voids;
}

bool PlayersCollectionBase::TargetIsVoidInSuit(const PlayerBase& player, const PlayerBase& target, Suit suit,
                                               CardView cardsPlayed) const {
  // A visible hand settles the matter, and the recorded voids are not consulted.
  if (gameBot_.CanSeeHand(*this, player, target)) return CountSuit(Hand(target.hand), suit) == 0;
  // If the player can account for every card of the suit, the hidden hand has none left.
  return std::ranges::find(target.voidSuits, suit) != target.voidSuits.end() ||
         PlayerHasAllRemainingInSuit(player, suit, cardsPlayed);
}

bool PlayersCollectionBase::TargetIsVoidInSuit(const PlayerBase& player, const PlayerBase& target, const Card& card,
                                               CardView cardsPlayed) const {
  // The suit the card counts as is asked about, which need not be the one printed on it.
  return TargetIsVoidInSuit(player, target, gameBot_.EffectiveSuit(card), cardsPlayed);
}

bool PlayersCollectionBase::LhoIsVoidInSuit(const PlayerBase& player, Suit suit, CardView cardsPlayed) const {
  return TargetIsVoidInSuit(player, Lho(player), suit, cardsPlayed);
}

bool PlayersCollectionBase::LhoIsVoidInSuit(const PlayerBase& player, const Card& card, CardView cardsPlayed) const {
  return TargetIsVoidInSuit(player, Lho(player), card, cardsPlayed);
}

bool PlayersCollectionBase::RhoIsVoidInSuit(const PlayerBase& player, Suit suit, CardView cardsPlayed) const {
  return TargetIsVoidInSuit(player, Rho(player), suit, cardsPlayed);
}

bool PlayersCollectionBase::RhoIsVoidInSuit(const PlayerBase& player, const Card& card, CardView cardsPlayed) const {
  return TargetIsVoidInSuit(player, Rho(player), card, cardsPlayed);
}

bool PlayersCollectionBase::PartnerIsVoidInSuit(const PlayerBase& player, const Card& card,
                                                CardView cardsPlayed) const {
  // Without this test an empty list of partners would make all_of answer true.
  return IsPartnership() && std::ranges::all_of(PartnersOf(player), [&](const PlayerBase* partner) {
           return TargetIsVoidInSuit(player, *partner, card, cardsPlayed);
         });
}

bool PlayersCollectionBase::PlayerHasAllRemainingInSuit(const PlayerBase& player, Suit suit,
                                                        CardView cardsPlayed) const {
  // With 13 cards of a suit in the deck, 9 played and 4 in visible hands leave none hidden. A card
  // must not be both in cardsPlayed and in a visible hand, or it counts twice.
  int known = CountSuit(cardsPlayed, suit);
  for (const PlayerBase& other : *this) {
    if (gameBot_.CanSeeHand(*this, player, other)) known += CountSuit(Hand(other.hand), suit);
  }
  return known == CountSuit(BuildDeck(gameBot_.DeckType()), suit);
}

int PlayersCollectionBase::CountSuit(CardView cards, Suit suit) const {
  // The deck, the cards played and the hands are all counted by effective suit, so the totals can
  // be compared.
  return static_cast<int>(
      std::ranges::count_if(cards, [&](const Card& card) { return gameBot_.EffectiveSuit(card) == suit; }));
}

}  // namespace bots
