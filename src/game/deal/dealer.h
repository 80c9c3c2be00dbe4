#pragma once
#include <cstdint>
#include <vector>

#include "game/kernel/card.h"
#include "game/kernel/interfaces.h"
#include "game/kernel/players.h"

namespace game {

class OnboardingSeedProvider;

class IDealerAddOn : public IAddOn {
 public:
  // Who deals the round about to start; asked before that round is in the model.
  virtual std::int32_t GetDealer() const = 0;
  // Each seat's hand, at the seat's place.
  virtual std::vector<Hand> Deal(std::int32_t dealer, const Deck& deck) const = 0;
};

// The game's seed says who deals first; from then on the deal goes to the left.
class DealerAddOn : public IDealerAddOn {
 public:
  explicit DealerAddOn(const Game& game) : game_(game) {}

  std::int32_t FirstDealer() const;
  std::int32_t GetDealer() const override;
  std::vector<Hand> Deal(std::int32_t dealer, const Deck& deck) const override;

  // A deck that this dealer deals into these hands. What they lack comes from the pile, in its order; more than a
  // quarter of the pile is cut off.
  static Deck FromHands(const Deck& pile, const std::vector<Hand>& hands, std::int32_t dealer);

 private:
  const Game& game_;
};

// The tutorial's: south deals, and everybody takes a quarter of the deck as it lies.
class OnboardingDealerAddOn : public IDealerAddOn {
 public:
  std::int32_t GetDealer() const override { return Players::SouthSeat; }
  std::vector<Hand> Deal(std::int32_t dealer, const Deck& deck) const override;
};

// Each deal of the onboarding bank has its own dealer; after the last one the deal goes to the left.
class OnboardingSeedBankDealerAddOn : public IDealerAddOn {
 public:
  OnboardingSeedBankDealerAddOn(const Game& game, const OnboardingSeedProvider& seeds)
      : game_(game), dealer_(game), seeds_(seeds) {}

  std::int32_t FirstDealer() const { return GetOnboardingIndexDealer(); }
  std::int32_t GetOnboardingIndexDealer() const;
  std::int32_t GetDealer() const override;
  std::vector<Hand> Deal(std::int32_t dealer, const Deck& deck) const override { return dealer_.Deal(dealer, deck); }

 private:
  const Game& game_;
  DealerAddOn dealer_;
  const OnboardingSeedProvider& seeds_;
};

}  // namespace game
