#pragma once
#include <boost/describe/class.hpp>
#include <cstdint>
#include <optional>

#include "base/event.h"
#include "base/record.h"
#include "base/task.h"
#include "foundation/i_data_source.h"
#include "game/deal/seed_bank_loader.h"

namespace game {

struct HighBidProbabilityConfig {
  std::int32_t probability = 0;  // percent

  static constexpr base::Named names[] = {{"probability", "high_bid_seed_probability"}};
};
BOOST_DESCRIBE_STRUCT(HighBidProbabilityConfig, (), (probability))

// Decides which new games are dealt for high bids, and keeps the banks for them: one per dealer, loaded once, at the
// start of the app.
class HighBidSeedManager {
 public:
  HighBidSeedManager(foundation::IDataSource<HighBidProbabilityConfig>& configSource, SeedBankLoader& loader);

  void Init();
  void UpdateRemoteConfig() { config_ = configSource_.Load().result; }

  bool Enabled() const { return config_.probability > 0; }
  bool IsReady() const;
  // Over as soon as there is nothing left to wait for, whether the banks could be had or not.
  base::Task<> ReadyTask() const;
  // Draws lots for a new game.
  bool ShouldApply() const;
  // Empty before it is loaded.
  SeedBank GetBank(std::int32_t seat) const { return banks_ ? banks_->at(seat) : SeedBank{}; }

 private:
  base::Task<> LoadBanks();

  foundation::IDataSource<HighBidProbabilityConfig>& configSource_;
  SeedBankLoader& loader_;
  HighBidProbabilityConfig config_;
  std::optional<SeedBanks> banks_;
  std::optional<base::Task<>> loading_;
  base::Subscription updated_;
};

}  // namespace game
