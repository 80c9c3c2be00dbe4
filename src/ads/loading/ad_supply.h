#pragma once
#include <memory>
#include <utility>

#include "ads/loading/ad_unit_selector.h"

namespace ads {

// The ads that stand ready, and whoever brings more.
class AdSupply {
 public:
  AdSupply(const AdProviders& providers, const AdUnitServices& services);

  // By which the ads of a kind are chosen.
  ByAdType<std::unique_ptr<IAdUnitSelector>> selectors;

  // For units that the settings don't name.
  void AddSlot(AdType type, const std::string& name, AdUnits adUnits) { slots_[type].Add(name, std::move(adUnits)); }
  // Where there is none, one is asked for.
  void Request(AdType type) { slots_[type].Load(); }
  // Units that had failed too often get another chance.
  void ResetRequestLimits();
  // What can't be shown any more makes room for something new.
  void CheckIfAdsExpired() const;
  // So does the ad of a unit that is in no slot.
  void Watch(std::shared_ptr<AdUnit> unit) { otherUnits_.push_back(std::move(unit)); }

 private:
  ByAdType<AdSlots> slots_;
  AdUnits otherUnits_;
};

}  // namespace ads
