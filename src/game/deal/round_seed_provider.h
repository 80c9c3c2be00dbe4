#pragma once
#include <array>
#include <cstdint>
#include <functional>
#include <string>

#include "base/seeded_random.h"
#include "game/deal/seed_bank.h"
#include "game/i_save.h"
#include "game/kernel/game.h"

namespace game {

// Where the seed of each new round comes from.
class IRoundSeedProvider : public IAddOn {
 public:
  virtual game::Range Range() const = 0;
  virtual std::int32_t Next() = 0;
};

// A plain sequence that the game's own seed decides.
class RoundSeedProvider : public IRoundSeedProvider {
 public:
  RoundSeedProvider(std::int32_t seed, game::Range range) : random_(seed), range_(range) {}

  game::Range Range() const override { return range_; }
  std::int32_t Next() override { return random_.Next(range_.startInclusive, range_.endInclusive + 1); }
  void Skip(std::int32_t count);

 private:
  base::SeededRandom random_;
  game::Range range_;
};

// Serves a bank from a given position on: round and round, or, once finite, to its end. Without seeds it goes on with a
// plain sequence.
class SeedBankRoundSeedProvider {
 public:
  SeedBankRoundSeedProvider(SeedBank bank, Range range, std::int32_t startIdx);

  bool HasSeed() const;
  std::int32_t Next();
  void SetFinite() { finite_ = true; }
  bool Finite() const { return finite_; }
  std::int32_t Idx() const { return idx_; }

 private:
  void Wrap();

  SeedBank bank_;
  std::int32_t idx_;
  bool finite_ = false;
  RoundSeedProvider fallback_;
};

// A bank for each dealer. How far each has been used outlives the game.
class DealerSeedBankRoundSeedProvider : public IRoundSeedProvider {
 public:
  using BankOf = std::function<SeedBank(std::int32_t dealer)>;
  DealerSeedBankRoundSeedProvider(Game& game, game::Range range, const BankOf& bankOf, ISave& save,
                                  std::string saveKey);

  game::Range Range() const override { return range_; }
  std::int32_t Next() override;
  std::int32_t Next(std::int32_t dealer);
  void Save();

 private:
  Game& game_;
  game::Range range_;
  std::array<SeedBankRoundSeedProvider, Players::PlayerCount> providers_;
  ISave& save_;
  std::string saveKey_;
};

// The chosen deals of a player's first rounds, one after the other across games; then a plain sequence.
class OnboardingSeedProvider : public IRoundSeedProvider {
 public:
  OnboardingSeedProvider(std::int32_t seed, game::Range range, Game& game, ISave& save);

  game::Range Range() const override { return fallback_.Range(); }
  std::int32_t Next() override;
  // Catches up with the rounds a resumed game has played.
  void Skip(std::int32_t count);
  bool IsFinished() const { return !bank_.HasSeed(); }
  std::int32_t DealerIdx() const { return bank_.Idx(); }

 private:
  Game& game_;
  ISave& save_;
  SeedBankRoundSeedProvider bank_;
  RoundSeedProvider fallback_;
};

// Whether new games still draw their deals from the onboarding bank.
bool IsOnboardingRoundsEnabled(const ISave& save);

}  // namespace game
