/*
 * Backs the ad unit interface with public fields, so a test shapes a unit by assigning them.
 */
#pragma once
#include "ads/known/i_ad_unit.h"

namespace ads::testing {

// A unit as the test wants it to be seen.
struct FakeAdUnit final : IAdUnit {
  AdType type = AdType::Interstitial;
  std::string mediation = "max";
  std::string tag = "first";
  std::string adSlotId = "slot";
  std::int32_t funnelId = 1;
  float cpmFloor = -1;
  ads::AdInfo adInfo{"unit", "", "Lamplight", "tip_nil", 0.0042};
  // Set apart from adInfo.revenue: changing one leaves the other at 0.0042.
  double rankingRevenue = 0.0042;

  AdType Type() const override { return type; }
  std::string Mediation() const override { return mediation; }
  // The id has no field of its own; replacing adInfo changes it too.
  std::string AdUnitId() const override { return adInfo.adUnitId; }
  std::string Tag() const override { return tag; }
  std::string AdSlotId() const override { return adSlotId; }
  std::int32_t FunnelId() const override { return funnelId; }
  float CpmFloor() const override { return cpmFloor; }
  const ads::AdInfo& AdInfo() const override { return adInfo; }
  double RankingRevenue() const override { return rankingRevenue; }
};

}  // namespace ads::testing
