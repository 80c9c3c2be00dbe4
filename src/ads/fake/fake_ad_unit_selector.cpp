/*
 * Puts a loaded fake unit in front of those the wrapped selector has chosen, and returns that
 * choice unchanged while the fake provider isn't in use.
 */
#include "ads/fake/fake_ad_unit_selector.h"

namespace ads {

AdUnits FakeAdUnitSelector::Select(Payload* payload) const {
  auto adUnits = selector_->Select(payload);
  if (!provider_.IsInUse()) return adUnits;
  const auto& unit = provider_.Unit(type_);
  // The unit of the other kind steps in only if this kind has nothing loaded and its config allows
  // the swap.
  const auto& other = provider_.Unit(type_ == AdType::Interstitial ? AdType::RewardedVideo : AdType::Interstitial);
  if (unit->IsLoaded()) {
    adUnits.insert(adUnits.begin(), unit);
  } else if (other->IsLoaded() && configManager_.Config()->Of(type_).isReplacedByOther) {
    if (payload) payload->Set("swap_reason", "no_fill");
    adUnits.insert(adUnits.begin(), other);
  }
  return adUnits;
}

}  // namespace ads
