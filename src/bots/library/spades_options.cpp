/*
 * Turns the chosen variation and number of players into a deck, a ranking and a trump membership
 * for each card. RankSort and EffectiveSuit must agree on the special cards: one lifts them above
 * the ordinary ranks, the other makes them trumps.
 */
#include "bots/library/spades_options.h"

namespace bots {
namespace {

constexpr Card deuceOfSpades{Suit::Spades, Rank::Two};
constexpr Card deuceOfDiamonds{Suit::Diamonds, Rank::Two};

}  // namespace

// The order differs from that of the enum, so a new variation needs its own entry here.
const std::map<SpadesVariation, int> SpadesOptions::variationSort{
    {SpadesVariation::None, 1},
    {SpadesVariation::JokerJokerDeuceDeuce, 2},
    {SpadesVariation::JokerJokerDeuceAce, 3},
    {SpadesVariation::JokerJokerAce, 4},
    {SpadesVariation::Mirror, 5},
    {SpadesVariation::Suicide, 6},
    {SpadesVariation::Whiz, 7},
};

SpadesOptions::SpadesOptions() {
  gameOverScore = 500;
  isPartnership = true;
}

// The return type is qualified because the method hides the enum's name inside the class.
bots::DeckType SpadesOptions::DeckType() const {
  switch (variation) {
    case SpadesVariation::JokerJokerAce:
    case SpadesVariation::JokerJokerDeuceAce:
    case SpadesVariation::JokerJokerDeuceDeuce:
      return players == 3 ? DeckType::Std54Card : DeckType::SpadesWithJokers;
    default:
      return players == 3 ? DeckType::No2C_51Card : DeckType::Std52Card;
  }
}

int SpadesOptions::RankSort(const Card& card, Suit) const {
  const int rank = static_cast<int>(card.rank);
  const bool twoDeuces = variation == SpadesVariation::JokerJokerDeuceDeuce;
  if (!twoDeuces && variation != SpadesVariation::JokerJokerDeuceAce) return rank;
  // Jokers move up by the number of raised deuces, making room for ranks 15 and 16.
  if (card.suit == Suit::Joker) return rank + (twoDeuces ? 2 : 1);
  if (card.SameAs(deuceOfSpades)) return 15;
  // Under JokerJokerDeuceAce this card keeps its ordinary rank and stays a diamond.
  if (twoDeuces && card.SameAs(deuceOfDiamonds)) return 16;
  return rank;
}

Suit SpadesOptions::EffectiveSuit(const Card& card, Suit trumpSuit) const {
  const bool isHighDeuce = variation == SpadesVariation::JokerJokerDeuceDeuce && card.SameAs(deuceOfDiamonds);
  return card.suit == Suit::Joker || isHighDeuce ? trumpSuit : card.suit;
}

// Reaches only two of the three settings; NoBagsNoHelp has to be assigned to the field directly.
void SpadesOptions::SetNilBags(bool takesBags) {
  failedNilBags = takesBags ? FailedNilBags::TakesBags : FailedNilBags::HelpsTeamBid;
}

}  // namespace bots
