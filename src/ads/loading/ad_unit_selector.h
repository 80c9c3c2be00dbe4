#pragma once
#include "ads/loading/ad_slots.h"

namespace ads {

// What may be shown now, best first. An ad is ready if the first one is loaded.
class IAdUnitSelector {
 public:
  virtual ~IAdUnitSelector() = default;
  // A list of its own for every call. What a selector has to report of its choice goes into the payload, if there is
  // one.
  virtual AdUnits Select(Payload* payload) const = 0;
};

// The one loaded ad that is worth most; else a unit that can be asked for one, or any. Null if there is none.
std::shared_ptr<AdUnit> SelectAdUnitWithMaximumRevenue(const AdUnits& adUnits);

// By what the ads are worth. Where the settings allow it, one of the other kind may be worth more.
class AdUnitSelector final : public IAdUnitSelector {
 public:
  AdUnitSelector(const AdSlots& slots, const AdSlots& otherSlots, const AdsConfigManager& configManager)
      : slots_(slots), otherSlots_(otherSlots), configManager_(configManager) {}
  AdUnits Select(Payload* payload) const override;

 private:
  const AdSlots& slots_;
  const AdSlots& otherSlots_;
  const AdsConfigManager& configManager_;
};

}  // namespace ads
