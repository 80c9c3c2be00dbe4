/*
 * Supplies the seeds of the rounds: from a plain sequence, from a bank, from one bank per dealer,
 * or from the onboarding bank and then a sequence. A bank's place is an index that loops, or stops
 * at the end if the bank is finite. The sources with banks write their index to the save after
 * each draw, so the next game goes on from there. A plain sequence stores nothing and must be
 * moved on with Skip after a resume.
 */
#include "game/deal/round_seed_provider.h"

#include <algorithm>
#include <utility>

#include "game/deal/dealer.h"
#include "game/persistence/data_strings.h"

namespace game {
namespace {

// In the player's save, so it runs on across games. The key below is for the game's own model.
constexpr auto bankPositionKey = "seed_bank_index";
constexpr auto positionAtStartKey = "onboarding_seed_index";

// A missing or negative entry counts as the start of the bank.
std::int32_t BankPosition(const ISave& save) { return std::max(save.Get<std::int32_t>(bankPositionKey, 0), 0); }

// Each bank from where the last game left it.
auto Resume(const DealerSeedBankRoundSeedProvider::BankOf& bankOf, Range range, const ISave& save,
            std::string_view saveKey) {
  auto positions = SeedBankIndicesFromString(save.Get<std::string>(saveKey));
  auto provider = [&](std::int32_t seat) { return SeedBankRoundSeedProvider(bankOf(seat), range, positions.at(seat)); };
  return std::array{provider(0), provider(1), provider(2), provider(3)};
}

}  // namespace

// Draws and drops. A count of zero or less does nothing.
void RoundSeedProvider::Skip(std::int32_t count) {
  while (count-- > 0) Next();
}

SeedBankRoundSeedProvider::SeedBankRoundSeedProvider(SeedBank bank, Range range, std::int32_t startIdx)
    : bank_(std::move(bank)), idx_(std::max(startIdx, 0)), fallback_(idx_, range) {}

// A looping bank has a seed unless it is empty; a finite one has seeds until idx_ reaches its
// size.
bool SeedBankRoundSeedProvider::HasSeed() const { return (!finite_ && bank_.Size() > 0) || idx_ < bank_.Size(); }

std::int32_t SeedBankRoundSeedProvider::Next() {
  if (!HasSeed()) return fallback_.Next();
  // The saved index may lie past the end of this bank: 12 in a bank of 10 becomes 2.
  Wrap();
  auto seed = bank_.seeds[idx_++];
  // Keeps the index that is saved in range: after the last of 10 seeds it is 0. In a finite bank
  // it stays 10, which marks the end.
  Wrap();
  return seed;
}

void SeedBankRoundSeedProvider::Wrap() {
  if (!finite_ && bank_.Size() > 0) idx_ %= bank_.Size();
}

DealerSeedBankRoundSeedProvider::DealerSeedBankRoundSeedProvider(Game& game, game::Range range, const BankOf& bankOf,
                                                                 ISave& save, std::string saveKey)
    : game_(game),
      range_(range),
      providers_(Resume(bankOf, range, save, saveKey)),
      save_(save),
      saveKey_(std::move(saveKey)) {}

// Needs a dealer in the rules. It is asked at the moment of the draw, as its answer changes from
// round to round.
std::int32_t DealerSeedBankRoundSeedProvider::Next() { return Next(game_.rules.GetAddOn<IDealerAddOn>()->GetDealer()); }

std::int32_t DealerSeedBankRoundSeedProvider::Next(std::int32_t dealer) {
  auto seed = providers_.at(dealer).Next();
  Save();
  return seed;
}

void DealerSeedBankRoundSeedProvider::Save() {
  SeedBankIndices indices;
  // Writes the places of all the banks together, although a draw moves only one of them.
  std::ranges::transform(providers_, indices.begin(), &SeedBankRoundSeedProvider::Idx);
  save_.Set(saveKey_, SeedBankIndicesToString(indices));
}

OnboardingSeedProvider::OnboardingSeedProvider(std::int32_t seed, game::Range range, Game& game, ISave& save)
    : game_(game),
      save_(save),
      bank_(SeedBank::OnboardingSeedBank(), range, BankPosition(save)),
      fallback_(seed, range) {
  bank_.SetFinite();
  // Noted in the game so that Skip can work out how many of its rounds came from the bank.
  game_.model->Set(positionAtStartKey, bank_.Idx());
}

std::int32_t OnboardingSeedProvider::Next() {
  if (IsFinished()) return fallback_.Next();
  auto seed = bank_.Next();
  save_.Set(bankPositionKey, bank_.Idx());
  return seed;
}

void OnboardingSeedProvider::Skip(std::int32_t count) {
  // If the game began at 4 and the save now says 7, the bank dealt 3 rounds. Of 5 rounds played, 2
  // then came from the fallback, and only those are skipped; the bank's own place is already in
  // the save.
  auto dealtFromBank = BankPosition(save_) - game_.model->Get<std::int32_t>(positionAtStartKey);
  fallback_.Skip(count - dealtFromBank);
}

bool IsOnboardingRoundsEnabled(const ISave& save) { return BankPosition(save) < SeedBank::OnboardingSeedBank().Size(); }

}  // namespace game
