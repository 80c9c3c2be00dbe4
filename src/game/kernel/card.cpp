/*
 * Writes cards as text and builds the 52 cards in a fixed order, suit by suit.
 */
#include "game/kernel/card.h"

#include <boost/describe/enum_to_string.hpp>

namespace game {

std::string ToString(Card card) {
  using boost::describe::enum_to_string;
  // A rank or suit without a named enumerator is written as a question mark.
  return std::string("'") + enum_to_string(card.rank, "?") + " of " + enum_to_string(card.suit, "?") + "'";
}

Deck Deck::CreateUspcc() {
  Deck deck;
  deck.cards.reserve(52);
  for (Suit suit : {Suit::Hearts, Suit::Clubs})
    for (int rank = 1; rank <= 13; ++rank) deck.cards.push_back({suit, static_cast<Rank>(rank)});
  // These two suits run from 13 down to 1, the first two from 1 up to 13.
  for (Suit suit : {Suit::Diamonds, Suit::Spades})
    for (int rank = 13; rank >= 1; --rank) deck.cards.push_back({suit, static_cast<Rank>(rank)});
  return deck;
}

}  // namespace game
