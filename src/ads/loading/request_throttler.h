#pragma once
#include "ads/known/i_ad_type.h"
#include "ads/rules/ads_config_manager.h"

namespace ads {

// Wants no more ads of a kind to be loaded while the app uses more memory than the settings allow.
class RequestThrottler {
 public:
  RequestThrottler(AdType type, const AdsConfigManager& configManager) : type_(type), configManager_(configManager) {}
  bool ShouldThrottle() const;

 private:
  AdType type_;
  const AdsConfigManager& configManager_;
};

}  // namespace ads
