/*
 * Follows the remote probability, loads the seed banks when Init finds it is not 0, and draws for
 * each new game whether they are used.
 */
#include "game/deal/high_bid_seed_manager.h"

#include "base/context.h"

namespace game {

HighBidSeedManager::HighBidSeedManager(foundation::IDataSource<HighBidProbabilityConfig>& configSource,
                                       SeedBankLoader& loader)
    : configSource_(configSource), loader_(loader) {
  // Changes the config alone; loading starts in Init.
  updated_ = configSource_.Updated().Subscribe([this](auto& config) { config_ = config; });
}

void HighBidSeedManager::Init() {
  UpdateRemoteConfig();
  // loading_ stays set after the task is over, so another Init does not load again.
  if (config_.probability != 0 && !loading_) loading_ = LoadBanks();
}

bool HighBidSeedManager::IsReady() const { return config_.probability == 0 || (Enabled() && banks_); }

base::Task<> HighBidSeedManager::ReadyTask() const {
  return IsReady() || !loading_ ? base::Task<>::FromResult() : *loading_;
}

bool HighBidSeedManager::ShouldApply() const {
  // The draw comes last, so no random number is used up while the feature is off or unready. It
  // gives 1 to 100: a probability of 25 wins on 1 to 25.
  return Enabled() && IsReady() && config_.probability >= base::Context::Current().Randomness().Next(1, 101);
}

base::Task<> HighBidSeedManager::LoadBanks() { banks_ = co_await loader_.LoadBanks("high_bid_seed_bank"); }

}  // namespace game
