/*
 * Sets up the slots for interstitials and rewarded videos, gives each kind a selector that also
 * knows the slots of the other, and passes resets and expiry checks on to them.
 */
#include "ads/loading/ad_supply.h"

namespace ads {

AdSupply::AdSupply(const AdProviders& providers, const AdUnitServices& services)
    : slots_{{AdType::Interstitial, providers, services}, {AdType::RewardedVideo, providers, services}} {
  const auto& [interstitial, rewarded] = slots_;
  selectors.interstitial = std::make_unique<AdUnitSelector>(interstitial, rewarded, services.configManager);
  selectors.rewarded = std::make_unique<AdUnitSelector>(rewarded, interstitial, services.configManager);
}

void AdSupply::ResetRequestLimits() {
  slots_.interstitial.ResetRequestLimits();
  slots_.rewarded.ResetRequestLimits();
}

void AdSupply::CheckIfAdsExpired() const {
  // AdUnits() returns a list of its own, so the loop isn't disturbed when an expired ad makes a
  // loader reload its units.
  for (const auto* slots : {&slots_.interstitial, &slots_.rewarded})
    for (const auto& unit : slots->AdUnits()) unit->CheckIfExpired();
  for (const auto& unit : otherUnits_) unit->CheckIfExpired();
}

}  // namespace ads
