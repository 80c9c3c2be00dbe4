/*
 * Declares a selector for one ad type that wraps another selector. It owns the wrapped one but
 * merely refers to the fake provider and the config manager, which must both outlive it.
 */
#pragma once
#include <memory>
#include <utility>

#include "ads/fake/fake_ad_provider.h"
#include "ads/loading/ad_unit_selector.h"

namespace ads {

// Prefers a fake ad to whatever another selector would choose.
class FakeAdUnitSelector final : public IAdUnitSelector {
 public:
  FakeAdUnitSelector(AdType type, const FakeAdProvider& provider, const AdsConfigManager& configManager,
                     std::unique_ptr<IAdUnitSelector> selector)
      : type_(type), provider_(provider), configManager_(configManager), selector_(std::move(selector)) {}

  // `payload` may be null; a swap to the other kind is then made without noting its reason.
  AdUnits Select(Payload* payload) const override;

 private:
  const AdType type_;
  const FakeAdProvider& provider_;
  const AdsConfigManager& configManager_;
  std::unique_ptr<IAdUnitSelector> selector_;
};

}  // namespace ads
