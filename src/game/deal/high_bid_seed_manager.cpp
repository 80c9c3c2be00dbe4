#include "game/deal/high_bid_seed_manager.h"

#include <algorithm>
#include <exception>
#include <vector>

#include "base/context.h"
#include "base/waits.h"

namespace game {

HighBidSeedManager::HighBidSeedManager(foundation::IDataSource<HighBidProbabilityConfig>& configSource,
                                       SeedBankLoader& loader)
    : configSource_(configSource), loader_(loader) {
  updated_ = configSource_.Updated().Subscribe([this](auto& config) { config_ = config; });
}

void HighBidSeedManager::Init() {
  UpdateRemoteConfig();
  if (config_.probability != 0 && !loading_) loading_ = LoadBanks();
}

bool HighBidSeedManager::IsReady() const {
  if (config_.probability <= 0) return config_.probability == 0;
  return std::ranges::all_of(banks_, [](auto& bank) { return bank.has_value(); });
}

base::Task<> HighBidSeedManager::ReadyTask() const {
  return IsReady() || !loading_ ? base::Task<>::FromResult() : *loading_;
}

bool HighBidSeedManager::ShouldApply() const {
  return Enabled() && IsReady() && config_.probability >= base::Context::Current().Randomness().Next(1, 101);
}

base::Task<> HighBidSeedManager::LoadBanks() {
  std::vector<base::Task<>> all;
  for (auto seat : Players::Seats) all.push_back(LoadBank(seat));
  co_await base::WhenAll(std::move(all));
}

base::Task<> HighBidSeedManager::LoadBank(std::int32_t seat) {
  SeedBank bank;
  try {
    bank = co_await loader_.LoadShuffled(loader_.BankPath("high_bid_seed_bank", seat));
  } catch (...) {  // as good as no file: nobody may wait for it for ever
    base::Context::Current().Log().Exception(std::current_exception(), "HighBidSeedManager");
  }
  banks_[seat] = std::move(bank);
}

}  // namespace game
