/*
 * Works out the floor for a request from a base floor and two counters, which move with each
 * loaded ad or failure. CpmFloor() only reads them; OnLoaded() and OnFailedToLoad() change them,
 * so a result affects the next request. A waterfall takes precedence over a range, and without
 * either the base floor is used as it is.
 */
#include "ads/loading/cpm_floor_provider.h"

#include <algorithm>
#include <cmath>
#include <functional>

#include "ads/known/log.h"

namespace ads {

namespace {

float CalculateCpmRangeMultiplier(int adjustmentSteps, const CpmRange& range) {
  // With initial 1, step 0.1 and max 1.5, three steps give 1.3, while seven give 1.7 and are cut
  // to 1.5.
  const float multiplier = range.initial + range.step * static_cast<float>(adjustmentSteps);
  return std::max(range.min, std::min(range.max, multiplier));
}

float CalculateRangeCpm(float cpm, int adjustmentSteps, const CpmRange& range) {
  return cpm * CalculateCpmRangeMultiplier(adjustmentSteps, range);
}

// At a bound nothing is counted, or the way back would be as long.
int UpdateCpmRangeAdjustment(int current, int step, const std::optional<CpmRange>& range) {
  if (!range) return current;
  const float now = CalculateCpmRangeMultiplier(current, *range);
  const float next = CalculateCpmRangeMultiplier(current + step, *range);
  // The tolerance is relative, to absorb float rounding. With the range above and five steps, a
  // sixth would still give 1.5, so the count stays at 5 and a single failure brings it down to
  // 1.4.
  const bool isAtBound = std::abs(next - now) <= 1e-6f * std::max(std::abs(next), std::abs(now));
  return isAtBound ? current : current + step;
}

float CalculateWaterfallCpm(float cpm, std::size_t waterfallLine, const CpmWaterfall& waterfall) {
  std::vector<float> floors;
  for (const auto& [type, value] : waterfall.lines) {
    if (type == "fixed") floors.push_back(value);
    if (type == "multiplier") floors.push_back(value * cpm);
  }
  // Lines of an unknown type add nothing; if none is left, the base floor is used.
  if (floors.empty()) return cpm;
  std::ranges::sort(floors, std::greater());
  return floors[waterfallLine % floors.size()];
}

}  // namespace

float CpmFloorProvider::CpmFloor(const CpmFloorSettings& settings, float baseCpmFloor, const std::string& unit) const {
  if (settings.waterfall) {
    const float floor = CalculateWaterfallCpm(baseCpmFloor, waterfallLine_, *settings.waterfall);
    LogInfo("[CpmFloorProvider] Waterfall cpm floor: line {0} -> {1} {2}", {waterfallLine_, floor, unit});
    return floor;
  }
  if (settings.range) {
    const float floor = CalculateRangeCpm(baseCpmFloor, rangeAdjustmentSteps_, *settings.range);
    LogInfo("[CpmFloorProvider] Range cpm floor: {0} -> {1} {2}", {rangeAdjustmentSteps_, floor, unit});
    return floor;
  }
  LogInfo("[CpmFloorProvider] Fixed cpm floor: {0} {1}", {baseCpmFloor, unit});
  return baseCpmFloor;
}

void CpmFloorProvider::OnLoaded(const CpmFloorSettings& settings) {
  rangeAdjustmentSteps_ = UpdateCpmRangeAdjustment(rangeAdjustmentSteps_, 1, settings.range);
  waterfallLine_ = 0;
}

void CpmFloorProvider::OnFailedToLoad(const CpmFloorSettings& settings) {
  rangeAdjustmentSteps_ = UpdateCpmRangeAdjustment(rangeAdjustmentSteps_, -1, settings.range);
  // Past the last line it starts again at the top. Without a waterfall the line isn't counted.
  if (settings.waterfall && ++waterfallLine_ >= settings.waterfall->lines.size()) waterfallLine_ = 0;
}

}  // namespace ads
