/*
 * Builds the deck for each deck type from a table of recipes. The first request builds all of them
 * and keeps them for the rest of the program, and later requests pick theirs by the number of the
 * enum value. The general BuildDeck does the work for every recipe and can also be called directly
 * for a deck outside the table.
 */
#include "bots/library/deck_builder.h"

#include <algorithm>
#include <stdexcept>

namespace bots {
namespace {

// The defaults keep the rows short: a deck type and a start rank alone mean one copy of everything
// from that rank up to the ace.
struct Recipe {
  DeckType deckType;
  Rank start;
  Rank stop = Rank::Ace;
  std::vector<Rank> include = {};
  // Taken only from the run between start and stop, not from the included ranks.
  Cards exclude = {};
  int count = 1;
};

std::vector<Cards> BuildAllDecks() {
  using enum DeckType;
  using enum Rank;
  constexpr auto Clubs = Suit::Clubs, Diamonds = Suit::Diamonds, Spades = Suit::Spades, Hearts = Suit::Hearts;
  // Each deck type needs exactly one row. Pinochle48 shows the sum: six ranks from nine to ace in
  // four suits, twice, make 48. SpadesWithJokers adds two jokers to 52 cards and drops two twos,
  // which makes 52 again.
  const std::vector<Recipe> recipes{
      {Std52Card, Two},
      {Std53Card, Two, Ace, {High}},
      {Std54Card, Two, Ace, {High, Low}},
      {SpadesWithJokers, Two, Ace, {High, Low}, {{Clubs, Two}, {Hearts, Two}}},
      {FiveHundred43Card, Four, Ace, {High}, {{Clubs, Four}, {Spades, Four}}},
      {FiveHundred45Card, Four, Ace, {High}},
      {FiveHundred46Card, Four, Ace, {High, Low}},
      {TwoAndNineToAce, Nine, Ace, {Two}},
      {TwoAndNineToAceAndJoker, Nine, Ace, {Two, High}},
      {FiveToAce, Five},
      {FiveToAceAndJoker, Five, Ace, {High}},
      {SevenToAce, Seven},
      {SevenToAceAndJoker, Seven, Ace, {High}},
      {EightToAce, Eight},
      {EightToAceAndJoker, Eight, Ace, {High}},
      {NineToAce, Nine},
      {NineToAceAndJoker, Nine, Ace, {High}},
      {No2C_51Card, Two, Ace, {}, {{Clubs, Two}}},
      {No2D_51Card, Two, Ace, {}, {{Diamonds, Two}}},
      {Pinochle48, Nine, Ace, {}, {}, 2},
      {No4s_50Card, Two, Ace, {High, Low}, {{Spades, Four}, {Clubs, Four}, {Hearts, Four}, {Diamonds, Four}}},
      {FiveHundred63Card, Two, Thirteen, {High}, {{Clubs, Thirteen}, {Spades, Thirteen}}},
      {FiveHundred65Card, Two, Thirteen, {High}},
      {FiveHundred66Card, Two, Thirteen, {High, Low}},
      {Pinochle80, Ten, Ace, {}, {}, 4},
      {No2C2D_50Card, Two, Ace, {}, {{Clubs, Two}, {Diamonds, Two}}},
      {No2C2D2S3C_48Card, Two, Ace, {}, {{Clubs, Two}, {Diamonds, Two}, {Spades, Two}, {Clubs, Three}}},
      {FiveHundred33Card, Seven, Ace, {High}},
      {TenToAce, Ten},
      {TenToAceAndJoker, Ten, Ace, {High}},
  };
  // There are as many places as rows, so a type without a row would push the highest type past the
  // end, where at() throws.
  std::vector<Cards> decks(recipes.size());
  for (const auto& [deckType, start, stop, include, exclude, count] : recipes) {
    decks.at(static_cast<std::size_t>(deckType)) = BuildDeck(start, stop, include, exclude, count);
  }
  return decks;
}

bool IsJoker(Rank rank) { return rank == Rank::Low || rank == Rank::High; }

}  // namespace

const Cards& BuildDeck(DeckType deckType) {
  // The language runs this initialisation once, even if several threads arrive together, and the
  // references handed out stay valid.
  static const std::vector<Cards> decks = BuildAllDecks();
  const auto number = static_cast<std::size_t>(deckType);
  // A negative value turns into a huge number in the cast above and is caught here too.
  if (number >= decks.size()) throw std::invalid_argument("DeckType not recognized.");
  return decks[number];
}

int DeckSize(DeckType deckType) { return static_cast<int>(BuildDeck(deckType).size()); }

Cards BuildDeck(Rank start, Rank stop, std::span<const Rank> include, CardView exclude, int count) {
  Cards deck;
  const auto add = [&](const Card& card) {
    // An excluded card is left out of every copy, not just the first.
    if (std::ranges::none_of(exclude, [&](const Card& excluded) { return excluded.SameAs(card); })) {
      deck.push_back(card);
    }
  };
  for (int copy = 0; copy < count; ++copy) {
    for (const Suit suit : SuitRank::stdSuits) {
      // Both ends belong to the run; a start above the stop adds nothing.
      for (int rank = static_cast<int>(start); rank <= static_cast<int>(stop); ++rank) {
        // A joker rank numbered inside the run would otherwise be added once for each suit.
        if (!IsJoker(static_cast<Rank>(rank))) add({suit, static_cast<Rank>(rank)});
      }
    }
    for (const Rank rank : include) {
      if (IsJoker(rank)) {
        deck.emplace_back(Suit::Joker, rank);
      } else {
        // These skip the test for excluded cards.
        for (const Suit suit : SuitRank::stdSuits) deck.emplace_back(suit, rank);
      }
    }
  }
  return deck;
}

}  // namespace bots
