#pragma once
#include "ads/reports/ad_stats.h"
#include "ads/rules/ads_config_manager.h"
#include "sdk/publisher_signals.h"

namespace ads {

// Tells the networks what they may know of the player, before they are asked for an ad.
class PublisherSignals {
 public:
  PublisherSignals(const AdsConfigManager& configManager, const AdStats& stats);

  // What the settings name. One that makes no sense costs nothing but itself.
  void SetSignals() const;
  void ClearSignals() const;

 private:
  const AdsConfigManager& configManager_;
  const AdStats& stats_;
  sdk::ILiftoffPublisherSignals& liftoff_;
  sdk::IInMobiPublisherSignals& inMobi_;
};

}  // namespace ads
