#pragma once
#include <cstdint>
#include <string>
#include <string_view>

#include "base/task.h"
#include "game/deal/seed_bank.h"
#include "liveops/i_file_downloader.h"

namespace game {

// Fetches seed banks from the files that come with the app.
class SeedBankLoader {
 public:
  // The folder must be an absolute path, or the downloader takes its files for web addresses.
  SeedBankLoader(liveops::IFileDownloader& downloader, std::string streamingAssetsPath)
      : downloader_(downloader), streamingAssetsPath_(std::move(streamingAssetsPath)) {}

  // Where the bank of a dealer lies.
  std::string BankPath(std::string_view id, std::int32_t seat) const;
  // A bank that can't be had is empty.
  base::Task<SeedBank> LoadBank(std::string path);
  // In an order of its own, the same at every start.
  base::Task<SeedBank> LoadShuffled(std::string path);
  // Those of all dealers, shuffled.
  base::Task<SeedBanks> LoadBanks(std::string id);

 private:
  liveops::IFileDownloader& downloader_;
  std::string streamingAssetsPath_;
};

}  // namespace game
