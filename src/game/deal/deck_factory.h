#pragma once
#include <cstdint>
#include <optional>
#include <vector>

#include "game/kernel/card.h"
#include "game/kernel/interfaces.h"

namespace game {

class IRoundSeedProvider;

struct DeckCreationParams {
  Deck deck;
  std::optional<std::int32_t> seed;  // only of a shuffled deck
};

// Shuffles a fresh deck. Saved games hold nothing but the seed, so one seed must give one deck for ever.
struct SeedDeckCreator {
  static DeckCreationParams CreateDeck(std::int32_t seed);
};

// A deck of exactly these cards, in this order.
struct ImplicitDeckCreator {
  static DeckCreationParams CreateDeck(std::vector<Card> cards) { return {{std::move(cards)}, std::nullopt}; }
};

class IDeckFactory : public IAddOn {
 public:
  // The deck of the next round. Each call takes a seed from its source.
  virtual DeckCreationParams CreateDeck() = 0;
};

class SeedDeckFactory : public IDeckFactory {
 public:
  explicit SeedDeckFactory(IRoundSeedProvider& seeds) : seeds_(seeds) {}
  DeckCreationParams CreateDeck() override;

 private:
  IRoundSeedProvider& seeds_;
};

// The tutorial's deck, always the same.
class OnboardingDeckFactory : public IDeckFactory {
 public:
  DeckCreationParams CreateDeck() override;
};

}  // namespace game
