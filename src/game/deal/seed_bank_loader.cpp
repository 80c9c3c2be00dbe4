#include "game/deal/seed_bank_loader.h"

#include "base/seeded_random.h"
#include "base/waits.h"
#include "game/kernel/players.h"
#include "game/utils.h"

namespace game {

std::string SeedBankLoader::BankPath(std::string_view id, std::int32_t seat) const {
  return streamingAssetsPath_ + "/SeedBanks/" + std::string(id) + "_" + Players::SeatLetter(seat) + ".txt";
}

base::Task<SeedBank> SeedBankLoader::LoadBank(std::string path) {
  auto file = co_await downloader_.Download(std::move(path));
  if (!file) co_return SeedBank{};
  co_return SeedBank{co_await base::RunOnWorker([file = *file] { return ParseSeedFile(file); })};
}

base::Task<SeedBank> SeedBankLoader::LoadShuffled(std::string path) {
  base::SeededRandom random(StableHash(path));
  auto bank = co_await LoadBank(std::move(path));
  Utils::Shuffle(bank.seeds, random);
  co_return bank;
}

}  // namespace game
