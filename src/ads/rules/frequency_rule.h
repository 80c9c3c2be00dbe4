#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "ads/known/ads_config.h"
#include "ads/known/i_ad_type.h"
#include "ads/known/i_proxy.h"
#include "base/date_time.h"

namespace ads {

// A moment from which also the time that the app was seen can be counted.
class DateTimeWithPause {
 public:
  static DateTimeWithPause UtcNow(const IProxy& proxy);
  double SecondsPassed(const IProxy& proxy, bool includePauseTime) const;

 private:
  base::DateTime date_;
  double pause_ = 0;
};

// Keeps enough between two ads: time, or what the game counts.
class FrequencyRule {
 public:
  using Counter = std::function<std::int32_t()>;

  explicit FrequencyRule(const IProxy& proxy) : proxy_(proxy) {}

  bool Allows(const FrequencyRestrictions& restrictions) const;

  // The first one under a key stays.
  void RegisterCustomCounter(const std::string& key, Counter counter);
  void UnregisterCustomCounter(const std::string& key) { counters_.erase(key); }
  // As if an ad had just been shown.
  void ResetCustomCounters();

  void InterstitialWillBeShown();
  void AdWasShown(AdType type, const std::string& placement, const std::string& networkName);
  // Those rules that say so begin to count anew.
  void ResetCountersAfterRewardedVideo(const FrequencyRestrictions& restrictions);

 private:
  struct CustomCounter {
    Counter value;
    std::int32_t before;  // at the last ad that counts
  };

  bool Allows(const Group& group) const;
  bool Allows(const Rule& rule) const;
  bool HasTimePassed(const Rule& rule) const;
  bool HasCountRisen(const Rule& rule) const;
  double SecondsSince(const std::vector<std::string>& placements, bool includePauseTime) const;
  float Cooldown(const Rule& rule) const;

  const IProxy& proxy_;
  std::map<std::string, CustomCounter> counters_;
  ByAdType<std::map<std::string, DateTimeWithPause>> shownTimes_;  // by placement
  std::int32_t interstitialShownCount_ = 0;
  std::string networkThatShowedLastImpression_;
};

}  // namespace ads
