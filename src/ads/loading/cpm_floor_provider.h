#pragma once
#include <string>

#include "ads/known/ads_config.h"

namespace ads {

// The least that an ad must pay to be taken. After an ad that came it climbs, after a failure it falls: either step by
// step within a range, or from line to line of a waterfall and back to its top.
class CpmFloorProvider {
 public:
  // The settings turn the base floor, -1 if there is none, into the floor of the next request. `unit` is for the log.
  float CpmFloor(const CpmFloorSettings& settings, float baseCpmFloor, const std::string& unit) const;
  void OnLoaded(const CpmFloorSettings& settings);
  void OnFailedToLoad(const CpmFloorSettings& settings);

 private:
  std::size_t waterfallLine_ = 0;
  int rangeAdjustmentSteps_ = 0;
};

}  // namespace ads
