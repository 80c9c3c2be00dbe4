#include "game/deal/deck_factory.h"

#include <utility>

#include "game/deal/round_seed_provider.h"
#include "game/persistence/data_strings.h"

namespace game {

DeckCreationParams SeedDeckCreator::CreateDeck(std::int32_t seed) {
  base::SeededRandom random(seed);
  Deck deck = Deck::CreateUspcc();
  Shuffle(random, deck);
  return {std::move(deck), seed};
}

void SeedDeckCreator::Shuffle(base::SeededRandom& random, Deck& deck) {
  for (int i = deck.Size() - 1; i > 0; --i) std::swap(deck.cards[i], deck.cards[random.Next(0, i + 1)]);
}

DeckCreationParams SeedDeckFactory::CreateDeck() { return SeedDeckCreator::CreateDeck(seeds_.Next()); }

DeckCreationParams OnboardingDeckFactory::CreateDeck() {
  return ImplicitDeckCreator::CreateDeck(
      CardsFromDataString("KD2H4H7H9HJHQHAH2S5SQSKSAS"
                          "TDQD6C8C9CQCAC3H6H8HTH8SJS"
                          "3D4D5D6D8DAD4C7CTC5HKH3STS"
                          "2D7D9DJD2C3C5CJCKC4S6S7S9S"));
}

}  // namespace game
