/*
 * Checks the ad settings and picks out those of one kind of ad. Problems are gathered in the
 * result, so one pass can report several. Each kind's slots are checked apart, so a unit id used
 * by both kinds isn't reported.
 */
#include "ads/known/ads_config.h"

#include "ads/known/log.h"

namespace ads {

void AdUnitData::TellUnreadable(std::string_view key, const base::Problems& problems) const {
  LogWarning("The setting \"{0}\" of adunit \"{1}\" can't be read: {2}", {key, AdUnitId(), base::TextOf(problems)});
}

void AdSlotsConfig::Validate(foundation::ValidationResult& result) const {
  const auto quoted = [](const std::string& name) { return "\"" + name + "\""; };
  std::map<std::string, std::string> slotOfUnit;
  for (const auto& [name, slot] : adSlots) {
    for (const auto& [unit, limit, multiplier, floor] : slot.adUnits) {
      // Units without an id are passed over, or two of them would count as the same unit.
      if (unit.AdUnitId().empty()) continue;
      // The first slot stays on record: with u1 in A and then in B, emplace changes nothing,
      // known->second is still A, and the error names B and A.
      const auto [known, isNew] = slotOfUnit.emplace(unit.AdUnitId(), name);
      if (!isNew)
        result.AddError("Adunit " + quoted(unit.AdUnitId()) + " is added to two adslots: " + quoted(name) + " and " +
                        quoted(known->second));
    }
  }
  for (const auto& [name, slot] : adSlots) {
    if (!slot.parent.empty() && !adSlots.contains(slot.parent))
      result.AddError("Adslot " + quoted(name) + " has invalid parent " + quoted(slot.parent));
  }
}

AdTypeConfig AdsConfig::Of(AdType type) const {
  // adSlots is a reference into this config, so the result must not outlive it.
  if (type == AdType::Interstitial)
    return {interstitialAdSlots, enableRewardedInsteadInterstitial, interstitialRequestThrottlingThreshold,
            interstitialPrefetchDelay};
  return {rewardedAdSlots, enableInterstitialInsteadRewarded, rewardedVideoRequestThrottlingThreshold,
          rewardedVideoPrefetchDelay};
}

void AdsConfig::Validate(foundation::ValidationResult& result) const {
  result.Check("InterstitialAdSlots", interstitialAdSlots);
  result.Check("RewardedAdSlots", rewardedAdSlots);
}

}  // namespace ads
