#pragma once
#include <cstdint>
#include <map>
#include <string>

#include "ads/rules/ads_config_manager.h"

namespace ads {

// After as many single interstitials at a placement as its settings say come two at once.
class BackToBackCounter {
 public:
  explicit BackToBackCounter(const AdsConfigManager& configManager) : configManager_(configManager) {}

  // How many single ones are still to come; -1 if there are never two.
  std::int32_t& ImpressionsBefore(const std::string& placement) {
    const auto known = impressions_.find(placement);
    return known != impressions_.end() ? known->second : impressions_[placement] = FrequencyOf(placement);
  }
  void CountDown(const std::string& placement) {
    if (auto& count = ImpressionsBefore(placement); count > 0) --count;
  }
  // When a pair begins; its second ad counts down, too.
  void Restart(const std::string& placement) {
    const auto frequency = FrequencyOf(placement);
    impressions_[placement] = frequency >= 0 ? frequency + 1 : frequency;
  }

 private:
  std::int32_t FrequencyOf(const std::string& placement) const {
    const auto& placements = configManager_.Config()->placements;
    return placements && placements->contains(placement) ? placements->at(placement).backToBackFrequency : -1;
  }

  const AdsConfigManager& configManager_;
  std::map<std::string, std::int32_t> impressions_;
};

}  // namespace ads
