/*
 * Declares the keeper of the hint settings, which listens to two remote sources from construction
 * on and credits hints as their settings arrive. `Init` loads the current values, and later
 * updates take the same path. The getters then serve whatever came last.
 */
#pragma once
#include <optional>
#include <string_view>

#include "analytics/i_analytics.h"
#include "base/event.h"
#include "foundation/i_data_source.h"
#include "game/app/feature_settings.h"
#include "meta/i_inventory.h"

namespace bots {

// Keeps the settings of both kinds of hints, and gives the player the hints that these promise.
class HintConfigManager {
 public:
  using BidSource = foundation::IDataSource<game::BidHintPowerUpConfig>;
  using TrickSource = foundation::IDataSource<game::TrickHintPowerUpConfig>;

  HintConfigManager(BidSource& bidHintConfigSource, TrickSource& trickHintConfigSource, meta::IInventory& inventory,
                    analytics::IAnalytics& analytics, meta::IInitialAmountReceiveChecker& initialAmountReceiveChecker);

  void Init();
  // Returns a copy, with the defaults as long as no settings have arrived.
  game::BidHintPowerUpConfig BidHintPowerUpConfig() const { return bid_.value_or(game::BidHintPowerUpConfig{}); }
  game::TrickHintPowerUpConfig TrickHintPowerUpConfig() const {
    return trick_.value_or(game::TrickHintPowerUpConfig{});
  }

  void UpdateBidConfig(const game::BidHintPowerUpConfig& remote);
  void UpdateTrickConfig(const game::TrickHintPowerUpConfig& remote);
  // The player has watched an advertisement for hints of this type.
  void ReceiveRewarded(std::string_view itemType);

 private:
  // `current` is null until settings of this kind have been stored.
  void ReceiveInitialAmount(std::string_view itemType, const game::IPowerUpConfig* current,
                            const game::IPowerUpConfig& remote);
  void Receive(std::string_view itemType, std::int32_t amount, const char* reason);

  // These are references, so whatever they refer to must outlive the manager.
  BidSource& bidHintConfigSource_;
  TrickSource& trickHintConfigSource_;
  meta::IInventory& inventory_;
  analytics::IAnalytics& analytics_;
  meta::IInitialAmountReceiveChecker& initialAmountReceiveChecker_;
  std::optional<game::BidHintPowerUpConfig> bid_;
  std::optional<game::TrickHintPowerUpConfig> trick_;
  // The handlers capture `this`, so the manager must stay at its address while they are
  // subscribed. Declared last, the subscriptions are destroyed first, before the settings that the
  // handlers write.
  base::Subscription bidUpdated_;
  base::Subscription trickUpdated_;
};

}  // namespace bots
