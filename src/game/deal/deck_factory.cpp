/*
 * Makes the deck for a round, either by shuffling a fresh one with a seed or from a fixed list of
 * cards. The seed travels with the shuffled deck; the fixed deck has none.
 */
#include "game/deal/deck_factory.h"

#include <utility>

#include "base/seeded_random.h"
#include "game/deal/round_seed_provider.h"
#include "game/persistence/data_strings.h"
#include "game/utils.h"

namespace game {

DeckCreationParams SeedDeckCreator::CreateDeck(std::int32_t seed) {
  base::SeededRandom random(seed);
  // The order of the fresh deck counts as much as the shuffle: a change to either would give old
  // seeds other deals.
  Deck deck = Deck::CreateUspcc();
  Utils::Shuffle(deck.cards, random);
  return {std::move(deck), seed};
}

DeckCreationParams SeedDeckFactory::CreateDeck() { return SeedDeckCreator::CreateDeck(seeds_.Next()); }

DeckCreationParams OnboardingDeckFactory::CreateDeck() {
  // Each row is one quarter of 13 cards. OnboardingDealerAddOn gives the first row to seat 0, the
  // next to seat 1, and so on, so the order matters.
  return ImplicitDeckCreator::CreateDeck(
      CardsFromDataString("KD2H4H7H9HJHQHAH2S5SQSKSAS"
                          "TDQD6C8C9CQCAC3H6H8HTH8SJS"
                          "3D4D5D6D8DAD4C7CTC5HKH3STS"
                          "2D7D9DJD2C3C5CJCKC4S6S7S9S"));
}

}  // namespace game
