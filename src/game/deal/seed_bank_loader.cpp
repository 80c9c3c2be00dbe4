/*
 * Downloads a bank file, parses it on a worker and shuffles its seeds in an order that the hash of
 * its path decides.
 */
#include "game/deal/seed_bank_loader.h"

#include <exception>
#include <vector>

#include "base/context.h"
#include "base/seeded_random.h"
#include "base/waits.h"
#include "game/utils.h"

namespace game {

std::string SeedBankLoader::BankPath(std::string_view id, std::int32_t seat) const {
  return streamingAssetsPath_ + "/SeedBanks/" + std::string(id) + "_" + Players::SeatLetter(seat) + ".txt";
}

base::Task<SeedBank> SeedBankLoader::LoadBank(std::string path) {
  try {
    auto file = co_await downloader_.Download(std::move(path));
    if (file) co_return SeedBank{co_await base::RunOnWorker([file = *file] { return ParseSeedFile(file); })};
  } catch (...) {
    // The coroutine goes on after the log entry and ends with the empty bank below.
    base::Context::Current().Log().Exception(std::current_exception(), "SeedBankLoader");
  }
  co_return SeedBank{};
}

base::Task<SeedBank> SeedBankLoader::LoadShuffled(std::string path) {
  // The hash has to be taken before the path is moved into LoadBank.
  base::SeededRandom random(StableHash(path));
  auto bank = co_await LoadBank(std::move(path));
  Utils::Shuffle(bank.seeds, random);
  co_return bank;
}

base::Task<SeedBanks> SeedBankLoader::LoadBanks(std::string id) {
  std::vector<base::Task<SeedBank>> loading;
  for (auto seat : Players::Seats) loading.push_back(LoadShuffled(BankPath(id, seat)));
  SeedBanks banks;
  // Uses the seat as an index into the tasks, so Seats must run upwards from 0 without gaps.
  for (auto seat : Players::Seats) banks[seat] = co_await loading[seat];
  co_return banks;
}

}  // namespace game
