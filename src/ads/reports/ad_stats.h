/*
 * Keeps two kinds of counts. The public fields live as long as this object and are changed by
 * whoever uses them; the lifetime counts and the funnel id are read from the preferences at each
 * call and written straight back, so there is no copy here to go stale.
 */
#pragma once
#include <cstdint>

#include "ads/known/i_ad_type.h"
#include "engine/i_preferences.h"

namespace ads {

// Counts ads: some since the start, some for as long as the app is installed.
class AdStats {
 public:
  explicit AdStats(engine::IPreferences& preferences) : preferences_(preferences) {}

  ByAdType<std::int32_t> requestCount;
  ByAdType<std::int32_t> showCount;
  ByAdType<std::int32_t> showSuccessCount;

  std::int32_t ImpressionLifetimeCount(AdType type) const { return preferences_.GetInt(impressionKeys[type]); }
  std::int32_t ImpressionLifetimeCount() const {
    return ImpressionLifetimeCount(AdType::Interstitial) + ImpressionLifetimeCount(AdType::RewardedVideo);
  }
  void CountImpression(AdType type) { CountUp(impressionKeys[type]); }
  // Somebody else has counted at least so many.
  void RaiseImpressionLifetimeCount(AdType type, std::int32_t count) {
    // Raises and doesn't lower: with 7 stored, 5 changes nothing and 9 stores 9.
    if (count > ImpressionLifetimeCount(type)) preferences_.SetInt(impressionKeys[type], count);
  }
  // 1, 2, 3 …
  std::int32_t NextFunnelId() { return CountUp("QLX_AdManager_FunnelIdCounter"); }

 private:
  // Interstitial first, then rewarded. Installed apps have their counts under these keys, so a
  // changed text would lose them.
  static constexpr ByAdType<const char*> impressionKeys{"QLX_AdManager_InterstitialImpressionLifetimeCount",
                                                        "QLX_AdManager_RewardedImpressionLifetimeCount"};

  // Returns the count after the increase: 4 stored gives 5.
  std::int32_t CountUp(const char* key) {
    const auto count = preferences_.GetInt(key) + 1;
    preferences_.SetInt(key, count);
    return count;
  }

  engine::IPreferences& preferences_;
};

}  // namespace ads
